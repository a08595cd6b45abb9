import { serve } from '#host/servers/PacketServer';
import { unixTime } from '#host/servers/unixTime';
import * as packets from '#src/net/packets/game/escorts/dragonEgg';
import type { Player, ZoneFamily } from '../../types';

const CLOSED = 1;
const NOT_UNDER_WAY = 1;

const refuse = (player: Player, { action }: { action: number }) =>
  player.push(packets.eggRefused, { request: action, reason: NOT_UNDER_WAY });

/** No egg has been found that would need an escort. */
export const dragonEgg: ZoneFamily = {
  answers: [
    serve(packets.eggRequestState, (player: Player) =>
      player.push(packets.eggState, { serverNow: unixTime(), open: false, minPlayers: 1, maxPlayers: 4 }),
    ),
    serve(packets.eggJoin, (player: Player) => player.push(packets.eggDenied, { reason: CLOSED })),
    serve(packets.eggPickup, refuse),
    serve(packets.eggSwitch, refuse),
    serve(packets.eggLure, refuse),
    serve(packets.eggPutDown, refuse),
  ],
};
