import { assembleClient } from './assembleClient';
import { crafting } from './game/crafting';
import { entry } from './game/entry';
import { GameClientCore } from './game/GameClientCore';
import { inventory } from './game/inventory';
import { itemMall } from './game/itemMall';
import { shops } from './game/shops';
import { staffEdits } from './game/staffEdits';
import { stalls } from './game/stalls';
import { trackers } from './game/trackers';
import { trade } from './game/trade';

/** The packet families of the zone server, one module each; the labels name commands in warnings. */
export const GameClient = assembleClient(
  GameClientCore,
  [entry, inventory, shops, trade, stalls, crafting, itemMall, trackers, staffEdits],
  [
    [0x7e7, 'gate edit'],
    [0x839, 'gem position'],
  ],
);
/** The client of the zone server, from the choice of a character until the player leaves the game. */
export type GameClient = InstanceType<typeof GameClient>;

declare global {
  var GameClient: typeof import('./GameClient').GameClient;
}
globalThis.GameClient = GameClient;
