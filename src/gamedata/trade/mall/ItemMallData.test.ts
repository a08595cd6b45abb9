/*
 * Checks which balances, claim box entries and gem payouts the mall model and its rules derive
 * from what the server states, with a fresh model for each test that needs one.
 */
import { expect, test, vi } from 'vitest';
import { ITEMTYPE } from '#src/constants/items';
import { decodePackedItem, encodePackedItem } from '#src/net/packets/values/packedItem';
import { ItemMallData } from './ItemMallData';
import { gemBuyerPayout } from './mallRules';

test('a balance is known once it was stated, even as 0, and only news is told', () => {
  const mall = new ItemMallData();
  const changed = vi.fn();
  mall.on('changed', changed);
  mall.setBalances(undefined, 0);
  mall.setBalances(undefined, 0);
  expect([mall.pointsKnown, mall.rewardPointsKnown, changed.mock.calls.length]).toEqual([false, true, 1]);
  mall.setBalances(250, 7);
  // The omitted Reward Points stay at 7 and 250 is a repeat, so the count of events stays at 2.
  mall.setBalances(250);
  expect([mall.points, mall.rewardPoints, changed.mock.calls.length]).toEqual([250, 7, 2]);
});

// The buyer's fifth is rounded up: 1501 loses 301 and still fetches 1200. The last three gems fail
// on their number alone, as it must end in 9 and lie from 309 to 499.
test.each([
  [319, 1, 1500, 1200],
  [319, 1, 1501, 1200],
  [319, 10, 1500, 0],
  [319, 1, 0, 0],
  [310, 1, 1500, 0],
  [299, 1, 1500, 0],
  [509, 1, 1500, 0],
])('gem %i, sold by %i for %i Reward Points, fetches %i', (itemNo, quantity, rewardPrice, payout) => {
  expect(gemBuyerPayout([{ itemType: ITEMTYPE.GEM, itemNo, quantity, rewardPrice }], itemNo)).toBe(payout);
});

test('what is partly taken keeps its place in the claim box, and the others keep their slots', () => {
  const flasks = (quantity: number) =>
    decodePackedItem(...encodePackedItem({ itemType: ITEMTYPE.USE, itemNo: 1, quantity }))!;
  const mall = new ItemMallData();
  mall.setItems([1, 3, 5].map((slot) => ({ slot, item: flasks(10) })));
  mall.updateSlot(1, flasks(4));
  mall.updateSlot(3, null);
  mall.updateSlot(9, null);
  expect(mall.items.map(({ slot, item }) => `${slot}:${item.quantity}`)).toEqual(['1:4', '5:10']);
});
