/** Two ways to do the same work, timed against each other. */
export interface Comparison {
  name: string;
  /** How many times as long as the other way ours may take. */
  limit: number;
  /** Prepares the work, and answers both ways to do it once. */
  prepare(): Ways | Promise<Ways>;
}

interface Ways {
  ours(): unknown;
  other(): unknown;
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
  const comparisons: Comparison[] = (await import(/* @vite-ignore */ path)).default;
  const results: Result[] = [];
  for (const { name, limit, prepare } of comparisons) {
    results.push({ name, limit, ratio: compare(await prepare()) });
  }
  return results;
}

/** The middle ratio of many short rounds, taken in turns, so that a busy moment of the machine strikes both. */
function compare({ ours, other }: Ways): number {
  const ourTimes = timesPerRound(ours);
  const otherTimes = timesPerRound(other);
  const ratios: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    ratios.push(time(ours, ourTimes) / ourTimes / (time(other, otherTimes) / otherTimes));
  }
  return ratios.sort((a, b) => a - b)[ROUNDS >> 1];
}

function timesPerRound(work: () => unknown): number {
  let times = 1;
  while (time(work, times) < ROUND_MS) times *= 2;
  return times;
}

function time(work: () => unknown, times: number): number {
  const start = performance.now();
  for (let i = 0; i < times; i++) work();
  return performance.now() - start;
}
