/**
 * `npm run bench` compares our way with the plainest or the best-known way to do the same work.
 *
 * Each `bench/NAME.bench.ts` runs in Node.js, each `bench/NAME.browser.bench.ts` in a page of the local host. Both
 * export a list, and do the same work in both ways:
 *
 *     export default [
 *       {
 *         name: 'read a table',
 *         limit: 1.5, // ours may take this many times as long
 *         prepare() {
 *           const bytes = …;
 *           return { ours: () => readTable(bytes), other: () => plainLoop(bytes) };
 *         },
 *       },
 *     ] satisfies Comparison[];
 *
 * With a name it runs the files that begin so. With `--json` it prints one line `{"name","ratio","limit"}` a comparison.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { openGame } from '../journeys/support/openGame';
import type { Result } from './measure';

const only = process.argv.slice(2).find((word) => !word.startsWith('-')) ?? '';
const files = readdirSync('bench').filter((file) => file.endsWith('.bench.ts') && file.startsWith(only));
const inBrowser = files.filter((file) => file.endsWith('.browser.bench.ts'));
const json = process.argv.includes('--json');

const results: Result[] = [];
for (const file of files) if (!inBrowser.includes(file)) results.push(...(await measureApart(file)));
if (inBrowser.length) results.push(...(await measureInBrowser()));

if (json) {
  for (const { name, ratio, limit } of results) console.log(JSON.stringify({ name, ratio, limit }));
} else {
  console.table(
    results.map(({ name, ratio, limit }) => ({
      'ours against the other way': name,
      ratio: ratio.toFixed(2),
      limit: limit.toFixed(2),
      '': ratio > limit ? 'too slow' : 'fine',
    })),
  );
}
if (results.some(({ ratio, limit }) => ratio > limit)) process.exitCode = 1;

/** In a fresh process, so that what one file leaves running doesn't slow the next. */
async function measureApart(file: string): Promise<Result[]> {
  const worker = fork(fileURLToPath(new URL('./measureApart.ts', import.meta.url)), [`./${file}`]);
  const failed = once(worker, 'exit').then(() => {
    throw new Error(`bench/${file} ended without a result.`);
  });
  const [found] = await Promise.race([once(worker, 'message'), failed]);
  return found;
}

async function measureInBrowser(): Promise<Result[]> {
  // Any page of the host will do, as long as it runs no client of its own.
  const { page, close } = await openGame({ path: '/appversion' });
  try {
    const found: Result[] = [];
    for (const file of inBrowser) {
      // What one file puts in a service's place must not reach the next
      await page.reload();
      found.push(
        ...(await page.evaluate<Result[]>(
          `import('/bench/measure.ts').then((it) => it.measureFile('/bench/${file}'))`,
        )),
      );
    }
    return found;
  } finally {
    await close();
  }
}
