/*
 * Tests refining, crafting, sockets, chests and hammers by sending real client requests to a
 * village opened once for the whole file. The tests share the player ann, her bag and the variable
 * dice, which decides each roll; beforeEach puts dice, bag and money back. Tests lay items
 * straight into the bag, send a request, wait for its answer and then look at the bag on the
 * host's side. Another player, bob, shows what others get to see.
 */
import { beforeEach, expect, test } from 'vitest';
import { FIRST_BAG_SLOT, makeItem } from '#host/servers/itemRows';
import { openVillage } from '#host/servers/testing/openVillage';
import { randomFrom } from '#sampleworld/randomFrom';
import { INVEQUIPIDX, ITEM_LIFESPAN_MAX, ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { ItemModData } from '#src/gamedata/craft/ItemModData';
import type { Item } from '#src/net/packets/values/packedItem';

/**
 * The numbers below count within their item type, so 1 is driftwood among NATURAL items but a
 * shield among SHIELD items.
 */
const { GEM, HELMET, NATURAL, SHIELD, USE, WEAPON } = ITEMTYPE;
const [DRIFTWOOD, FIBRE, TALISMAN, BINDRUNE, SALT, KINGFISHER, ANCHOR, AMULET] = [1, 2, 21, 22, 23, 26, 27, 393];
const [WHITTLING, OARBLADE] = [701, 3];
/**
 * A roll of 0 wins at any chance above 0. A roll of 0.9999 becomes 99.99 and loses at each chance
 * used here.
 */
const [LUCKY, UNLUCKY] = [() => 0, () => 0.9999];

let dice = LUCKY;
/**
 * The village gets a function that looks up dice at each roll. Passing dice itself would fix the
 * first value, and later assignments would do nothing.
 */
const { ann, bob } = await openVillage({ speed: 0, random: () => dice() });
const { client, character } = ann;
const { bag } = character;
// Learned once and not reset between tests. It is enough for the shield that craftLid makes, but
// not for the OARBLADE.
character.skills.updateSkill(character.skills.skills.length + 50, WHITTLING);

beforeEach(() => {
  dice = LUCKY;
  // Starts at the first bag slot, so worn items stay on from one test to the next.
  bag.slots.fill(null, FIRST_BAG_SLOT);
  bag.money = 1e9;
});

/**
 * Returns the slot that bag.add chose, which the tests use as the item's address. Fields in more
 * replace those of the fresh item.
 */
const give = (itemType: number, itemNo: number, quantity = 1, more?: Partial<Item>) =>
  bag.add({ ...makeItem(itemType, itemNo, quantity)!, ...more });
const modify = async (request: () => void) => (await ann.ask(request, 'modify_item_result')).result;
/**
 * Returns the request without sending it, so that ask can start listening first. One lid takes 3
 * wood and 1 fibre.
 */
const craftLid = (wood: number, fibre: number, protection?: number) => () =>
  client.craft(SHIELD, 1, [{ slot: wood, amount: 3 }, { slot: fibre, amount: 1 }, null, null], protection);

// The columns are the grade before the try, the chance in percent and the grade after a failure:
// from 6, seven of ten tries should reach 7 and the others fall to 5.
test.each([
  [0, 88, 0],
  [6, 70, 5],
  [12, 52, 10],
  [20, 28, 18],
])(
  'a thousand tries at +%i agree with the chance, fee and loss that the window states',
  async (grade, chance, fallen) => {
    const TRIES = 1000;
    dice = randomFrom(grade + 1);
    const piece = { ...makeItem(WEAPON, OARBLADE)!, refine: grade * 16 };
    // Pins the stated chance to a fixed number first, so that the count below is compared with the
    // table and not just with the same function.
    expect(ItemModData.projectRefineChance(piece, { mat2: { item: { itemNo: SALT }, count: 1 } })).toBe(chance);
    const [blade, talisman, salt] = [bag.add(piece), give(NATURAL, TALISMAN), give(NATURAL, SALT)];
    // A copy of the slots before the first try. Each round writes it back into the same array,
    // which restores the grade and the spent materials; money is left alone so that the fees add
    // up.
    const laidOut = [...bag.slots];
    const grades: number[] = [];
    for (let i = 0; i < TRIES; i++) {
      Object.assign(bag.slots, laidOut);
      // The listener is set before the request goes out, so the answer can't slip past.
      await new Promise((done) =>
        client.once('modify_item_result', done).modifyItemRefine(blade, talisman, salt, 0, 0, 1, 1),
      );
      grades.push(bag.at(blade)!.refine / 16);
    }
    // Both outcomes must turn up and no third one. In the next check 10 * chance is the number of
    // successes expected from 1000 tries, for instance 700 at 70 percent.
    expect(new Set(grades)).toEqual(new Set([grade + 1, fallen]));
    // Three standard deviations at the widest.
    expect(Math.abs(grades.filter((each) => each > grade).length - 10 * chance)).toBeLessThan(48);
    // Failed tries cost the same as successful ones, and each try is paid for from the starting
    // grade.
    expect(1e9 - bag.money).toBe(TRIES * ItemModData.getRefinePrice(piece));
  },
  60_000,
);

test('a refining takes only the right materials, and no more of them than count', async () => {
  // Grade 12 is chosen because a failure there would normally lead to 10, so the effect of the
  // anchor can be seen at the end.
  const blade = give(WEAPON, OARBLADE, 1, { refine: 12 * 16 });
  const [talisman, bindrune, salt, rune, anchor] = [TALISMAN, BINDRUNE, SALT, KINGFISHER, ANCHOR].map((itemNo) =>
    give(NATURAL, itemNo, 30),
  );
  const refine = (...request: Parameters<typeof client.modifyItemRefine>) =>
    modify(() => client.modifyItemRefine(...request));
  const before = [...bag.slots];
  // Four refusals in turn: a wrong talisman, no salt, salt in the place of the last material, and
  // a piece that is no equipment.
  expect(await refine(blade, bindrune, salt, 0, 0, 1, 1)).toBe(codes.MODIFY_ITEM_INVALID_MATERIAL);
  expect(await refine(blade, talisman, 0)).toBe(codes.MODIFY_ITEM_INVALID_MATERIAL);
  expect(await refine(blade, talisman, salt, 0, salt, 1, 1, 0, 1)).toBe(codes.MODIFY_ITEM_INVALID_MATERIAL);
  expect(await refine(salt, talisman, salt, 0, 0, 1, 1)).toBe(codes.MODIFY_ITEM_INVALID_ITEM);
  // One less than the fee. The increment further down makes it exact, so the purse ends at 0.
  bag.money = 9359;
  expect(await refine(blade, talisman, salt, 0, 0, 1, 1)).toBe(codes.MODIFY_ITEM_NOT_ENOUGH_MONEY);
  // Compares the whole bag after five refusals, so a material taken too early in any of them would
  // show.
  expect(bag.slots).toEqual(before);

  bag.money++;
  dice = UNLUCKY;
  // Asks for 9, 25, 9 and 9, of which 1, 20, 2 and 1 are taken. That leaves 29, 10, 28 and 29 of
  // the stacks of 30.
  expect(await refine(blade, talisman, salt, rune, anchor, 9, 25, 9, 9)).toBe(codes.MODIFY_ITEM_REFINE_FAILED);
  expect([talisman, salt, rune, anchor].map((slot) => bag.at(slot)!.quantity)).toEqual([29, 10, 28, 29]);
  expect([bag.at(blade)!.refine / 16, bag.money]).toEqual([12, 0]);
});

test('luck decides what becomes of a drilled and a crafted item', async () => {
  // Laid into the slot where it is worn and not into the bag, because others are told only about
  // worn pieces.
  bag.slots[INVEQUIPIDX.HELMET] = makeItem(HELMET, 1);
  // Two drills, since the failed try uses up the first.
  const [hat, drill, gem] = [INVEQUIPIDX.HELMET, give(USE, 6, 2), give(GEM, 301)];
  dice = UNLUCKY;
  expect(await modify(() => client.modifyItemDrill(drill, hat))).toBe(codes.MODIFY_ITEM_DRILL_FAILED);
  dice = LUCKY;
  expect(await modify(() => client.modifyItemDrill(drill, hat))).toBe(codes.MODIFY_ITEM_DRILL_SUCCESS);
  await modify(() => client.modifyItemGem(hat, gem));
  expect(bag.slots[hat]).toMatchObject({ socketed: true, gem: 301 });
  // Polled, because bob's packet comes over his own connection and may arrive later than ann's
  // answer.
  await expect.poll(() => bob.heard).toContainEqual(['char_equip_item', expect.objectContaining({ gem: 301 })]);

  // Enough for two lids and no third: 7 wood falls to 4 with the success, stays at 4 when the
  // amulet saves it, and falls to 1 with the unprotected failure. The last request then lacks
  // wood.
  const [wood, fibre, amulet] = [give(NATURAL, DRIFTWOOD, 7), give(NATURAL, FIBRE, 5), give(NATURAL, AMULET)];
  const consumed = [{ slot: wood }, { slot: fibre }];
  const made = await ann.ask(craftLid(wood, fibre, amulet), 'craft_result');
  expect(made).toMatchObject({ result: 0, consumed, newItem: { item: { itemType: SHIELD } } });
  dice = UNLUCKY;
  const saved = await ann.ask(craftLid(wood, fibre, amulet), 'craft_result');
  expect(saved).toMatchObject({ result: 1, consumed: [], protectedFailure: true });
  const refused = { code: codes.CRAFT_STATUS_BAD_MATERIALS };
  // The amulet went with the saved failure, so naming its slot again is refused instead of risking
  // the materials.
  expect(await ann.ask(craftLid(wood, fibre, amulet), 'craft_status')).toMatchObject(refused);
  expect(await ann.ask(craftLid(wood, fibre), 'craft_result')).toMatchObject({ result: 1, consumed, newItem: null });
  expect(await ann.ask(craftLid(wood, fibre), 'craft_status')).toMatchObject(refused);
  // Sends no materials at all and still hears NO_SKILL, which shows that the skill is checked
  // first.
  const tooHard = () => client.craft(WEAPON, OARBLADE, [null, null, null, null]);
  expect(await ann.ask(tooHard, 'craft_status')).toMatchObject({ code: codes.CRAFT_STATUS_NO_SKILL });
});

test('gems leave their sockets by the right tools, and nothing is spent while there is no room for what comes', async () => {
  // Stacks of two, so that using one frees no slot.
  const [chests, picks, tongs] = [8, 12, 13].map((itemNo) => give(USE, itemNo, 2));
  const [wood, fibre] = [give(NATURAL, DRIFTWOOD, 9), give(NATURAL, FIBRE, 9)];
  const hats = [1, 2].map(() => give(HELMET, 1, 1, { socketed: true, gem: 302, gemOpt: 302 }));
  // Shields don't stack, so this fills the bag until bag.add finds no slot and returns something
  // falsy.
  while (give(SHIELD, 1));

  // None of the five requests that follow may change a thing. Crafting takes 3 of 9 wood and 1 of
  // 9 fibre, so it frees no slot either.
  const packed = [...bag.slots];
  expect(await modify(() => client.openChest(chests))).toBe(codes.MODIFY_ITEM_INVALID_ITEM);
  expect(await modify(() => client.modifyItemDegemPerfect(tongs, hats[0]))).toBe(codes.MODIFY_ITEM_DRILL_FAILED);
  expect(await modify(() => client.modifyItemDegemPerfect(picks, hats[0]))).toBe(codes.MODIFY_ITEM_INVALID_MATERIAL);
  expect(await modify(() => client.modifyItemDegem(wood, hats[0]))).toBe(codes.MODIFY_ITEM_INVALID_MATERIAL);
  expect(await ann.ask(craftLid(wood, fibre), 'craft_status')).toMatchObject({
    code: codes.CRAFT_STATUS_BAD_MATERIALS,
  });
  expect(bag.slots).toEqual(packed);

  // Works in a full bag because the gem is destroyed and needs no place.
  expect(await modify(() => client.modifyItemDegem(picks, hats[0]))).toBe(codes.MODIFY_ITEM_DEGEM_IMPERFECT);
  // The last of a stack makes room itself.
  bag.take(tongs);
  // With one pair of tongs left, spending it empties the slot, and the gem lands just there.
  expect(await modify(() => client.modifyItemDegemPerfect(tongs, hats[1]))).toBe(codes.MODIFY_ITEM_DEGEM_PERFECT);
  expect(bag.slots[tongs]).toMatchObject({ itemType: GEM, itemNo: 302 });
  expect(hats.map((slot) => bag.slots[slot])).toEqual([1, 2].map(() => expect.objectContaining({ gem: 0 })));
});

// A fresh shield has durability 30 and starts here with lifespan 10. A plain hammer costs 1
// durability unless the shield is rare, as number 2 is. The reroll leaves lifespan alone, and the
// lucky dice pick the first named row.
test.each([
  ['a plain hammer', 4, 1, { lifespan: ITEM_LIFESPAN_MAX, durability: 29 }],
  ['a plain hammer on rare gear', 4, 2, { lifespan: ITEM_LIFESPAN_MAX, durability: 30 }],
  ['a fine hammer', 291, 1, { lifespan: ITEM_LIFESPAN_MAX, durability: 30 }],
  ['the hammer that rolls a stat', 292, 1, { lifespan: 10, durability: 30, statsOpt: 1 }],
])('what %s does', async (_, hammerNo, shieldNo, after) => {
  const [hammer, shield] = [give(USE, hammerNo), give(SHIELD, shieldNo, 1, { lifespan: 10 })];
  await ann.ask(() => client.repairWithTool(hammer, shield), 'repair_result');
  // The hammer was a single one, so its slot must be empty afterwards.
  expect([bag.at(hammer), bag.at(shield)]).toMatchObject([null, after]);
});
