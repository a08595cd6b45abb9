import type { ActorObject } from './ActorObject';
import { isPlayer } from './ZoneObject';

/** Milliseconds from one of its blows to the next, as its attack speed gives them. */
export function swingPeriodOf(actor: ActorObject): number {
  const base = isPlayer(actor) ? CombatPace.BASE_SWING_MS : CombatPace.MONSTER_SWING_MS;
  return CombatPace.swingPeriodMs(actor.stats.getAttackSpeed(), base);
}
