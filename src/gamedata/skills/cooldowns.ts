import { SKILL } from '../../loaders/columns';
import { isWithin } from '../../util/isWithin';

/** The skill table counts in fifths of a second. */
const STEPS_PER_SECOND = 5;

/** Since a moment of the wall clock, for so many seconds. */
export interface StartedCooldown {
  start: number;
  duration: number;
}

/** Seconds. */
export interface Cooldown {
  remaining: number;
  duration: number;
}

/** The seconds after which a skill of this row can be used again. */
export const cooldownOf = (cells: readonly number[]): number => cells[SKILL.COOLDOWN] / STEPS_PER_SECOND;

/** Null once it has run out. */
export function cooldownLeft({ start, duration }: StartedCooldown): Cooldown | null {
  return isWithin(duration * 1000, start) ? { remaining: duration - (Date.now() - start) / 1000, duration } : null;
}
