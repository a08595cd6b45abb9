/*
 * Turns the text tables below into fifteen item tables, each with its rows in column order and the
 * names and descriptions that go with them. For each table the parsed text is merged with rows
 * from the neighbouring modules and then from `fineryRows`; where numbers coincide, the later
 * source replaces the whole row. `itemTable` then adds the cells that no text spells out, such as
 * icon, sound and string key, and lays the result out. A table's position, counted from 1, is its
 * item kind, which `fineryRows` compares with `ITEMTYPE`, so moving a table would give it another
 * kind's finery and ground model.
 */
import {
  AMMO_TYPE,
  BOOTS_DATA,
  CAP_DATA,
  EQUIP_DATA,
  GEM_DATA,
  type ITEM_DATA,
  NATURAL_DATA,
  QUEST_ITEM_DATA,
  RIDE_PART_DATA,
  SET_DATA,
  USE_DATA,
  WEAPON_DATA,
} from '#src/loaders/columns';
import type { StringTableEntry } from '../../formats/tables/encodeStringTable';
import { ITEM_ICONS } from '../../icons/ITEM_ICONS';
import { PET_ITEM_ROWS } from '../npcs/pets';
import { RIDE_PARTS, WHISTLES } from '../npcs/riding';
import { layOut, type Rows, rows } from '../table';
import { CRAFT_MATERIALS, HAMMERS, workbenchCells } from './crafts';
import { fineryRows } from './finery';
import { GEM_ROWS } from './gems';
import { PRIZE_MATERIALS } from './prizes';

/**
 * What `itemTable` returns for one kind. `file` also begins the key of each string, so renaming it
 * renames the keys in `strings` and in the rows together, but `PARTICULARS` and `MORE_ROWS` look
 * their entries up by it as well.
 */
interface ItemTable {
  /** Name of the table's file, without its ending. */
  file: string;
  /**
   * Plain cells, with the column names already gone; `strings` has one entry for each item laid
   * out here.
   */
  rows: (string | number)[][];
  strings: StringTableEntry[];
}

/** Codes that the rows below name: stats, and the families of ammunition. */
// biome-ignore format: each kind has a line of its own
const CODES = {
  STR: 10, DEX: 11, INT: 12, CON: 13, HP: 16, MP: 17, ATTACK: 18, DODGE: 22, LEVEL: 31,
  ...AMMO_TYPE,
};

/**
 * `itemTable` gives it to all items alike, whatever their kind.
 */
const WEAR_SOUND = 532;
/** Row of the class table. */
const SOLDIERS = 41;

/** How a kind of weapon looks and sounds when it strikes. */
const BLADE = { HIT_EFFECT: 1, SND_ATTACK: 32, SND_HIT_ROW: 1 };
/**
 * Differs from `BLADE` only in the row of hit sounds.
 */
const BLUNT = { HIT_EFFECT: 1, SND_ATTACK: 32, SND_HIT_ROW: 2 };
/**
 * A weapon that shoots has a bullet effect, and `SND_SHOOT` in place of `SND_ATTACK`. The 2 is
 * also the EFFECT of the Willow Arrow among the materials.
 */
const BOW = { HIT_EFFECT: 2, BULLET_EFFECT: 2, SND_SHOOT: 33, SND_HIT_ROW: 1 };
/**
 * Its 4 is likewise the EFFECT of Lead Shot and Clay Shell.
 */
const GUN = { HIT_EFFECT: 4, BULLET_EFFECT: 4, SND_SHOOT: 34, SND_HIT_ROW: 1 };
/**
 * It sends off a bullet as bows and guns do, yet names its sound in `SND_ATTACK`, as the weapons
 * for close fighting do.
 */
const MAGIC = { HIT_EFFECT: 3, BULLET_EFFECT: 3, SND_ATTACK: 35, SND_HIT_ROW: 2 };
/**
 * By the TYPE of a weapon. A type that is not listed gets `BLADE` in `itemTable`: the Caulking
 * Mallet, 212, finds `BLUNT`, while the Eel Spear, 222, finds nothing and strikes like a blade. A
 * new weapon that shoots therefore needs an entry here, or it has no bullet effect.
 */
const STRIKES: Readonly<Record<number, object>> = {
  212: BLUNT,
  231: BOW,
  232: GUN,
  233: GUN,
  241: MAGIC,
  242: MAGIC,
  271: BOW,
};

