/*
 * Drives two players through shops, trades, stalls, storage and staff tools, against one village
 * that all tests share. A test sends a request through a player's client and waits with `ask`
 * until the named event reaches the player who asks, which may be the other one. Bags, money and
 * storage carry over from test to test, so the tests compare with what was there before, or put
 * back what they changed.
 */
import { expect, test, vi } from 'vitest';
import type { Bag } from '#host/servers/Bag';
import { makeItem } from '#host/servers/itemRows';
import { openVillage } from '#host/servers/testing/openVillage';
import { ITEM_LIFESPAN_MAX, ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import { MALL_MIN_LEVEL } from '#src/gamedata/trade/mall/mallRules';
import { buyPrice, repairPrice, sellPrice } from '#src/gamedata/trade/shop/prices';
import { UnionShopData } from '#src/gamedata/trade/union/UnionShopData';

const GROCER = 1003;
const SMITH = 1008;
const FLASK = { itemType: ITEMTYPE.USE, itemNo: 1 };
const SUNWATER = { itemType: ITEMTYPE.USE, itemNo: 1710 };
const TEA = { itemType: ITEMTYPE.USE, itemNo: 2 };
const ARROWS = { itemType: ITEMTYPE.NATURAL, itemNo: 11 };

// Time stands still, so that nothing is heard but what these tests ask for
const { games, ann, bob } = await openVillage({ speed: 0 });
/**
 * Requests address a villager by objectIdx, so the fixed npcNo has to be looked up in the running
 * zone first.
 */
const villager = (npcNo: number) => [...games.zone.zones.villagers.values()].find((each) => each.npcNo === npcNo)!;
const grocer = villager(GROCER).objectIdx;

/**
 * The matcher serves as a plain yes-or-no check here: `kind` needs to name just the fields that
 * matter, and nothing throws on a mismatch. Gives the first fitting slot, or -1.
 */
const slotOf = ({ character: { bag } }: typeof ann, kind: object): number =>
  bag.slots.findIndex((item) => item && expect.objectContaining(kind).asymmetricMatch(item));
/**
 * Adds up quantities and not slots, so a stack of 4 flasks counts as 4.
 */
const countOf = ({ slots }: Bag, kind: object): number =>
  slots.reduce(
    (sum, item) => sum + (item && expect.objectContaining(kind).asymmetricMatch(item) ? item.quantity : 0),
    0,
  );

/** All that both own together. */
const wealth = () => {
  // Trades and stalls between the two may move goods but not change these sums, so a difference
  // means that something was lost or doubled.
  const bags = [ann.character.bag, bob.character.bag];
  const sum = (of: (bag: Bag) => number) => of(bags[0]) + of(bags[1]);
  return {
    money: sum(({ money }) => money),
    flasks: sum((bag) => countOf(bag, FLASK)),
    arrows: sum((bag) => countOf(bag, ARROWS)),
  };
};

test('who enters gets bag and costumes, and what is put on is seen by all', async () => {
  // This has to stay the first test: the exact list below holds what Ann heard on entering,
  // without inventory events that later tests cause.
  const entered = ann.heard.map(([event]) => event).filter((event) => event.startsWith('inventory'));
  expect(entered).toEqual(['inventory_data', ...new Array(8).fill('inventory_update_slots')]);
  // Ann acts but Bob listens, which shows that the change reaches others and not just its owner.
  const seen = bob.ask(() => ann.client.equipItem(slotOf(ann, { itemType: ITEMTYPE.WEAPON }), 7), 'char_equip_item');
  expect(await seen).toMatchObject({ objectIdx: ann.objectIdx, equipIdx: 7, itemNo: 1 });
});

test('the grocer sells, and pays what the client was told', async () => {
  const { bag } = ann.character;
  const before = bag.money;
  const buying = [{ tabId: 0, itemId: 1, count: 3 }];
  const { money, updates } = await ann.ask(() => ann.client.npcTrade(grocer, buying), 'shop_result');
  expect(updates).toEqual([expect.objectContaining({ item: expect.objectContaining({ ...TEA, quantity: 3 }) })]);
  expect(money.toNumber()).toBe(before - 3 * buyPrice(TEA.itemType, TEA.itemNo, 0)!);
  const selling = [
    { slot: slotOf(ann, TEA), count: 3 },
    // The mall sells it, too
    { slot: bag.add(makeItem(SUNWATER.itemType, SUNWATER.itemNo, 2)!), count: 1 },
  ];
  const sold = await ann.ask(() => ann.client.npcTrade(grocer, [], selling), 'shop_result');
  expect(sold.money.toNumber()).toBe(money.toNumber() + 3 * sellPrice(TEA, 0)! + sellPrice(SUNWATER, 0)!);
  expect(sold.updates).toHaveLength(2);

  // Only who may see the mall's catalogue is told that its goods fetch nothing
  const { level } = ann.character;
  // Raised on the server's own character for a single sale, then put back at once, since later
  // tests share Ann.
  ann.character.level = MALL_MIN_LEVEL;
  const again = await ann.ask(() => ann.client.npcTrade(grocer, [], selling.slice(1)), 'shop_result');
  ann.character.level = level;
  expect(again.money).toEqual(sold.money);
  const purse = bob.character.bag.money;
  // Bob needs no change of level, because staff may see the catalogue at any level.
  const ofStaff = [{ slot: bob.character.bag.add(makeItem(SUNWATER.itemType, SUNWATER.itemNo)!), count: 1 }];
  expect((await bob.ask(() => bob.client.npcTrade(grocer, [], ofStaff), 'shop_result')).money.toNumber()).toBe(purse);
});

test("the union's shop takes the house's points, of which the character sheet hears", async () => {
  const { catalog, points } = await ann.ask(() => ann.client.unionShopCatalog(), 'unionshop_catalog');
  const [{ index, price }] = catalog;
  const bought = await ann.ask(() => ann.client.unionShopBuy(index, 1), 'unionshop_bought');
  expect(bought).toMatchObject({ result: UnionShopData.OK, points: points - price });
  const balance = { offset: ABILTYPE.CURRENCY_HONOR, value: points - price, valueHigh: 0 };
  // The new balance comes as an event of its own beside the shop's answer, so it is looked for
  // among all that Ann heard.
  expect(ann.heard).toContainEqual(['ability_update', balance]);
});

test('the smith mends all that is worn down, for its price', async () => {
  const { bag, position } = ann.character;
  const slots = [slotOf(ann, { itemType: ITEMTYPE.WEAPON }), slotOf(ann, { itemType: ITEMTYPE.ARMOR })];
  // Replaces each piece with a worn copy, so that there is something to mend and its price can be
  // reckoned from the same 40.
  for (const slot of slots) bag.slots[slot] = { ...bag.slots[slot]!, lifespan: 40 };
  const prices = slots.map((slot) => repairPrice(bag.slots[slot]!.itemType, bag.slots[slot]!.itemNo, 40)!);
  // The position has to be cloned: the copy below overwrites the same object, and a bare reference
  // would lose the way home.
  const [before, home] = [bag.money, position.clone()];
  position.copy(villager(SMITH).position);
  const mended = await ann.ask(() => ann.client.repairAllAtNpc(villager(SMITH).objectIdx), 'repair_result');
  position.copy(home);
  expect(mended.updates.map(({ item }) => item?.lifespan)).toEqual([ITEM_LIFESPAN_MAX, ITEM_LIFESPAN_MAX]);
  expect(before - bag.money).toBe(prices[0] + prices[1]);
  // Without this, two prices of 0 would let the check above pass though nothing was paid.
  expect(prices[0]).toBeGreaterThan(0);
});

const annAsks = (action: number) => ann.client.tradeReply(action, bob.objectIdx);
const bobAsks = (action: number) => bob.client.tradeReply(action, ann.objectIdx);

/**
 * Each step waits until the other side has heard it, so the acceptance cannot overtake the
 * request.
 */
async function beginTrade(): Promise<void> {
  await bob.ask(() => annAsks(codes.TRADE_ACTION_REQUEST), 'trade_action');
  await ann.ask(() => bobAsks(codes.TRADE_ACTION_ACCEPT), 'trade_action');
}

/**
 * Has both sides lock, one after the other, which the tests do before either confirms.
 */
async function lockTrade(): Promise<void> {
  await bob.ask(() => annAsks(codes.TRADE_ACTION_LOCK), 'trade_action');
  await ann.ask(() => bobAsks(codes.TRADE_ACTION_LOCK), 'trade_action');
}

// The columns are the slot of a decoy, the flasks Bob gains and the action that ends the trade. A
// decoy of 0 means none, so the first case moves 4 flasks and the second moves nothing.
test.each([
  ['swaps what both have locked and confirmed', 0, 4, codes.TRADE_ACTION_EXECUTE],
  ['ends when something else lies where the offer was', 100, 0, codes.TRADE_ACTION_CANCEL],
])('a trade %s', async (_name, decoy, gained, end) => {
  const before = wealth();
  const flasks = countOf(bob.character.bag, FLASK);
  await beginTrade();
  const slot = slotOf(ann, FLASK);
  const offer = await bob.ask(() => ann.client.tradeAddItem(0, slot, 4), 'trade_item');
  expect(offer).toMatchObject({ tradeSlot: 0, item: { ...FLASK, quantity: 4 } });
  expect(await ann.ask(() => bob.client.tradeAddRuze(70), 'trade_ruze')).toEqual({ amount: 70 });
  await lockTrade();
  if (decoy) {
    // The decoy is laid in slot 100 and then moved onto the slot of the flasks, after both have
    // locked. Its itemNo differs from that of the arrows, so it does not disturb the sums of
    // wealth().
    ann.character.bag.slots[decoy] = makeItem(ITEMTYPE.NATURAL, 1, 5);
    ann.client.equipItem(decoy, slot);
  }
  annAsks(codes.TRADE_ACTION_EXECUTE);
  expect(await ann.ask(() => bobAsks(codes.TRADE_ACTION_EXECUTE), 'trade_action')).toMatchObject({ action: end });
  expect(countOf(bob.character.bag, FLASK)).toBe(flasks + gained);
  // Holds for both endings: a swap moves 4 flasks one way and 70 the other, and a cancelled trade
  // moves nothing.
  expect(wealth()).toEqual(before);
});

// The first message is for Ann, who plays Torv, and the second for Bob, who plays Warden. With
// full bags a trader has just the slots that the own offer frees: 1 for 1 fits, but whoever gives
// 1 and should get 2 lacks a slot.
test.each<[anns: number, bobs: number, told: string[]]>([
  [1, 1, []],
  [1, 2, ["Your bag has no room for Warden's offer.", "Torv's bag has no room for your offer."]],
  [2, 1, ["Warden's bag has no room for your offer.", "Your bag has no room for Torv's offer."]],
])('full bags trade %i hats for %i', async (anns, bobs, told) => {
  const traders = [ann, bob];
  const bags = traders.map(({ character }) => character.bag);
  // The slots are copied into a new array, since the bags are about to be filled to the brim and
  // must be restored from this.
  const before = bags.map(({ money, slots }) => ({ money, slots: [...slots] }));
  // Ann offers hat 2 and Bob hat 3, so the number tells whose a hat was. The fillers are hat 1 and
  // stay out of the count.
  const hats = [2, 3].map((itemNo) => ({ itemType: ITEMTYPE.HELMET, itemNo }));
  await beginTrade();
  for (const [i, { client }] of traders.entries()) {
    client.tradeAddRuze(50);
    for (let place = 0; place < [anns, bobs][i]; place++) {
      client.tradeAddItem(place, bags[i].add(makeItem(ITEMTYPE.HELMET, hats[i].itemNo)!), 1);
    }
    // Filling comes after the offers are laid in the bag, for they need slots of their own.
    while (bags[i].freeSlot()) bags[i].add(makeItem(ITEMTYPE.HELMET, 1)!);
  }
  await lockTrade();
  await Promise.all([
    ann.ask(() => annAsks(codes.TRADE_ACTION_EXECUTE), 'trade_action'),
    bob.ask(() => bobAsks(codes.TRADE_ACTION_EXECUTE), 'trade_action'),
  ]);

  // Counted before the slots are restored, and checked after: a failing check then does not leave
  // full bags to the tests that follow.
  const owned = bags.map((bag) => hats.map((hat) => countOf(bag, hat)));
  const money = bags.map((bag) => bag.money);
  // Writes slot by slot into the existing array, so the bag keeps the array it already works with.
  for (const [i, { slots }] of before.entries()) Object.assign(bags[i].slots, slots);
  // Flattened, the order is Ann's hats 2 and 3, then Bob's hats 2 and 3. A refused 1 for 2 gives
  // [1, 0, 0, 2], and a 1 for 1 that goes through gives [0, 1, 1, 0].
  expect(owned.flat()).toEqual(told.length > 0 ? [anns, 0, 0, bobs] : [0, bobs, anns, 0]);
  // Both offered 50, so the money is the same after a swap as after a refusal.
  expect(money).toEqual(before.map((bag) => bag.money));
  const notices = traders.flatMap(({ heard }) => heard.filter(([event]) => event === 'chat_whisper'));
  expect(notices.map(([, line]) => line)).toEqual(told.map((message) => ({ senderName: 'Server', message })));
});

test('who accepts a trade that cannot begin hears that it is over', async () => {
  // Ann is present but has asked for no trade; the second index is meant to belong to nobody. Both
  // must get the same answer, with the index sent back.
  for (const objectIdx of [ann.objectIdx, 60_000]) {
    const answer = await bob.ask(() => bob.client.tradeReply(codes.TRADE_ACTION_ACCEPT, objectIdx), 'trade_action');
    expect(answer).toEqual({ action: codes.TRADE_ACTION_CANCEL, objectIdx });
  }
});

test('a stall sells from the bag and buys what its owner wants', async () => {
  const before = wealth();
  const arrows = { ...ARROWS, quantity: 200 } as never;
  const flask = { ...FLASK, quantity: 1 } as never;
  const { shopName } = await bob.ask(
    () =>
      ann.client.openShop(
        'Odds and ends of all the seven seas',
        [{ slot: slotOf(ann, ARROWS), item: arrows, count: 50, price: 2 }],
        [{ item: flask, count: 2, price: 9 }],
      ),
    'shop_open',
  );
  // The name sent has 35 characters, of which 30 come back.
  expect(shopName).toBe('Odds and ends of all the seven');
  const { selling, buying } = await bob.ask(() => bob.client.showShop(ann.objectIdx), 'shop_contents');
  // A buyer sees the 50 on offer, not the 200 of the stack they come from.
  expect([selling[0].item?.quantity, buying[0].item?.quantity]).toEqual([50, 2]);

  const sold = await ann.ask(() => bob.client.buyFromShop(ann.objectIdx, 0, 20), 'vend_notify');
  // 20 arrows at 2 each make 40. Ann hears of it, though Bob did the buying.
  expect(sold).toMatchObject({ action: codes.VENDNOTIFY_SOLD, count: 20, total: 40 });
  // Bob hands over 2 flasks at 9 each, so 18 goes back to him and the stall's wish is met in full.
  await bob.ask(() => bob.client.sellToShop(ann.objectIdx, slotOf(bob, FLASK), 0, 2), 'shop_result');
  expect(wealth()).toEqual(before);
  await bob.ask(() => ann.client.closeShop(), 'shop_close');
});

test('a piece that holds a gem of the mall keeps a Diamond stall shut', async () => {
  // Gem 309 is among the mall's goods. The piece itself is a plain hat, so the gem alone is what
  // shuts the stall.
  const item = { ...makeItem(ITEMTYPE.HELMET, 1)!, socketed: true, gem: 309, gemOpt: 309 };
  const slot = ann.character.bag.add(item);
  const open = () => ann.client.openShop('Hats', [{ slot, item, count: 1, price: 5 }], [], true);
  expect((await ann.ask(open, 'chat_whisper')).message).toContain('Item Mall gem');
  ann.character.bag.take(slot);
});

test('the storage gives back what it was given', async () => {
  const before = wealth();
  const slot = slotOf(ann, FLASK);
  const { items } = await ann.ask(() => ann.client.storageDeposit(slot, 2), 'storage_list');
  // The goods land in place 0, which relies on earlier tests having left the storage empty.
  expect(items).toEqual([{ slotNo: 0, item: expect.objectContaining({ ...FLASK, quantity: 2 }) }]);
  await ann.ask(() => ann.client.storageWithdraw(0, 2), 'storage_list');
  await ann.ask(() => ann.client.storageRuze(true, 100), 'storage_ruze');
  await ann.ask(() => ann.client.storageRuze(false, 100), 'storage_ruze');
  expect(wealth()).toEqual(before);
});

test('who has no room left is told so', async () => {
  const { bag } = ann.character;
  const hat = bag.add(makeItem(ITEMTYPE.HELMET, 1)!);
  // Stored while there is still room, so that the withdrawal below has something to fetch into a
  // full bag.
  await ann.ask(() => ann.client.storageDeposit(hat, 1), 'storage_list');
  // Copied after the deposit: restoring it empties the hat's slot again, and the last withdrawal
  // has room.
  const before = [...bag.slots];
  while (bag.freeSlot()) bag.add(makeItem(ITEMTYPE.HELMET, 1)!);
  for (const ask of [
    () => ann.client.npcTrade(grocer, [{ tabId: 0, itemId: 1, count: 1 }]),
    () => ann.client.storageWithdraw(0, 1),
  ]) {
    expect(await ann.ask(ask, 'chat_whisper')).toMatchObject({ message: 'Your bag is full.' });
  }
  Object.assign(bag.slots, before);
  // Also clears the storage, which the next test expects to find empty.
  await ann.ask(() => ann.client.storageWithdraw(0, 1), 'storage_list');
});

test('what is bound to its owner leaves the bag in no way', async () => {
  const dress = makeItem(ITEMTYPE.SET, 1)!;
  const slot = ann.character.bag.add(dress);
  const openStall = () => ann.client.openShop('Dresses', [{ slot, item: dress, count: 1, price: 1 }], []);
  expect(await ann.ask(openStall, 'chat_whisper')).toMatchObject({ message: 'That item cannot be traded.' });

  await beginTrade();
  // The money is offered after the dress and serves as a marker: once Bob hears of it, news of the
  // dress would have reached him before.
  const offerBoth = () => {
    ann.client.tradeAddItem(0, slot, 1);
    ann.client.tradeAddRuze(1);
  };
  await bob.ask(offerBoth, 'trade_ruze');
  expect(bob.heard.map(([event]) => event)).not.toContain('trade_item');
  await bob.ask(() => annAsks(codes.TRADE_ACTION_CANCEL), 'trade_action');

  // The same trick: the list that answers the last request comes after the drop and the deposit
  // have been dealt with, and it must be empty.
  const letGo = () => {
    ann.client.dropItem(slot, 1);
    ann.client.storageDeposit(slot, 1);
    ann.client.storageOpen();
  };
  expect((await ann.ask(letGo, 'storage_list')).items).toEqual([]);
  // Shows that the dress never left its slot, and takes it out of the shared bag.
  expect(ann.character.bag.take(slot)).toEqual(dress);
});

test('only staff looks things up', async () => {
  expect(await bob.ask(() => bob.client.itemTrackByChar('Torv'), 'itemtrack_char')).toMatchObject({ charName: 'Torv' });
  // Puts Warden clearly ahead of the others, so that the first entry is known beforehand.
  games.accounts.find('staff')!.vault.diamonds += 1000;
  const richest = await bob.ask(() => bob.client.pointsTrackTop(true), 'pointstrack_top');
  expect(richest.entries[0].topChar).toBe('Warden');
  // A refused lookup gives no event to wait for, so the storage is opened after it to mark the
  // point where an answer would have come.
  await ann.ask(() => {
    ann.client.itemTrackByChar('Torv');
    ann.client.storageOpen();
  }, 'storage_list');
  expect(ann.heard.map(([event]) => event)).not.toContain('itemtrack_char');
});

test('staff opens the editor of villagers by a command, and moves one', async () => {
  // Two spies in the place of the global editor record what the client tells it.
  const editor = { setEnabled: vi.fn(), noteResult: vi.fn() };
  vi.stubGlobal('NpcEditor', editor);
  const [{ zones }] = games.zone.peers;
  const [[objectIdx, villager]] = zones.villagers;
  ann.client.chatSay('/npcedit');
  ann.client.npcEditMove(objectIdx, 1, 1, 90);
  bob.client.chatSay('/npcedit');
  // Rounded to whole numbers, as the answer must repeat x and y exactly, and one step aside, so
  // that the villager has to move.
  const [x, y] = [Math.round(villager.position.x) + 1, Math.round(villager.position.y)];
  bob.client.npcEditMove(objectIdx, x, y, 90);
  await vi.waitFor(() => expect(editor.noteResult).toHaveBeenCalledWith({ objectIdx, ok: true, x, y, dir: 90 }));
  // Ann gave the command first, yet there is a single call: hers opened nothing.
  expect(editor.setEnabled.mock.calls).toEqual([[true]]);
  expect(villager.position).toMatchObject({ x, y });
});
