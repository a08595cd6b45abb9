/** Clock and timers, in milliseconds. */
export interface Timekeeper {
  now(): number;
  /** Answers what calls it off. */
  after(delay: number, act: () => void): () => void;
}

/** The clock by which packets, swings and the server's pace are compared. */
export const WALL_CLOCK: Timekeeper = {
  now: () => Date.now(),
  after(delay, act) {
    const timer = setTimeout(act, delay);
    return () => clearTimeout(timer);
  },
};