/**
 * Here as in the tables below, the header names the columns, a dash marks a cell without a value,
 * and the quoted line under a row becomes its DESCRIPTION.
 */
const FACE_ITEMS = `
  no  NAME             TYPE  STANDARD_PRICE  WEIGHT  QUALITY  DURABILITY  DEFENSE  MAGIC_DEF  DODGE
  1   Reading Glasses  121   80              1       5        20          0        2          0
      "Ground from lake glass. They make everybody look like a teacher."
`;

/**
 * HAIR_TYPE goes with the shape of the cap: 1 for the hat, 2 for the hood, 3 for the helm, and
 * `finery.ts` follows the same figures. Outfits take 101 to 104 and 801 to 803 here and in the
 * tables for body, arms and boots; a row added under one of those numbers would be replaced.
 */
const CAPS = `
  no  NAME             TYPE  HAIR_TYPE  STANDARD_PRICE  WEIGHT  QUALITY  DURABILITY  DEFENSE  MAGIC_DEF  DODGE
  1   Straw Hat        131   1          40              2       5        25          2        2          3
      "Keeps the sun off and lets the wind in."
  2   Ferryman's Hood  131   2          260             4       15       30          6        5          5
      "Waxed linen, black with rain."
  3   Reed Circlet     131   0          90              1       10       20          1        6          4
      "Plaited in one morning, worn for a summer."
  4   Warden's Helm    131   3          620             12      20       35          14       6          3
      "The plume is for being found in fog."
  5   Red Kerchief     131   4          60              1       5        25          3        2          4
      "Keeps hair out of nets and nets out of hair."
`;

/**
 * A condition such as LEVEL/8 pairs a stat from `CODES` with a figure, as `finery.ts` does with
 * `[ABILTYPE.LEVEL, level]`. The coat's limit to one class is not here but in `PARTICULARS`, under
 * the same row number.
 */
const BODIES = `
  no  NAME             TYPE  CONDITIONS  STANDARD_PRICE  WEIGHT  QUALITY  DURABILITY  DEFENSE  MAGIC_DEF  DODGE
  1   Linen Shirt      141   -           30              4       5        25          4        3          5
      "Washed so often that it has forgotten its colour."
  2   Fisher's Jerkin  141   LEVEL/3     180             8       10       30          10       6          8
      "Smells of tar and good catches."
  3   Warden's Coat    141   LEVEL/8     900             18      20       35          24       12         9
      "Blue wool over small iron plates."
`;

const ARMS = `
  no  NAME                TYPE  CONDITIONS  STANDARD_PRICE  WEIGHT  QUALITY  DURABILITY  DEFENSE  MAGIC_DEF  DODGE
  1   Rope Gloves         151   -           25              2       5        25          2        1          2
      "For hauling nets without losing skin."
  2   Warden's Gauntlets  151   LEVEL/8     420             8       20       35          9        5          4
      "One finger has been mended."
`;

/**
 * The only pieces with a MOVE_SPEED, which is why this table is laid out by `BOOTS_DATA` and not
 * by `EQUIP_DATA`.
 */
const BOOTS = `
  no  NAME            TYPE  MOVE_SPEED  CONDITIONS  STANDARD_PRICE  WEIGHT  QUALITY  DURABILITY  DEFENSE  DODGE
  1   Wading Boots    161   65          -           35              4       5        25          2        3
      "Dry inside, most of the time."
  2   Warden's Boots  161   72          LEVEL/8     480             8       20       35          9        6
      "Made for long rounds on the shore."
`;

/**
 * ADD1_TYPE takes its words from `CODES`: for the Ember Wings, STR and 6 mean six points on stat
 * 10. Wings 101 to 104 join from `finery.ts` and have no such bonus. Row 2 also gets a restriction
 * from `PARTICULARS`.
 */
const BACK_ITEMS = `
  no  NAME             TYPE  ADD1_TYPE  ADD1_VALUE  STANDARD_PRICE  WEIGHT  QUALITY  DURABILITY  DEFENSE  MAGIC_DEF
  1   Wicker Basket    162   CON        1           120             5       5        25          3        3
      "Holds a day of market."
  2   Dragonfly Wings  162   DEX        3           2400            3       25       30          6        12
      "They hum when it is going to rain."
  3   Heron Wings      162   CON        4           5200            4       30       30          9        14
      "Forty moults, gathered by somebody who could stand very still."
  4   Ember Wings      162   STR        6           12000           4       40       35          12       18
      "The bird did not need them any more. It had new ones by morning."
  5   Dusk Moth Wings  162   INT        5           7400            2       35       25          5        22
      "Their wearer takes an interest in lamps."
  6   Wayfarer's Pack  162   CON        2           640             7       15       35          6        4
      "A bed, a light, and no reason to turn back."
  7   Warden's Banner  162   STR        3           1800            8       20       35          8        8
      "Says where the line is, and who is holding it."
`;

