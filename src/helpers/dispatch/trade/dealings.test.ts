/*
 * Plays trades, player stalls and their notices through a whole session, from the server's event
 * to the replies sent, the state kept and the lines shown. Each test gets a new session, with
 * message boxes collected in an array so that the test can answer them. Several tests attach their
 * spy late on purpose, so that replies sent during the set-up are not counted.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { newItem } from '#src/gamedata/bag/items/newItem';
import { serveTables } from '#src/gamedata/testing/serveTables';
import { OwnOffer } from '#src/gui/dialogs/trade/exchange/OwnOffer';
import { text } from '#src/gui/text';
import type { MoCommand } from '#src/objects/commands/MoCommand';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { Box } from '../testing/Box';
import { openSession, PLAYER_IDX } from '../testing/openSession';

const { TRADE_ACTION_REQUEST: REQUEST, TRADE_ACTION_ACCEPT: ACCEPT, TRADE_ACTION_CANCEL: CANCEL } = codes;
const {
  TRADE_ACTION_LOCK: LOCK,
  TRADE_ACTION_EXECUTE: EXECUTE,
  VENDNOTIFY_SOLD: SOLD,
  VENDNOTIFY_BOUGHT: BOUGHT,
} = codes;
const [PARTNER, THIRD] = [7, 8];
const WOOD = { itemType: ITEMTYPE.NATURAL, itemNo: 1 };

let session: ReturnType<typeof openSession>;
let boxes: Box[];

beforeEach(() => {
  // Only item 1 has a name, so a notice about item 2 shows what is said of an unknown item.
  serveTables({ items: { [ITEMTYPE.NATURAL]: { 1: { STRING_KEY: 'Wood' } } }, statuses: {} });
  session = openSession();
  boxes = [];
  // push returns the new length, so one less is the index of the box just added.
  const messageBox = (message: string) => boxes[boxes.push(new Box(message)) - 1];
  // Overrides the session's own messageBox: box texts now land in boxes and no longer in told. The
  // dialog must be truthy, or a trade would be cancelled as soon as it begins.
  Object.assign(ui, text, {
    messageBox,
    findDialog: () => undefined,
    safeOpen: (_: string, open: () => unknown) => open(),
    tradeDialog: () => ({}),
  });
});

const act = (action: number, objectIdx: number) => session.tell('trade_action', { action, objectIdx });

test('only the partner has a say in a trade, and only who was asked begins one', () => {
  const { trade } = session.player;
  const reply = vi.spyOn(session.gn, 'tradeReply');
  for (const serverObjectIdx of [PARTNER, THIRD]) trade.request({ serverObjectIdx });
  act(ACCEPT, PARTNER);
  // THIRD was asked too, but is not the partner. The lock and the execution do nothing, the cancel
  // withdraws the request, and so the acceptance after it is refused.
  for (const action of [LOCK, EXECUTE, CANCEL, ACCEPT]) act(action, THIRD);
  expect(trade).toMatchObject({ active: true, targetIdx: PARTNER, theirLocked: false });
  // The first two calls are the player's own requests.
  expect(reply.mock.calls.slice(2)).toEqual([[CANCEL, THIRD]]);
});

test('a late acceptance cancels towards the old partner, whose trade ends before the new one begins', () => {
  const { trade } = session.player;
  for (const serverObjectIdx of [PARTNER, THIRD]) trade.request({ serverObjectIdx });
  act(ACCEPT, PARTNER);
  session.tell('trade_ruze', { amount: 5 });
  // Spied on only now, which leaves the two requests out of the count.
  const reply = vi.spyOn(session.gn, 'tradeReply');
  const seen: boolean[] = [];
  trade.on('ended', () => seen.push(trade.active));
  act(ACCEPT, THIRD);
  // The old partner gets the cancel, the trade is already inactive when its end is announced, and
  // the 5 offered there do not carry over to THIRD.
  expect([reply.mock.calls, seen, trade.targetIdx, trade.theirRuridu]).toEqual([
    [[CANCEL, PARTNER]],
    [false],
    THIRD,
    0,
  ]);
});

test('a request is put once, and goes when the trade begins the other way round', () => {
  session.player.trade.request({ serverObjectIdx: PARTNER });
  // The second request opens no further box. The acceptance counts because the player had asked as
  // well, and starting the trade closes the box still open.
  for (const action of [REQUEST, REQUEST, ACCEPT]) act(action, PARTNER);
  expect(boxes).toMatchObject([{ message: 'A nearby player wants to trade with you', isOpen: false }]);
});

test('an offer is of the thing that was clicked, once, and in the trade that it was meant for', () => {
  const { trade, inventory } = session.player;
  const put = (slotNo: number, itemNo: number) => {
    inventory.addItem({ ...newItem(ITEMTYPE.NATURAL, itemNo, 9), location: ITEMLOC.INVENTORY, slotNo });
    return inventory.findByLocSlot(ITEMLOC.INVENTORY, slotNo)!;
  };
  const add = vi.spyOn(session.gn, 'tradeAddItem');
  trade.begin(PARTNER, 'Ann');
  const offer = new OwnOffer(trade, inventory);
  for (const slotNo of [0, 1, 2]) offer.offerItem(put(slotNo, 1));
  // The stack in slot 0 is swapped for another item while its box is still waiting for an answer.
  put(0, 2);
  for (const box of boxes) box.emit('offer', 50);
  // Each box was answered with 50, yet the one offer sent is for 9, the size of the stack.
  expect(add.mock.calls).toEqual([[0, 13, 9]]);

  // The stack already on offer is swapped as well. Locking then fails, and the offer is taken back
  // with a message of zeros that frees trade slot 0.
  put(1, 2);
  offer.lock();
  expect([trade.myLocked, trade.firstFreeSlot(), add.mock.lastCall]).toEqual([false, 0, [0, 0, 0]]);

  offer.offerItem(put(3, 1));
  offer.end();
  trade.begin(THIRD, 'Carl');
  // This box was opened in Ann's trade, so its answer must put nothing into Carl's.
  boxes.at(-1)!.emit('offer', 1);
  expect(trade.firstFreeSlot()).toBe(0);
});

// Opening the stall makes a walk or a fight give way to another command, but a sitting player
// keeps the command they had.
test.each<[string, (player: MyCharacter) => MoCommand, staysAtIt: boolean]>([
  ['walks', (player) => player._moveTo(9, 0), false],
  ['fights', (player) => player._attackObj(player.ref)!, false],
  ['sits', (player) => player._sit(), true],
])('who %s as their stall opens stays there', (_, order, staysAtIt) => {
  const { player } = session;
  const command = order(player);
  Object.assign(player, { activeCmd: command, nextCmd: null });
  session.tell('shop_open', { objectIdx: PLAYER_IDX, shopName: 'Odds', shopType: 0 });
  expect([player.activeCmd === command, command.hasLeft]).toEqual([staysAtIt, !staysAtIt]);
});

test('news of a stock change the browsed stall alone, and what is new is asked for with its price', () => {
  const { vendShop } = session.player;
  const show = vi.spyOn(session.gn, 'showShop');
  const item = (quantity: number) => newItem(WOOD.itemType, WOOD.itemNo, quantity);
  vendShop.begin(PARTNER, 'Odds');
  vendShop.setContents([0, 1].map((index) => ({ index, item: item(5), price: 3 })));
  // Row by row: a stall not being browsed is ignored, list 6 does not touch what is sold, slot 0
  // drops from 5 to 2, and slot 1 disappears because nothing is left.
  for (const [objectIdx, listType, slot, left] of [
    [THIRD, 5, 0, 0],
    [PARTNER, 6, 0, 0],
    [PARTNER, 5, 0, 2],
    [PARTNER, 5, 1, 0],
  ]) {
    session.tell('shop_stock', { objectIdx, listType, slot, item: left ? item(left) : null });
  }
  expect([vendShop.selling, show.mock.calls]).toEqual([[{ index: 0, item: item(2), price: 3 }], []]);
  session.tell('shop_stock', { objectIdx: PARTNER, listType: 7, slot: 4, item: item(1) });
  // The message has no price, so the new entry stands at 0 while the whole stall is requested
  // again.
  expect([vendShop.buying, show.mock.calls]).toEqual([[{ index: 4, item: item(1), price: 0 }], [[PARTNER]]]);
});

/**
 * The tax is named only to whoever receives the diamonds: the owner when the stall sells, the
 * visitor when it buys. Of 100 with a tax of 10, 90 remain.
 */
