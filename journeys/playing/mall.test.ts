/*
 * Plays one visitor through the item mall, the fitting room and the keeper's union shop, in a real
 * browser against a playground server. The tests share one page, character and vault and must run
 * in order: the first opens the mall, and those after it go on in the window that it leaves open.
 * Actions go through the page, while results are read both from the page's text and from the
 * server's own character and vault. Server and page answer in their own time, so most checks poll.
 */
import type { Page } from 'playwright';
import { afterAll, expect, test } from 'vitest';
import { makeItem } from '#host/servers/itemRows';
import { residentsOf } from '#sampleworld/tables/zones/residents';
import { AVTBODYPART } from '#src/constants/avatar';
import { ITEMTYPE } from '#src/constants/items';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { openPlayground } from '../support/openPlayground';
import { speakTo } from '../support/orders';

const UNION_KEEPER = 3840;

const game = await openPlayground();
afterAll(() => game.close());
/**
 * The visitor enters one metre to the side of this villager, so the last test can speak to her
 * without a walk.
 */
const keeper = residentsOf(1).find(({ npcNo }) => npcNo === UNION_KEEPER)!;
// Staff, and far below the mall's level.
const { page, player, character, give } = await game.enter({
  name: 'Warden',
  at: { x: keeper.x + 1, y: keeper.y - 1 },
  // Slot 0 is filled before the character enters; the wish test later checks that this very helmet
  // is still there.
  prepare: ({ wishes }) => void (wishes[0] = makeItem(ITEMTYPE.HELMET, 4)),
});
const { vault } = player.account;

const mall = page.locator('.dialog.itemmall');
const room = page.locator('.dialog.fittingroom');
/**
 * Any text on a card will find it, not just the item's name: a price, a count in the bag or a
 * refusal serves as well. Hidden cards are left out, and the first match wins.
 */
const card = (name: string) => page.locator('.item-card:visible', { hasText: name }).first();
/**
 * The label must match whole, so that 'All' or 'Buy' can't hit a longer text that contains it.
 */
const press = (within: ReturnType<Page['locator']>, label: string) => within.getByText(label, { exact: true }).click();
/**
 * A confirming window is told from the shop windows by its Cancel button.
 */
const question = page.locator('.dialog', { has: page.getByText('Cancel', { exact: true }) });
/**
 * Read in the order of the page: the tests compare entry 0 with the vault's diamonds and entry 1
 * with its reward points.
 */
const wallets = () => mall.locator('.wallet').allTextContents();
/**
 * Gives the quantity of the first matching slot, and undefined when there is none, so a poll can
 * wait for the item to come.
 */
const inBag = (itemType: number, itemNo: number) =>
  character.bag.slots.find((item) => item?.itemType === itemType && item.itemNo === itemNo)?.quantity;
/**
 * Undefined as long as there is no pawn or no such part, which lets a poll wait for the model to
 * load.
 */
const triedOn = (part: number) =>
  page.evaluate((at) => (PreviewRender.getPawn() as CharPawn | null)?.modelParts[at]?.id, part);
const yaw = () => page.evaluate(() => PreviewRender.getPawn()!.rootObj.rotation.z);

test('a costume is tried on, turned, bought and claimed', async () => {
  await page.locator('.menu-rail [data-action="toggle-item-mall"]').click();
  await press(card('Midsummer Costume Box'), 'Try On');
  await expect.poll(() => triedOn(AVTBODYPART.Body)).toBe(101);

  const stage = (await room.locator('.stage').boundingBox())!;
  await page.mouse.move(stage.x + 50, stage.y + 100);
  await page.mouse.down();
  // The pointer goes 400 pixels to the right in two moves, so the stage sees a drag and not a
  // single jump.
  await page.mouse.move(stage.x + 450, stage.y + 100, { steps: 2 });
  await page.mouse.up();
  await expect.poll(() => room.locator('.turning').count()).toBe(0);
  // The spin only ever raises it.
  const dragged = await yaw();
  // One more update by hand would raise the yaw if the spin were still running, so an equal or
  // lower value shows that the drag has ended it.
  await page.evaluate(() => PreviewRender.update(1));
  expect(await yaw()).toBeLessThanOrEqual(dragged);

  // Taken before the purchase; the box costs 120, so the wallet must show this number less 120.
  const before = vault.diamonds;
  await press(room, 'Buy');
  await press(question, 'Buy');
  await expect.poll(async () => (await wallets())[0]).toBe(String(before - 120));
  await page.evaluate(() => ui._fittingRoomDialog!.close());
  await press(mall, 'Storage');
  // What was bought waits in the storage until it is claimed: only then does it lie in the bag,
  // and the count of the storage falls to 0.
  await mall.locator('.claims .icon').dblclick();
  await expect.poll(() => inBag(ITEMTYPE.USE, 1700)).toBe(1);
  await expect.poll(() => mall.locator('.hint').textContent()).toBe('Storage 0/48');
});

