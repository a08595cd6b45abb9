/*
 * Serves the courier's errand: it offers the egg, starts a `Delivery`, and turns the courier's
 * requests into calls on that run. `denialOf` decides both what the offer shows and whether an
 * accept goes through. Requests about a run pass through `onRun`, which looks the run up and sends
 * back a refusal if the handler returns one. The zone's tick calls `look`, which alone notices
 * that the egg has reached the nest, and only after that does `claim` pay.
 */
import { serve } from '#host/servers/PacketServer';
import { DRAGON_EGG_MASTER_NPC } from '#src/constants/npcTypes';
import * as packets from '#src/net/packets/game/escorts/eggCourier';
import { DENY, FX, PICKUP_REACH, REFUSAL, STATE } from '#src/net/packets/game/escorts/eggCourier';
import { isInEvent } from '../../rules/events/eventRules';
import { isDead } from '../../rules/presence';
import { isRiding } from '../../rules/riding';
import { standsWith } from '../../rules/standsWith';
import { giveTokens } from '../../rules/union';
import type { Player, ZoneFamily } from '../../types';
import { Delivery, deliveryOf, REWARD_TOKENS, tellRun } from './Delivery';

/** 0 for one who may take an egg. */
function denialOf(player: Player): number {
  // Comes first because a run also puts its player under event rules, and `BUSY` would hide the
  // real reason.
  if (deliveryOf(player)) return DENY.RUNNING;
  if (isDead(player)) return DENY.DEAD;
  if (isRiding(player)) return DENY.RIDING;
  if (!player.objectIdx || !standsWith(player, DRAGON_EGG_MASTER_NPC)) return DENY.TOO_FAR;
  return isInEvent(player) ? DENY.BUSY : 0;
}

function offer(player: Player): void {
  player.push(packets.courierOffer, { deny: denialOf(player), rewardTokens: REWARD_TOKENS });
}

/** A request about the run; what it answers is why not. */
const onRun =
  (act: (run: Delivery, player: Player) => number | undefined) =>
  (player: Player, { action }: { action: number }): void => {
    // On the way to another map a request still means the old one.
    if (!player.objectIdx) return;
    const run = deliveryOf(player);
    const reason = run ? act(run, player) : REFUSAL.NO_RUN;
    if (reason) player.push(packets.courierRefused, { request: action, reason });
  };

function putDown(run: Delivery): number | undefined {
  if (run.state === STATE.RETURN) return REFUSAL.IN_NEST;
  // An egg that already lies on the ground falls through both checks: nothing happens and nothing
  // is refused.
  if (run.state === STATE.CARRIED) run.drop(FX.PUTDOWN);
}

function pickUp(run: Delivery, { zoneNo, position }: Player): number | undefined {
  // Without a spot the egg is either delivered or still carried, so the state tells which refusal
  // fits.
  if (!run.spot) return run.state === STATE.RETURN ? REFUSAL.IN_NEST : REFUSAL.IN_HANDS;
  if (run.spot.zoneNo !== zoneNo) return REFUSAL.OTHER_MAP;
  if (position.distanceTo(run.spot.pos) > PICKUP_REACH) return REFUSAL.TOO_FAR;
  if (!run.canLift) return REFUSAL.SETTLING;
  run.lift(FX.PICKUP);
}

function claim(run: Delivery, player: Player): number | undefined {
  if (run.state !== STATE.RETURN) return REFUSAL.NOT_IN_NEST;
  if (!standsWith(player, DRAGON_EGG_MASTER_NPC)) return REFUSAL.NOT_AT_MASTER;
  giveTokens(player, REWARD_TOKENS);
  // Read after `giveTokens`, so that the balance includes the reward. Ending the run then removes
  // it, and a second claim gets `NO_RUN`.
  player.push(packets.courierPaid, { paid: REWARD_TOKENS, balance: player.account.vault.unionTokens });
  run.end();
}

function tellEggs(player: Player): void {
  const carried = player.zones.in(player.zoneNo).flatMap((each) => {
    const run = deliveryOf(each);
    return run?.state === STATE.CARRIED ? [{ objectIdx: each.objectIdx, cracks: run.cracks }] : [];
  });
  // Goes over all players, not just those on this map, since a courier can walk to another map
  // while the egg stays behind.
  const ground = [...player.zones.players].flatMap((each) => {
    const run = deliveryOf(each);
    return run?.spot?.zoneNo === player.zoneNo
      ? [{ ownerId: each.characterId, cracks: run.cracks, pos: run.spot.pos }]
      : [];
  });
  player.push(packets.courierPeers, { carried, ground });
}

/** The Dragon Egg Master's errand, which anybody may take at any time. */
export const eggCourier: ZoneFamily = {
  join: (player) => deliveryOf(player)?.arrive(player),
  leave(player) {
    // Clears the carried egg for those who stay on the map. The run goes on, and `arrive` takes it
    // up on the next map.
    if (deliveryOf(player)) player.tellOthers(packets.courierCarry, { objectIdx: player.objectIdx, carrying: false });
  },
  quit(player) {
    const run = deliveryOf(player);
    // Once the egg is in the nest, the run outlasts a logout and the reward can still be claimed.
    // Before that, quitting ends it.
    if (run?.state !== STATE.RETURN) run?.end();
  },
  tick(zones) {
    for (const player of zones.players) deliveryOf(player)?.look();
  },

  answers: [
    serve(packets.courierSync, (player) => {
      if (!player.objectIdx) return;
      tellRun(player);
      tellEggs(player);
    }),
    serve(packets.courierAsk, offer),
    serve(packets.courierAccept, (player) => {
      // Asked again, since things may have changed after the offer was sent. A denial is answered
      // with a new offer that carries the reason.
      if (denialOf(player)) offer(player);
      else new Delivery(player);
    }),
    serve(packets.courierPutDown, onRun(putDown)),
    serve(packets.courierPickUp, onRun(pickUp)),
    serve(
      packets.courierAbandon,
      onRun((run) => void run.end(FX.LOST)),
    ),
    serve(packets.courierClaim, onRun(claim)),
  ],
};
