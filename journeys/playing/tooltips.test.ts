/*
 * Opens one room of samples in a touch browser the size of a phone held sideways, then checks that
 * the icon sheets load and that a tapped item's tooltip fits on the screen.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Game, openGame } from '../support/openGame';
import { openRoom } from '../support/openRoom';

let game: Game;

beforeAll(async () => {
  game = await openGame({ path: '/appversion', browser: { viewport: { width: 844, height: 390 }, hasTouch: true } });
});
afterAll(() => game?.close());

test('on a phone held sideways the sheets arrive, and a tap shows the whole tooltip beside the finger', async () => {
  const { page } = await openRoom(game, 'tooltips');
  const widths = await page.evaluate(() => {
    const sheets = [...document.querySelectorAll<HTMLElement>('.icon')].map(({ style }) => style.backgroundImage);
    // Icons without a sheet give an empty string and are dropped; `url("a.png")` split at the
    // quotes leaves a.png.
    const images = [...new Set(sheets)]
      .filter(Boolean)
      .map((sheet) => Object.assign(new Image(), { src: sheet.split('"')[1] }));
    // `decode` rejects for a sheet that can't be loaded, so a missing one fails the test here.
    return Promise.all(images.map((image) => image.decode().then(() => image.naturalWidth)));
  });
  expect(new Set(widths)).toEqual(new Set([3 * 520, 3 * 273]));

  const slot = page.locator('.sample', { hasText: 'soldiers' }).locator('.slot');
  await slot.tap();
  // In one go: the tooltip stays for three seconds only.
  const { text, left, bottom } = await page.locator('.tooltip').evaluate((panel) => {
    const { left, bottom } = panel.getBoundingClientRect();
    return { text: panel.textContent, left, bottom };
  });
  expect(text).toMatch(/^Warden's Coat \+9.*Defence: 48.*Socket: Pale Ruby/);
  expect(left).toBeGreaterThan((await slot.boundingBox())!.x);
  // The viewport is 390 high, so the lower edge is still on the screen.
  expect(bottom).toBeLessThanOrEqual(390);
  expect(game.errors).toEqual([]);
});
