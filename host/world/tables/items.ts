/*
 * Builds the item tables while the module loads, each by one call that splits a short literal into
 * a grid of cells and a list of texts. The name and description go to the texts, and the grid
 * keeps only a key that leads back to them. Icons come from one counter shared by all the calls,
 * so the order of the tables decides which picture an item gets. The remaining cells are matched
 * to column names by position, and a row of the wrong length stops the load.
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
} from '../../../src/loaders/columns';
import type { StringTableEntry } from '../formats/encodeStringTable';
import { type Cell, type Row, table } from './table';

/**
 * One finished table. Rows and strings belong together: the STRING_KEY cell of a row equals the
 * key of its entry in the strings, so the two must be written from the same object.
 */
export interface ItemTable {
  /** Name of the table's file, without its ending. */
  file: string;
  /**
   * The index in this array is the item's number. Row 0 and all numbers that are skipped are still
   * there, filled with empty strings: gems end at 311, so their table has 312 rows although only
   * five are filled.
   */
  rows: Row[];
  /**
   * Holds an entry for each item that is given, and none for the empty rows between them, so its
   * index is not the item's number.
   */
  strings: StringTableEntry[];
}

/** Codes of stats, as conditions and bonuses name them. */
const STAT = { STR: 10, DEX: 11, INT: 12, CON: 13, HP: 16, MP: 17, ATTACK: 18, DEFENSE: 19, DODGE: 22, LEVEL: 31 };

/** Where the picture of the next item lies on the icon sheets; the first cell is for what has none. */
let icon = 0;

/** One table of items. Each row begins with the item's name and what its tooltip tells. */
function items<C extends typeof ITEM_DATA & Record<'STRING_KEY', number>>(
  file: string,
  fieldModel: number,
  columns: C,
  heading: readonly (keyof C)[],
  rows: Readonly<Record<number, readonly [name: string, description: string, ...cells: Cell[]]>>,
): ItemTable {
  // Filled as a side effect of the mapping below, so that the text and the row of an item are made
  // in the same step and share one key.
  const strings: StringTableEntry[] = [];
  // Integer keys of an object come out in ascending order, however the literal is written. Icons
  // are therefore handed out by item number, and moving a row within its literal changes nothing.
  const full = Object.entries(rows).map(([number, [name, description, ...cells]]) => {
    // The file name makes the key unique across tables, where numbers repeat: the second cap is
    // LIST_CAP_2 and the second coat is LIST_BODY_2.
    const key = `${file}_${number}`;
    strings.push({ key, text: name, comment: description });
    // The counter goes up before it is read, so the first item gets 1 and cell 0 stays free. It
    // isn't reset between tables: Reading Glasses get 1, Straw Hat 2 and Ferryman's Hood 3. An
    // item that is put in anywhere but at the very end shifts the icons of all that follow, and
    // the pictures have to be kept in step.
    return [number, [name, key, fieldModel, ++icon, ...cells]];
  });
  // The first four names stand in the same order as the four cells put in front of each row above;
  // change one only with the other. The caller's heading names what comes after the description,
  // and must have exactly as many names as the row has cells left, or the table throws a
  // RangeError.
  const names: (keyof C)[] = ['NAME', 'STRING_KEY', 'FIELD_MODEL', 'ICON', ...heading];
  // A cell that is a list counts as one against the heading but spreads over the columns to its
  // right. For Fisher's Jerkin, [31, 3] puts 31 into CONDITIONS and 3 into the column after it. An
  // empty list writes nothing, so the shirt's cells there stay empty.
  return { file, rows: table(columns, names, Object.fromEntries(full)), strings };
}

/**
 * Seven columns that close the heading of each kind that spreads them, so the last seven cells of
 * such a row follow this order. The Straw Hat ends in 40, 2, 5, 25, 2, 2, 3: price 40, weight 2,
 * quality 5, durability 25, defense 2, magic defense 2 and dodge 3. Reordering the names here
 * would silently change the meaning of numbers in several tables, as only the count of cells is
 * checked.
 */
const ARMOUR = ['STANDARD_PRICE', 'WEIGHT', 'QUALITY', 'DURABILITY', 'DEFENSE', 'MAGIC_DEF', 'DODGE'] as const;

