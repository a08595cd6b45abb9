/*
 * Walks a character about by mouse, touch and direct orders, and measures where it comes to rest.
 * Most tests begin with `standAt`, give an order, wait with `atRest` and compare the place with
 * the goal, allowing a small distance. All share one visitor, so each sets its own starting place.
 */
import type { Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { PLACES } from '#sampleworld/tables/zones/places';
import { arrival } from '../support/arrival';
import { apart, atRest, clickGround, lookTowards, onScreen, whereIs } from '../support/handsOn';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';

/** Open grass south of the plaza, where nobody lives. */
const GREEN = { x: 5194, y: 5180 };

let game: Playground;
let torv: Visitor;
let page: Page;

beforeAll(async () => {
  game = await openPlayground({ browser: { hasTouch: true } });
  torv = await game.enter();
  page = torv.page;
});
afterEach(() => expect(game.errors).toEqual([]));
afterAll(() => game.close());

/** Without a teleport's blink; the server hears of it as of a halt. */
async function standAt(spot: { x: number; y: number }): Promise<void> {
  // The server's character is moved here and the page's below, so that the two agree before the
  // next walk starts.
  torv.character.position.set(spot.x, spot.y);
  await page.evaluate(async ({ x, y }) => {
    // Orders still queued would walk the character off its new place.
    MC!._dropCommands();
    MC!.setPosition(x, y, GZM.map!.getTerrainHeight(x, y)!);
    netGame!.stopChar(x, y);
    // One frame passes, so the view can catch up before a test turns a spot into a screen point.
    await new Promise(requestAnimationFrame);
  }, spot);
}

/**
 * Counted from `GREEN`, so the walk has to start there.
 */
const hasWalked = (metres: number) =>
  expect.poll(async () => apart(await whereIs(page), GREEN)).toBeGreaterThan(metres);

test('a click moves the character in the next frame, marks the place, and the server walks along', async () => {
  await standAt(GREEN);
  await page.evaluate(() => {
    // The marker is soon gone again.
    const shownAt: object[] = [];
    Object.assign(globalThis, { shownAt });
    scene.addEventListener('childadded', ({ child: { position } }) => {
      shownAt.push({ x: Math.round(position.x), y: Math.round(position.y) });
    });
    // The place is noted at the press and compared in the next frame, so a distance above 0 means
    // that the walk began within that frame.
    InputManager.once('mousedown', () => {
      const before = MC!.position.clone();
      requestAnimationFrame(() => Object.assign(globalThis, { firstStep: MC!.position.distanceTo(before) }));
    });
  });
  const goal = { x: GREEN.x - 6, y: GREEN.y + 1 };
  await clickGround(page, goal);
  // Other things may join the scene meanwhile, so the list need only contain the goal; the
  // rounding above makes it comparable to whole metres.
  await expect.poll(() => page.evaluate('shownAt')).toContainEqual(goal);
  expect(apart(await atRest(page), goal)).toBeLessThan(0.2);
  expect(await page.evaluate('firstStep')).toBeGreaterThan(0);
  await expect.poll(() => apart(torv.character.position, goal)).toBeLessThan(0.2);
});

test('a held button, a tap and a held finger walk too; a dragged finger turns the camera', async () => {
  const ahead = { x: GREEN.x - 3, y: GREEN.y };
  const aim = async () => {
    await standAt(GREEN);
    await lookTowards(page, ahead);
    return onScreen(page, ahead);
  };
  // Playwright's touchscreen can only tap; holding and dragging a finger take raw touch events.
  const screen = await page.context().newCDPSession(page);
  const finger = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints });

  let point = await aim();
  await page.mouse.move(point.x, point.y);
  await page.mouse.down();
  // The spot aimed at lies 3 metres off, so 7 can be reached only because the held button leads
  // on.
  await hasWalked(7);
  await page.mouse.up();
  await atRest(page);

  point = await aim();
  await page.touchscreen.tap(point.x, point.y);
  // On a busy machine a tap may last long enough to be a hold.
  await hasWalked(2.5);
  await atRest(page);

  await finger('touchStart', await aim());
  await hasWalked(7);
  await finger('touchEnd');
  await atRest(page);

  point = await aim();
  await finger('touchStart', point);
  await finger('touchMove', { x: point.x + 320, y: point.y });
  await finger('touchEnd');
  // A quarter of the screen is a quarter turn: from west to north.
  await expect.poll(() => page.evaluate(() => StateManager.get('game').rig.forward()!.y)).toBeCloseTo(1, 1);
});

