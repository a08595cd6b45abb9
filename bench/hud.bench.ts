import { PLACES } from '#sampleworld/tables/places';
import { openPlayground } from '../journeys/support/openPlayground';
import { wearOldGear } from '../journeys/support/wearOldGear';
import type { Measurement } from './measure';

const SETTLE_MS = 2000;
/** The browser's own beginning of a frame: it looks under a resting mouse before it calls any script. */
const FRAME_BEGINS = 'BeginMainThreadFrame';
const TRACED = ['devtools.timeline', 'disabled-by-default-devtools.timeline.frame'];

interface TraceEvent {
  name: string;
  ts: number;
}

/** How often the page was laid out in each frame, by the browser's own trace, with the whole HUD open. */
async function layoutsByFrame(fights: false | 'by touch' | 'by mouse', ms: number): Promise<number[]> {
  const game = await openPlayground();
  try {
    const at = fights ? PLACES[1].herds[0] : undefined;
    const { page } = await game.enter({ name: 'Warden', at, prepare: wearOldGear });
    await page.evaluate(`{
      MC.medals.setExpiry(4, Date.now() + ${fights ? 50_000 : 9_000_000});
      // At rest, even the ping stays the same.
      if (${!fights}) globalThis.__tbSocketIo = {};
      (function everyFrame() { requestAnimationFrame(everyFrame); })();
    }`);
    if (fights === 'by mouse') await page.locator('.cb-auto').click();
    else if (fights) await page.locator('.cb-auto').dispatchEvent('click');
    await page.waitForTimeout(SETTLE_MS);
    await game.browser.startTracing(page, { categories: TRACED });
    await page.waitForTimeout(ms);
    const events: TraceEvent[] = JSON.parse(String(await game.browser.stopTracing())).traceEvents;
    const frames = [0];
    for (const { name } of events.sort((a, b) => a.ts - b.ts)) {
      if (name === FRAME_BEGINS) frames.push(0);
      else if (name === 'Layout') frames[frames.length - 1]++;
    }
    return frames;
  } finally {
    await game.close();
  }
}

export default [
  {
    name: 'layouts of the page in the worst frame of a fight without a mouse / one',
    limit: 1,
    measure: async () => Math.max(...(await layoutsByFrame('by touch', 15_000))),
  },
  {
    // To see what lies under it, the browser lays out what a packet has changed, before the frame's own changes.
    name: 'layouts of the page in the worst frame of a fight under a resting mouse / one',
    limit: 2,
    measure: async () => Math.max(...(await layoutsByFrame('by mouse', 15_000))),
  },
  {
    name: 'layouts of the page in the worst frame at rest / one',
    limit: 0,
    measure: async () => Math.max(...(await layoutsByFrame(false, 4000))),
  },
] satisfies Measurement[];
