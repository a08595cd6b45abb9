/** What the escort's banner says of the run. */
import type { EscortFx, EscortResult } from '#src/gamedata/escorts/DragonEgg';
import * as wire from '#src/net/packets/game/escorts/dragonEgg';

const { BRIDGE, EGG, EGG_FX: FX, ESCORT_PHASE: PHASE, GUARD } = wire;

type Flash = [title: string, line: string, holdMs?: number];

const GATE_IS_OPEN = 'The Nest Gate is open!';

/**
 * The default is evaluated at each call, so without an argument the words describe the model as it
 * is now. The egg state is read beside the phase because a delivery can come while the round still
 * runs, and because it decides how the ended phase is told.
 */
export function phaseText({ phase, total, eggState, checkpointsDone, registered } = DragonEgg): [string, string] {
  const isDelivered = eggState === EGG.DELIVERED;
  switch (phase) {
    case PHASE.REGISTER:
      return ['DRAGON EGG', `Your team is arriving in the Dragon Arena (${total})`];
    case PHASE.COUNTDOWN:
      return ['GET READY', 'The egg is about to appear on the altar.'];
    case PHASE.ROUND:
      if (isDelivered) return ['DELIVERED', 'The egg is safe in the nest!'];
      return ['ESCORT', registered ? `Ward ${checkpointsDone}/3` : `${total} escorts in the arena`];
    case PHASE.ENDED:
      return isDelivered
        ? ['DELIVERED', 'The dragon egg is safe.']
        : ['ESCORT OVER', 'The egg did not reach the nest.'];
    default:
      return ['', ''];
  }
}

export function carrierText(): string {
  // The player's own carrying is tested first, or they would read their own name as that of the
  // carrier.
  if (DragonEgg.isCarrier()) return 'You carry the egg';
  return DragonEgg.eggState === EGG.CARRIED ? `Carrier: ${DragonEgg.carrierName}` : '';
}

export function sealText({ bridgeState, bridgeProgress } = DragonEgg): string {
  if (bridgeState === BRIDGE.BUILT) return 'Seal: open';
  // The progress is a share, so 0.456 reads as 46%.
  if (bridgeState === BRIDGE.BUILDING) return `Seal: opening ${Math.round(100 * bridgeProgress)}%`;
  return `Seal: closed (switches ${DragonEgg.switchTally()})`;
}

export function guardianText({ guardState } = DragonEgg): string {
  if (guardState === GUARD.BLOCKING) return `Guardian: blocking (lures ${DragonEgg.lureTally()})`;
  if (guardState === GUARD.DISTRACTED) return 'Guardian: distracted';
  // Whatever state is not named here reads as waiting.
  return guardState === GUARD.DEFEATED ? 'Guardian: defeated' : 'Guardian: waiting';
}

/** Of a loose egg; `left` is the share of its time. */
export function alertOf(run = DragonEgg): { look: string; text: string; left: number } {
  // Rounding up keeps 400 ms at '1s', so no alert says 0s while time is left.
  const seconds = (ms: number) => `${Math.ceil(ms / 1000)}s`;
  if (run.eggState === EGG.THIEF) {
    const text = `THIEF! Kill it -- ${seconds(run.thiefMsLeft())} before it escapes`;
    return { look: 'de-alert-thief', text, left: run.thiefMsLeft() / run.thiefTotalMs };
  }
  // The bar follows the ground time both while the egg is locked and after, so it does not jump
  // when the lock ends; only the text counts the lock down.
  const left = run.groundMsLeft() / run.groundTotalMs;
  return run.lockMsLeft() > 0
    ? { look: 'de-alert-locked', text: `EGG DROPPED -- steady in ${seconds(run.lockMsLeft())}`, left }
    : { look: 'de-alert-grab', text: `GRAB THE EGG! Thief in ${seconds(run.groundMsLeft())}`, left };
}

/**
 * Null means that nothing is flashed. A third element sets how long the flash stays; without one
 * the caller's own default applies.
 */
export function flashOf({ kind, value, objectIdx }: EscortFx): Flash | null {
  switch (kind) {
    case FX.WARD:
      return [DragonEgg.wardName(value).toUpperCase(), `Checkpoint ${value} of 3 -- the egg steadies.`];
    case FX.BRIDGE_BUILT:
      return ['THE SEAL OPENS', 'Carry the egg across the plaza!'];
    case FX.GUARD_DOWN:
      return ['GUARDIAN DEFEATED', GATE_IS_OPEN];
    case FX.GUARD_DISTRACTED:
      return ['GUARDIAN DISTRACTED', GATE_IS_OPEN];
    case FX.DELIVERED:
      return ['EGG DELIVERED!', 'The dragon egg is safe in its nest.', 3200];
    case FX.THIEF_ESCAPE:
      // An escape that carries a value is passed over without a flash.
      return value ? null : ['THE THIEF ESCAPED', 'The egg is back at the last ward -- and weaker.'];
    case FX.DROP: {
      // Without a value it was set down on purpose.
      const isOwn = DragonEgg.isCarrier() || objectIdx === MC?.serverObjectIdx;
      // Only the player who lost the egg is told. Comparing the object index as well catches the
      // case where the model no longer counts that player as the carrier.
      return value && isOwn ? ['EGG DROPPED', 'Someone grab it!', 1200] : null;
    }
    default:
      return null;
  }
}

/** A line for the pay, and one for the deeds. */
export function resultText(result: EscortResult): string {
  const { tokens, points, ruze, flags, carrySeconds, mobKills, recoveries, cooldownSeconds } = result;
  // Each bonus word owns a bit of `flags`: were two words given bits 1 and 4, flags of 5 would
  // list both.
  const bonuses = Object.entries(wire.ESCORT_BONUS).flatMap(([word, bit]) => (flags & bit ? [word] : []));
  // A figure of 0 leaves a falsy entry here, which is filtered out below, so no '0 RP' is shown.
  const pay = [
    tokens && `+${tokens} Union Tokens`,
    points && `${points} RP`,
    ruze && `${ruze.toLocaleString()} ruze`,
    bonuses.length && `bonus: ${bonuses.join(', ')}`,
  ];
  const deeds = [
    carrySeconds && `carried ${carrySeconds}s`,
    mobKills && `${mobKills} kills`,
    recoveries && `${recoveries} recoveries`,
    cooldownSeconds && `next run in ${DragonEgg.formatWait(cooldownSeconds)}`,
  ];
  // A player who did not help gets one fixed line in place of the pay, but the deeds are still
  // listed. The second filter drops a line that came out empty, so no stray line break is left.
  return [result.active ? pay : ['You did not help this time -- no reward'], deeds]
    .map((parts) => parts.filter(Boolean).join('  ·  '))
    .filter(Boolean)
    .join('\n');
}