const TAXED = 'for 100 ◆ (10 ◆ tax, you received 90 ◆).';
const diamonds = (what: number, owner: boolean) => ({
  ...WOOD,
  what,
  owner,
  count: 1,
  total: 100,
  tax: 10,
  balance: null,
});

// A blank shop name becomes "Shop", an item without a name becomes "an item", and a count of 1 is
// left out.
test.each([
  [{ shopName: '  ', mapId: 999, diamond: true }, 'Ann opened a Diamond shop: "Shop".'],
  [{ ...WOOD, action: SOLD, count: 3, total: 500 }, 'Ann bought 3x Wood from your shop for 500z.'],
  [{ ...WOOD, itemNo: 2, action: BOUGHT, count: 1, total: 5 }, 'Ann sold an item to your shop for 5z.'],
  [diamonds(SOLD, true), `Ann bought Wood from your Diamond shop ${TAXED}`],
  [diamonds(SOLD, false), "You bought Wood from Ann's Diamond shop for 100 ◆."],
  [diamonds(BOUGHT, true), 'Ann sold Wood to your Diamond shop for 100 ◆.'],
  [diamonds(BOUGHT, false), `You sold Wood to Ann's Diamond shop ${TAXED}`],
])('the notice %j reads: %s', (notice, line) => {
  session.tell('vend_notify', { otherName: 'Ann', ...notice });
  // With no balance in the notice, the player's points must stay unknown and not become 0.
  expect([session.told, session.player.itemMall.pointsKnown]).toEqual([[line], false]);
});