/** All items, a table for each kind. What is on the ground shows one model for each kind. */
export const ITEM_TABLES: readonly ItemTable[] = [
  items('LIST_FACEITEM', 1, EQUIP_DATA, ['TYPE', 'EQUIP_SOUND', ...ARMOUR], {
    1: [
      'Reading Glasses',
      'Ground from lake glass. They make everybody look like a teacher.',
      121,
      532,
      80,
      1,
      5,
      20,
      0,
      2,
      0,
    ],
  }),
  items('LIST_CAP', 2, CAP_DATA, ['TYPE', 'HAIR_TYPE', 'EQUIP_SOUND', ...ARMOUR], {
    1: ['Straw Hat', 'Keeps the sun off and lets the wind in.', 131, 0, 532, 40, 2, 5, 25, 2, 2, 3],
    2: ["Ferryman's Hood", 'Waxed linen, black with rain.', 131, 2, 532, 260, 4, 15, 30, 6, 5, 5],
  }),
  items('LIST_BODY', 3, EQUIP_DATA, ['TYPE', 'CONDITIONS', 'EQUIP_SOUND', ...ARMOUR], {
    1: ['Linen Shirt', 'Washed so often that it has forgotten its colour.', 141, [], 532, 30, 4, 5, 25, 4, 3, 5],
    2: ["Fisher's Jerkin", 'Smells of tar and good catches.', 141, [STAT.LEVEL, 3], 532, 180, 8, 10, 30, 10, 6, 8],
    3: ["Warden's Coat", 'Blue wool over small iron plates.', 141, [STAT.LEVEL, 8], 532, 900, 18, 20, 35, 24, 12, 9],
  }),
  items('LIST_ARMS', 4, EQUIP_DATA, ['TYPE', 'CONDITIONS', 'EQUIP_SOUND', ...ARMOUR], {
    1: ['Rope Gloves', 'For hauling nets without losing skin.', 151, [], 532, 25, 2, 5, 25, 2, 1, 2],
    2: ["Warden's Gauntlets", 'One finger has been mended.', 151, [STAT.LEVEL, 8], 532, 420, 8, 20, 35, 9, 5, 4],
  }),
  items('LIST_FOOT', 5, BOOTS_DATA, ['TYPE', 'MOVE_SPEED', 'CONDITIONS', 'EQUIP_SOUND', ...ARMOUR], {
    1: ['Wading Boots', 'Dry inside, most of the time.', 161, 65, [], 532, 35, 4, 5, 25, 2, 1, 3],
    2: ["Warden's Boots", 'Made for long rounds on the shore.', 161, 72, [STAT.LEVEL, 8], 532, 480, 8, 20, 35, 9, 5, 6],
  }),
  items('LIST_BACK', 6, EQUIP_DATA, ['TYPE', 'ADD1_TYPE', 'ADD1_VALUE', 'EQUIP_SOUND', ...ARMOUR], {
    1: ['Wicker Basket', 'Holds a day of market.', 162, STAT.CON, 1, 532, 120, 5, 5, 25, 3, 3, 0],
    2: ['Dragonfly Wings', 'They hum when it is going to rain.', 162, STAT.DEX, 3, 532, 2400, 3, 25, 30, 6, 12, 8],
  }),
  items('LIST_JEWEL', 7, EQUIP_DATA, ['TYPE', 'ADD1_TYPE', 'ADD1_VALUE', 'STANDARD_PRICE', 'WEIGHT', 'QUALITY'], {
    1: ['Shell Ring', 'A gift of the lake, or of somebody who knew where to look.', 171, STAT.DEX, 1, 150, 1, 10],
    2: ['Amber Pendant', 'There is a midge in it. It looks surprised.', 172, STAT.INT, 2, 320, 1, 15],
    3: ['Silver Hook', 'An earring that has caught fish.', 173, STAT.STR, 1, 210, 1, 10],
  }),
  items(
    'LIST_WEAPON',
    8,
    WEAPON_DATA,
    [
      ...(['TYPE', 'WEAPON_ATK', 'RANGE', 'DODGE', 'ATK_SPEED', 'STANDARD_PRICE', 'WEIGHT', 'QUALITY'] as const),
      ...([
        'HIT_EFFECT',
        'BULLET_EFFECT',
        'SND_ATTACK',
        'SND_SHOOT',
        'SND_HIT_ROW',
        'EQUIP_SOUND',
        'DURABILITY',
      ] as const),
    ],
    {
      1: [
        'Reedcutter',
        'Short, curved and always a little wet.',
        211,
        12,
        160,
        10,
        10,
        60,
        5,
        5,
        1,
        0,
        32,
        0,
        1,
        532,
        30,
      ],
      2: ['Caulking Mallet', 'Closes boats and arguments.', 212, 14, 150, 8, 9, 80, 8, 5, 1, 0, 32, 0, 2, 532, 35],
      3: [
        'Oarblade',
        'Somebody sharpened an oar and could not stop.',
        221,
        26,
        210,
        12,
        8,
        420,
        16,
        10,
        1,
        0,
        32,
        0,
        1,
        532,
        35,
      ],
      4: ['Eel Spear', 'Three tines, no mercy.', 222, 22, 260, 14, 9, 360, 12, 10, 1, 0, 32, 0, 1, 532, 30],
      5: [
        "Woodwright's Axe",
        'Half of Willowmere was built with it.',
        223,
        30,
        200,
        8,
        7,
        460,
        20,
        10,
        1,
        0,
        32,
        0,
        1,
        532,
        40,
      ],
      6: [
        'Willow Bow',
        'Bends like its tree and complains like it.',
        231,
        16,
        1400,
        16,
        9,
        300,
        7,
        10,
        2,
        2,
        0,
        33,
        1,
        532,
        25,
      ],
      7: ['Spark Pistol', 'A lamp lighter with ambitions.', 232, 18, 1200, 14, 9, 520, 9, 10, 2, 2, 0, 34, 1, 532, 25],
      8: [
        'Heron Staff',
        'Stand still with it and the water grows calm.',
        241,
        20,
        900,
        12,
        8,
        440,
        9,
        10,
        3,
        3,
        35,
        0,
        2,
        532,
        25,
      ],
      9: ['Lantern Wand', 'Its light remembers the way home.', 242, 15, 800, 12, 9, 280, 4, 5, 3, 3, 35, 0, 2, 532, 25],
      10: ['Otter Claws', 'Playful until they are not.', 251, 17, 150, 18, 11, 380, 6, 10, 1, 0, 32, 0, 1, 532, 25],
      11: [
        'Cormorant',
        'A crossbow that dives at what it wants.',
        271,
        24,
        1300,
        16,
        7,
        640,
        12,
        15,
        2,
        2,
        0,
        33,
        1,
        532,
        30,
      ],
    },
  ),
  items('LIST_SUBWPN', 9, EQUIP_DATA, ['TYPE', 'EQUIP_SOUND', ...ARMOUR], {
    1: ['Barrel Lid', 'It kept the herring in. It will keep the claws out.', 261, 532, 45, 8, 5, 30, 5, 2, 300],
    2: ['Lakeglass Shield', 'Green light falls through it in the morning.', 262, 532, 700, 12, 20, 30, 14, 12, 600],
  }),
  items(
    'LIST_USEITEM',
    10,
    USE_DATA,
    ['TYPE', 'STANDARD_PRICE', 'WEIGHT', 'QUALITY', 'AFFECTED_STAT', 'AFFECTED_AMOUNT', 'SKILL_NUMBER', 'PRICE_VALUE'],
    {
      1: ['Springwater Flask', 'Cold enough to wake the dead tired.', 311, 12, 1, 5, STAT.HP, 80, 0, 1],
      2: ['Mint Tea', 'Clears the head and the nose.', 311, 16, 1, 5, STAT.MP, 60, 0, 1],
      3: ['Smoked Eel', 'Better than it looks.', 313, 20, 2, 5, STAT.HP, 140, 0, 1],
      4: ['Mending Hammer', 'Repairs what one wears, for a price in patience.', 315, 150, 6, 50, 0, 0, 0, 1],
      5: ['Book of Mending Light', 'Written by a healer with terrible handwriting.', 314, 300, 2, 10, 0, 0, 921, 1],
      6: ['Socket Drill', 'Makes room for a gem. Hold it straight.', 318, 500, 4, 20, 0, 60, 0, 1],
      7: ['Lamp Oil', 'Lamps like it, engines love it.', 317, 40, 3, 5, 0, 200, 0, 1],
      8: ['Driftwood Chest', 'Something moves in it when it is tilted.', 322, 80, 5, 10, 0, 0, 0, 1],
    },
  ),
  items(
    'LIST_JEMITEM',
    11,
    GEM_DATA,
    ['TYPE', 'STANDARD_PRICE', 'WEIGHT', 'QUALITY', 'STAT1_TYPE', 'STAT1_VALUE', 'STAT2_TYPE', 'STAT2_VALUE', 'GROUP'],
    {
      // Up to 300: what a piece of equipment may bring along by chance.
      1: ['of the Otter', 'Quick in the water.', 0, 0, 0, 0, STAT.DEX, 1, 0, 0, 0],
      2: ['of the Heron', 'Patient, then sudden.', 0, 0, 0, 0, STAT.CON, 1, 0, 0, 0],
      // From 301: gems.
      301: ['Pale Lakestone', 'Warm from one side only.', 311, 250, 1, 10, STAT.ATTACK, 3, 0, 0, 1],
      302: ['Clear Lakestone', 'One sees the shore in it.', 311, 900, 1, 20, STAT.ATTACK, 7, 0, 0, 2],
      311: ['Pale Reedstone', 'Green, and a little hollow.', 311, 250, 1, 10, STAT.DODGE, 3, 0, 0, 6],
    },
  ),
  items('LIST_NATURAL', 12, NATURAL_DATA, ['TYPE', 'STANDARD_PRICE', 'WEIGHT', 'QUALITY', 'EFFECT', 'PRICE_VALUE'], {
    1: ['Driftwood', 'Grey, light, and from somewhere else.', 421, 4, 2, 5, 0, 1],
    2: ['Reed Fibre', 'Everything in Willowmere is tied with it.', 422, 3, 1, 5, 0, 1],
    3: ['Hopper Shell', 'Thin and hard, like its owner.', 423, 6, 1, 5, 0, 1],
    4: ['Boar Bristle', 'For brushes, and for scratching where one cannot reach.', 424, 9, 1, 10, 0, 1],
    11: ['Willow Arrow', 'Straight, if one does not look too closely.', AMMO_TYPE.ARROW, 1, 1, 10, 2, 1],
    12: ['Lead Shot', 'Melted from old net weights.', AMMO_TYPE.BULLET, 2, 1, 10, 2, 1],
    13: ['Clay Shell', 'Handle it like an egg that hates you.', AMMO_TYPE.SHELL, 4, 2, 10, 2, 1],
  }),
  items('LIST_QUESTITEM', 13, QUEST_ITEM_DATA, ['TYPE', 'QUEST'], {
    1: ["Ondra's Letter", 'Sealed with wax and a thumb.', 1, 1],
  }),
  items(
    'LIST_PAT',
    14,
    RIDE_PART_DATA,
    [
      'MODEL_PATH',
      'TYPE',
      'PART_TYPE',
      'STANDARD_PRICE',
      'WEIGHT',
      'QUALITY',
      'RIDER_MOTION',
      'IDLE_SOUND',
      'MOVE_SOUND',
    ],
    {
      1: ['Cart Frame', 'Room for one, and for a sack of onions.', partPath('BODY'), 511, 1, 900, 40, 10, 261, 0, 0],
      2: ['Tea Kettle Engine', 'It boils, therefore it rolls.', partPath('ENGINE'), 512, 1, 700, 30, 10, 0, 0, 0],
      3: ['Mill Wheels', 'Four of them, nearly alike.', partPath('WHEEL'), 513, 1, 500, 30, 10, 0, 0, 0],
    },
  ),
  items('LIST_SET', 15, SET_DATA, ['TYPE', 'GENDER', 'STANDARD_PRICE', 'WEIGHT', 'QUALITY'], {
    1: ['Lantern Feast Dress', 'Worn on the one night when the lake is full of lights.', 181, 0, 1200, 6, 20],
  }),
];

/** Words that go before the names of better pieces, by the number in an item's prefix column. */
export const ITEM_PREFIXES = ['Sturdy', 'Fine', 'Masterly', 'Storied'].map((text, index) => ({
  key: String(index + 1),
  text,
}));

/**
 * Has to stay a function declaration: the tables above call it while the module loads, and only a
 * declaration is hoisted with its body. A const arrow in this place would throw there.
 */
function partPath(slot: string): string {
  // Each doubled backslash yields a single one, and the slot goes in twice, as folder and in the
  // file name: WHEEL gives 3DDATA\PAT\CART\WHEEL\CART01_WHEEL01.TXT.
  return `3DDATA\\PAT\\CART\\${slot}\\CART01_${slot}01.TXT`;
}