test('a new wish leaves the stored one alone', async () => {
  await press(mall, 'Wish List');
  await mall.locator('.carried .icon').first().dblclick();
  // Empty slots are filtered out before counting, so 2 means the helmet from the start and the one
  // new wish.
  await expect.poll(() => character.wishes.filter(Boolean).length).toBe(2);
  expect(character.wishes[0]).toMatchObject({ itemType: ITEMTYPE.HELMET, itemNo: 4 });
});

test('the gem buyer pays what its card says', async () => {
  give(ITEMTYPE.GEM, 319, 5);
  await press(mall, 'Gem Buyer');
  await card('120 ★ each').getByText('Sell').click();
  const before = vault.rewardPoints;
  // Two of the five gems at 120 each bring 240 points, and three stay in the bag.
  await question.locator('input').fill('2');
  await press(question, 'Sell');
  await card('In your bag: 3').waitFor();
  await expect.poll(async () => (await wallets())[1]).toBe(String(before + 240));
});

test.each([
  ['Mounts', 'Aurelia Whistle', 'Mount Preview', 'neck'],
  ['Costumes', "Cartwright's Crate", 'Cart Preview', 'p_cart01'],
  ['Pets', 'Mini Crown', 'Pet Preview', 'tail'],
])('the shelf %s has its %s, which turns in the fitting room', async (shelf, name, title, node) => {
  await press(mall.locator('.header'), 'Shop');
  await press(mall.locator('.chip-rail'), shelf);
  await press(card(name), 'Preview');
  await room.getByText(title).waitFor();
  // Waits for a node that belongs to this row's model, since the pawn may be missing or still
  // loading when the title is already there.
  await page.waitForFunction((part) => PreviewRender.getPawn()?.rootObj.getObjectByName(part), node);
  // The yaw to beat is read once, before the polling starts; a later reading must exceed it, which
  // shows that the model turns by itself.
  await expect.poll(yaw).toBeGreaterThan(await yaw());
  await page.evaluate(() => ui._fittingRoomDialog!.close());
});

test('a search inside a chip says where the match is, and closing the mall closes the fitting room', async () => {
  await press(mall.locator('.header'), 'Shop');
  await press(mall.locator('.chip-rail'), 'Gems');
  // The text stays in the field when the chip changes, so 'All' goes on with the same search and
  // finds the wings.
  await mall.locator('.search-field input').fill('swan');
  await mall.getByText('No match in Gems -- try All.').waitFor();
  await press(mall, 'All');
  await press(card('Swan Wings'), 'Try On');
  await page.evaluate(() => ui.itemMallDialog()!.close());
  expect([await room.count(), await page.evaluate(() => PreviewRender.isActive())]).toEqual([0, false]);
});

test('the keeper of the union sells by the rails, for tickets, and a finger turns the costume', async () => {
  await page.setViewportSize({ width: 390, height: 844 });
  // Touches are sent over Chromium's DevTools protocol, because a finger that slides needs
  // separate start, move and end events.
  const glass = await page.context().newCDPSession(page);
  await glass.send('Emulation.setTouchEmulationEnabled', { enabled: true });
  await speakTo(page, game.villager(UNION_KEEPER));
  const shop = page.locator('.dialog.unionshop');
  // Both chips hold at once, as the message with both names shows.
  for (const chip of ['Glorious', 'Lv 10']) await press(shop.locator('.rails'), chip);
  await shop.getByText('No match in Glorious + Lv 10 -- try All.').waitFor();
  await press(shop.locator('.rails'), 'Luminous');
  await press(card('Steward Coat'), 'Try On');
  await expect.poll(() => triedOn(AVTBODYPART.Body)).toBe(802);
  const { x, y } = (await room.locator('.stage').boundingBox())!;
  const slideTo = (dx: number, type: 'touchStart' | 'touchMove') =>
    glass.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: x + 40 + dx, y: y + 100 }] });
  // Both calls share one evaluate, so no frame can come between them, and the slide is measured
  // from a yaw of 0.
  await page.evaluate(() => {
    PreviewRender.rotateBy(0);
    PreviewRender.setYaw(0);
  });
  await slideTo(0, 'touchStart');
  await slideTo(200, 'touchMove');
  // A slide of 200 pixels to the right gives -2.4 radians, which is 0.012 a pixel. It is read
  // while the finger is still down.
  await expect.poll(yaw).toBeCloseTo(-2.4, 1);
  // The protocol wants an empty list of points when the last finger is lifted.
  await glass.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await room.getByText('70 UT').waitFor();
  await press(room, 'Buy');
  await press(question, 'Buy');
  await card('Not enough tickets').waitFor();
  // The 30 tickets left are fewer than the 70 that another coat would cost, which is why the card
  // now refuses.
  expect([await shop.locator('.wallet').textContent(), inBag(ITEMTYPE.ARMOR, 802)]).toEqual(['30', 1]);
  expect(game.errors).toEqual([]);
});
