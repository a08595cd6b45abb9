import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/company/clanHouse';
import type { Player, ZoneFamily } from '../../types';

/** Reasons of chest and Event Hall. */
const NO_CLAN = 1;
const NOT_HERE = 1;

const refuseChest = (player: Player) => player.push(packets.clanStorageDenied, { reason: NO_CLAN });
const refuseHall = (player: Player) => player.push(packets.clanEventDenied, { reason: NOT_HERE });

/** The village has no clan house, and peace. */
export const clanHouse: ZoneFamily = {
  answers: [
    serve(packets.clanStorageOpen, refuseChest),
    serve(packets.clanStorageDeposit, refuseChest),
    serve(packets.clanStorageWithdraw, refuseChest),
    serve(packets.clanEventStatus, (player: Player) =>
      player.push(packets.clanEventState, { topWave: 20, clanBest: 0 }),
    ),
    serve(packets.clanEventStart, refuseHall),
    serve(packets.clanEventStop, refuseHall),
    serve(packets.clanWarRequestState, (player: Player) => player.push(packets.clanWarState, { active: false })),
    serve(packets.clanWarRaid, (player: Player) => player.push(packets.clanWarDenied, { reason: NOT_HERE })),
  ],
};
