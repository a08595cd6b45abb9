import { beforeEach, expect, test, vi } from 'vitest';
import { ITEMTYPE } from '#src/constants/items';
import { serveTables } from '../../testing/serveTables';
import { ItemPrice } from './ItemPrice';

const { WEAPON, USE, GEM, NATURAL, JEWEL, QUEST } = ITEMTYPE;
const FOOD = 313;
const BOOK = 314;

/** What learned skills do to prices, in percent. */
let discount: number;
let bonus: number;
const mall = { catalogLoaded: false, catalog: [{ itemType: USE, itemNo: 1 }] };

beforeEach(() => {
  discount = bonus = 0;
  mall.catalogLoaded = false;
  // Only stats 59 and 60 may count, as discount and sale bonus; the 7 percent under 18 would show
  // up in the sums if the filter by stat failed.
  const effects = () => [
    { stat: 59, percent: discount },
    { stat: 60, percent: bonus },
    { stat: 18, percent: 7 },
  ];
  vi.stubGlobal('MC', {
    itemMall: mall,
    skills: {
      // A getter, because a plain array would keep the percentages of the moment it was built.
      get effects() {
        return effects();
      },
    },
  });
  serveTables({
    items: {
      [WEAPON]: { 1: { STANDARD_PRICE: 1000, QUALITY: 20 }, 2: { STANDARD_PRICE: 40 }, 3: { STANDARD_PRICE: 0 } },
      [USE]: {
        1: { TYPE: FOOD, STANDARD_PRICE: 100, PRICE_RATE: 7, PRICE_VALUE: 10 },
        2: { TYPE: FOOD, STANDARD_PRICE: 100, PRICE_RATE: 7, PRICE_VALUE: 11 },
        3: { TYPE: BOOK, STANDARD_PRICE: 100 },
        4: { TYPE: FOOD, STANDARD_PRICE: 42_108 },
      },
      [NATURAL]: { 1: { TYPE: 421, STANDARD_PRICE: 100, PRICE_VALUE: 11, PRICE_RATE: 20 } },
      [GEM]: { 301: { STANDARD_PRICE: 200, PRICE_RATE: 50 } },
      [JEWEL]: { 301: { STANDARD_PRICE: 500 } },
      [QUEST]: { 1: { STANDARD_PRICE: 9 } },
    },
  });
});

test('a shop asks by quality, by rate or flatly, less the discount', () => {
  const ask = () => [
    ItemPrice.getBuyPrice(WEAPON, 1),
    ItemPrice.getBuyPrice(WEAPON, 3),
    ItemPrice.getBuyPrice(USE, 1),
    ItemPrice.getBuyPrice(GEM, 301),
    ItemPrice.getBuyPrice(QUEST, 1),
  ];
  // The gem comes to 1.5 times 200 plus 0.5, and 300.5 rounds up to 301. Consumables are floored
  // instead, so 100.5 gives 100.
  expect(ask()).toEqual([1200, 0, 100, 301, null]);
  discount = 10;
  expect([ItemPrice.getDiscount(), ask()]).toEqual([10, [1080, 0, 90, 270, null]]);
  // From 100 percent on, a discount is ignored rather than making goods free.
  discount = 100;
  expect(ask()).toEqual([1200, 0, 100, 301, null]);
  expect(ItemPrice.getBuyPrice(WEAPON, 99)).toBe(null);
});

test('a shop pays as the server reckons, single precision and all', () => {
  const sword = { itemType: WEAPON, itemNo: 1, durability: 50, lifespan: 99 };
  const pay = (item: object, more = 0) => {
    bonus = more;
    return ItemPrice.getSellPrice(item as never);
  };
  expect([pay(sword), pay(sword, 10), pay({ ...sword, refine: 32 })]).toEqual([298, 328, 537]);
  // The gem adds a fifth of 500, the price of jewel 301, not of the 200 that gem 301 costs.
  // Unappraised gear gets nothing for it.
  expect([pay({ ...sword, gem: 301 }), pay({ ...sword, gem: 301, appraised: false })]).toEqual([398, 298]);
  // As other packets write it
  expect(pay({ itemType: WEAPON, itemNo: 1, durability: 50, itemLife: 99, refineGrade: 2 })).toBe(537);

  const stacks: [itemType: number, itemNo: number, price: number][] = [
    [USE, 1, 56],
    // 1000 less 62 times the rate
    [USE, 2, 32],
    // The product passes 32 bits and begins anew
    [USE, 4, 0],
    // Below nothing it begins anew, too
    [NATURAL, 1, 23847],
  ];
  for (const [itemType, itemNo, price] of stacks) expect([itemNo, pay({ itemType, itemNo })]).toEqual([itemNo, price]);
  expect([pay({ itemType: USE, itemNo: 1 }, 10), pay({ itemType: QUEST, itemNo: 1 }), pay(null as never)]).toEqual([
    62,
    null,
    null,
  ]);
});

test('no shop pays more than it asks', () => {
  for (const [itemType, itemNo] of [
    [WEAPON, 1],
    [USE, 1],
    [USE, 3],
    [GEM, 301],
  ]) {
    // Full durability and lifespan bring the sword's payout near its highest without refining.
    const item = { itemType, itemNo, durability: 127, lifespan: 99 };
    expect(ItemPrice.getSellPrice(item)).toBeLessThan(ItemPrice.getBuyPrice(itemType, itemNo)!);
  }
});

test('the mall takes nothing back, once its catalogue is known', () => {
  expect([ItemPrice.isMallItem(USE, 1), ItemPrice.getSellPrice({ itemType: USE, itemNo: 1 })]).toEqual([false, 56]);
  mall.catalogLoaded = true;
  // A mall item is quoted 0, not null: it has a price, which is nothing.
  expect([ItemPrice.isMallItem(USE, 1), ItemPrice.getSellPrice({ itemType: USE, itemNo: 1 })]).toEqual([true, 0]);
  expect(ItemPrice.isMallItem(USE, 2)).toBe(false);
});

test('a repair costs by what is lost', () => {
  // At lifespan 50 the sword has lost 49 of 99, and 2 percent of 490 floors to 9. Any loss costs
  // at least 1, even on a piece priced 0, while an untold lifespan counts as full.
  const repairs: [itemNo: number, lifespan: number | undefined, price: number | null][] = [
    [1, 50, 9],
    [2, 98, 1],
    [3, 98, 1],
    [1, 99, 0],
    [1, undefined, 0],
    [99, 50, null],
  ];
  for (const [itemNo, lifespan, price] of repairs) {
    expect(ItemPrice.getRepairPrice(WEAPON, itemNo, lifespan)).toBe(price);
  }
  expect(ItemPrice.getRepairPrice(USE, 1, 50)).toBe(null);
});
