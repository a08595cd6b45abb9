import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/trade/compensation';
import type { Player, ZoneFamily } from '../../types';

const NOT_SET_UP = 3;
const NOT_READY = 5;

/** Nobody tested this village in a beta, so it owes nothing. */
export const compensation: ZoneFamily = {
  answers: [
    serve(packets.compensationStatus, (player: Player) =>
      player.push(packets.compensationState, { state: NOT_SET_UP }),
    ),
    serve(packets.compensationClaim, (player: Player) =>
      player.push(packets.compensationResult, { result: NOT_READY }),
    ),
  ],
};
