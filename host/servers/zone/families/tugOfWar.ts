/*
 * Answers tug-of-war requests with fixed replies and keeps no state: the position is reported as
 * the middle, and whoever wants to join is told that it isn't open.
 */
import * as packets from '../../../../src/net/packets/game/tugOfWar';
import { serve } from '../../PacketServer';
import { unixTime } from '../../unixTime';
import type { Player } from '../Player';
import type { ZoneFamily } from '../Zones';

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