/**
 * Ring, pendant and earring have a type each, 171 to 173. They give no defence, only the one
 * bonus, and have no durability.
 */
const JEWELS = `
  no  NAME           TYPE  ADD1_TYPE  ADD1_VALUE  STANDARD_PRICE  WEIGHT  QUALITY
  1   Shell Ring     171   DEX        1           150             1       10
      "A gift of the lake, or of somebody who knew where to look."
  2   Amber Pendant  172   INT        2           320             1       15
      "There is a midge in it. It looks surprised."
  3   Silver Hook    173   STR        1           210             1       10
      "An earring that has caught fish."
`;

/** The dodge column is a weapon's accuracy. */
const WEAPONS = `
  no  NAME              TYPE  WEAPON_ATK  RANGE  DODGE  ATK_SPEED  STANDARD_PRICE  WEIGHT  QUALITY  DURABILITY
  1   Reedcutter        211   12          160    10     10         60              5       5        30
      "Short, curved and always a little wet."
  2   Caulking Mallet   212   14          150    8      9          80              8       5        35
      "Closes boats and arguments."
  3   Oarblade          221   26          210    12     8          420             16      10       35
      "Somebody sharpened an oar and could not stop."
  4   Eel Spear         222   22          260    14     9          360             12      10       30
      "Three tines, no mercy."
  5   Woodwright's Axe  223   30          200    8      7          460             20      10       40
      "Half of Willowmere was built with it."
  6   Willow Bow        231   16          1400   16     9          300             7       10       25
      "Bends like its tree and complains like it."
  7   Spark Pistol      232   18          1200   14     9          520             9       10       25
      "A lamp lighter with ambitions."
  8   Heron Staff       241   20          900    12     8          440             9       10       25
      "Stand still with it and the water grows calm."
  9   Lantern Wand      242   15          800    12     9          280             4       5        25
      "Its light remembers the way home."
  10  Otter Claws       251   17          150    18     11         380             6       10       25
      "Playful until they are not."
  11  Cormorant         271   24          1300   16     7          640             12      15       30
      "A crossbow that dives at what it wants."
  12  Harpoon Thrower   233   32          1300   10     6          760             22      15       35
      "Built for a pike that nobody has seen since."
  13  Twin Minnows      252   20          160    16     10         480             8       10       30
      "Where one goes, the other is already."
`;

/** The dodge column is a shield's block rate in hundredths. */
const SHIELDS = `
  no  NAME              TYPE  STANDARD_PRICE  WEIGHT  QUALITY  DURABILITY  DEFENSE  MAGIC_DEF  DODGE
  1   Barrel Lid        261   45              8       5        30          5        2          300
      "It kept the herring in. It will keep the claws out."
  2   Lakeglass Shield  262   700             12      20       30          14       12         600
      "Green light falls through it in the morning."
`;

/**
 * AFFECTED_STAT takes a word from `CODES`, as HP for 16, or a bare number, as the 133 of the
 * ribbon, which has no word there. The drill and the lamp oil use AFFECTED_AMOUNT without any
 * stat. Hammers, whistles, pet items, costume boxes and flasks are merged into this same table, so
 * a new row needs a number that none of them has. The level that the Smoked Eel asks for stands in
 * `PARTICULARS`.
 */
