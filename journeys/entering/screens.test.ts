/*
 * Plays two accounts on one page, the second in a frame, and checks that they hinder each other
 * only where they should. First the frame fails to load in three ways, then it opens, loses its
 * line, and finally goes when screen 1 logs out. The tests build on one another: `torv` is there
 * from the start, while `second` is set by the test that opens the frame and used by the next one.
 */
import type { Frame, Route } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { arrival } from '../support/arrival';
import { chooseCharacter, hurryTitle, logIn } from '../support/logIn';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';

let game: Playground;
let torv: Visitor;
let second: Frame;

const playing = () => [...game.zones.players].map(({ character }) => character.name).sort();
/**
 * Gives screen 1 first and screen 2 second; of the two, the one being looked at answers false.
 */
const hiddenOnes = () => Promise.all([torv.page, second].map((screen) => screen.evaluate(() => DualClient.isHidden())));

beforeAll(async () => {
  game = await openPlayground();
  torv = await game.enter();
  // Names the account of screen 1, so that a login with it on screen 2 can be refused. That login
  // writes `Player`, so the case of the letters must not matter.
  await torv.page.evaluate(() => DualClient.setAccount('player'));
  // Screen 2 goes the player's way, by the title.
  await torv.page.route('**/config.js', async (route) =>
    route.fulfill({
      body: `${await (await route.fetch()).text()} delete config.state;`,
      contentType: 'text/javascript',
    }),
  );
});
afterAll(() => game?.close());

async function openSecond(): Promise<void> {
  await torv.page.click('.exp-strip .tb-dual-switch');
  await torv.page.click('.message-box .button:has-text("Open")');
}

test.each<[string, RegExp, (route: Route) => Promise<void>]>([
  [
    'main script is lost',
    /\/assets\/index-[^/]+\.js$/,
    (route) => (route.request().resourceType() === 'script' ? route.abort() : route.continue()),
  ],
  ['page meets a dead line', /\/$/, (route) => route.abort()],
  ['page is refused', /\/$/, (route) => route.fulfill({ status: 502, body: 'Bad gateway' })],
])('a second screen whose %s gives the first one back', async (_what, address, fail) => {
  const { page } = torv;
  // Screen 1 is loaded already, so the route meets only what the second screen asks for.
  await page.route(address, fail);
  await openSecond();
  await page.locator('.message-box', { hasText: 'Screen 2 could not be loaded.' }).locator('.button').click();
  expect(await page.evaluate(() => [DualClient.hasGuest(), DualClient.isHidden()])).toEqual([false, false]);
  await page.unroute(address);
  // The failures were provoked, so their errors are dropped; the last test expects the list to be
  // empty.
  game.errors.length = 0;
});

test('a second account plays on the same page, while the first goes on behind it', async () => {
  const { page, player } = torv;
  await openSecond();
  second = (await (await page.waitForSelector('.tb-dual-frame')).contentFrame())!;
  await hurryTitle(second);
  await logIn(second, 'Player');
  await second.locator('.dialog', { hasText: 'already playing on screen 1' }).locator('.button:visible').click();
  await logIn(second, 'staff');
  await chooseCharacter(second);
  await arrival(second);
  expect([playing(), await hiddenOnes()]).toEqual([
    ['Torv', 'Warden'],
    [true, false],
  ]);

  // Screen 1 is hidden now. That its character still gets to within 0.3 of a point 4 units away
  // shows that it goes on running.
  const goal = player.character.position.x + 4;
  await page.evaluate((x) => void GC.moveTo(x, MC!.position.y), goal);
  await page.waitForFunction((x) => Math.abs(MC!.position.x - x) < 0.3, goal);
  await second.click('.tb-dual-switch[title="Switch to screen 1 (Torv)"]');
  expect(await hiddenOnes()).toEqual([false, true]);
});

test('a cut line of one leaves the other alone', async () => {
  const channelOf = () => __tbSocketIo.id;
  const [first, cut] = [await torv.page.evaluate(channelOf), await second.evaluate(channelOf)];
  await second.evaluate(() => void __tbSocketIo.io.engine.close());
  // The id is undefined while the line is down and differs once a new one stands, so the poll
  // waits for a value that is neither undefined nor the old id.
  await expect.poll(async () => [cut, undefined].includes(await second.evaluate(channelOf))).toBe(false);
  await second.evaluate(() => netGame!.chatSay('Still here.'));
  await torv.page.getByText('Still here.').first().waitFor();
  expect([await torv.page.evaluate(channelOf), playing()]).toEqual([first, ['Torv', 'Warden']]);
});

test("screen 1's logout takes screen 2 along", async () => {
  await torv.page.locator('.hud-tile[data-action=logout]').dispatchEvent('click');
  await torv.page.click('.message-box .button:has-text("Logout")');
  await torv.page.locator('.tb-dual-frame').waitFor({ state: 'detached' });
  await expect.poll(playing).toEqual([]);
  expect([await torv.page.locator('.tb-dual-switch').count(), game.errors]).toEqual([0, []]);
});
