/*
 * Moves icons with a finger on a small touch screen: between bag and worn slots, and among book,
 * arc, bar and ring. A drag is made in the page, and its result is read there or, for shortcuts
 * and quantities, from the server's character by polling. One character serves all cases, so its
 * gear and shortcuts outlast a test, while the windows are closed after each because the actions
 * that open them are toggles.
 */
import type { Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { COSTUMESLOT, INVEQUIPIDX, ITEMTYPE } from '#src/constants/items';
import { HOT_ICON_TYPE } from '#src/gamedata/skills/shortcuts/HOT_ICON_TYPE';
import { doubleTap, dragByFinger } from '../support/dragIcon';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';
import { closeWindows, runAction } from '../support/orders';

/** So low that bag and book cover the arc. */
const SMALL_PHONE = { width: 360, height: 640 };
const { ITEM, SKILL, EMPTY } = HOT_ICON_TYPE;

let game: Playground;
let warden: Visitor;
let page: Page;

beforeAll(async () => {
  game = await openPlayground({ browser: { hasTouch: true, viewport: SMALL_PHONE } });
  // Nothing worn, nothing carried: each case brings its own.
  warden = await game.enter({ name: 'Warden', prepare: ({ bag }) => bag.slots.fill(null) });
  page = warden.page;
});
afterEach(async () => {
  await closeWindows(page);
  expect(game.errors).toEqual([]);
});
afterAll(() => game.close());

/**
 * Running the same action a second time closes the window again, which is how the tests below
 * uncover the bar and the arc.
 */
const open = (action: string) => runAction(page, action);
const turnTo = (caption: string) => page.locator('.header:visible').getByText(caption, { exact: true }).first().tap();
const cell = (name: string) => page.locator(`.${name}`);
const icon = (name: string) => page.locator(`.${name} .icon`);
/** By the server's slot, which counts the worn ones first. */
const inBag = (slot: number) => `inventory-slot-${slot - 11}`;
/**
 * Returns the open poll, which reads the server's entry afresh on each try; the caller adds the
 * matcher.
 */
const shortcut = (id: number) => expect.poll(() => warden.character.hotIcons[id]);

test.each([
  ['gear', 'Avatar', 'Equipment', ITEMTYPE.BOOTS, 1, `equip-slot-${INVEQUIPIDX.BOOTS}`],
  ['ammunition', 'Avatar', 'Material', ITEMTYPE.NATURAL, 12, 'ammo-slot-1'],
  ['a costume', 'Costume', 'Equipment', ITEMTYPE.BACK, 2, `costume-slot-${COSTUMESLOT.BACK}`],
  ['a cart part', 'PAT', 'Parts', ITEMTYPE.RIDE_PART, 3, 'pat-slot-2'],
])('a finger puts on %s, and takes it off', async (_, wornPage, bagPage, itemType, itemNo, worn) => {
  // The server's slot becomes the name of a cell: slot 11 is inventory-slot-0, slot 14 is
  // inventory-slot-3.
  const home = inBag(warden.give(itemType, itemNo));
  await open('toggle-inventory');
  await turnTo(wornPage);
  await turnTo(bagPage);
  await dragByFinger(icon(home), cell(worn));
  await icon(worn).waitFor();
  await dragByFinger(icon(worn), cell(home));
  await icon(home).waitFor();
  // The icon must have moved, not been copied.
  expect(await icon(worn).count()).toBe(0);
});

test('a potion changes its cell, goes to the bar that the bag covers, and on to the ring', async () => {
  const tea = warden.give(ITEMTYPE.USE, 2, 5);
  await open('toggle-inventory');
  await turnTo('Consume');
  const neighbour = cell(inBag(tea + 1));
  const place = await neighbour.boundingBox();
  await dragByFinger(icon(inBag(tea)), neighbour);
  // The cell keeps the name of its slot and takes the neighbour's place on the screen. The item's
  // number on the server stays the same, so the later steps go on using it.
  await expect.poll(() => cell(inBag(tea)).boundingBox()).toEqual(place);

  await dragByFinger(icon(inBag(tea)), cell('quick-slot-2'));
  await shortcut(2).toEqual({ type: ITEM, slot: tea });
  // Closes the bag, which lay over the bar and would catch the taps.
  await open('toggle-inventory');
  await doubleTap(icon('quick-slot-2'));
  // Five were given, and one use leaves four.
  await expect.poll(() => warden.character.bag.at(tea)?.quantity).toBe(4);

  await page.evaluate(() => StateManager.get('game').gameUI!.toggleRadialBar(150, 250));
  await dragByFinger(icon('quick-slot-2'), cell('quick-slot-13'));
  await shortcut(13).toEqual({ type: ITEM, slot: tea });
  // The next use has to be allowed twice: by the page's cooldown and by the server's clock. A tap
  // before either has run out might be refused, and the count would stay at 4.
  await page.waitForFunction(() => !MC!.inventory.getUseCooldown());
  await expect.poll(() => warden.player.zones.isOver(warden.player.nextUseAt)).toBe(true);
  await icon('quick-slot-13').tap();
  // In the ring a single tap is enough. It uses the potion and closes the ring, as the last check
  // shows.
  await expect.poll(() => warden.character.bag.at(tea)?.quantity).toBe(3);
  expect(await cell('radialbar').isVisible()).toBe(false);
});

test('a skill goes from the book to the arc, from there to the bar, and is thrown away', async () => {
  const sit = { type: SKILL, slot: 340 };
  await open('toggle-skill-list');
  await dragByFinger(page.locator('.skills .icon:visible').first(), cell('quick-slot-20'));
  await shortcut(20).toEqual(sit);
  // Closes the book, so that both ends of the next drag lie free.
  await open('toggle-skill-list');
  await dragByFinger(icon('quick-slot-20'), cell('quick-slot-0'));
  await shortcut(0).toEqual(sit);
  await doubleTap(icon('quick-slot-0'));
  await expect.poll(() => warden.player.isSitting).toBe(true);
  // Dropped on a bare point of the screen and not on a cell, the shortcut is emptied: its type
  // turns to EMPTY and its slot to 0.
  await dragByFinger(icon('quick-slot-0'), { x: 120, y: 280 });
  await shortcut(0).toEqual({ type: EMPTY, slot: 0 });
});

test('a held finger asks a skill that is not learned what it is', async () => {
  await open('toggle-skill-list');
  await turnTo('Job');
  await turnTo('Support');
  const { x, y } = (await page.locator('.skill-learnable:visible').first().boundingBox())!;
  const screen = await page.context().newCDPSession(page);
  // No touchEnd follows until the text has appeared, so the finger counts as held for as long as
  // the page needs. The empty list at the end lifts it.
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 20, y: y + 20 }] });
  await page.getByText('Call to Shore').waitFor();
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
});
