/*
 * Pins the numbers and choices of crafting and refining: fees, chances, what a failure leaves,
 * which items are listed and which stack pays. The same small tables are served afresh before each
 * test, so the item numbers in the expectations refer to them alone. The tests of orders fill a
 * real bag and watch what the orders pick from it; the others put bare objects straight into the
 * rules.
 */
import { beforeEach, expect, test } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '../../constants/items';
import { CarriedItems } from '../bag/CarriedItems';
import { newItem } from '../bag/items/newItem';
import { serveTables } from '../testing/serveTables';
import { CraftData, exactly } from './CraftData';
import { CraftOrder } from './CraftOrder';
import { craftChance } from './craftChance';
import { ItemModData } from './ItemModData';
import { RefineOrder } from './RefineOrder';

const { GEM, NATURAL, RIDE_PART, SHIELD, USE, WEAPON } = ITEMTYPE;
const [TALISMAN, CATALYST, ENHANCEMENT, PROTECTION] = [21, 23, 26, 27];
const MADE = { CRAFT_RECIPE: 2 };

// A recipe's slots are read in threes: family, item code, amount. Recipe 2 so asks for 3 of family
// 428 in slot 0; slot 1 has amount 0 and drops out of the ingredients.
beforeEach(() =>
  serveTables({
    items: {
      [WEAPON]: { 1: { QUALITY: 50, REFINE_RECIPE: 1, ...MADE }, 2: { QUALITY: 157 } },
      [USE]: { 1: { TYPE: 311, ...MADE }, 2: { TYPE: 315, ...MADE } },
      [GEM]: { 306: MADE, 309: MADE, 310: MADE },
      [NATURAL]: {
        [CATALYST]: { TYPE: 408, QUALITY: 27 },
        [ENHANCEMENT]: { TYPE: 410, RUNE_BONUS: 50 },
        [PROTECTION]: { TYPE: 409, RUNE_BONUS: 5 },
        61: { NAME: 'Weak', STRING_KEY: 'Weak', TYPE: 428, QUALITY: 25 },
        67: { NAME: 'Strong', STRING_KEY: 'Strong', TYPE: 428, QUALITY: 34 },
      },
    },
    recipes: { 1: { SLOTS: [0, 12_000 + TALISMAN, 2] }, 2: { SLOTS: [428, 0, 3, 0, 12_001, 0, 421, 0, 1] } },
    refineChances: { 1: { OTHER: 70, WEAPON: 40 }, 30: { OTHER: 5 }, 31: { OTHER: 5 } },
  }),
);

const stack = (slotNo: number, itemNo: number, quantity: number, location: number = ITEMLOC.INVENTORY) => ({
  ...newItem(NATURAL, itemNo, quantity),
  location,
  slotNo,
});
function bagOf(...items: ReturnType<typeof stack>[]): CarriedItems {
  const bag = new CarriedItems();
  bag.setItems(items);
  return bag;
}

// The refine is the packed value, so 27 * 16 stands for +27. Refine 5 is still grade 0 but costs
// 21,000, where refine 0 is free: the fee doesn't go by the grade alone.
test.each([
  [1, 0, 0],
  [1, 16, 1400],
  [1, 5, 21_000],
  [2, 27 * 16, 4_201_697],
])('the fee of weapon %i at refine %i is %i', (itemNo, refine, fee) => {
  expect(ItemModData.getRefinePrice({ itemType: WEAPON, itemNo, refine })).toBe(fee);
});

const pick = (itemNo: number, count: number) => ({ item: { itemNo }, count });
// The row of chances is the grade plus one. A catalyst of quality 27 adds 2.7 each: 40 + 5 * 2.7 =
// 53.5. Only 20 of them count, hence 94 for 30, and the sum stops at 100. At +30 the chance is 0
// although row 31 has one.
test.each([
  [WEAPON, 0, { mat2: pick(CATALYST, 5) }, 53.5],
  [WEAPON, 0, { mat2: pick(CATALYST, 30) }, 94],
  [WEAPON, 0, { mat2: pick(CATALYST, 0), mat3: pick(ENHANCEMENT, 3), mat4: pick(PROTECTION, 9) }, 53.2],
  [SHIELD, 0, { mat2: pick(CATALYST, 20) }, 100],
  [SHIELD, 29, {}, 5],
  [SHIELD, 30, {}, 0],
])('the chance of type %i at +%i with %j is %d', (itemType, grade, materials, chance) => {
  expect(ItemModData.projectRefineChance({ itemType, itemNo: 1, refine: grade * 16 }, materials)).toBe(chance);
});

test.each([
  [5, [5, 5, 5, 5]],
  [6, [5, 6, 6, 6]],
  [10, [9, 10, 10, 10]],
  [11, [9, 11, 10, 11]],
  [15, [13, 15, 14, 15]],
  [16, [14, 16, 15, 15]],
])('what a failure leaves of +%i, unprotected and with each rune', (grade, left) => {
  // No rune, then three runes: 456 keeps the grade in full, while the other two let +16 fall to
  // +15.
  expect([0, 456, 1001, PROTECTION].map((rune) => ItemModData.gradeAfterFailure(grade, rune))).toEqual(left);
});

