/** The workbench: what things are made of and refined with, and the tools for it. */
import { ITEMTYPE } from '#src/constants/items';
import { type Rows, rows } from '../table';
import { CUT_GEMS } from './gems';

/**
 * The words in the TYPE column below are keys of this map, and recipes that take any of a family
 * use the same numbers. Type 429 has no name here, so its rows give the bare number.
 */
const FAMILIES = { WOOD: 421, METAL: 425, TALISMAN: 427, CHEMICAL: 428, CATALYST: 408, PROTECTS: 409, ENHANCES: 410 };

/** The client knows the chemicals, and all from 393 on, by their numbers. A catalyst's quality is its bonus. */
export const CRAFT_MATERIALS = rows(
  `
  no    NAME              TYPE      STANDARD_PRICE  WEIGHT  QUALITY  RUNE_BONUS
  5     Bog Oak           WOOD      14              3       15       -
        "A thousand years under the moor, and none the worse."
  6     Bog Iron          METAL     18              3       15       -
        "The marsh makes it, a little every year."
  21    Tide Talisman     TALISMAN  40              1       10       -
        "Every refining of a weapon takes one. A fine weapon takes two."
  22    Shore Bindrune    TALISMAN  30              1       10       -
        "Every refining of armour takes one. Fine armour takes two."
  23    Ember Salt        CATALYST  6               1       10       -
        "A catalyst for refining. The forge breathes easier for it."
  24    Lampglass Dust    CATALYST  25              1       27       -
        "A strong catalyst, swept up under the lighthouse."
  25    Hearth Ash        CATALYST  1               1       0        -
        "It passes for a catalyst, and that is all that it does."
  26    Kingfisher Rune   ENHANCES  120             1       20       50
        "An enhancement: the hammer strikes where it was meant to."
  27    Anchor Rune       PROTECTS  400             1       20       -
        "A protection: up to +15 a failed refining costs no grade, and above that only one."
  61    Thin Lye          CHEMICAL  10              1       25       -
        "It cuts gems, given time and forgiveness."
  62    Glasswort Spirit  CHEMICAL  30              1       30       -
        "Clear, sharp, and not for drinking."
  67    Stillwater        CHEMICAL  90              1       34       -
        "Drawn from the lake in the minute when nothing moves."
  393   Maker's Amulet    429       150             1       20       -
        "When the making of gear fails, it breaks instead."
  395   Cutter's Crystal  429       200             1       20       -
        "When the cutting of a gem fails, it cracks instead."
  442   Wainwright's Pin  429       300             1       20       -
        "No part of a cart that was built around one has ever failed."
  456   Nepturune         PROTECTS  2500            1       40       -
        "A protection: a failed refining costs no grade, however high."
  1001  Mooring Rune      PROTECTS  250             1       20       20
        "A protection: a failed refining costs one grade less. It steadies the hand, too."
`,
  FAMILIES,
);

/** The client knows 292 by its number. */
export const HAMMERS = rows(`
  no   NAME             TYPE  STANDARD_PRICE  WEIGHT  QUALITY
  291  Master's Hammer  315   450             6       51
       "Repairs what one wears, and leaves no mark."
  292  Fickle Hammer    315   600             4       30
       "Mends nothing. One knock, and a piece has other ideas."
`);

/** An item as recipes and shelves name it. */
export const cellOf = (itemType: number, itemNo: number): number =>
  itemType * (itemNo < 1000 ? 1000 : 100_000) + itemNo;

/** The three cells of a recipe's slot. Only the first slot can take any of a family. */
type Slot = readonly [family: number | '', item: number | '', amount: number | ''];
/**
 * The item's cell stays empty, so the family alone decides what fits.
 */
const any = (family: number, amount: number): Slot => [family, '', amount];
/**
 * The family's cell stays empty and the item is named in full: `some(FIBRE, 5)` gives the natural
 * type times 1000, plus 2, and an amount of 5.
 */
const some = (itemNo: number, amount: number, type: number = ITEMTYPE.NATURAL): Slot => [
  '',
  cellOf(type, itemNo),
  amount,
];
/**
 * It holds a slot's place. Slots are told apart only by position, so without it the bristle of the
 * ARMS recipe would slide from the third slot into the second.
 */
const NOTHING: Slot = ['', '', ''];

/**
 * These are item numbers of natural materials, and have to follow the rows of the table above
 * where they appear there.
 */
const STUFF = { DRIFTWOOD: 1, FIBRE: 2, SHELL: 3, BRISTLE: 4, OAK: 5, IRON: 6, TALISMAN: 21, BINDRUNE: 22, PIN: 442 };
const { DRIFTWOOD, FIBRE, SHELL, BRISTLE, OAK, IRON, TALISMAN, BINDRUNE, PIN } = STUFF;
const { WOOD, CHEMICAL } = FAMILIES;
const { HELMET, ARMS, BACK, JEWEL, WEAPON, SHIELD, USE, GEM, RIDE_PART } = ITEMTYPE;

