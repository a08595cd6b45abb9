import { serve } from '#host/servers/PacketServer';
import { unixTime } from '#host/servers/unixTime';
import * as packets from '#src/net/packets/game/fair/tugOfWar';
import type { Player, ZoneFamily } from '../../types';

const NOT_OPEN = 1;
const MIDDLE = 50;

/** The boss is left in peace. */
export const tugOfWar: ZoneFamily = {
  answers: [
    serve(packets.towRequestState, (player: Player) =>
      player.push(packets.tugState, { serverNow: unixTime(), position: MIDDLE }),
    ),
    serve(packets.towJoin, (player: Player) => player.push(packets.tugDenied, { reason: NOT_OPEN })),
  ],
};
