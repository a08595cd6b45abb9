import { assembleClient } from './assembleClient';
import { entry } from './game/entry';
import { GameClientCore } from './game/GameClientCore';

/** The packet families of the zone server, one module each; the labels name commands in warnings. */
export const GameClient = assembleClient(GameClientCore, [entry], {});
/** The client of the zone server, from the choice of a character until the player leaves the game. */
export type GameClient = InstanceType<typeof GameClient>;

declare global {
  var GameClient: typeof import('./GameClient').GameClient;
}
globalThis.GameClient = GameClient;
