import { HIT_FLAG_CRITICAL, HIT_FLAG_DEAD } from '../../net/packets/values/objectCodes';

/** The level that each dummy is shown as, by its row of the NPC table. */
export const TD_DUMMIES: Readonly<Record<number, number>> = { 4004: 1, 4005: 120, 4006: 240 };
export const TD_TEST_MS = 10_000;
/** Over less, the opening hit alone would read as a huge figure. */
const SHORTEST_SPAN_MS = 1000;

/** Ten seconds of the player's blows at one dummy, from when it is made. */
export class DamageTest {
  readonly dummyIdx: number;
  readonly level: number;
  readonly startedAt = Date.now();
  total = 0;
  hits = 0;
  crits = 0;
  misses = 0;

  constructor(dummyIdx: number, level: number) {
    this.dummyIdx = dummyIdx;
    this.level = level;
  }

  get elapsed(): number {
    return Math.min(TD_TEST_MS, Date.now() - this.startedAt);
  }

  /** Milliseconds since its end; below 0 while it runs. */
  get sinceEnd(): number {
    return Date.now() - this.startedAt - TD_TEST_MS;
  }

  get done(): boolean {
    return this.sinceEnd >= 0;
  }

  get dps(): number {
    return (this.total * 1000) / Math.max(SHORTEST_SPAN_MS, this.elapsed);
  }

  count(dummyIdx: number, amount: number, flags: number): void {
    if (this.done || dummyIdx !== this.dummyIdx) return;
    if (!(amount > 0 || flags & HIT_FLAG_DEAD)) {
      this.misses++;
      return;
    }
    this.total += Math.max(0, amount || 0);
    this.hits++;
    if (flags & HIT_FLAG_CRITICAL) this.crits++;
  }
}
