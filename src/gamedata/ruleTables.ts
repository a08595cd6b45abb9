import { NPC_DATA, SKILL, STATUS, USE_DATA } from '../loaders/columns';
import * as ammunition from './items/ammunition';
import * as fullSets from './items/refuseWrongGenderSet';
import * as useTypes from './items/useTypes';
import * as learning from './skills/learning';
import * as skillRules from './skills/skillRules';
import * as statusTables from './status/statusFlags';

/** Code imports the tables; the page-wide names serve the console, the other screen and the play tests. */
Object.assign(globalThis, { NPC_DATA, SKILL, STATUS, USE_DATA }, skillRules, learning, statusTables);
Object.assign(globalThis, useTypes, ammunition, fullSets);
