/** What a pet can wear. Ids travel on the wire, and the server numbers them alike: a new look goes at the end. */

export interface AccessoryPiece {
  mesh: string;
  texture: string;
  /** Texels that are less opaque are cut out; 0 draws all, for some textures keep a mask in that channel. */
  alphaTest: number;
  transparent: boolean;
}

export interface Accessory {
  id: number;
  name: string;
  /**
   * One of the `SLOT` values; it also picks the folder in which the look's files are sought.
   */
  slot: number;
  /** Of the pet's skeleton. */
  dummy: number;
  scale: number;
  /**
   * Drawn together as one look: Snowman Hat, id 20, is a cap and a knitted cap, each with its own
   * texture.
   */
  pieces: readonly AccessoryPiece[];
}

/** Only another texture on the pet's own body. */
export interface Cloth {
  id: number;
  name: string;
  texture: string;
}

/**
 * `PetItems` adds 4 for outfits, lists what is worn in the order of these keys and reads it back
 * at slot - 1. So the numbers must run from 1 without a gap, in this order.
 */
const SLOT = { HEAD: 1, BACK: 2, ETC: 3 } as const;
const { HEAD, BACK, ETC } = SLOT;
const SLOT_NAMES: Readonly<Record<number, string>> = { [HEAD]: 'Head', [BACK]: 'Back', [ETC]: 'Accessory' };
const FOLDERS: Readonly<Record<number, string>> = { [HEAD]: 'head', [BACK]: 'back', [ETC]: 'etc' };

const CUT_OUT = true;
const CUT_OUT_THRESHOLD = 0.502;

/**
 * A row's id is its position plus one, so Butterfly Wing, the 13th, is 13, the key it has in
 * `OWN_FILES`. The name is also part of the file path, so rewording it points to another mesh.
 * Names may repeat across slots, as Soccer Ball does, since the folder keeps the files apart.
 */
const LOOKS: readonly (readonly [name: string, slot: number, dummy: number, isCutOut?: boolean])[] = [
  ['Halloween Wings', BACK, 8],
  ['Halloween Ribbon', ETC, 3],
  ['Halloween Hat', HEAD, 0],
  ['Halloween Hat Blue', HEAD, 0],
  ['Halloween Hat Pink', HEAD, 0],
  ['Christmas Ribbon Red', ETC, 3],
  ['Christmas Ribbon Green', ETC, 3],
  ['Christmas Hat Red', HEAD, 0],
  ['Christmas Hat Green', HEAD, 0],
  ['Christmas Hat Black', HEAD, 0],
  ['R Parallel Earring', HEAD, 6],
  ['Mini Crown', HEAD, 0],
  ['Butterfly Wing', BACK, 2, CUT_OUT],
  ['Dragon Wing', BACK, 8],
  ['Angel Wings', BACK, 8],
  ['Angel Bag', BACK, 2, CUT_OUT],
  ['Boxing Gloves', ETC, 5],
  ['Doughnut', ETC, 3],
  ['Silly Glasses', HEAD, 0, CUT_OUT],
  ['Snowman Hat', HEAD, 0],
  ['Detective Hat', HEAD, 0],
  ['Knit Cap', HEAD, 0],
  ['Devil Horns', HEAD, 0],
  ['Angel Halo', HEAD, 0, CUT_OUT],
  ['Monocle', HEAD, 0, CUT_OUT],
  ['Maid Hat', HEAD, 0, CUT_OUT],
  ['Bread', HEAD, 0],
  ['Ribbon', ETC, 3],
  ['Cat Trunk', BACK, 1],
  ['Soccer Ball', HEAD, 0],
  ['Soccer Ball Classic', HEAD, 0],
  ['Soccer Ball', BACK, 2],
  ['Soccer Ball Classic', BACK, 2],
];

const OUTFITS = [
  'Halloween',
  'Halloween Pink',
  'Halloween Black',
  'Christmas Red',
  'Christmas Green',
  'Maid Dress',
  'Butler Suit',
  'Shirt Stripe',
  'Shirt Paisley',
  'Shirt Dot',
  'Soccer (Torv)',
  'Soccer (Vudi)',
];

