/*
 * Compares what two kinds of crowd cost the main thread of a page. Each kind gathers in a room
 * page of its own within one game, and stays there while the rounds alternate between the two. The
 * answer is the middle of fifteen ratios, so a few odd rounds don't count.
 */
import { type Game, openGame } from '../journeys/support/openGame';
import { openRoom } from '../journeys/support/openRoom';
import type { Measurement } from './measure';
import type { Crowd } from './support/looksCrowd';

const ROUNDS = 15;
const FRAMES = 30;

/** Answers what times a round of frames, on the clock of the page's own thread: a busy machine doesn't count. */
async function openCrowd(game: Game, kind: Crowd): Promise<() => Promise<number>> {
  const { page } = await openRoom(game, 'looks');
  // A page loads a module once, so play() finds the crowd that gather() left in it, though each
  // call imports the file again.
  const call = (what: string) => page.evaluate(`import('/bench/support/looksCrowd.ts').then((crowd) => crowd.${what})`);
  await call(`gather('${kind}')`);
  const inspector = await page.context().newCDPSession(page);
  await inspector.send('Performance.enable', { timeDomain: 'threadTicks' });
  const clock = async () => {
    const { metrics } = await inspector.send('Performance.getMetrics');
    // ThreadTime is a running total, so a round is the difference of two readings.
    return metrics.find(({ name }) => name === 'ThreadTime')!.value;
  };
  return async () => {
    const start = await clock();
    await call(`play(${FRAMES})`);
    return (await clock()) - start;
  };
}

async function compare(ours: Crowd, other: Crowd): Promise<number> {
  const game = await openGame({ path: '/appversion', browser: { viewport: { width: 320, height: 180 } } });
  try {
    // In turns: a page draws for real until its crowd has gathered.
    const timeOurs = await openCrowd(game, ours);
    const timeOther = await openCrowd(game, other);
    const ratios: number[] = [];
    while (ratios.length < ROUNDS) ratios.push((await timeOurs()) / (await timeOther()));
    // 15 >> 1 is 7, the eighth of the sorted fifteen.
    return ratios.sort((a, b) => a - b)[ROUNDS >> 1];
  } finally {
    await game.close();
  }
}

export default [
  {
    name: 'forty figures in full splendour / the same figures plain',
    limit: 3,
    measure: () => compare('splendid', 'plain'),
  },
  { name: 'forty riders / forty walkers', limit: 2, measure: () => compare('riders', 'walkers') },
] satisfies Measurement[];