test('a house stops a walk, and a slanting one slides along its wall', async () => {
  const house = { x: 5235, y: 5192 };
  await standAt({ x: 5242, y: 5193 });
  // `void` keeps the result of `moveTo` from being handed back to the test.
  await page.evaluate(({ x, y }) => void GC.moveTo(x, y), house);
  const stopped = await atRest(page);
  expect(stopped.x).toBeGreaterThan(house.x + 2);
  // Clear of the wall's timbers, at which a slide may end.
  await standAt({ x: 5238, y: 5193.5 });
  const beyond = { x: 5234, y: 5198 };
  await page.evaluate(({ x, y }) => void GC.moveTo(x, y), beyond);
  // The goal lies 4 west and 4.5 north of the start, past the house, so arriving means that the
  // wall turned the walk aside without ending it.
  expect(apart(await atRest(page), beyond)).toBeLessThan(0.2);
});

test('the bridge carries the player over the brook', async () => {
  await standAt({ x: 5236.9, y: 5131.5 });
  await clickGround(page, { x: 5238, y: 5119 });
  const { z } = await atRest(page);
  // More than 2 above the water: the character is on the bridge, not in the brook under it.
  expect(z - (await page.evaluate(() => GZM.map!.findWaterHeight(5238, 5118)!))).toBeGreaterThan(2);
  const bank = { x: 5238.9, y: 5107 };
  await clickGround(page, bank);
  expect(apart(await atRest(page), bank)).toBeLessThan(0.5);
});

test('the player follows another, chosen from the menu of a double click, until that one leaves', async () => {
  await standAt(GREEN);
  const start = { x: GREEN.x - 4, y: GREEN.y };
  const ann = await game.invite({ name: 'Ann', at: start });
  // `=== false` waits out both a character not yet there and one still loading.
  await page.waitForFunction(() => GZM.objects!.findCharByName('Ann')?.pawn?.isLoading === false);
  await page.evaluate(() => new Promise(requestAnimationFrame));
  await lookTowards(page, start);
  const { x, y } = await onScreen(page, start, 1);
  await page.mouse.move(x, y);
  expect(await page.evaluate(() => getComputedStyle(renderer.domElement).cursor)).toMatch(/^url.*pointer$/);
  await page.mouse.dblclick(x, y);
  expect(await page.locator('.npc-menu').innerText()).toMatch(
    /Ann.*1\. Whisper.*2\. Add Friend.*3\. Trade.*4\. Duel.*5\. Create Party.*6\. Follow.*0\. Close/s,
  );
  await page.getByText('6. Follow').click();

  const goal = { x: GREEN.x - 14, y: GREEN.y };
  ann.client.moveTo(goal.x, goal.y, 0);
  await expect.poll(async () => apart(await whereIs(page), goal)).toBeLessThanOrEqual(5);
  // Listening starts before Ann leaves, or the message could slip by.
  await page.evaluate(
    () => void GCM.once('system_message', ({ message }) => Object.assign(globalThis, { said: message })),
  );
  ann.client.exit();
  await expect.poll(() => page.evaluate('globalThis.said')).toBe('Ann is no longer nearby. Follow cancelled.');
  expect(await page.evaluate(() => StateManager.get('game').targetGo)).toBeNull();
});

test('a gate leads into another land and back, but not one on which the player lands', async () => {
  const inZone = async (zoneNo: number) => {
    await page.waitForFunction((wanted) => GZM.map!.mapIdx === wanted, zoneNo);
    await arrival(page);
  };
  const [[down], [up]] = [PLACES[1].gates, PLACES[2].gates];
  await torv.send(down.x - 1, down.y - 3);
  // The player has landed within the gate's reach, yet walks off and stays in zone 1. Coming back
  // to nearly the same spot then sets it off.
  await page.evaluate(({ x, y }) => void GC.moveTo(x - 4, y - 8), down);
  await atRest(page);
  expect(torv.player.zoneNo).toBe(1);
  await clickGround(page, { x: down.x - 1.5, y: down.y - 3.5 });
  await inZone(2);
  await clickGround(page, { x: 5200, y: 5141 });
  await inZone(1);
  // The gate of zone 2 leads to `up.to`; resting there means that no gate sent the player on
  // again.
  expect(apart(await atRest(page), up.to)).toBeLessThan(0.1);
});