/** A look's mesh is named after it, and all share one texture; but for these, by id. */
const OWN_FILES: Readonly<Record<number, readonly (readonly [mesh: string, texture: string])[]>> = {
  1: [['3Ddata\\PET\\back\\divud_avatar_hwing01.QMS', '3Ddata\\PET\\back\\divud_avatar_hwing_1112.dds']],
  13: [['3Ddata\\PET\\back\\divud_back_ageha_wing_0401_cr.QMS', '3Ddata\\AVATAR\\BACK\\ageha_wing_pink_0807_wa.dds']],
  20: [
    ['3Ddata\\PET\\head\\divud_head_snowmancap_0402_cr.QMS', '3DDATA\\AVATAR\\CAP\\snowman_cap_1026_cr.dds'],
    [
      '3Ddata\\PET\\head\\divud_head_snowmanknitcap_0402_cr.QMS',
      '3DDATA\\AVATAR\\CAP\\snowmanknitcap_cap_blue_1121_cr.dds',
    ],
  ],
  29: [['3ddata\\PET\\back\\divud_back_cat_trank_0516_cr.qms', '3Ddata\\WEAPON\\SUBWPN\\trunk/cat_trunk_0516_cr.dds']],
};
/**
 * Keyed by outfit id, which counts from 1 apart from the accessories.
 */
const OWN_OUTFIT_FILES: Readonly<Record<number, string>> = { 1: '3Ddata\\PET\\body\\divud_avatar_halloween_1112.dds' };
const SHARED_TEXTURE = '3Ddata\\PET\\divud_wardrobe.dds';

/**
 * 'Soccer (Torv)' in `body` with `dds` gives `3Ddata\PET\body\divud_body_soccer_torv.dds`. A name
 * without a single letter, digit or underscore of ASCII matches nothing and throws while the
 * module loads.
 */
const fileFor = (folder: string, name: string, ending: string): string =>
  `3Ddata\\PET\\${folder}\\divud_${folder}_${name.toLowerCase().match(/\w+/g)!.join('_')}.${ending}`;

/**
 * An entry in `OWN_FILES` replaces the derived pair entirely. The length matters too: `PetItems`
 * numbers outfits right after the accessories, so 33 looks from 1565 put the first outfit at 1598,
 * and one more look moves every outfit up by one.
 */
const ACCESSORIES: readonly Accessory[] = LOOKS.map(([name, slot, dummy, transparent = false], i) => {
  const files = OWN_FILES[i + 1] ?? [[fileFor(FOLDERS[slot], name, 'QMS'), SHARED_TEXTURE]];
  const alphaTest = transparent ? CUT_OUT_THRESHOLD : 0;
  const pieces = files.map(([mesh, texture]) => ({ mesh, texture, alphaTest, transparent }));
  return { id: i + 1, name, slot, dummy, scale: 1, pieces };
});

const CLOTHES: readonly Cloth[] = OUTFITS.map((name, i) => ({
  id: i + 1,
  name,
  texture: OWN_OUTFIT_FILES[i + 1] ?? fileFor('body', name, 'dds'),
}));

export const PetCosmetics = {
  SLOT,
  SLOT_NAMES,
  ACCESSORIES,
  CLOTHES,
  // Id 0, for nothing worn, reads index -1 and gives null, as does an id past the end.
  // `PetItems.slotFor` relies on this to answer 0 for item numbers below its range.
  accessory: (id: number): Accessory | null => ACCESSORIES[id - 1] ?? null,
  cloth: (id: number): Cloth | null => CLOTHES[id - 1] ?? null,
  // A new array in order of id, but its records are the shared ones.
  forSlot: (slot: number): Accessory[] => ACCESSORIES.filter((accessory) => accessory.slot === slot),
};

declare global {
  var PetCosmetics: typeof import('./PetCosmetics').PetCosmetics;
}
globalThis.PetCosmetics = PetCosmetics;
