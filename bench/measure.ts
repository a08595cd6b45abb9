/** Two ways to do the same work, timed against each other. */
export interface Comparison {
  name: string;
  /** How many times as long as the other way ours may take. */
  limit: number;
  /** Fewer for what takes seconds. */
  rounds?: number;
  /** More for what is uneven from one time to the next. */
  roundMs?: number;
  /** Prepares the work, and answers both ways to do it once. */
  prepare(): Ways | Promise<Ways>;
}

/** A ratio that isn't one of two averages, such as that of the worst frame to the usual one. */
export interface Measurement {
  name: string;
  limit: number;
  measure(): Promise<number>;
}

/** Either may answer with a promise. */
interface Ways {
  ours(): unknown;
  other(): unknown;
  /** Untimed, before each round of either: for work that takes long and needs a fresh start. */
  before?(): unknown;
  close?(): unknown;
}

export interface Result {
  name: string;
  ratio: number;
  limit: number;
}

const ROUNDS = 25;
/** Long enough for the clock of a browser, which is coarse. */
const ROUND_MS = 20;

/** Measures what a file of comparisons exports; runs in Node.js and in the browser alike. */
export async function measureFile(path: string): Promise<Result[]> {
  const entries: (Comparison | Measurement)[] = (await import(/* @vite-ignore */ path)).default;
  const results: Result[] = [];
  for (const entry of entries) {
    const { name, limit } = entry;
    if ('measure' in entry) {
      results.push({ name, limit, ratio: await entry.measure() });
      continue;
    }
    const ways = await entry.prepare();
    results.push({ name, limit, ratio: await compare(ways, entry.rounds, entry.roundMs) });
    await ways.close?.();
  }
  return results;
}

/** The middle ratio of many short rounds, taken in turns, so that a busy moment of the machine strikes both. */
async function compare({ ours, other, before }: Ways, rounds = ROUNDS, roundMs = ROUND_MS): Promise<number> {
  const ourTimes = await timesPerRound(ours, before, roundMs);
  const otherTimes = await timesPerRound(other, before, roundMs);
  const ratios: number[] = [];
  for (let round = 0; round < rounds; round++) {
    ratios.push(
      (await time(ours, ourTimes, before)) / ourTimes / ((await time(other, otherTimes, before)) / otherTimes),
    );
  }
  return ratios.sort((a, b) => a - b)[rounds >> 1];
}

async function timesPerRound(work: () => unknown, before: Ways['before'], roundMs: number): Promise<number> {
  let times = 1;
  while ((await time(work, times, before)) < roundMs) times *= 2;
  return times;
}

async function time(work: () => unknown, times: number, before: Ways['before']): Promise<number> {
  await before?.();
  const start = performance.now();
  for (let i = 0; i < times; i++) {
    const result = work();
    if (result instanceof Promise) await result;
  }
  return performance.now() - start;
}
