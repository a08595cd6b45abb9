/** `npm run soak -- MINUTES [SEED]`: an evening in the game. It ends red if anything is lost, doubled, or grows. */
import { mkdir } from 'node:fs/promises';
import { Evening } from './Evening';
import { type Gauges, middle } from './gauges';

const PICTURES = '.cache/soak';
/** How much more than early in the evening a gauge may show at its end. */
const LIMITS: Gauges = { heapMb: 1.05, nodes: 1.05, listeners: 1.05, frameMs: 1.25 };
/** With fewer, caches and the chat are still filling. */
const LEAST_ROUNDS = 16;

const [minutes = 60, seed] = process.argv.slice(2).map(Number);
if (!(minutes > 0)) {
  console.error('Say how many minutes the evening lasts: npm run soak -- 60');
  process.exit(2);
}

await mkdir(PICTURES, { recursive: true });
const readings = await Evening.play({
  minutes,
  seed,
  pictures: PICTURES,
  onRound(round, { heapMb, nodes, listeners, frameMs }) {
    console.log(
      `Round ${round}: ${heapMb.toFixed(1)} MB, ${nodes} nodes, ${listeners} listeners, ${frameMs.toFixed(1)} ms a frame`,
    );
  },
});
console.log(`Nothing was lost or doubled, and no window stayed. Pictures are in ${PICTURES}.`);

const quarter = readings.length >> 2;
if (readings.length < LEAST_ROUNDS) console.log('The evening was too short to judge memory and frame time.');
else
  for (const name of Object.keys(LIMITS) as (keyof Gauges)[]) {
    // Of memory the least: between two looks the renderer still holds the land that it drew last.
    const usual = name === 'heapMb' ? (values: number[]) => Math.min(...values) : middle;
    const values = readings.map((each) => each[name]);
    const growth = usual(values.slice(-quarter)) / usual(values.slice(quarter, 2 * quarter));
    console.log(`${name}: the last quarter has ${growth.toFixed(2)} times the second's (at most ${LIMITS[name]})`);
    if (growth > LIMITS[name]) process.exitCode = 1;
  }
// The scripted players' clients keep timers of their own.
process.exit();
