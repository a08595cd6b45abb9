import { PLACES } from '#sampleworld/tables/zones/places';
import { openPlayground, type Playground } from '../journeys/support/openPlayground';
import { wearOldGear } from '../journeys/support/wearOldGear';
import type { Measurement } from './measure';

const SETTLE_MS = 2000;
/** The browser's own beginning of a frame: it looks under a resting mouse before it calls any script. */
const FRAME_BEGINS = 'BeginMainThreadFrame';
const TRACED = ['devtools.timeline', 'disabled-by-default-devtools.timeline.frame'];

interface TraceEvent {
  name: string;
  ts: number;
  args: { elementCount?: number; data?: { message?: string } };
}

async function trace({ browser, page }: Playground, work: () => Promise<unknown>): Promise<TraceEvent[]> {
  await page.waitForTimeout(SETTLE_MS);
  await browser.startTracing(page, { categories: TRACED });
  await work();
  const events: TraceEvent[] = JSON.parse(String(await browser.stopTracing())).traceEvents;
  return events.sort((a, b) => a.ts - b.ts);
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
    const frames = [0];
    for (const { name } of await trace(game, () => page.waitForTimeout(ms))) {
      if (name === FRAME_BEGINS) frames.push(0);
      else if (name === 'Layout') frames[frames.length - 1]++;
    }
    return frames;
  } finally {
    await game.close();
  }
}

/** One careless selector has the whole HUD styled anew for every window that opens. */
async function restyledByAWindow(): Promise<number> {
  const game = await openPlayground();
  try {
    const { page } = await game.enter({ name: 'Warden' });
    let own = 0;
    const events = await trace(game, async () => {
      own = await page.evaluate<number>(`{
        document.body.offsetWidth;
        console.timeStamp('opens');
        const box = ui.messageBox('Good evening.')._element;
        box.offsetWidth;
        console.timeStamp('is open');
        box.querySelectorAll('*').length + 1;
      }`);
    });
    const [from, to] = ['opens', 'is open'].map((mark) => events.findIndex(({ args }) => args.data?.message === mark));
    return events.slice(from, to).reduce((sum, { args }) => sum + (args.elementCount ?? 0), 0) / own;
  } finally {
    await game.close();
  }
}

export default [
  {
    // It is measured a few times while it is filled and placed. The HUD has a hundred times its elements.
    name: 'elements styled when a message box opens over the whole HUD / its own',
    limit: 5,
    measure: restyledByAWindow,
  },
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
