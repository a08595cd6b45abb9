/*
 * Answers what clients ask of the stable: its state, getting on or off, and what somebody else
 * rides. A wish is first checked against the player's own state. A refused or needless one changes
 * nothing and is answered with the stable as it is, while a granted one ends the fight and goes on
 * to `ride`. The tick takes the dead off their mounts.
 */
import { serve } from '#host/servers/PacketServer';
import { MountData } from '#src/gamedata/pets/MountData';
import * as packets from '#src/net/packets/game/pets/mounts';
import { stopFight } from '../../rules/combat/fighting';
import { isKeptOnFoot } from '../../rules/events/eventRules';
import { notice } from '../../rules/notices';
import { isDead } from '../../rules/presence';
import { driverOf, ON_FOOT, ride, rideOf, tellStable } from '../../rules/riding';
import type { Player, ZoneFamily } from '../../types';

/** Empty if the player may get on. */
function refusalOf(player: Player, npcId: number): string {
  // The first reason found is the one told, so ownership comes before level, and level before the
  // player's situation.
  const { character } = player;
  const mount = MountData.forNpc(npcId);
  if (!mount || !MountData.maskHas(character.mounts ?? 0, npcId)) return 'That creature is not yours.';
  if (character.level < mount.level) return `You must be level ${mount.level} to ride ${mount.name}.`;
  if (player.isDriving || driverOf(player)) return 'Get off the cart first.';
  return isDead(player) || isKeptOnFoot(player) || player.isSitting || player.stallSign
    ? 'You cannot ride right now.'
    : '';
}

/** The stable. Whistles fill it, and a blow ends a ride. */
export const mounts: ZoneFamily = {
  tick(zones) {
    for (const player of zones.players) if (player.mountNpcId && isDead(player)) ride(player, ON_FOOT);
  },

  answers: [
    serve(packets.mountRequestState, (player) => {
      // After a gate the client asks, and must hear of the creature's speed again.
      if (player.mountNpcId) player.push(packets.mountRiding, { ...rideOf(player), moveSpeed: player.moveSpeed });
      tellStable(player);
    }),

    serve(packets.mountRide, (player, { mountNpcId }) => {
      // Getting off skips the checks, so somebody who has died or opened a stall can still
      // dismount.
      const refusal = mountNpcId === ON_FOOT ? '' : refusalOf(player, mountNpcId);
      if (refusal) notice(player, refusal);
      if (refusal || mountNpcId === player.mountNpcId) return tellStable(player);
      stopFight(player);
      ride(player, mountNpcId);
    }),

    serve(packets.queryMount, (player, { objectIdx }) => {
      const rider = player.zones.in(player.zoneNo).find((each) => each.objectIdx === objectIdx);
      // A rider on foot or not in this zone is answered with the bare index.
      player.push(packets.mountRiding, rider?.mountNpcId ? rideOf(rider) : { objectIdx });
    }),
  ],
};
