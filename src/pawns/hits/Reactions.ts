import { Backlog } from './Backlog';
import { IMPACT_DELAY_MS, PENDING_HIT_FALLBACK_MS, RECENT_SWING_MS } from './const';
import type { Timekeeper } from './Timekeeper';

/** Sparks, flinches and deaths that wait for a contact: of the attacker's weapon, or of its skill. */
export class Reactions {
  readonly waiting: Backlog;
  /** The last marker plus its impact delay, which may lie a moment ahead; -Infinity before the first. */
  contactAt = -Infinity;
  impactDelay = IMPACT_DELAY_MS;
  readonly #time: Timekeeper;

  constructor(time: Timekeeper, whenShown: (count: number) => void) {
    this.#time = time;
    this.waiting = new Backlog(time, whenShown);
  }

  /** Milliseconds; below 0 while the weapon is about to connect. */
  sinceContact(): number {
    return this.#time.now() - this.contactAt;
  }

  /** With `waitForMarker` it belongs to a later contact than the one that has just been. */
  queue(react: () => void, waitForMarker: boolean, kills: boolean): void {
    this.waiting.add(react, kills);
    const since = waitForMarker ? Infinity : this.sinceContact();
    if (since < 0) this.waiting.arm(-since);
    else if (since < RECENT_SWING_MS) this.waiting.flush();
    else if (!this.waiting.isArmed) this.waiting.arm(PENDING_HIT_FALLBACK_MS);
  }

  noteMarker(impactDelay: number): void {
    this.impactDelay = impactDelay;
    this.contactAt = this.#time.now() + impactDelay;
    this.waiting.arm(impactDelay);
  }

  forgetContact(): void {
    this.contactAt = -Infinity;
  }
}
