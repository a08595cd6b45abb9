import * as avatar from './avatar';
import * as distances from './distances';
import * as items from './items';
import * as serverCodes from './serverCodes';
import * as units from './units';

/** Code imports the constants; the page-wide names serve the console, the other screen and the play tests. */
Object.assign(globalThis, units, avatar, distances, items, serverCodes);
