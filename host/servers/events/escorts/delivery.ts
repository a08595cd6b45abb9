/*
 * Plays couriers through the egg delivery. Each gets a run of its own, and on each beat the state
 * of that run decides the next step: fight, walk, or act at the goal. The stage ends when no
 * courier has a run left.
 */
import { COURIER_ROAD, MASTER_LEG } from '#src/gamedata/escorts/COURIER_ROAD';
import { DELIVERY, Delivery, deliveryOf, MASTER } from '../../zone/families/escorts/Delivery';
import type { EventScript } from '../EventScript';
import { type ScriptedPlayer, THINK_MS } from '../ScriptedPlayer';

/** Metres from a gate, the egg or the Master. */
const NEAR = 3;
/** They outlive what lurks by the road. */
const LEAST_LEVEL = 12;

export const delivery: EventScript = {
  ...DELIVERY,
  about: 'couriers take eggs from the Master in Divid Uzodu, over three lands to the nest, and come back for the pay',
  players: 2,

  async play(stage) {
    const couriers = await stage.cast(stage.players, {
      at: { zoneNo: COURIER_ROAD[0].map, x: MASTER.x, y: MASTER.y },
      // Raises a low level to 12 and leaves a higher one alone.
      prepare: (character) => (character.level = Math.max(character.level, LEAST_LEVEL)),
    });
    // The new object isn't kept here; later beats find it again through deliveryOf.
    for (const { player } of couriers) new Delivery(player);
    stage.every(THINK_MS, () => {
      for (const courier of couriers) carry(courier);
      if (!couriers.some(({ player }) => deliveryOf(player))) stage.end();
    });
  },
};

function carry(courier: ScriptedPlayer): void {
  const { player, client } = courier;
  const run = deliveryOf(player);
  if (!run || !player.objectIdx) return;
  // While there is a spot to reach, only creatures that have turned on this courier are fought, so
  // it doesn't look for trouble.
  if (run.spot && courier.fight(player.zones.creatures.filter(({ foe }) => foe === player))) return;
  // The spot goes before the waypoint of the leg.
  const [goal, { gateId }] = [run.spot?.pos ?? run.waypoint, COURIER_ROAD[run.leg]];
  // Within 3 metres of the goal the order is egg, gate, pay. A leg with none of them leaves the
  // courier waiting.
  if (player.position.distanceTo(goal) > NEAR) courier.walkTo(goal);
  else if (run.spot) client.courierPickUp();
  else if (gateId) client.warpGate(gateId);
  else if (run.leg === MASTER_LEG) client.courierClaim();
}
