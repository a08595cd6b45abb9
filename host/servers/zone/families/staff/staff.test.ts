/*
 * Plays the item journal and the points ledger through a running village, where Torv (ann) moves
 * things and Warden (bob) asks about them as staff. The village is opened once and shared, so what
 * one test leaves in bags, journal and ledgers is still there in the next. One test drives a
 * journal of its own instead, and takes stock by hand.
 */
import { expect, test } from 'vitest';
import { makeItem } from '#host/servers/itemRows';
import { movePoints } from '#host/servers/movePoints';
import { openVillage } from '#host/servers/testing/openVillage';
import { ITEMTYPE } from '#src/constants/items';
import { CUSTODY, LOCATION } from '#src/gamedata/staff/custody';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import { ItemJournal } from './ItemJournal';

const { games, ann, bob } = await openVillage({ speed: 0 });
const HAT = { itemType: ITEMTYPE.HELMET, itemNo: 4 };
const newHat = () => makeItem(HAT.itemType, HAT.itemNo)!;
/**
 * The question itself makes the zone take stock, so a hat put straight into a bag has its serial
 * by the time the answer is written.
 */
const copies = async () =>
  (await bob.ask(() => bob.client.itemTrackByItem(HAT.itemType, HAT.itemNo), 'itemtrack_find')).entries;

test('a hat keeps its serial through chest, ground and another bag, and its vanishing is flagged', async () => {
  const { bag } = ann.character;
  const slot = bag.add(newHat());
  const [{ uid }] = await copies();
  const life = () => bob.ask(() => bob.client.itemTrackByUid(uid), 'itemtrack_item');

  await ann.ask(() => ann.client.storageDeposit(slot, 1), 'storage_list');
  expect(await life()).toMatchObject({ location: LOCATION.STORAGE, holderName: 'Torv', dead: 0 });
  await ann.ask(() => ann.client.storageWithdraw(0, 1), 'storage_list');
  // Relies on the withdrawn hat being back in the slot that the deposit emptied.
  ann.client.dropItem(slot, 1);
  const { drops } = games.zone.zones;
  await expect.poll(() => drops.size).toBe(1);
  const [drop] = drops.values();
  bob.character.position.copy(drop.position);
  bob.client.pickupItem(drop.objectIdx);
  const found = await life();
  expect(found).toMatchObject({ location: LOCATION.INVENTORY, holderName: 'Warden', bornName: 'Torv' });

  // Taken without a request, so no cause covers the loss: the next look books it as unexplained
  // and ends the piece.
  bob.character.bag.take(found.slot);
  const { rows, dead } = await life();
  const { UNEXPLAINED, STORED, WITHDRAWN, DROPPED, PICKED_UP } = CUSTODY;
  // Rows arrive newest first and are turned round here. The first is unexplained as well, since
  // the hat was added without a request.
  expect(rows.map(({ event }) => event).reverse()).toEqual([
    UNEXPLAINED,
    STORED,
    WITHDRAWN,
    DROPPED,
    PICKED_UP,
    UNEXPLAINED,
  ]);
  expect(dead).toBeGreaterThan(0);

  const flagged = async (scope: Parameters<typeof bob.client.itemTrackSuspicious>[0]) =>
    (await bob.ask(() => bob.client.itemTrackSuspicious(scope), 'itemtrack_suspicious')).rows.map((row) => row.uid);
  // The unexplained loss was Warden's. Torv's unexplained gain of the same hat isn't listed, as
  // losses alone count, so his list is empty.
  expect([await flagged(null), await flagged(HAT), await flagged({ charName: 'torv' })]).toEqual([[uid], [uid], []]);
});

