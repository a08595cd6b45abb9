/*
 * Tells whoever enters the clan house which clan owns it and gives fixed answers to requests
 * there. Chest and hall orders are refused, the hall's status is the same for everybody, and the
 * war is reported as not active. No state is kept; the clans are only read on arrival.
 */
import type { Clans } from '#host/servers/Clans';
import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/company/clanHouse';
import type { Player, ZoneFamily } from '../../types';

const CLAN_HOUSE = 40;

/** Reasons of chest and Event Hall. */
const NO_CLAN = 1;
/**
 * Sent for refused raids as well as for hall orders; each denial packet has its own list of
 * reasons.
 */
const NOT_HERE = 1;

const refuseChest = (player: Player) => player.push(packets.clanStorageDenied, { reason: NO_CLAN });
const refuseHall = (player: Player) => player.push(packets.clanEventDenied, { reason: NOT_HERE });

/** Whoever enters the clan house sees their own clan's picture there. It has no keeper yet, and there is peace. */
export const clanHouse = (clans: Clans): ZoneFamily => ({
  // The number 0 stands for a player without a clan, so the packet goes out in either case.
  join(player) {
    if (player.zoneNo !== CLAN_HOUSE) return;
    player.push(packets.clanHouseOwner, { clanId: clans.of(player.character)?.id ?? 0 });
  },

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
});
