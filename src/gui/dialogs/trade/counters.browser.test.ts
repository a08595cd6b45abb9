/*
 * Opens the trade windows in a browser page, clicks them by selector and reads their text back.
 * Calls to the server are noted by name in `sent` and system lines in `said`, so a test compares
 * what was asked, said and shown. One player serves all the tests: the level, the mall, the union
 * shop and the item tracker are renewed before each, but the inventory and the trade are not, so a
 * test that needs goods puts them into slot 0 itself.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import { talkServices } from '#src/events/talks/talkServices';
import { newItem } from '#src/gamedata/bag/items/newItem';
import { ItemTrackerData } from '#src/gamedata/staff/ItemTrackerData';
import { serveTables } from '#src/gamedata/testing/serveTables';
import { ItemMallData } from '#src/gamedata/trade/mall/ItemMallData';
import type { MallEntry } from '#src/gamedata/trade/mall/mallRules';
import { UnionShopData } from '#src/gamedata/trade/union/UnionShopData';
import { closeZoneWindows } from '#src/helpers/dispatch/questions';
import type { Session } from '#src/helpers/dispatch/Session';
import { onOpen } from '#src/helpers/dispatch/trade/stalls';
import { samplePlayer } from '../../testing/samplePlayer';
import { setTemplate } from '../../testing/windowSystem';
import '../../windows.list';

const { GEM, JEWEL, NATURAL } = ITEMTYPE;
const NOW = 1_800_000_000;
const RUBY: MallEntry = {
  index: 7,
  itemType: GEM,
  itemNo: 319,
  quantity: 1,
  price: 60,
  rewardPrice: 150,
  capResetAt: 0,
  isBox: false,
  setItems: [],
};

const MARKUP = import.meta.glob<string>(['./**/*.html', '../questions/*.html'], {
  query: '?raw',
  import: 'default',
  eager: true,
});
// The template's name is the file name alone: a path that ends in `trade.html` gives `trade`,
// whatever its folder.
for (const [path, html] of Object.entries(MARKUP)) setTemplate(path.match(/(\w+)\.html/)![1], html);
document.body.append(ui._element);

const player = samplePlayer();
let sent: string[];
let said: string[];

const all = (selector: string) => [...ui._element.querySelectorAll(selector)];
const texts = (selector: string) => all(selector).map(({ textContent }) => textContent);
/**
 * `detail` is the browser's click count, so a double-click is played as one click with 1 and a
 * second with 2. A selector that finds nothing throws, which fails the test.
 */
const click = (selector: string, detail = 1) =>
  all(selector)[0].dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
const FIRST_ANSWER = '.button-area .primary';

beforeEach(() => {
  // `NOW` is in seconds like the times of the mall, while the clock takes milliseconds.
  vi.useFakeTimers({ now: NOW * 1000 });
  serveTables({ items: { [GEM]: { 319: { STRING_KEY: 'Ruby' } }, [JEWEL]: { 1: { TYPE: 172 } } } });
  [sent, said] = [[], []];
  // Whatever method is called on it exists and notes its name; the arguments are dropped, so tests
  // can check only which calls were made and in what order.
  vi.stubGlobal('netGame', new Proxy({}, { get: (_, name: string) => () => sent.push(name) }));
  vi.stubGlobal('GCM', { system: (line: string) => said.push(line) });
  ui.ACHIEVEMENTS_ENABLED = true;
  const models = { itemMall: new ItemMallData(), unionShop: new UnionShopData(), itemTracker: new ItemTrackerData() };
  Object.assign(player, { level: 50, ...models });
});

afterEach(() => {
  // Goes through a copy, since closing takes a window off the list. A window without its element
  // is passed over, as an earlier close may have taken it along.
  for (const window of ui._dialogs.slice()) if (window._element) window.close();
  vi.useRealTimers();
});

// Level 49 is refused with a line, unless the staff level is 900; level 50 needs no staff level.
test.each([
  [49, 0, ['The Item Mall opens at level 50.']],
  [49, 900, []],
  [50, 0, []],
])('the mall, asked for at level %i with the staff level %i', (level, gmLevel, lines) => {
  player.level = level;
  player.itemTracker.setGmLevel(gmLevel);
  expect([ui.itemMallDialog() === null, said]).toEqual([lines.length > 0, lines]);
});

test('the mall of the HUD goes along, and that of a storekeeper serves until the player leaves them', () => {
  const keeper = { position: { x: player.position.x, y: player.position.y } };
  const mall = ui.itemMallDialog()!;
  expect(ui.isNpcServing()).toBe(false);
  ui.setServiceNpc(keeper);
  talkServices.get('GF_openDeliveryStore')!(keeper as never);
  vi.advanceTimersByTime(1000);
  expect([ui.isNpcServing(), ui._dialogs]).toEqual([true, [mall]]);
  // Moves the storekeeper out of reach; the timers of the next second notice it and close the
  // mall, which stayed open in the same place before.
  keeper.position.x += 9;
  vi.advanceTimersByTime(1000);
  expect([ui.isNpcServing(), ui._dialogs]).toEqual([false, []]);
});

