import { serve } from '#host/servers/PacketServer';
import { unixTime } from '#host/servers/unixTime';
import * as packets from '#src/net/packets/game/fair/redLight';
import type { Player, ZoneFamily } from '../../types';

const NOT_OPEN = 1;

/** Nobody races today. */
export const redLight: ZoneFamily = {
  answers: [
    serve(packets.rlglRequestState, (player: Player) => player.push(packets.redLightState, { serverNow: unixTime() })),
    serve(packets.rlglJoin, (player: Player) => player.push(packets.redLightDenied, { reason: NOT_OPEN })),
  ],
};
