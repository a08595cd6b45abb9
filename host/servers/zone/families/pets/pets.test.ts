/*
 * Plays a pet owner's life against a running village: buying, fetching, claiming and dressing up.
 * The tests share one player and must run in this order, since each builds on the money, pets,
 * pouch and bag that the one before has left. Time passes through ticks or by moving `zones.now`.
 */
import { expect, test } from 'vitest';
import { makeItem } from '#host/servers/itemRows';
import { openVillage } from '#host/servers/testing/openVillage';
import { ITEMTYPE } from '#src/constants/items';
import { PET_SHOP_NPC } from '#src/constants/npcTypes';
import { PAY } from '#src/gamedata/pets/PetShop';
import { HOLD_SECS } from '#src/gamedata/pets/petAbilities';
import { makeMoney } from '#src/net/packets/values/foundItem';
import { TICK_MS } from '../../const';
import { layDown } from '../../rules/combat/loot';
import type { Drop } from '../../types';

const { games, ann } = await openVillage({ speed: 0 });
const { zones } = games.zone;
const { client, character, account } = ann;
const { bag } = character;
const player = zones.playerOf(character)!;

/** The first loots money and materials; the second all, with a wait; the third into the bag, and holds the rest. */
const [PINK, BLUE, GRAY, WHITE] = [3804, 3806, 3816, 3812];
const [HAT, CROWN] = [1567, 1576];
const driftwood = () => makeItem(ITEMTYPE.NATURAL, 1, 2)!;
const sword = () => makeItem(ITEMTYPE.WEAPON, 1)!;

const buy = (npcIdx: number, payment = 0) => ann.ask(() => client.petShopBuyPet(npcIdx, payment), 'pet_shop');
const claim = () => ann.ask(() => client.petBagTakeAll(), 'pet_pouch');

/** Lets things fall as the player's loot, and gives the pet its time. */
function loot(...items: Drop['item'][]) {
  // Leftovers of an earlier call would otherwise be fetched too.
  zones.drops.clear();
  for (const item of items) layDown(zones, player, item, character.id);
  // Six seconds of ticks leave room for several errands, each with a run and a pause after the
  // find.
  for (let ms = 0; ms < 6000; ms += TICK_MS) zones.tick();
  return ann.ask(() => client.petBag(), 'pet_pouch');
}

test('sells each colour once, at the vendor, for the price that was chosen', async () => {
  const vendor = [...zones.villagers.values()].find(({ npcNo }) => npcNo === PET_SHOP_NPC)!;
  character.position.copy(vendor.position).x += 50;
  // Too far away, the shop doesn't answer, so the state of the pets is asked for instead and shows
  // that nothing was bought.
  client.petShopBuyPet(PINK, 0);
  expect(await ann.ask(() => client.petRequestState(), 'pet_state')).toMatchObject({ owned: false });

  character.position.copy(vendor.position);
  Object.assign(account.vault, { diamonds: 140, rewardPoints: 0 });
  bag.money = 3000;
  expect(await buy(WHITE, PAY.RP)).toMatchObject({ ownedMask: 0 });
  // WHITE is 3812 and the first colour 3804, hence bit 8. Of 140 diamonds the price of 50 leaves
  // 90.
  expect(await buy(WHITE, PAY.DIAMONDS)).toMatchObject({ ownedMask: 1 << 8, diamonds: 90 });
  // The second PINK is owned already and 1 is not in stock, so 1000 is paid once, out of 3000.
  // PINK stays the active pet for the next test.
  for (const npcIdx of [PINK, PINK, 1]) await buy(npcIdx);
  expect(bag.money).toBe(2000);
});

test('a pet fetches what its colour loots, and only what is its owner’s', async () => {
  const pouch = await loot(makeMoney(30), driftwood(), sword());
  expect(pouch).toMatchObject({ heldRuze: 30, slots: [{ item: { quantity: 2 } }] });
  layDown(zones, player, driftwood());
  for (let ms = 0; ms < 2000; ms += TICK_MS) zones.tick();
  // What is left is the sword, which PINK doesn't loot, and the driftwood laid down without an
  // owner.
  expect(zones.drops.size).toBe(2);
  expect(await claim()).toMatchObject({ heldRuze: 0, slots: [] });
  expect(bag.money).toBe(2030);
});

test('a claim starts the wait, in which only held items come out, until they are lost', async () => {
  // Costs 2000 of the 2030 ruze left over.
  await buy(BLUE);
  await loot(driftwood());
  expect(await claim()).toMatchObject({ claimRemain: 120, slots: [] });
  // Lands in the pouch during the wait and without a deadline, so it has to stay there to the end
  // of this test.
  await loot(driftwood());

  // Takes the last 90 diamonds.
  await buy(GRAY);
  const spare = bag.add(sword());
  // Fills the bag, so that the pet has to keep the next swords in its pouch.
  while (bag.add(sword()));
  // BLUE's driftwood in slot 0 and two held swords in 1 and 2.
  expect((await loot(sword(), sword())).slots).toHaveLength(3);
  bag.take(spare);
  // The wait still runs, so the driftwood stays. The one free place takes the sword from slot 1,
  // and that from slot 2 finds none.
  expect((await claim()).slots.map(({ slotNo }) => slotNo)).toEqual([0, 2]);
  expect(ann.heard).toContainEqual([
    expect.any(String),
    expect.objectContaining({ message: expect.stringMatching(/bag is full/) }),
  ]);
  // Now the sword in slot 2 is overdue and lost, while the driftwood has no deadline.
  zones.now += HOLD_SECS * 1000;
  expect((await loot()).slots.map(({ slotNo }) => slotNo)).toEqual([0]);
});

test('with a full bag, no look is lost', async () => {
  // The bag is still full from the test before. One of its swords makes way for the things to
  // wear.
  const slot = bag.slots.findLastIndex((item) => item?.itemType === ITEMTYPE.WEAPON);
  const wear = async (itemNo: number, quantity: number) => {
    bag.slots[slot] = makeItem(ITEMTYPE.USE, itemNo, quantity);
    const { worn } = await ann.ask(() => client.petWear(slot), 'pet_state');
    return [worn[0], bag.at(slot)?.itemNo, bag.at(slot)?.quantity];
  };
  expect(await wear(HAT, 2)).toEqual([3, HAT, 1]);
  // One of two crowns comes out, but the other keeps the slot, so the hat has nowhere to go and
  // all is put back.
  expect(await wear(CROWN, 2)).toEqual([3, CROWN, 2]);
  // A single crown leaves its slot empty, and the hat moves in.
  expect(await wear(CROWN, 1)).toEqual([12, HAT, 1]);
  // Slot 1 can't be emptied into a full bag, and 0 and 9 hold no look.
  for (const wearSlot of [0, 1, 9]) {
    expect((await ann.ask(() => client.petUnwear(wearSlot), 'pet_state')).worn).toEqual([12, 0, 0, 0]);
  }
});
