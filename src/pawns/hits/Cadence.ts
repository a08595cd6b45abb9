import { CombatPace } from '../../gamedata/combat/CombatPace';

/** After a pause of so many periods a fight opens anew. */
export const OPENING_PERIODS = 1.5;
/** A change of the attack speed by more than this makes the measured gaps worthless. */
const SPEED_TOLERANCE = 0.05;
const NOBODY = -1;

/** The rhythm in which the server really deals one attacker's blows. Times are milliseconds. */
export class Cadence {
  /** 0 before the first. */
  lastBlowAt = 0;
  #defender = NOBODY;
  #gaps: number[] = [];
  #nominal = 0;

  /** Takes the period that the attack speed gives, and answers the measured one. */
  period(nominal: number): number {
    if (Math.abs(nominal - this.#nominal) > SPEED_TOLERANCE * nominal) {
      this.#gaps = [];
      this.#nominal = nominal;
    }
    return CombatPace.cadenceMs(this.#gaps, nominal);
  }

  /** Whether the last blow fell on somebody else. */
  isNewTarget(defender: number): boolean {
    return this.#defender !== NOBODY && this.#defender !== defender;
  }

  /** Answers whether the blow opens a fight. */
  noteBlow(now: number, defender: number, nominal: number): boolean {
    const { CADENCE_MIN_FRAC, CADENCE_MAX_FRAC, CADENCE_WINDOW } = CombatPace;
    const gap = now - this.lastBlowAt;
    const opens = defender !== this.#defender || gap > OPENING_PERIODS * this.period(nominal);
    if (!opens && gap >= CADENCE_MIN_FRAC * nominal && gap <= CADENCE_MAX_FRAC * nominal) {
      this.#gaps.push(gap);
      if (this.#gaps.length > CADENCE_WINDOW) this.#gaps.shift();
    }
    this.lastBlowAt = now;
    this.#defender = defender;
    return opens;
  }
}
