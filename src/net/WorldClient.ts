import { assembleClient } from './assembleClient';
import { characters } from './world/characters';
import { clan } from './world/company/clan';
import { messenger } from './world/company/messenger';
import { WorldClientCore } from './world/WorldClientCore';

/** The client of the world server, from the login until the player leaves the game. */
export const WorldClient = assembleClient(WorldClientCore, [characters, clan, messenger]);
export type WorldClient = InstanceType<typeof WorldClient>;

declare global {
  var WorldClient: typeof import('./WorldClient').WorldClient;
}
globalThis.WorldClient = WorldClient;