test('an offline log in two parts gives its lines and one summary, with names as text', () => {
  const sale = (what: number, diamond: boolean, secondsAgo: number) => ({
    ...WOOD,
    otherName: '<A>',
    count: 1,
    what,
    diamond,
    secondsAgo,
    total: 100,
    tax: diamond ? 10 : 0,
  });
  // While more is true, lines are told but the summary waits. The ages sit at the edges: 59
  // seconds is still "just now", 3599 is 59 minutes.
  session.tell('vend_offline_log', { more: true, sales: [sale(SOLD, true, 59), sale(BOUGHT, true, 3599)] });
  session.tell('vend_offline_log', { more: false, sales: [sale(SOLD, false, 86_400)] });
  // An empty log adds neither a line nor a second summary.
  session.tell('vend_offline_log', { more: false, sales: [] });
  expect(session.told).toEqual([
    'While you were offline, <A> bought Wood for 100 ◆ (you received 90 ◆) (just now).',
    'While you were offline, <A> sold you Wood for 100 ◆ (59m ago).',
    'While you were offline, <A> bought Wood for 100z (1d ago).',
  ]);
  // The box takes markup, so names are escaped there but not in the chat lines. The 90 ◆ earned
  // are the sale of 100 less its tax of 10.
  expect(boxes.map(({ message }) => message)).toEqual([
    expect.stringMatching(/made 3 trades:.*&lt;A&gt;.*Earned 100z · Earned 90 ◆ · Spent 100 ◆</),
  ]);
});
