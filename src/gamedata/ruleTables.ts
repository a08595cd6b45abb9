import { NPC_DATA, SKILL, STATUS } from '../loaders/columns';
import * as skillRules from './skills/skillRules';
import * as statusTables from './status/statusFlags';

/** Code imports the tables; the page-wide names serve the console, the other screen and the play tests. */
Object.assign(globalThis, { NPC_DATA, SKILL, STATUS }, skillRules, statusTables);
