/*
 * Turns the state of the egg escort into the single line that tells the player what to do next.
 * The egg's state picks the branch first; while it is carried, the carrier and the escorts get
 * different advice for the same stretch of road. That stretch follows from the number of
 * checkpoints done, refined by the state of the bridge or the guardian. Nothing is stored, so the
 * text is as fresh as the run passed in.
 */
import { BRIDGE, EGG, GUARD } from '../../net/packets/game/escorts/dragonEgg';
import { distanceBetween } from '../../util/distanceBetween';
import { recoveryPoint } from './eggRoute';

type Run = typeof DragonEgg;

/** Metres from altar or ward beyond which a resting egg was put there by hand. */
const SET_DOWN_DISTANCE = 6;

/** The one thing that the player should do next. */
export function escortObjective(run: Run): string {
  switch (run.eggState) {
    case EGG.RESTING:
      return whileResting(run);
    case EGG.CARRIED:
      return run.isCarrier() ? forCarrier(run) : forEscort(run);
    case EGG.GROUND:
      return run.lockMsLeft() > 0
        ? 'The egg fell! It can be lifted in a moment...'
        : 'The egg is on the ground -- grab it before a thief does!';
    case EGG.THIEF:
      return 'A thief has the egg -- kill it before it escapes!';
    case EGG.DELIVERED:
      return 'The egg is safe in the nest!';
    default:
      return '';
  }
}

function whileResting(run: Run): string {
  const { eggPos, layout, recoveryIndex } = run;
  // A resting egg is either back at its recovery point or set down by a player, and only the
  // distance tells them apart. At 10 metres from the altar with index 0 it counts as set down, at
  // 5 metres as waiting on the altar.
  if (eggPos && layout && distanceBetween(eggPos, recoveryPoint(layout, recoveryIndex)) > SET_DOWN_DISTANCE) {
    return 'The egg is set down -- pick it up again when you are ready.';
  }
  return recoveryIndex
    ? `The egg is back at the ${run.wardName(recoveryIndex)} -- pick it up!`
    : 'The egg waits on the altar -- pick it up!';
}

function forCarrier(run: Run): string {
  const isAlone = run.total <= 1;
  if (run.checkpointsDone === 0) return 'Carry the egg up the walkway to the Dragon Seal.';
  if (run.checkpointsDone === 1) {
    if (run.bridgeState === BRIDGE.BUILT) return 'Cross the seal to the North Seal Ward.';
    return isAlone
      ? `Set the egg down and hold a seal switch yourself (${run.switchTally()}).`
      : `Wait at the seal -- escorts must hold the switches (${run.switchTally()}).`;
  }
  // Counts 0 and 1 have returned above, so what remains after this line is exactly 2, the stretch
  // to the Nest Gate Ward.
  if (run.checkpointsDone > 2) return 'Place the egg in the nest!';
  if (run.guardState !== GUARD.BLOCKING) return 'The gate is open -- reach the Nest Gate Ward.';
  return isAlone
    ? `Set the egg down, then gather the lure fruit (${run.lureTally()}) or defeat the guardian.`
    : 'The guardian blocks the Nest Gate -- your escorts must lure it off or defeat it.';
}

function forEscort(run: Run): string {
  if (run.checkpointsDone === 0) return `Guard ${run.carrierName} up to the Dragon Seal.`;
  if (run.checkpointsDone === 1) {
    return run.bridgeState === BRIDGE.BUILT
      ? 'Cover the crossing!'
      : `Hold the seal switches on the south corner platforms (${run.switchTally()})!`;
  }
  if (run.checkpointsDone > 2) return 'Almost there -- to the nest!';
  return run.guardState === GUARD.BLOCKING
    ? `Gather the lure fruit on the corner platforms (${run.lureTally()}) -- or defeat the guardian!`
    : 'The gate is open -- escort the egg!';
}
