import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/arena/kingOfTheDragon';
import type { Player, ZoneFamily } from '../../types';

const { STATE } = packets;
const MATCH_SIZE = 4;

/** Who waits for a match, in which category; the first to come is the first in line. */
const queue = new Map<Player, number>();

function tellQueue(player: Player): void {
  const category = queue.get(player);
  const waiting = [...queue.keys()].filter((other) => queue.get(other) === (category ?? 0));
  player.push(packets.dragonQueue, {
    ...{ open: true, yourState: category === undefined ? STATE.NONE : STATE.QUEUED, category },
    ...{ position: waiting.indexOf(player) + 1, waiting: waiting.length, matchSize: MATCH_SIZE, arenasTotal: 1 },
  });
}

/** Players wait for the Dragon Throne; the arena itself isn't built yet. */
export const kingOfTheDragon: ZoneFamily = {
  quit: (player) => void queue.delete(player),

  answers: [
    serve(packets.kotdRequestState, tellQueue),
    serve(packets.kotdQueueAsk, tellQueue),
    serve(packets.kotdRegister, (player: Player, { category }) => {
      queue.set(player, category);
      tellQueue(player);
    }),
    serve(packets.kotdCancel, (player: Player) => {
      queue.delete(player);
      tellQueue(player);
    }),
    serve(packets.kotdWatchAsk, (player: Player) => player.push(packets.dragonWatchList, { open: true })),
  ],
};