test('the materials of a refining follow the bag', () => {
  const piece = { ...newItem(WEAPON, 1), location: ITEMLOC.INVENTORY, slotNo: 9 };
  const bag = bagOf(stack(0, TALISMAN, 1), stack(1, TALISMAN, 2), stack(2, CATALYST, 20), stack(3, PROTECTION, 1));
  const order = new RefineOrder(bag, piece);
  Object.assign(order.picks, { mat2: { item: bag.items[2], count: 20 }, mat4: { item: bag.items[3], count: 1 } });
  // The recipe asks for two talismans, so the order picks slot 1 by itself; the single one in slot
  // 0 can't pay.
  expect([order.picks.mat1?.item.slotNo, order.isComplete]).toEqual([1, true]);
  // Slots 1 to 3 get new contents. Two single talismans don't add up to a stack of two, and the
  // protection rune has gone.
  bag.appendItems([stack(1, TALISMAN, 1), stack(2, CATALYST, 7), stack(3, ENHANCEMENT, 1)]);
  order.follow(piece);
  expect(order.picks).toMatchObject({ mat1: null, mat2: { count: 7 }, mat4: null });
});

test('potions and gems of the ninth grade are not made, and a table that comes late is listed', () => {
  const listed = () => CraftData.getCraftableList().map(({ itemType, itemNo }) => `${itemType}:${itemNo}`);
  const { data } = GDM.getNow('item_data');
  const gems = data[GEM];
  data[GEM] = undefined;
  expect(listed()).toEqual(['8:1', '10:2']);
  data[GEM] = gems;
  // Nothing may be remembered from the call made while the gems were absent, or they would stay
  // out of the list.
  expect(listed()).toEqual(['8:1', '10:2', '11:306', '11:310']);
});

test('only the first slot of a recipe is generic, and one stack of the bag must pay alone', () => {
  expect(CraftData.getIngredients(2)).toMatchObject([
    { slotIndex: 0, generic: true, family: 428, amount: 3 },
    { slotIndex: 2, generic: false, family: 0, itemType: 0 },
  ]);
  const three = exactly({ itemType: NATURAL, itemNo: 1 }, 3);
  const few = [stack(0, 1, 2), stack(1, 1, 2), stack(0, 1, 9, ITEMLOC.EQUIPPED_AMMO)];
  // The owned quantity is that of the largest stack, 2 and not 4, and the equipped ammunition
  // doesn't count.
  expect([CraftData.findMatch(three, few), CraftData.ownedQty(three, few)]).toEqual([null, 2]);
  // Of two equally large stacks the earlier one pays.
  expect(CraftData.findMatch(three, [stack(0, 1, 3), stack(1, 1, 4), stack(2, 1, 4)])?.slotNo).toBe(1);
});

test('a chosen chemical is spent wherever it serves, and elsewhere the largest stack', () => {
  const bag = bagOf(stack(0, 61, 3), stack(1, 67, 8));
  const [weapon, , gem] = CraftData.getCraftableList().map((recipe) => new CraftOrder(bag, recipe));
  const spent = () => [weapon, gem].map((order) => order.matches[0].item.itemNo);
  expect(spent()).toEqual([67, 67]);
  // The weak chemical has too little quality for the gem, so the choice made on the weapon leaves
  // the gem's order with the strong one.
  weapon.chooseNext(weapon.ingredients[0]);
  expect(spent()).toEqual([61, 67]);
  expect(gem.members(gem.ingredients[0])).toMatchObject([{ name: 'Strong' }]);
});

const NOBODY = { con: 0, sen: 0, level: 0, talent: 0, craftQuality: 0 };
const SKILLED = { con: 40, sen: 60, level: 50, talent: 2, craftQuality: 100 };
// First row: 120 halves to 60, the steps take 2 + 3 + 2 + 5 and the talent 2, which leaves 46;
// level 50 is too near to move it, so 99 - 46 = 53. Fifth row: 101 halves to 51, level 0 lies more
// than 20 below and adds 10, so 99 - 61 = 38.
test.each([
  [SKILLED, WEAPON, 120, 67, 53],
  [SKILLED, WEAPON, 120, 61, 26],
  [SKILLED, WEAPON, 1, 67, 98],
  [{ ...NOBODY, level: 80 }, WEAPON, 50, 67, 62],
  [NOBODY, WEAPON, 101, 67, 38],
  [NOBODY, WEAPON, 99, 61, 0],
  [NOBODY, RIDE_PART, 99, 442, 100],
])(
  '%j makes type %i of difficulty %i with material %i at %i%%',
  (crafter, itemType, craftDifficult, itemNo, chance) => {
    const recipe = { itemType, itemNo: 1, craftSkill: 1, craftLevel: 1, craftDifficult, recipeRow: 2 };
    const match = { ingredient: CraftData.getIngredients(2)[0], item: { itemType: NATURAL, itemNo } };
    expect(craftChance(crafter, recipe, [match])).toBe(chance);
  },
);