const CONSUMABLES = `
  no  NAME                     TYPE  STANDARD_PRICE  WEIGHT  QUALITY  AFFECTED_STAT  AFFECTED_AMOUNT  SKILL_NUMBER
  1   Springwater Flask        311   12              1       5        HP             80               -
      "Cold enough to wake the dead tired."
  2   Mint Tea                 311   16              1       5        MP             60               -
      "Clears the head and the nose."
  3   Smoked Eel               313   20              2       5        HP             140              -
      "Better than it looks."
  4   Mending Hammer           315   150             6       50       -              -                -
      "Repairs what one wears, for a price in patience."
  5   Book of Mending Light    314   300             2       10       -              -                921
      "Written by a healer with terrible handwriting."
  6   Socket Drill             318   500             4       20       -              60               -
      "Makes room for a gem. Hold it straight."
  7   Lamp Oil                 317   40              3       5        -              200              -
      "Lamps like it, engines love it."
  8   Driftwood Chest          322   80              5       10       -              -                -
      "Something moves in it when it is tilted."
  9   Book of Second Thoughts  321   900             2       20       -              -                -
      "Its pages are blank. Afterwards, so is one's youth."
  10  Book of Clean Slates     321   900             2       20       -              -                -
      "It takes back what other books have taught."
  11  Ribbon of Diligence      316   600             1       20       133            -                -
      "Who wears it learns more from every blow, for an hour."
  12  Gem Pick                 319   200             3       10       -              -                -
      "Frees a socket. The gem leaves in pieces."
  13  Gem Tongs                324   1200            3       30       -              -                -
      "They take a gem out of its socket as it went in."
`;

/** Up to 300: what a piece of equipment may bring along by chance. The gems behind them are in `gems.ts`. */
const GEMS = `
  no   NAME             TYPE  STANDARD_PRICE  WEIGHT  QUALITY  STAT1_TYPE  STAT1_VALUE  GROUP
  1    of the Otter     -     -               -       -        DEX         1            -
       "Quick in the water."
  2    of the Heron     -     -               -       -        CON         1            -
       "Patient, then sudden."
`;

/** Among the materials: what falls at the Autumn Festival. */
export const AUTUMN_LEAF = 30;

/**
 * ARROW, BULLET and SHELL are words from `AMMO_TYPE`, which `CODES` takes in. Row 30 must keep the
 * number that `AUTUMN_LEAF` has. The materials for crafting and the prizes come into the same
 * table afterwards and would replace a row of the same number; the prizes hold 392, 518, 527, 529
 * and 1002.
 */
const MATERIALS = `
  no  NAME          TYPE    STANDARD_PRICE  WEIGHT  QUALITY  EFFECT
  1   Driftwood     421     4               2       5        -
      "Grey, light, and from somewhere else."
  2   Reed Fibre    422     3               1       5        -
      "Everything in Willowmere is tied with it."
  3   Hopper Shell  423     6               1       5        -
      "Thin and hard, like its owner."
  4   Boar Bristle  424     9               1       10       -
      "For brushes, and for scratching where one cannot reach."
  11  Willow Arrow  ARROW   1               1       10       2
      "Straight, if one does not look too closely."
  12  Lead Shot     BULLET  2               1       10       4
      "Melted from old net weights."
  13  Clay Shell    SHELL   4               2       10       4
      "Handle it like an egg that hates you."
  30  Autumn Leaf   422     1               1       5        -
      "Caught before it touched the ground, it would be luck."
`;

/**
 * The last column is the quest's own number and doesn't follow the row's: row 5, Tree's Regards,
 * belongs to quest 3.
 */
const QUEST_ITEMS = `
  no  NAME            TYPE  QUEST
  1   Ondra's Letter  1     1
      "Sealed with wax and a thumb."
  2   Glowcap         1     4
      "Warm, bright, and excited about the journey."
  3   Lamp Prism      1     5
      "It makes rainbows, and smells of crab."
  4   Ansel's Answer  1     6
      "Folded very small, by somebody with time."
  5   Tree's Regards  1     3
      "A leaf. It may have been about to fall anyway."
  6   Bell's Toll     1     11
      "It goes on in the pocket, a little late."
  7   Miller's Note   1     15
      "Copied from the door. It says which day, but not which week."
`;

/**
 * The two differ in GENDER, 0 and 2, and only the first gets a restriction from `PARTICULARS`.
 */
const SETS = `
  no  NAME                  TYPE  GENDER  STANDARD_PRICE  WEIGHT  QUALITY
  1   Lantern Feast Dress   181   0       1200            6       20
      "Worn on the one night when the lake is full of lights."
  2   Lantern Bride's Gown  181   2       3000            6       30
      "The same cut, and a promise sewn into the hem."
`;

/** A tier word, a class, a condition of use, or that it can't be traded, dropped or stored. */
const PARTICULARS: Readonly<Record<string, Rows>> = {
  LIST_BODY: { 3: { CLASSES: SOLDIERS } },
  LIST_BACK: { 2: { RESTRICTION: 6 } },
  LIST_SUBWPN: { 2: { PREFIX: 3 } },
  LIST_USEITEM: { 3: { REQUIRE_STAT: [CODES.LEVEL, 3] } },
  LIST_SET: { 1: { RESTRICTION: 22 } },
};

