/*
 * Checks that options take effect at once and outlast a reload, and that updating or wiping the
 * client ends in a fresh one even when requests never return. All tests share one page, which each
 * of them loads anew, so the way back into the world is walked again whenever it is needed.
 */
import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { arrival } from '../support/arrival';
import { openPlayground, type Playground } from '../support/openPlayground';

let game: Playground;
let page: Page;
/**
 * Counted up so that each return enters under a name not used before.
 */
let guests = 0;

beforeAll(async () => {
  game = await openPlayground();
  ({ page } = await game.enter());
});
afterAll(() => game?.close());

/** Into the world of a page that has just been loaded anew. */
async function comeBack(): Promise<void> {
  await game.whenStarted(page);
  await game.setOut(page, { name: `Guest${++guests}` });
  await arrival(page);
}

test('options work at once, and are there after a reload', async () => {
  const shown = () => page.evaluate(() => [ui._hudBoost, StateManager.get('game').gameUI!.miniMap!.isVisible()]);
  await page.keyboard.press('o');
  await page.locator('[data-setting=showMinimap]').click();
  await page.locator('[data-setting=hudScale] [data-value=huge]').click();
  // Read without a poll, since the settings must work at once.
  expect(await shown()).toEqual([1.3, false]);
  await page.reload();
  await comeBack();
  expect(await shown()).toEqual([1.3, false]);
  // An attribute can be read from a hidden element, so the dialog needn't be opened again.
  expect(await page.locator('[data-setting=hudScale] .active').getAttribute('data-value')).toBe('huge');
});

test.each([
  { row: 'update', answer: 'Update', hangs: false, hudScale: 'large' },
  { row: 'update', answer: 'Update', hangs: true, hudScale: 'large' },
  { row: 'wipe', answer: 'Clear', hangs: false, hudScale: 'normal' },
  { row: 'wipe', answer: 'Clear', hangs: true, hudScale: 'normal' },
])('$row ends in a fresh client (a request hangs: $hangs)', async ({ row, answer, hangs, hudScale }) => {
  // A row ends outside the world with netGame null, so the next one has to enter first; the row
  // that follows the reload test is still inside.
  if (!(await page.evaluate(() => netGame !== null))) await comeBack();
  await page.evaluate((neverAnswers) => {
    // A value to tell the two apart: an update must keep 'large', a wipe must bring back 'normal'.
    Settings.set('hudScale', 'large');
    if (!neverAnswers) return;
    // The game runs on meanwhile, and writes its settings back.
    const hang = () => new Promise(() => Settings.set('showFps', !Settings.get('showFps')));
    // The real timer is kept, because the replacement calls it and would otherwise call itself.
    const { setTimeout } = globalThis;
    // Cuts long waits to a second: 10000 becomes 1000, while 200 stays 200. The client's own time
    // limits thus run out soon.
    const hurried = (act: () => void, ms = 0) => setTimeout(act, Math.min(ms, 1000));
    Object.assign(globalThis, { fetch: hang, setTimeout: hurried });
  }, hangs);
  const before = page.url();
  await page.keyboard.press('o');
  await page.locator(`.options .${row} .button`).click();
  await page.locator('.message-box .button', { hasText: answer }).click();
  // The address must differ from the one before, so a plain reload of the same one isn't enough.
  await page.waitForURL((url) => url.href !== before);
  await game.whenStarted(page);
  expect(await page.evaluate(() => [MC, Settings.get('hudScale')])).toEqual([null, hudScale]);
});
