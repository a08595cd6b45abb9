import { NPC_DATA, SKILL, STATUS, USE_DATA } from '../loaders/columns';
import * as ammunition from './bag/items/ammunition';
import * as fullSets from './bag/items/fullSets';
import { refuseWrongGenderSet } from './bag/refuseWrongGenderSet';
import * as useTypes from './bag/useTypes';
import * as statusTables from './combat/statusFlags';
import * as learning from './skills/learning';
import * as skillRules from './skills/skillRules';

/** Code imports the tables; the page-wide names serve the console, the other screen and the play tests. */
Object.assign(globalThis, { NPC_DATA, SKILL, STATUS, USE_DATA }, skillRules, learning, statusTables);
Object.assign(globalThis, useTypes, ammunition, fullSets, { refuseWrongGenderSet });
