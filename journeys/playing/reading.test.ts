/*
 * Follows a new character through the news and the tutorial, then looks into the monster list and
 * checks that a later arrival is left in peace. The first visitor's page is shared by all tests
 * but the last, so each closes what it opens. Its first greeting can be seen just once, which is
 * why that test must come first.
 */
import { afterAll, expect, test } from 'vitest';
import { openTile } from '../support/handsOn';
import { openPlayground } from '../support/openPlayground';

const game = await openPlayground();
afterAll(() => game.close());

const { page } = await game.enter({ greeted: true });
const news = page.locator('.dialog.news');
const tutorial = page.locator('.dialog.tutorial');

test('a new character is greeted by the news, then by the tutorial, which one button reads to its end', async () => {
  // The tutorial may not even exist yet while the news is open.
  expect([await news.isVisible(), await tutorial.count()]).toEqual([true, 0]);
  await news.locator('.continue').click();
  for (const name of ['Controls', 'Keys', 'Free Buff', 'Combat']) {
    expect(await tutorial.locator('.page-label').textContent()).toContain(name);
    // decode() rejects when a picture is missing or broken, which fails the test; a visible but
    // empty image would pass otherwise.
    await tutorial.locator('img').evaluate((picture: HTMLImageElement) => picture.decode());
    // Four pages and four clicks: the last click ends the tutorial instead of turning a page.
    await tutorial.locator('.continue').click();
  }
  expect([
    await news.isVisible(),
    await tutorial.count(),
    await page.locator('[data-action="toggle-news"].has-unread').count(),
  ]).toEqual([false, 0, 0]);
});

test('the menu opens the tutorial again, and it can be ended at any step', async () => {
  // Each chapter gets its own opening, so that closing is tried from every one of them.
  for (const chapter of [0, 1, 2, 3]) {
    await openTile(page, 'open-tutorial');
    await tutorial.locator('.chapter').nth(chapter).click();
    await tutorial.locator('.button.close').click();
    expect(await tutorial.count()).toBe(0);
  }
});

test('the monster list knows who lives in the lands of the server', async () => {
  await openTile(page, 'toggle-monster-list');
  // Typed key by key, as a list that filters while one types expects. The word is found in the
  // land's name, not in the creature's.
  await page.locator('.monster-list .search').pressSequentially('gull');
  // Three cells are a single row: creature, level and land.
  await expect
    .poll(() => page.locator('.monster-list td').allTextContents())
    .toEqual(['Silt Crab', '2', 'The Gull Steps']);
  await page.locator('.monster-list .button.close').click();
});

test('neither news nor tutorial comes back at the next arrival', async () => {
  await page.evaluate(() => netGame!.exit());
  // The way out must have reached the login before the visitor can set out again.
  await page.waitForFunction(() => StateManager._activeState === StateManager.get('login'));
  // Enters with the same option as the first time, so only what was remembered can keep the
  // greeting away.
  await game.setOut(page, { greeted: true });
  // Waits for the interface, the character and the view centred on it; checked sooner, the absence
  // of the windows would prove nothing.
  await page.waitForFunction(() => StateManager.get('game').gameUI && MC && GZM.centerObj === MC);
  expect([await news.isVisible(), await tutorial.count()]).toEqual([false, 0]);
});

test('the tenth level raises its guide', async () => {
  // A second visitor starts at level 9, so that the raise crosses into level 10 while the game is
  // running.
  const other = await game.enter({ name: 'Warden', greeted: true, prepare: (character) => (character.level = 9) });
  other.raiseTo(10);
  await other.page.locator('.tutorial .heading', { hasText: 'Choose Your Job' }).waitFor();
  expect(game.errors).toEqual([]);
});
