/*
 * Connects players to the running tug-of-war: its hooks come from FloorGame, and requests for the
 * state or to join go to the TugMatch found in the player's zones.
 */
import { serve } from '#host/servers/PacketServer';
import { unixTime } from '#host/servers/unixTime';
import * as packets from '#src/net/packets/game/fair/tugOfWar';
import type { ZoneFamily } from '../../types';
import { hooksOf, running } from './FloorGame';
import { TugMatch } from './TugMatch';

/** Boss Tug-of-War. The console opens it. */
export const tugOfWar: ZoneFamily = {
  ...hooksOf(TugMatch),

  answers: [
    serve(packets.towRequestState, (player) => {
      const match = running(player.zones, TugMatch);
      // Without a match the client gets the server's time and a boss at 50 percent, the middle of
      // the lane.
      if (match) match.tell(player);
      else player.push(packets.tugState, { serverNow: unixTime(), position: 50 });
    }),
    serve(packets.towJoin, (player) => {
      const match = running(player.zones, TugMatch);
      // A falsy result from admit means the player is in, and no denial goes out.
      const refusal = match ? match.admit(player) : 'NOT_OPEN';
      if (refusal) player.push(packets.tugDenied, { reason: packets.TUG_DENIED[refusal] });
    }),
  ],
};