test('the journal tells where, for how much and from whom something came, and knows a prize', async () => {
  const { zones } = games.zone;
  const grocer = [...zones.villagers.values()].find(({ npcNo }) => npcNo === 1003)!;
  ann.character.position.copy(grocer.position);
  ann.client.npcTrade(grocer.objectIdx, [{ tabId: 0, itemId: 1, count: 2 }]);
  await ann.ask(() => ann.client.slotMachineSpin(1, 1), 'slotmachine_result');
  const { rows } = await bob.ask(() => bob.client.itemTrackByChar('Torv'), 'itemtrack_char');
  const bought = rows.findIndex(({ event }) => event === CUSTODY.BOUGHT_FROM_NPC);
  // Rounded as the journal rounds the owner's position, which is the grocer's own spot here.
  const [x, y] = [grocer.position.x, grocer.position.y].map(Math.round);
  expect(rows[bought]).toMatchObject({ map: 1, x, y, ref: 1003, ruze: expect.anything() });
  expect(Number(rows[bought].ruze)).toBeGreaterThan(0);
  // Rows are newest first, so those ahead of the purchase came after it, from the spin. An empty
  // slice would fail too: there must be a prize.
  expect(new Set(rows.slice(0, bought).map(({ event }) => event))).toEqual(new Set([CUSTODY.QUEST_REWARD]));
});

test('what changes hands names both sides; what is moved, worn down or fired is not booked', () => {
  const [giver, taker] = [ann.character.bag, bob.character.bag];
  const [hat, tea, arrows] = [newHat(), makeItem(ITEMTYPE.USE, 2, 5)!, makeItem(ITEMTYPE.NATURAL, 11, 9)!];
  const [hatSlot, teaSlot, quiver] = [giver.add(hat), giver.add(tea), 132];
  giver.slots[quiver] = arrows;
  const journal = new ItemJournal(games.accounts);
  journal.takeStock();
  const known = { pieces: journal.pieces.length, movements: journal.movements.length };

  // 9 arrows become 7 in an ammo slot, which counts as 2 fired. The worn hat is known again by its
  // slot and kind, and its wear is a change for which no cause is given. Neither leaves a row.
  giver.take(quiver, 2);
  giver.slots[hatSlot] = { ...hat, lifespan: 3 };
  journal.takeStock();
  const elsewhere = giver.freeSlot();
  giver.swap(hatSlot, elsewhere);
  journal.takeStock();
  taker.add(giver.take(elsewhere)!);
  taker.add(giver.take(teaSlot, 3)!);
  journal.takeStock({ gain: CUSTODY.TRADED_IN, loss: CUSTODY.TRADED_AWAY });

  const booked = journal.movements.slice(known.movements);
  // Losses are booked before gains, and within one bag stacks before single pieces, hence the tea
  // ahead of the hat.
  expect(booked.map(({ owner, count, other }) => `${owner.character.name} ${count} ${other?.character.name}`)).toEqual([
    'Torv -3 Warden',
    'Torv -1 Warden',
    'Warden 3 Torv',
    'Warden 1 Torv',
  ]);
  expect(journal.pieces).toHaveLength(known.pieces);
  // The loss ended the piece for a moment; the gain found it among the same differences and took
  // it up again, so no new one was registered.
  expect(booked[3].piece).toMatchObject({ uid: booked[1].piece!.uid, end: undefined });
});

test('a long ledger sends its newest rows, and sums up all', async () => {
  const { vault } = games.accounts.find('player')!;
  for (let i = 0; i < 300; i++) movePoints(vault, 2, SOURCE.BOSSHUNT);
  movePoints(vault, -50, SOURCE.PET_SHOP, 'Torv');
  const { entries, ...totals } = await bob.ask(() => bob.client.pointsTrackByChar('torv'), 'pointstrack_history');
  // 300 times 2 is 600, so one entry of 200 was there before: 1 + 300 + 1 makes 302, and 800 - 50
  // leaves the balance of 750.
  expect(totals).toMatchObject({ gained: 800, spent: 50, total: 302 });
  expect([entries.length, entries[0]]).toMatchObject([255, { delta: -50, balanceAfter: 750, charName: 'Torv' }]);
});