/** Rows that are kept with their subjects. */
const MORE_ROWS: Readonly<Record<string, Rows>> = {
  LIST_USEITEM: { ...HAMMERS, ...WHISTLES, ...PET_ITEM_ROWS },
  LIST_JEMITEM: GEM_ROWS,
  LIST_PAT: RIDE_PARTS,
  LIST_NATURAL: { ...CRAFT_MATERIALS, ...PRIZE_MATERIALS },
};

/** All items, a table for each kind, in the order of the kinds' codes. */
export const ITEM_TABLES: readonly ItemTable[] = (
  [
    ['LIST_FACEITEM', EQUIP_DATA, FACE_ITEMS],
    ['LIST_CAP', CAP_DATA, CAPS],
    ['LIST_BODY', EQUIP_DATA, BODIES],
    ['LIST_ARMS', EQUIP_DATA, ARMS],
    ['LIST_FOOT', BOOTS_DATA, BOOTS],
    ['LIST_BACK', EQUIP_DATA, BACK_ITEMS],
    ['LIST_JEWEL', EQUIP_DATA, JEWELS],
    ['LIST_WEAPON', WEAPON_DATA, WEAPONS],
    ['LIST_SUBWPN', EQUIP_DATA, SHIELDS],
    ['LIST_USEITEM', USE_DATA, CONSUMABLES],
    ['LIST_JEMITEM', GEM_DATA, GEMS],
    ['LIST_NATURAL', NATURAL_DATA, MATERIALS],
    ['LIST_QUESTITEM', QUEST_ITEM_DATA, QUEST_ITEMS],
    ['LIST_PAT', RIDE_PART_DATA, ''],
    ['LIST_SET', SET_DATA, SETS],
  ] satisfies [string, typeof ITEM_DATA, string][]
).map(([file, columns, text], index) =>
  itemTable(file, index + 1, columns, { ...rows(text, CODES), ...MORE_ROWS[file], ...fineryRows(index + 1) }),
);

/** On the ground each kind of item shows one model, numbered like the kind. */
function itemTable(file: string, kind: number, columns: typeof ITEM_DATA, items: Rows): ItemTable {
  // Filled in the same pass that completes the items, so that both use one key.
  const strings: StringTableEntry[] = [];
  // The entries are listed before the first pass, so replacing them in `items` doesn't disturb the
  // loop. DESCRIPTION is taken out here because it goes to the strings and not into a cell.
  for (const [number, { DESCRIPTION, ...item }] of Object.entries(items)) {
    // Row 3 of the caps becomes `LIST_CAP_3`. The number is unique within a table and the file
    // name among the tables, so no two items share a key.
    const key = `${file}_${number}`;
    // A row without NAME or DESCRIPTION would show the word "undefined", since `String` turns a
    // gap into text.
    strings.push({ key, text: String(item.NAME), comment: String(DESCRIPTION) });
    // Later spreads win: the row's own cells, then those of the workbench, then `PARTICULARS`,
    // then a weapon's strike, and last the cells that all items have. So the Warden's Coat keeps
    // its figures and gains CLASSES 41. The caller has merged its sources into a new object, and
    // each row is built anew here, so shared tables such as `GEM_ROWS` stay as they were.
    items[Number(number)] = {
      ...item,
      ...workbenchCells(kind, Number(number), Number(item.QUALITY)),
      ...PARTICULARS[file]?.[Number(number)],
      ...(columns === WEAPON_DATA && (STRIKES[Number(item.TYPE)] ?? BLADE)),
      STRING_KEY: key,
      FIELD_MODEL: kind,
      ICON: ITEM_ICONS.numberOf(String(item.NAME)),
      EQUIP_SOUND: WEAR_SOUND,
    };
  }
  // Only now are all cells in place; `columns` tells `layOut` which of them go where.
  return { file, rows: layOut(columns, items), strings };
}

/** Words that go before the names of better pieces, by the number in an item's prefix column. */
export const ITEM_PREFIXES = ['Sturdy', 'Fine', 'Luminous', 'Storied', 'Glorious'].map((text, index) => ({
  key: String(index + 1),
  text,
}));
