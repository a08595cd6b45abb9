/*
 * Checks that the restriction bits of an item's row and of its gem's row together decide on
 * trading, dropping and storing.
 */
import { expect, test } from 'vitest';
import { ITEMTYPE } from '#src/constants/items';
import { serveTables } from '../../testing/serveTables';
import { ItemRestrict } from './ItemRestrict';

test('an item goes where its own row and that of its gem let it', () => {
  const items: [
    item: [itemType: number, itemNo: number, gem?: number],
    trade: boolean,
    drop: boolean,
    store: boolean,
  ][] = [
    [[ITEMTYPE.WEAPON, 1], true, true, true],
    [[ITEMTYPE.WEAPON, 2], false, false, false],
    [[ITEMTYPE.WEAPON, 3], true, true, true],
    [[ITEMTYPE.WEAPON, 99], true, true, true],
    [[ITEMTYPE.WEAPON, 1, 301], false, false, true],
    [[ITEMTYPE.USE, 1, 301], true, true, true],
    [[ITEMTYPE.SET, 1], true, true, true],
  ];
  const check = () =>
    items.map(([[itemType, itemNo, gem = 0]]) => {
      const item = { itemType, itemNo, gem };
      return [ItemRestrict.canTrade(item), ItemRestrict.canDrop(item), ItemRestrict.canStore(item)];
    });
  // 22 is 2 + 4 + 16, so weapon 2 is refused all three, while 0x29 is 1 + 8 + 32 and sets none of
  // those bits. Gem 301 has 2 + 4: it blocks trade and drop in a weapon, but lends nothing to a
  // consumable.
  serveTables({
    items: {
      [ITEMTYPE.WEAPON]: { 1: {}, 2: { RESTRICTION: 22 }, 3: { RESTRICTION: 0x29 } },
      [ITEMTYPE.USE]: { 1: {} },
      [ITEMTYPE.GEM]: { 301: { RESTRICTION: 6 } },
    },
  });
  expect(check()).toEqual(items.map(([, ...can]) => can));
  // So that a tooltip can tell whose fault it is
  expect(ItemRestrict.flags(ITEMTYPE.WEAPON, 1)).toBe(0);
  expect(ItemRestrict.gemFlags({ itemType: ITEMTYPE.WEAPON, itemNo: 1, gem: 301 })).toBe(6);

  // Without rows the flags fall back to 0, which allows everything.
  serveTables({});
  expect(check().flat()).not.toContain(false);
});