/** The crafts, as their skills name them. */
const WHITTLING = 1;
const GEM_CUTTING = 2;

/**
 * Craft, level and difficulty don't go into the recipe's row; `workbenchCells` puts them on the
 * product's own row.
 */
type Product = [itemType: number, itemNo: number, craft: number, level: number, difficulty: number, ...Slot[]];

/**
 * A recipe's position here fixes its row in `LIST_PRODUCT`, and `workbenchCells` works out the
 * same number from it. Both read this one list, so recipes can be added or moved without touching
 * a number by hand. For the gems, `number - 1` relies on the pale gem standing directly before the
 * clear one of its kind.
 */
const PRODUCTS: Product[] = [
  [HELMET, 3, WHITTLING, 1, 10, some(FIBRE, 5)],
  [ARMS, 1, WHITTLING, 1, 12, some(FIBRE, 4), NOTHING, some(BRISTLE, 1)],
  [BACK, 1, WHITTLING, 1, 18, any(WOOD, 2), some(FIBRE, 8)],
  [JEWEL, 1, WHITTLING, 1, 25, some(SHELL, 6)],
  [WEAPON, 2, WHITTLING, 1, 20, any(WOOD, 4), some(FIBRE, 2)],
  [WEAPON, 3, WHITTLING, 2, 40, any(WOOD, 6), some(IRON, 4), some(FIBRE, 2)],
  [WEAPON, 6, WHITTLING, 2, 35, any(WOOD, 5), some(BRISTLE, 3), some(FIBRE, 4)],
  [WEAPON, 11, WHITTLING, 3, 120, some(OAK, 6), some(IRON, 5), some(BRISTLE, 4), some(SHELL, 2)],
  [SHIELD, 1, WHITTLING, 1, 15, some(DRIFTWOOD, 3), some(FIBRE, 1)],
  [USE, 4, WHITTLING, 2, 22, any(WOOD, 1), some(IRON, 2)],
  [RIDE_PART, 3, WHITTLING, 3, 70, some(OAK, 8), some(IRON, 4), some(PIN, 1)],
  // Three pale gems make a clear one.
  ...CUT_GEMS.filter(({ tier }) => tier === 1).map(
    ({ number }): Product => [GEM, number, GEM_CUTTING, 1, 25, any(CHEMICAL, 2), some(number - 1, 3, GEM)],
  ),
];

/** They stand first in the table, from row 1: for weapons and for armour, plain and fine. */
const REFININGS = [TALISMAN, BINDRUNE].flatMap((itemNo) => [some(itemNo, 1), some(itemNo, 2)]);
/**
 * The lowest quality that counts as fine and takes two runes for each refining: 14 is still plain,
 * 15 is fine.
 */
const FINE_QUALITY = 15;

/**
 * The empty row 0 makes numbering start from 1. Rows 1 to 4 are the refinings: one talisman, two
 * talismans, one bindrune, two bindrunes. Products follow from row 5, without their first five
 * fields, and each slot is spread over three cells.
 */
export const LIST_PRODUCT: (string | number)[][] = [
  [],
  ...REFININGS.map((slot) => ['', ...slot]),
  ...PRODUCTS.map(([, , , , , ...slots]) => ['', ...slots.flat()]),
];

/** The cells of an item's row that say how it is made and refined. Jewellery and glasses aren't refined. */
export function workbenchCells(itemType: number, itemNo: number, quality: number): Rows[number] {
  const cells: Record<string, number | number[]> = {};
  // A position of 0 is a real recipe and -1 means that the item can't be made, hence the test for
  // at least 0.
  const at = PRODUCTS.findIndex(([type, number]) => type === itemType && number === itemNo);
  if (at >= 0) {
    const [, , craft, level, difficulty] = PRODUCTS[at];
    // The third value is the recipe's row: past the empty row and the four refinings. The first
    // product, a helmet, has position 0 and gets 1 + 4 + 0 = 5.
    cells.CRAFT_SKILL = [craft, level, 1 + REFININGS.length + at, difficulty];
  }
  // This is a range over the numbers of the item types, so it holds only while whatever can be
  // refined is numbered from HELMET to SHIELD.
  if (itemType >= HELMET && itemType <= SHIELD && itemType !== JEWEL) {
    // Weapons start from row 1 and armour from row 3, and fine quality adds one. A weapon of
    // quality 20 gets 2, a shield of quality 10 gets 3. The sums depend on the order of
    // `REFININGS`.
    cells.REFINE_RECIPE = (itemType === WEAPON ? 1 : 3) + Number(quality >= FINE_QUALITY);
  }
  // An item that is neither made nor refined gets an empty object, so its row gains no cells.
  return cells;
}