// The rows also fix which reason wins. The points are short in all three, yet a spent allowance is
// named before them, and a full storage of 48 before an allowance of 0. The 5400 seconds to the
// reset read as 1h, rounded down.
test.each([
  [{ capLeft: 2 }, 0, '150 ★ (2 left)', 'Not enough', 'You do not have enough Reward Points.'],
  [
    { capLeft: 0, capResetAt: NOW + 5400 },
    0,
    '150 ★ (resets in 1h)',
    'Allowance spent',
    "You have used this week's Reward Point allowance for these -- it resets in 1h.",
  ],
  [{ capLeft: 0 }, 48, '150 ★ (limit reached)', 'Storage full', 'Your Item Mall storage is full.'],
])('a card with %o and %i unclaimed items says why it sells nothing', (allowance, unclaimed, price, lock, line) => {
  player.itemMall.setCatalog([{ ...RUBY, ...allowance }]);
  player.itemMall.setItems(Array.from({ length: unclaimed }, (_, slot) => ({ slot, item: newItem(GEM, 319) })));
  ui.itemMallDialog();
  click('.for-stars');
  expect([texts('.in-stars'), texts('.card-lock'), said, all(FIRST_ANSWER)]).toEqual([[price], [lock], [line], []]);
});

test('a double-click on Buy asks once, and an offer that has changed by the answer is not bought', () => {
  // 500 covers the old price of 60 and the new one of 400, so a refusal can only come from the
  // changed offer.
  player.itemMall.setBalances(500, 0);
  player.itemMall.setCatalog([RUBY]);
  ui.itemMallDialog();
  for (const detail of [1, 2]) click('.for-diamonds', detail);
  expect(all(FIRST_ANSWER)).toHaveLength(1);
  // The same index at another price counts as another offer, though the question is still open.
  player.itemMall.setCatalog([{ ...RUBY, price: 400 }]);
  click(FIRST_ANSWER);
  expect([sent.includes('itemMallBuy'), said]).toEqual([false, ['That item is no longer on sale.']]);
});

test('a double-click on the count of a stall does not set the lowest price as well', () => {
  player.inventory.updateSlots([{ location: ITEMLOC.INVENTORY, slotNo: 0, item: newItem(NATURAL, 1, 9) }]);
  const { draft } = ui.vendSetupDialog();
  click('.vend-setup .item-grid .slot');
  // The first click answers the count, and the price question then puts its own button under the
  // same selector. The second click lands there and must not count as an answer, so nothing is on
  // sale yet and the price is still asked.
  for (const detail of [1, 2]) click(FIRST_ANSWER, detail);
  expect([draft.selling, texts('.message')]).toEqual([[], ['Set the price (per item):']]);
});

// The stack of 9 is there to make the windows ask for a count. Leaving the zone closes the stall's
// window with its question, but the mall stays open.
test('what a counter asks goes with the zone, and what a trade asks with the trade', () => {
  player.inventory.updateSlots([{ location: ITEMLOC.INVENTORY, slotNo: 0, item: newItem(NATURAL, 1, 9) }]);
  ui.vendSetupDialog();
  click('.vend-setup .item-grid .slot');
  closeZoneWindows();
  expect(ui._dialogs).toEqual([]);

  player.itemMall.setCatalog([RUBY]);
  const mall = ui.itemMallDialog()!;
  click('.for-diamonds');
  closeZoneWindows();
  expect(ui._dialogs).toEqual([mall]);
  mall.close();

  player.trade.begin(7, 'Ann');
  ui.tradeDialog();
  click('.trade .picker .slot');
  expect(texts('.message')).toEqual(['How many do you want to offer?']);
  // Both the trade window and its open question listen for the end of the trade, so neither is
  // left over.
  player.trade.end();
  expect(ui._dialogs).toEqual([]);
});

test('a stall that the server refuses keeps its name, goods and prices, until it stands', () => {
  player.inventory.updateSlots([{ location: ITEMLOC.INVENTORY, slotNo: 0, item: newItem(NATURAL, 1, 9) }]);
  const window = ui.vendSetupDialog();
  window.draft.sell(player.inventory.inBag()[0], 5, 120);
  // No answer has come from the server at this point, so the draft and the window must still be
  // there. Only `onOpen` with the player's own object index closes it.
  click('.vend-setup .open');
  expect([sent.at(-1), window.draft.selling.length, ui._dialogs]).toEqual(['openShop', 1, [window]]);
  onOpen({ objectIdx: player.serverObjectIdx, shopName: 'Odds', shopType: 1 }, { player } as unknown as Session);
  expect(ui._dialogs).toEqual([]);
});

test('the union shows its jewels by set and by piece, and to a stranger nothing', () => {
  const stock = [1, 421, 490].map((itemNo, index) => ({ index, itemType: JEWEL, itemNo, price: 5 }));
  player.unionShop.setCatalog(1, 0, stock);
  ui.unionShopDialog();
  expect(texts('.sub-shelf > .heading')).toEqual(['Fancy', 'Union Rings', 'Necklaces']);
  // The stock is the same as before; the 0 in front is all that turns the player into a stranger.
  player.unionShop.setCatalog(0, 0, stock);
  expect([texts('.unionshop .hint'), all('.item-card')]).toEqual([['Not a union member'], []]);
});
