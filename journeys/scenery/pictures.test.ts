/**
 * Both renderers make the same picture. Each room of the showroom takes part by itself, as it opens; with ALL_PICTURES=1
 * also after each of its buttons, and so does every land.
 */
import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { PLACES } from '#sampleworld/tables/zones/places';
import { drawOnlyToCompare, expectSamePicture } from '../support/expectSamePicture';
import { type Game, openGame } from '../support/openGame';

const ALL = Boolean(process.env.ALL_PICTURES);
const TIMEOUT = ALL ? 1_200_000 : 600_000;

/** By room: the buttons that bring something to draw which no other picture has. */
const TELLING: Readonly<Record<string, string[]>> = {
  events: ['Eggs', 'Bursts'],
  labels: ['Snow', 'Halloween'],
  looks: ['Stealth', 'Bosses'],
};
/** Without a file on its way: by then what a room or a button has set going is in the picture. */
const QUIET_FRAMES = 60;

let game: Game;
let page: Page;

beforeAll(async () => {
  // The browser must be able to show WebGPU; the switch is kept out of it by each address.
  game = await openGame({
    path: '/appversion',
    config: { webgl: false },
    browser: { viewport: { width: 480, height: 270 } },
  });
  page = game.page;
  await drawOnlyToCompare(page);
});
afterAll(() => game?.close());

/** Answers whether the room draws a scene. */
async function enter(room: string): Promise<boolean> {
  await page.goto(`${game.host.url}/showroom/?${room}#webgl`);
  const isOpen = () => Boolean(document.body.dataset.ready || globalThis.StateManager?._activeState);
  await page.waitForFunction(isOpen, undefined, { timeout: 90_000 });
  await letPlay();
  return page.evaluate(() => globalThis.scene?.getObjectByProperty('isMesh', true) !== undefined);
}

function letPlay(): Promise<void> {
  return page.evaluate(async (frames) => {
    for (let quiet = 0; quiet < frames; quiet++) {
      await new Promise(requestAnimationFrame);
      if (globalThis.TORVLoader?.inflight || globalThis.TORVLoader?.parseBacklog()) quiet = 0;
    }
  }, QUIET_FRAMES);
}

test('every room of the showroom', { timeout: TIMEOUT }, async () => {
  await page.goto(`${game.host.url}/showroom/`);
  await page.waitForSelector('nav a');
  const rooms = await page.$$eval('nav a', (links) => links.map((link) => link.getAttribute('href')!.split('?')[1]));
  const compared: string[] = [];
  for (const room of rooms) {
    if (!(await enter(room))) continue;
    compared.push(room);
    await expectSamePicture(page, room);

    const buttons = page.locator('.bench button');
    for (const name of ALL ? await buttons.allTextContents() : (TELLING[room] ?? [])) {
      const button = buttons.getByText(name, { exact: true }).first();
      // An earlier button may have taken it away.
      if (ALL && (await button.count()) === 0) continue;
      await button.dispatchEvent('click');
      await letPlay();
      await expectSamePicture(page, `${room} ${name}`);
    }
  }
  expect(compared).toEqual(expect.arrayContaining(['village', 'flight', 'people', 'effects']));
});

test('a land in batches, as the packaged apps draw it', { timeout: TIMEOUT }, async () => {
  await enter('flight');
  await page.evaluate(() => {
    AndroidShell.isNativeApp = () => true;
    return new Promise<void>((done) => flight.visit(1, done));
  });
  await letPlay();
  await expectSamePicture(page, 'batches');
});

test.runIf(ALL)('every land', { timeout: TIMEOUT }, async () => {
  await enter('flight');
  for (const zone of Object.keys(PLACES).map(Number)) {
    await page.evaluate((number) => new Promise<void>((done) => flight.visit(number, done)), zone);
    await letPlay();
    await expectSamePicture(page, `land ${zone}`);
  }
});
