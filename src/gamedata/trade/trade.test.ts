/*
 * Checks the trade rules without a server: decoding shop cells, stocks and shelves, repair bills,
 * storage order, the Diamond tax and the draft of a player's own stall. Small item and skill
 * tables are served before each test, and the helpers build items on top of newItem, so a case
 * names only the fields that matter to it. The stall tests put three items in a real InventoryData
 * and run the draft against it, since the draft refers to goods by slot.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '../../constants/items';
import { tableOf } from '../../events/testing/withScripts';
import type { Item } from '../../net/packets/values/packedItem';
import { InventoryData } from '../bag/InventoryData';
import { decodeItemCell } from '../bag/items/decodeItemCell';
import { newItem } from '../bag/items/newItem';
import { SKILL_ACTION_TYPE } from '../skills/skillRules';
import { serveTables } from '../testing/serveTables';
import { arrangeStorage } from './arrangeStorage';
import { isRepairable, repairBill } from './shop/repairs';
import { ShopData } from './shop/ShopData';
import { shelve } from './shop/shelves';
import { StallDraft } from './stalls/StallDraft';
import { pickToSell, taxFor } from './stalls/stallRules';

const { WEAPON, SHIELD, USE, NATURAL, QUEST, RIDE_PART } = ITEMTYPE;
const item = (itemType: number, itemNo: number, more: Partial<Item> = {}) => ({
  ...newItem(itemType, itemNo),
  ...more,
});
const inBag = (slotNo: number, thing: Item) => ({ ...thing, location: ITEMLOC.INVENTORY, slotNo });

beforeEach(() => {
  // With no MC the mall's catalogue counts as not loaded, so isMallItem gives null and
  // diamondRefusal turns nothing down on that ground until a test stubs a catalogue.
  vi.stubGlobal('MC', null);
  const book = (SKILL_NUMBER: number) => ({ TYPE: 314, SKILL_NUMBER });
  // Shields and quest items get no rows on purpose of the cases below, which need items that the
  // tables don't know. The Heirloom's RESTRICTION is what makes it untradeable in the stall tests,
  // and each book finds its class and kind through SKILL_NUMBER.
  serveTables({
    items: {
      [WEAPON]: {
        1: { STRING_KEY: 'Sword', STANDARD_PRICE: 40_000 },
        2: { STRING_KEY: 'Axe', STANDARD_PRICE: 1 },
        3: { STRING_KEY: 'Heirloom', RESTRICTION: 2 },
      },
      [USE]: { 1: book(1), 2: book(2), 3: book(3), 4: { STRING_KEY: 'Tea' } },
      [NATURAL]: { 1: { STRING_KEY: 'Wood' } },
    },
    skills: {
      1: { TYPE: SKILL_ACTION_TYPE.ACTION_PASSIVE, REQUIRE_JOB: 41 },
      2: { TYPE: SKILL_ACTION_TYPE.CREATE_WINDOW, REQUIRE_JOB: 41 },
      3: { TYPE: SKILL_ACTION_TYPE.ACTION_PASSIVE },
    },
  });
});

test.each([
  ['8100', [8, 100]],
  ['14999', [14, 999]],
  ['150', [1, 50]],
  ['95', [9, 5]],
  ['2001641', [2, 1641]],
  ['1048576', [10, 48576]],
  ...['15000', '9', '0', '', 'x', '-8100'].map((cell): [string, null] => [cell, null]),
])('the cell "%s" names %j', (cell, kind) => {
  // A null kind passes through the && unchanged, so the same line checks both the decoded cells
  // and the refused ones.
  expect(decodeItemCell(cell)).toEqual(kind && { itemType: kind[0], itemNo: kind[1] });
});

test('a stock keeps the places of its cells, and loses only the tab that leads nowhere', () => {
  expect(ShopData.hasStock(0)).toBe(false);
  // Tab 2 holds '1' and so leads to row 1 of the sell list. There '9002' stands in column 7 and
  // comes out as itemId 5, because the first two columns are not part of the stock; that is also
  // why '8001' is missing. The row of 60 filled cells yields 48 entries, the most a tab gives.
  const tables: Record<string, unknown> = {
    list_npc: tableOf([[...new Array(21).fill(''), '666', 'x', '1', '2']]),
    list_sell: tableOf([['', '', '8009'], ['8001', '', '', '', '', '', '', '9002'], new Array(60).fill('10001')]),
  };
  vi.stubGlobal('GDM', { getIfLoaded: (key: string) => tables[key] });
  const [first, ...rest] = ShopData.getStock(0);
  expect([first, rest.length]).toEqual([{ tabId: 2, itemId: 5, itemType: SHIELD, itemNo: 2 }, 48]);
  // A negative index, one past the only row and NaN all give an empty stock. getStock is passed
  // unbound here, so it must work without `this`.
  expect([-1, 1, Number.NaN].flatMap(ShopData.getStock)).toEqual([]);
});

test('shelves go by type, then by class and kind of book; on each the cheapest comes first', () => {
  const kinds = [
    [USE, 1],
    [USE, 2],
    [USE, 3],
    [QUEST, 1],
    [SHIELD, 1],
    [WEAPON, 0],
    [WEAPON, 1],
    [WEAPON, 2],
    [WEAPON, 3],
  ];
  // Neighbours get alternating tabs, so the expected shelves come out only if grouping ignores the
  // tab.
  const stock = kinds.map(([itemType, itemNo], itemId) => ({ tabId: itemId % 2, itemId, itemType, itemNo }));
  const shelves = shelve(stock, (_, itemNo) => [500, null, 120, 500][itemNo]);
  expect(shelves.map(({ header }) => header)).toEqual([
    'Weapons',
    'Shields',
    'Quest Items',
    'Any Class — Passive',
    'Soldier — Active (Crafting)',
    'Soldier — Passive',
  ]);
  // The prices by itemNo are 500, null, 120 and 500: number 2 is cheapest, 0 and 3 tie and keep
  // their given order, and 1, which has no price, goes last.
  expect(shelves[0].entries.map(({ itemNo }) => itemNo)).toEqual([2, 0, 3, 1]);
});

test('a smith takes worn gear alone, and names no bill that leaves a piece out', () => {
  const pieces = [item(WEAPON, 1, { lifespan: 49 }), item(WEAPON, 2, { lifespan: 98 })];
  const others = [item(WEAPON, 1), item(RIDE_PART, 1, { lifespan: 5 }), item(USE, 4, { lifespan: 0 })];
  expect([...pieces, ...others].filter(isRepairable)).toEqual(pieces);
  // Shield 1 has no row to take a price from, so the whole bill becomes null instead of a sum for
  // the other two.
  expect([repairBill(pieces), repairBill([...pieces, item(SHIELD, 1, { lifespan: 1 })])]).toEqual([401, null]);
});

// By type, the more refined sword (slot 3) precedes the plain one, and the stack of 9 precedes the
// stack of 2. The search "wo" matches both Sword and Wood, but the category "equip" leaves only
// the swords.
test.each([
  ['slot', 'all', '', [0, 1, 2, 3, 4, 5]],
  ['type', 'all', '', [3, 1, 4, 2, 0, 5]],
  ['name', 'all', '', [5, 4, 3, 1, 2, 0]],
  ['name', 'equip', 'wo', [3, 1]],
  ['slot', 'other', '', [5]],
  ['slot', 'gem', '', []],
] as const)('the storage by %s, of %s, searched for "%s"', (sort, category, search, slots) => {
  const stored = [
    item(NATURAL, 1, { quantity: 2 }),
    item(WEAPON, 1),
    item(NATURAL, 1, { quantity: 9 }),
    item(WEAPON, 1, { refine: 16 }),
    item(WEAPON, 2),
    item(QUEST, 1),
  ].map((each, slotNo) => ({ slotNo, item: each }));
  expect(arrangeStorage(stored, { sort, category, search }).map(({ slotNo }) => slotNo)).toEqual(slots);
});

test('the tax is taken upward to a whole Diamond', () => {
  // The least Diamond price, 2, pays 0.2 rounded up to 1 and leaves 1; 11 pays 1.1 rounded up to
  // 2.
  expect([0, 2, 10, 11, 110].map(taxFor)).toEqual([0, 1, 1, 2, 11]);
});

test('a stall gets the plainest piece, the first stack, and for Diamonds the very thing', () => {
  const bag = [
    item(WEAPON, 1, { refine: 80 }),
    item(WEAPON, 1, { gem: 301, socketed: true }),
    item(WEAPON, 1),
    item(NATURAL, 1, { quantity: 9 }),
    item(NATURAL, 1, { quantity: 2 }),
  ];
  // The first pick passes over refine 80 and the socketed gem. The second wants exactly that gem
  // piece, and a Diamond stall gets it. The two stacks tie, as quantity isn't compared, so the
  // sort leaves the earlier one in front.
  const picks = [pickToSell(bag, bag[0], false), pickToSell(bag, bag[1], true), pickToSell(bag, bag[4], false)];
  expect(picks).toEqual([bag[2], bag[1], bag[3]]);
});

function draftOf(diamond: boolean) {
  const inventory = new InventoryData();
  // The bag's slots 0, 1 and 2 appear in the draft as slots 12, 13 and 14, the numbers used by the
  // tests below.
  inventory.setItems(
    [item(WEAPON, 1), item(WEAPON, 3), item(NATURAL, 1, { quantity: 7 })].map((each, i) => inBag(i, each)),
  );
  return { inventory, draft: new StallDraft(inventory, diamond) };
}

test('a saved setup fills an untouched draft of its currency, as far as it still holds', () => {
  const { draft } = draftOf(true);
  const sale = (slot: number, itemType: number, itemNo: number, count: number, price: number) => ({
    slot,
    itemType,
    itemNo,
    count,
    price,
  });
  // Only one sale survives: slot 12 holds another weapon than the saved one, slot 13 holds the
  // untradeable Heirloom, and the second entry for slot 14 is already on sale.
  const saved = {
    shopName: '',
    diamond: true,
    selling: [
      sale(12, WEAPON, 2, 1, 5),
      sale(13, WEAPON, 3, 1, 5),
      sale(14, NATURAL, 1, 50, 2e6),
      sale(14, NATURAL, 1, 1, 5),
    ],
    buying: [item(WEAPON, 3), item(USE, 4), item(USE, 4)].map((each) => ({ item: each, count: 0, price: 1 })),
  };
  // The order matters: the wrong currency is refused while the draft is still empty, and the last
  // call is refused because the one before it has filled the lists.
  expect([{ ...saved, diamond: false }, saved, saved].map((setup) => draft.fillFrom(setup))).toEqual([
    false,
    true,
    false,
  ]);
  // The saved 50 pieces shrink to the 7 in the bag, and the price of 2,000,000 to the Diamond
  // maximum.
  expect(draft.selling).toMatchObject([{ slot: 14, count: 7, price: 1_000_000 }]);
  expect(draft.buying).toMatchObject([{ item: { itemNo: 4 }, count: 1, price: 2 }]);

  // The tea was accepted while the catalogue was unknown. Now that it names the tea, the entry
  // already listed is refused as well as a new one.
  vi.stubGlobal('MC', { itemMall: { catalogLoaded: true, catalog: [{ itemType: USE, itemNo: 4 }] } });
  expect(draft.lateRefusal()).toBe('Item Mall items cannot be sold for Diamonds.');
  expect(draft.buyRefusal(item(USE, 4))).toBe('Item Mall items cannot be bought for Diamonds.');
});

test('a draft holds thirty entries, and drops one whose slot has got another item', () => {
  const { draft, inventory } = draftOf(false);
  // Each number is a different kind, so only the limit of the list can stop the thirty-first.
  for (let itemNo = 1; itemNo <= 31; itemNo++) draft.want(item(WEAPON, itemNo), 1, 1);
  for (const each of inventory.inBag()) draft.sell(each, 1, 1);
  expect([draft.buying.length, draft.dropWhatIsGone()]).toEqual([30, false]);
  // The same kind of sword with another refine is enough to count as a different item, so the
  // entry for slot 12 goes while the wood in slot 14 stays.
  inventory.addItem(inBag(0, item(WEAPON, 1, { refine: 160 })));
  expect([draft.dropWhatIsGone(), draft.selling.map(({ slot }) => slot)]).toEqual([true, [14]]);
});
