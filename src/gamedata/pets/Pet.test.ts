/*
 * Checks the pet model as the server's pushes change it, then the wording of abilities and prices,
 * the wearable items and the emotes. The pet is one global object, so it is reset before each
 * test, and fake timers let the waits run without real time passing.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Item } from '../../net/packets/values/packedItem';
import './Pet';
import './PetShop';
import { PetCosmetics } from './PetCosmetics';
import { PetEmotes } from './PetEmotes';
import { PetItems } from './PetItems';

const item = { itemType: 12, itemNo: 1, quantity: 1 } as Item;
const slots = (...numbers: number[]) => numbers.map((slotNo) => ({ slotNo, item }));

beforeEach(() => {
  vi.useFakeTimers();
  Pet.reset();
});
afterEach(() => void vi.useRealTimers());

// Familiarity 99 is 99 hundredths of the way to 100, where tier 2 starts at 0. The last tier has
// no next threshold, so its progress is 1.
test.each([
  [99, 1, 0.99],
  [100, 2, 0],
  [2250, 5, 0.5],
  [3000, 6, 1],
])('familiarity %i is tier %i, %f of the way to the next', (familiarity, tier, progress) => {
  Pet.updateState({ familiarity });
  expect([Pet.getTier(), Pet.getTierProgress()]).toEqual([tier, progress]);
});

test('a slot of the pouch is an address, and a whole pouch is complete', () => {
  const sizes = () => [Pet.pouchSize(), Pet.bagUsed(), Pet.pouchLoaded];
  // Filling slot 20 grows the pouch to 21 places, but only a whole push marks it as loaded.
  Pet.updatePouchSlot({ slotNo: 20, item });
  expect(sizes()).toEqual([21, 1, false]);
  // Slot 14 stretches the pouch past its storage of 10 to 15 places; slot 300 is beyond the limit
  // and is dropped.
  Pet.updatePouch({ storage: 10, slots: slots(14, 300) });
  expect(sizes()).toEqual([15, 1, true]);
  // This slot number is past the limit, so only the held Ruze changes.
  Pet.updatePouchSlot({ slotNo: 0xffff, heldRuze: 7 });
  expect([...sizes(), Pet.heldRuze]).toEqual([15, 1, true, 7]);
  Pet.updatePouch({ storage: 60_000 });
  expect(sizes()).toEqual([300, 0, true]);
});

test('counts waits down by itself, and lets held items out meanwhile', () => {
  // Slot 0 comes without a hold time, so it isn't a held item and must wait out the 100 seconds.
  Pet.updatePouch({ claimRemain: 100, slots: slots(0) });
  expect(Pet.mayClaim()).toBe(false);
  Pet.updatePouchSlot({ slotNo: 1, item, holdRemain: 30 });
  vi.advanceTimersByTime(60_000);
  // After 60 seconds the claim has 40 left. The 30-second hold has run out, but still reads 1
  // until the server removes the item, and that keeps claiming open.
  expect([Pet.getClaimRemain(), Pet.holdRemain(0), Pet.holdRemain(1), Pet.mayClaim()]).toEqual([40, 0, 1, true]);
});

// A wait of 3600 seconds is worded as an hour, but 5400 as 90 minutes.
test.each([
  [0, 15, 1, 0, 'Plain — no ability', '—'],
  [5, 0, 1, 3600, 'Auto Loot Ruze + Materials', 'Every 1 hour'],
  [
    31,
    10,
    2,
    0,
    'Auto Loot All + Auto Claim + Holds Items 1h (2x reach)',
    'Straight to your bag, then held 1h in the pouch',
  ],
  [31, 5, 1, 0, 'Smart Loot + Claim Button + Store Items', 'Any time'],
  [16, 0, 1, 5400, 'Auto Loot Gems', 'Every 90 mins'],
])('words loot %i with flags %i', (loot, flags, rangeMult, claimWait, ...texts) => {
  const row = { loot, flags, rangeMult, claimWait };
  expect([Pet.abilityText(row), Pet.claimText(row)]).toEqual(texts);
});

test.each([
  [0, 0, 0, 'Free', ''],
  [200_000, 0, 0, '200,000 Ruze', 'Ruze'],
  [100, 1500, 0, '100 Ruze + 1,500 RP', 'Reward Points'],
  [0, 1500, 500, '1,500 RP or 500 DP', ''],
  [0, 1500, 700, '1,500 RP or 700 DP', 'Reward Points or Diamonds'],
  [0, 0, 1000, '1,000 DP', 'Diamonds'],
])('prices %i, %i and %i', (ruze, rp, diamonds, ...texts) => {
  vi.stubGlobal('MC', { inventory: { balance: () => 150_000 } });
  // With 1,000 RP and 600 DP, a price of 1,500 RP or 500 DP is covered by the diamonds alone. At
  // 700 DP neither will do, so both are named.
  PetShop.update({ rp: 1000, diamonds: 600 });
  const price = { ruze, rp, diamonds };
  expect([PetShop.priceText(price), PetShop.shortfall(price)]).toEqual(texts);
});

test('turns items into looks and back', () => {
  const itemNos = [1564, 1565, 1575, 1581, 1597, 1598, 1609, 1610];
  expect(itemNos.map(PetItems.slotFor)).toEqual([0, 2, 1, 3, 2, 4, 4, 0]);
  expect(PetItems.isWearItem(11, 1570)).toBe(false);
  // The short list is filled up with 0 to four slots, and item 1609 becomes look 12 in the last.
  // The next check turns that look back into 1609, and look 0 into no item.
  expect(PetItems.wornWith([3, 1], 1609)).toEqual([3, 1, 0, 12]);
  expect([PetItems.itemForWorn(2, 0), PetItems.itemForWorn(2, 1), PetItems.itemForWorn(4, 12)]).toEqual([
    0, 1565, 1609,
  ]);
  expect([1, 2, 3].map((slot) => PetCosmetics.forSlot(slot).length)).toEqual([19, 8, 6]);
});

test('unlocks emotes by hearts alone, and lays dances out row by row', () => {
  const unlocked = (tier: number) => PetEmotes.EMOTES.filter((each) => PetEmotes.isUnlocked(each, tier));
  expect(unlocked(1).map(({ id }) => id)).toEqual([1, 2, 3, 4, 8, 12, 13]);
  expect(unlocked(4)).toHaveLength(27);
  // The order follows the layout's rows and not the ids, so 16 comes after 23.
  expect(PetEmotes.forTab(1).map(({ id }) => id)).toEqual([13, 14, 15, 21, 23, 16, 22, 24, 17, 19, 25, 18, 20, 26, 27]);
  expect(PetEmotes.iconPosition(PetEmotes.EMOTES[11])).toBe('-96px -64px');
});
