/*
 * Connects players to the running race: its hooks come from FloorGame, and requests for the state
 * or to join go to the Race found in the player's zones.
 */
import { serve } from '#host/servers/PacketServer';
import { unixTime } from '#host/servers/unixTime';
import * as packets from '#src/net/packets/game/fair/redLight';
import type { ZoneFamily } from '../../types';
import { hooksOf, running } from './FloorGame';
import { Race } from './Race';

/** Red Light, Green Light. The console opens it. */
export const redLight: ZoneFamily = {
  ...hooksOf(Race),

  answers: [
    serve(packets.rlglRequestState, (player) => {
      const race = running(player.zones, Race);
      // With no race running the client still gets an answer, holding just the server's time.
      if (race) race.tell(player);
      else player.push(packets.redLightState, { serverNow: unixTime() });
    }),
    serve(packets.rlglJoin, (player) => {
      const race = running(player.zones, Race);
      // A refusal is a key into RACE_DENIED; a falsy result means admitted, and nothing more is
      // sent here.
      const refusal = race ? race.admit(player) : 'NOT_OPEN';
      if (refusal) player.push(packets.redLightDenied, { reason: packets.RACE_DENIED[refusal] });
    }),
  ],
};
