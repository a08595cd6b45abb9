import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/arena/lastManStanding';
import type { Player, ZoneFamily } from '../../types';

const NOT_OPEN = 1;

/** No tournament is announced. */
export const lastManStanding: ZoneFamily = {
  answers: [serve(packets.lmsJoin, (player: Player) => player.push(packets.tournamentDenied, { reason: NOT_OPEN }))],
};
