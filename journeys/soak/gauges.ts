import type { Page } from 'playwright';

declare global {
  /** What a page notes during an evening. */
  var watched: { whispers: number[]; frameTimes: number[]; draws: boolean };
}

/** What must end where it began. */
export interface Gauges {
  heapMb: number;
  nodes: number;
  listeners: number;
  /** The script time of a usual frame on the green, where each round ends. */
  frameMs: number;
}

const FRAMES_TIMED = 120;

/** A mean would tell more of the machine's other work. */
export const middle = (numbers: number[]): number => numbers.sort((a, b) => a - b)[numbers.length >> 1];

/** Before the page is loaded: its frames are timed, and drawn only for a look. */
export async function watchPage(page: Page): Promise<void> {
  // Outside the test runner, functions are compiled with calls of a helper that the page doesn't have.
  await page.addInitScript(`globalThis.__name = (it) => it; (${install})();`);
}

function install(): void {
  globalThis.watched = { whispers: [], frameTimes: [], draws: false };
  const request = requestAnimationFrame;
  let [stamp, spent] = [0, 0];
  globalThis.requestAnimationFrame = (run) =>
    request((now) => {
      if (now !== stamp) {
        watched.frameTimes.push(spent);
        [stamp, spent] = [now, 0];
      }
      const start = performance.now();
      run(now);
      spent += performance.now() - start;
    });
  let made: typeof renderer | undefined;
  Object.defineProperty(globalThis, 'renderer', {
    configurable: true,
    get: () => made,
    set(real: typeof renderer) {
      made = real;
      for (const name of ['render', 'clear'] as const) {
        const draw = real[name].bind(real) as (...args: unknown[]) => void;
        real[name] = (...args: unknown[]) => watched.draws && draw(...args);
      }
    },
  });
}

/** Draws one frame, with all that it puts on the graphics card. */
export async function look(page: Page, path?: string): Promise<void> {
  await page.evaluate(async () => {
    watched.draws = true;
    await new Promise(requestAnimationFrame);
    watched.draws = false;
  });
  if (path) await page.screenshot({ path });
}

export async function readGauges(page: Page): Promise<Gauges> {
  await page.evaluate(() => void (watched.frameTimes.length = 0));
  await page.waitForFunction((enough) => watched.frameTimes.length >= enough, FRAMES_TIMED);
  const times = await page.evaluate(() => watched.frameTimes);
  const tools = await page.context().newCDPSession(page);
  // While a script listens, the browser keeps every logged packet for it; a player's keeps only the last lines.
  await tools.send('Runtime.discardConsoleEntries');
  await tools.send('HeapProfiler.collectGarbage');
  const { usedSize, backingStorageSize = 0 } = await tools.send('Runtime.getHeapUsage');
  const { nodes, jsEventListeners } = await tools.send('Memory.getDOMCounters');
  await tools.detach();
  return {
    heapMb: (usedSize + backingStorageSize) / 2 ** 20,
    nodes,
    listeners: jsEventListeners,
    frameMs: middle(times),
  };
}
