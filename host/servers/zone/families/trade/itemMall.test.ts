/*
 * Checks buying, claiming, gem selling and set boxes of the item mall in one shared village. Bob
 * is staff and passes the level gate, while Ann shows what happens below it. The mall sells by
 * position in its list, so the helpers find a row's index in the fetched catalogue before they
 * buy. Vault and bag are the server's own objects and keep their contents from test to test.
 */
import { expect, test } from 'vitest';
import { makeItem } from '#host/servers/itemRows';
import { openVillage } from '#host/servers/testing/openVillage';
import { ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { GEM_RESULT, MALL_CURRENCY, MALL_RESULT } from '#src/gamedata/trade/mall/mallRules';
import { sellPrice } from '#src/gamedata/trade/shop/prices';

const { USE, GEM, HELMET } = ITEMTYPE;
const { DIAMONDS, REWARD_POINTS } = MALL_CURRENCY;
const COSTUME_BOX = 1700;

const { games, ann, bob } = await openVillage({ speed: 0 });
const { vault } = games.accounts.find('staff')!;
const { bag } = bob.character;

const fetchCatalog = async () => (await bob.ask(() => bob.client.itemMallCatalog(), 'itemmall_catalog')).catalog;
const rowOf = async (type: number, no: number) =>
  (await fetchCatalog()).find(({ itemType, itemNo }) => itemType === type && itemNo === no)!;
const buy = async (index: number, currency: number) =>
  (await bob.ask(() => bob.client.itemMallBuy(index, currency), 'itemmall_bought')).result;

test('below its level the mall tells only that', async () => {
  expect(await ann.ask(() => ann.client.itemMallBuy(0, DIAMONDS), 'itemmall_locked')).toMatchObject({ minLevel: 50 });
});

test('the mall delivers through the claim box', async () => {
  expect(await buy((await rowOf(USE, 1710)).index, DIAMONDS)).toBe(MALL_RESULT.OK);
  const taken = await bob.ask(() => bob.client.itemMallTake(0, 12), 'itemmall_take');
  // The row sells 20 at once: taking 12 leaves 8 in the claim box.
  expect(taken).toMatchObject({ mallItem: { quantity: 8 }, updates: [{ item: { itemNo: 1710, quantity: 12 } }] });
});

test('what the mall gives away is worth nothing to merchants', async () => {
  // One row costs nothing, hence the single 0 expected below.
  const gifts = (await fetchCatalog()).filter(({ price }) => price === 0);
  expect(gifts.map(({ itemType, itemNo }) => sellPrice({ itemType, itemNo }, 0))).toEqual([0]);
});

test('the best gems share one allowance of Reward Points, and Diamonds still buy them', async () => {
  // Three gems at 150 use up the ration and leave 1000 - 450 = 550. The ruby is then refused
  // though none was bought, and buying it with Diamonds leaves the points alone.
  vault.rewardPoints = 1000;
  const [garnet, ruby, box] = [await rowOf(GEM, 309), await rowOf(GEM, 319), await rowOf(USE, COSTUME_BOX)];
  for (let left = garnet.capLeft; left > 0; left--) expect(await buy(garnet.index, REWARD_POINTS)).toBe(MALL_RESULT.OK);
  expect(await buy(ruby.index, REWARD_POINTS)).toBe(MALL_RESULT.CAP_SPENT);
  expect(await buy(box.index, REWARD_POINTS)).toBe(MALL_RESULT.ONLY_DIAMONDS);
  expect(await buy(9999, DIAMONDS)).toBe(MALL_RESULT.NO_ENTRY);
  expect(await buy(ruby.index, DIAMONDS)).toBe(MALL_RESULT.OK);
  expect(vault.rewardPoints).toBe(550);
  // The reset time is in seconds, while Date.now() counts milliseconds.
  expect((await rowOf(GEM, 319)).capResetAt).toBeGreaterThan(Date.now() / 1000);
});

// Two gems at 120 make 240. Three cannot come out of a stack of two, and gem 312 is not on sale in
// the mall, so the buyer has no price for it.
test.each([
  [319, 2, { result: GEM_RESULT.OK, sold: 2, paid: 240 }],
  [329, 3, { result: GEM_RESULT.BAD_COUNT, paid: 0 }],
  [312, 1, { result: GEM_RESULT.NOT_TAKEN, paid: 0 }],
])('the gem buyer, offered gem %i %i times out of two', async (gemNo, count, answer) => {
  const slot = bag.add(makeItem(GEM, gemNo, 2)!);
  expect(await bob.ask(() => bob.client.itemMallSellGem(slot, count), 'itemmall_gemsold')).toMatchObject(answer);
});

test('the gem buyer waits for the end of a trade', async () => {
  await bob.ask(() => ann.client.tradeReply(codes.TRADE_ACTION_REQUEST, bob.objectIdx), 'trade_action');
  await ann.ask(() => bob.client.tradeReply(codes.TRADE_ACTION_ACCEPT, ann.objectIdx), 'trade_action');
  const slot = bag.add(makeItem(GEM, 339)!);
  expect((await bob.ask(() => bob.client.itemMallSellGem(slot, 1), 'itemmall_gemsold')).result).toBe(GEM_RESULT.BUSY);
  // Ends the trade, or Bob would stay busy for the tests after this one.
  await ann.ask(() => bob.client.tradeReply(codes.TRADE_ACTION_CANCEL, ann.objectIdx), 'trade_action');
});

test('a set box gives all its pieces, or stays shut', async () => {
  const box = bag.add(makeItem(USE, COSTUME_BOX)!);
  const fillers: number[] = [];
  while (bag.freeSlot()) fillers.push(bag.add(makeItem(HELMET, 1)!));
  const open = async () => (await bob.ask(() => bob.client.openChest(box), 'modify_item_result')).result;
  const pieces = () => bag.slots.filter((item) => item?.itemNo === 101).length;
  // Two free slots and the box's own make 3, too few for 4 pieces. The third slot freed below
  // makes it 4, and the box opens.
  for (const slot of fillers.slice(0, 2)) bag.take(slot);
  expect([await open(), pieces(), bag.at(box)?.itemNo]).toEqual([codes.MODIFY_ITEM_INVALID_ITEM, 0, COSTUME_BOX]);
  bag.take(fillers[2]);
  expect([await open(), pieces()]).toEqual([codes.MODIFY_ITEM_CHEST_OK, 4]);
});
