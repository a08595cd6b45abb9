/*
 * Plays through a character's windows in a real page, and checks the results on the page, in the
 * client's `MC` and in the character the server keeps. One playground and one visitor serve every
 * test, so the order counts: the straw hat put on in the drag test is what shows again when the
 * hood comes off, and the skill learned in the tree is the one laid on the bar. The login test
 * replaces `ann` and `page`, and the tests after it go on with the new ones.
 */
import type { Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { tellSlots } from '#host/servers/zone/rules/belongings';
import { AVTBODYPART } from '#src/constants/avatar';
import { COSTUMESLOT, INVEQUIPIDX, ITEMTYPE, SET_VISUAL_FLAG } from '#src/constants/items';
import { HOT_ICON_TYPE } from '#src/gamedata/skills/shortcuts/HOT_ICON_TYPE';
import { dragByMouse } from '../support/dragIcon';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';
import { closeWindows } from '../support/orders';

const MUSE = 211;
const [FLASK, BOOK_OF_MENDING] = [1, 5];
/**
 * Item numbers count within a type, so 1 is the flask under `USE` and the straw hat under
 * `HELMET`.
 */
const [STRAW_HAT, HOOD] = [1, 2];
const ENGINE = 2;
const MENDING_LIGHT = 921;

let game: Playground;
let ann: Visitor;
let page: Page;

beforeAll(async () => {
  game = await openPlayground();
  ann = await game.enter({
    name: 'Anna',
    prepare: (character) => Object.assign(character, { level: 10, job: MUSE, statPoints: 90, skillPoints: 2 }),
  });
  page = ann.page;
});
afterEach(async () => {
  // The window keys toggle, so a window left open would be shut by the next test's key instead of
  // opened.
  await closeWindows(page);
  expect(game.errors).toEqual([]);
});
afterAll(() => game.close());

const press = (caption: string, within: string) =>
  page.locator(`${within} .button:visible`).getByText(caption, { exact: true }).click();
/** By the server's slot, which counts the worn ones first. */
const bagIcon = (slot: number) => page.locator(`.inventory-slot-${slot - 11} .icon`);
/**
 * Gives -1 for an item that isn't carried; empty slots are null, hence the `?.`.
 */
const slotOf = (itemType: number, itemNo: number) =>
  ann.character.bag.slots.findIndex((item) => item?.itemType === itemType && item.itemNo === itemNo);
const says = (selector: string, text: string) =>
  expect.poll(() => page.locator(selector).textContent()).toContain(text);
/**
 * Returns the polling assertion unfinished: the caller picks the matcher and has to await it.
 */
const shown = (part: number) => expect.poll(() => page.evaluate((at) => MC!.visParts![at].itemNo, part));

test('an attribute is raised step by step and with MAX, and the PVP tab explains a figure', async () => {
  await page.keyboard.press('c');
  await press('+', '.base [data-stat=str]');
  await says('.base [data-stat=str] .value', '16');
  await says('[data-stat=statPoints] .value', '87');
  // One step of strength took 3 of the 90 points. MAX spends 84 of the remaining 87 on 19 steps,
  // more than 3 apiece on average, and leaves 3. With those, strength keeps both its buttons while
  // dexterity loses them.
  await press('MAX', '.base [data-stat=dex]');
  await says('.message-box .message', 'Spend 84 stat points to raise Dexterity from 15 to 34?');
  await press('Yes', '.message-box');
  await says('.base [data-stat=dex] .value', '34');
  expect(ann.character).toMatchObject({ statPoints: 3, stats: { str: 16, dex: 34 } });
  expect(await page.locator('.base [data-stat=dex] .button:visible').count()).toBe(0);
  expect(await page.locator('.base [data-stat=str] .button:visible').count()).toBe(2);

  await press('PVP', '.character');
  await page.locator('.pvp [data-stat=defense] .help').click();
  await says('.pvp-note', 'of a hit gets through');
});

test('sheet and book open beside the bag', async () => {
  await page.keyboard.press('i');
  const bag = (await page.locator('.dialog.inventory').boundingBox())!;
  for (const [key, name] of [
    ['c', 'character'],
    ['k', 'skills'],
  ]) {
    await page.keyboard.press(key);
    const { x, width } = (await page.locator(`.dialog.${name}`).boundingBox())!;
    expect(x + width, name).toBeLessThan(bag.x);
  }
});

test('a skill is seen in its tree, learned from a book and raised', async () => {
  await page.keyboard.press('k');
  await press('Job', '.skills');
  const cell = page.locator('.skill-tree:visible .slot').nth(12);
  expect(await cell.getAttribute('class')).toContain('skill-learnable');
  await cell.hover();
  await page.getByText('Mending Light').waitFor();
  await expect.poll(() => page.locator('.tree-art:visible').getAttribute('style')).toContain('data:image');

  const book = ann.give(ITEMTYPE.USE, BOOK_OF_MENDING);
  await page.keyboard.press('i');
  await press('Consume', '.inventory');
  await bagIcon(book).dblclick();
  await page.keyboard.press('i');
  await cell.locator('.skill-levelup').click();
  await says('.skill-tree:visible .level', '2');
  await says('.skill-points', 'Skill Points: 0');
  // The book gives level 1 and the raise level 2, which the server holds as the next index: 922
  // after 921.
  expect(ann.character.skills.hasSkillIdx(MENDING_LIGHT + 1)).toBe(true);
  expect(await page.locator('.skill-levelup:visible, .skill-learnable').count()).toBe(0);
});

test('a drag outlasts changes of the bag, and a hidden bag waits with them', async () => {
  await page.keyboard.press('i');
  await press('Equipment', '.inventory');
  const hat = slotOf(ITEMTYPE.HELMET, STRAW_HAT);
  await bagIcon(hat).hover();
  await page.mouse.down();
  await page.mouse.move(600, 300);
  // The hood arrives while the hat is held, and its icon is awaited so that the drop surely falls
  // after the bag has changed.
  await bagIcon(ann.give(ITEMTYPE.HELMET, HOOD)).waitFor();
  await page.locator(`.equip-slot-${INVEQUIPIDX.HELMET}`).hover();
  await page.mouse.up();
  await shown(AVTBODYPART.Cap).toBe(STRAW_HAT);

  await page.keyboard.press('i');
  const dress = ann.give(ITEMTYPE.SET, 1);
  // Without this wait the count of 0 could just mean that the dress hadn't reached the page yet.
  await page.waitForFunction((slot) => MC!.inventory.findBySlot(slot), dress);
  expect(await bagIcon(dress).count()).toBe(0);
  await page.keyboard.press('i');
  expect(await bagIcon(dress).count()).toBe(1);
});

test('a costume covers the gear until it is taken off', async () => {
  await page.keyboard.press('i');
  await press('Costume', '.inventory');
  await bagIcon(slotOf(ITEMTYPE.HELMET, HOOD)).dblclick();
  await shown(AVTBODYPART.Cap).toBe(HOOD);
  await page.locator(`.costume-slot-${COSTUMESLOT.HELMET} .icon`).dblclick();
  await shown(AVTBODYPART.Cap).toBe(STRAW_HAT);
  await page.keyboard.press('i');

  await page.keyboard.press('n');
  // The shirt came first, the hood came back last.
  await page.locator('.costume .spare .icon').nth(1).dblclick();
  // Index 1 is the dress from the drag test. The body shows its number 1 joined with the flag, and
  // 0 once it is taken off.
  await shown(AVTBODYPART.Body).toBe(1 | SET_VISUAL_FLAG);
  await page.locator('.costume .worn .icon').dblclick();
  await shown(AVTBODYPART.Body).toBe(0);
});

test('a cart is put together, and its parts are locked while it is driven', async () => {
  await page.keyboard.press('r');
  await says('.cart .spare', 'No cart parts in your bag.');
  // Parts 1, 2 and 3 fill the lacks in this order. Each is fitted before the next is given, so the
  // list of spares has a single icon to double-click.
  for (const [i, lack] of ['a Frame', 'an Engine', 'Wheels'].entries()) {
    await says('.cart .ride-hint', `Your cart needs ${lack}.`);
    ann.give(ITEMTYPE.RIDE_PART, i + 1);
    await page.locator('.cart .spare .icon').dblclick();
  }
  await says('.cart .ride-hint', 'Ready to ride');
  await press('Ride', '.cart');
  await says('.cart .ride-hint', 'Driving');
  expect(await page.locator('.cart .locked').count()).toBe(4);
  await press('Get Off', '.cart');
  await says('.cart .ride-hint', 'Ready to ride');
});

test('a potion and a skill go to the bar, work by key and click, and are there after the next login', async () => {
  const flasks = slotOf(ITEMTYPE.USE, FLASK);
  await page.keyboard.press('i');
  await press('Consume', '.inventory');
  await dragByMouse(bagIcon(flasks), page.locator('.quick-slot-0'));
  await page.keyboard.press('i');
  await page.keyboard.press('k');
  await dragByMouse(page.locator('.skill-tree:visible .icon'), page.locator('.quick-slot-1'));
  await page.keyboard.press('k');

  await page.keyboard.press('F1');
  await says('.quick-slot-0 .quantity', '9');
  await page.locator('.quick-slot-1 .icon').dblclick();
  await page.waitForFunction(() => MC!.mp! < MC!.stats.getMaxMp());
  // The server's entry names the bag slot, not the item lying in it.
  expect(ann.character.hotIcons[0]).toEqual({ type: HOT_ICON_TYPE.ITEM, slot: flasks });

  await page.evaluate(() => netGame!.exit(false));
  // The same name logs in again below, so the server must have let go of the first login before
  // that.
  await expect.poll(() => game.zones.players.has(ann.player)).toBe(false);
  await page.close();
  // No `prepare` this time: what the bar shows must come from what the server kept.
  ann = await game.enter({ name: 'Anna' });
  page = ann.page;
  await says('.quick-slot-0 .quantity', '9');
  await says('.quick-slot-1 .level', '2');
});

test('too heavy a bag says so, in its gauge, in the chat and on the ring', async () => {
  await page.keyboard.press('i');
  ann.give(ITEMTYPE.NATURAL, 1, 900);
  await says('.weight-note', 'Overloaded -- you can only walk.');
  await says('.chatbox', 'You are carrying too much');
  await page.waitForFunction(() => !StateManager.get('game').gameUI!.radialBar!.wasJustDismissed());
  await page.evaluate(() => StateManager.get('game').gameUI!.toggleRadialBar(0, 0));
  // Asked for at 0, 0, the ring is kept 4 pixels clear of both edges.
  expect(await page.locator('.radialbar').boundingBox()).toMatchObject({ x: 4, y: 4 });
  await page.getByText('Overweight', { exact: true }).click();
  await says('.chatbox', 'You are carrying too much to run');
  expect(await page.locator('.radialbar').isVisible()).toBe(false);
});

test('a tooltip in the bag goes when its item changes, also where the icon stays as it is', async () => {
  const slot = ann.give(ITEMTYPE.RIDE_PART, ENGINE);
  await page.keyboard.press('i');
  await press('Parts', '.inventory');
  await bagIcon(slot).hover();
  await says('.tooltip', 'Fuel: ');
  ann.character.bag.at(slot)!.lifespan = 40;
  // The change above was made straight in the server's bag, so the page has to be told of it here.
  tellSlots(ann.player, slot);
  await page.locator('.tooltip').waitFor({ state: 'hidden' });
  // The pointer still rests on the middle of the icon. Another point makes it move, and so brings
  // a new mouse event.
  await bagIcon(slot).hover({ position: { x: 5, y: 5 } });
  await says('.tooltip', 'Fuel: 40%');
});
