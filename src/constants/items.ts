import { AVTBODYPART } from './avatar';

/** Item types: one per item table, except for the last two. */
export const ITEMTYPE = {
  FACE_ITEM: 1,
  HELMET: 2,
  ARMOR: 3,
  ARMS: 4,
  BOOTS: 5,
  BACK: 6,
  JEWEL: 7,
  WEAPON: 8,
  SHIELD: 9,
  USE: 10,
  GEM: 11,
  ETC: 11,
  NATURAL: 12,
  QUEST: 13,
  RIDE_PART: 14,
  SET: 15,
  MOUNT: 16,
  MONEY: 31,
} as const;

export const isEquipment = (itemType: number): boolean => itemType >= ITEMTYPE.FACE_ITEM && itemType <= ITEMTYPE.SHIELD;

/** What has a defence of its own. Face items and jewellery count only by their bonuses. */
export const isArmour = (itemType: number): boolean =>
  (itemType >= ITEMTYPE.HELMET && itemType <= ITEMTYPE.BACK) || itemType === ITEMTYPE.SHIELD;

/** The types whose items lie in stacks, with a count of their own. */
export const ITMSTACKABLE: Readonly<Record<number, boolean>> = {
  [ITEMTYPE.USE]: true,
  [ITEMTYPE.GEM]: true,
  [ITEMTYPE.NATURAL]: true,
  [ITEMTYPE.QUEST]: true,
};
/** The most that one stack holds, in the bag and in every question for a number of items. */
export const MAX_STACK_SIZE = 999;

/** Percent: how a new or mended piece stands. */
export const ITEM_LIFESPAN_MAX = 99;

/** Where an item is. These numbers never leave the client. */
export const ITEMLOC = {
  INVENTORY: 1,
  EQUIPPED_EQUIP: 2,
  EQUIPPED_AMMO: 3,
  /** The parts of the cart. */
  EQUIPPED_PAT: 4,
  EQUIPPED_COSTUME: 5,
} as const;

/** In a request, it leaves the choice of a free slot to the server. */
export const ANY_BAG_SLOT = 0;

/** Slots of worn equipment, as the servers number them. */
export const INVEQUIPIDX = {
  FACE_ITEM: 1,
  HELMET: 2,
  ARMOR: 3,
  ARMS: 4,
  BACK: 5,
  BOOTS: 6,
  WEAPON: 7,
  SHIELD: 8,
  NECKLACE: 9,
  RING: 10,
  EARRING: 11,
  MAX: 12,
} as const;

/** Costume slots, as the servers number them; slot 0 isn't used. */
export const COSTUMESLOT = {
  SET: 1,
  HELMET: 2,
  ARMOR: 3,
  ARMS: 4,
  BOOTS: 5,
  FACE_ITEM: 6,
  BACK: 7,
  MAX: 8,
} as const;

export const COSTUMESLOTNAMES: Readonly<Record<number, string>> = {
  [COSTUMESLOT.SET]: 'Set',
  [COSTUMESLOT.HELMET]: 'Hat',
  [COSTUMESLOT.ARMOR]: 'Body',
  [COSTUMESLOT.ARMS]: 'Gloves',
  [COSTUMESLOT.BOOTS]: 'Boots',
  [COSTUMESLOT.FACE_ITEM]: 'Face',
  [COSTUMESLOT.BACK]: 'Back',
};

/** The places of worn equipment among a character's visible parts, which are those of `AVTBODYPART`. */
export const VISEQUIPIDX = {
  HELMET: AVTBODYPART.Cap,
  ARMOR: AVTBODYPART.Body,
  ARMS: AVTBODYPART.Arms,
  BOOTS: AVTBODYPART.Foot,
  FACE_ITEM: AVTBODYPART.FaceItem,
  BACK: AVTBODYPART.Back,
  WEAPON: AVTBODYPART.Weapon,
  SHIELD: AVTBODYPART.SubWeapon,
} as const;

/** The item type that each worn slot holds. */
export const ITMPARTTOTYPE: Readonly<Record<number, number>> = {
  [INVEQUIPIDX.FACE_ITEM]: ITEMTYPE.FACE_ITEM,
  [INVEQUIPIDX.HELMET]: ITEMTYPE.HELMET,
  [INVEQUIPIDX.ARMOR]: ITEMTYPE.ARMOR,
  [INVEQUIPIDX.ARMS]: ITEMTYPE.ARMS,
  [INVEQUIPIDX.BOOTS]: ITEMTYPE.BOOTS,
  [INVEQUIPIDX.BACK]: ITEMTYPE.BACK,
  [INVEQUIPIDX.WEAPON]: ITEMTYPE.WEAPON,
  [INVEQUIPIDX.SHIELD]: ITEMTYPE.SHIELD,
  [INVEQUIPIDX.NECKLACE]: ITEMTYPE.JEWEL,
  [INVEQUIPIDX.RING]: ITEMTYPE.JEWEL,
  [INVEQUIPIDX.EARRING]: ITEMTYPE.JEWEL,
};

/** The worn slot of each item type; that of a jewel goes by its kind. */
export const ITMTYPETOPART: Readonly<Record<number, number>> = {
  [ITEMTYPE.FACE_ITEM]: INVEQUIPIDX.FACE_ITEM,
  [ITEMTYPE.HELMET]: INVEQUIPIDX.HELMET,
  [ITEMTYPE.ARMOR]: INVEQUIPIDX.ARMOR,
  [ITEMTYPE.ARMS]: INVEQUIPIDX.ARMS,
  [ITEMTYPE.BOOTS]: INVEQUIPIDX.BOOTS,
  [ITEMTYPE.BACK]: INVEQUIPIDX.BACK,
  [ITEMTYPE.WEAPON]: INVEQUIPIDX.WEAPON,
  [ITEMTYPE.SHIELD]: INVEQUIPIDX.SHIELD,
};

/** By the type column of the jewel table. */
export const JEWEL_TYPE_TO_SLOT: Readonly<Record<number, number>> = {
  171: INVEQUIPIDX.RING,
  172: INVEQUIPIDX.NECKLACE,
  173: INVEQUIPIDX.EARRING,
};

/** The costume slot of each item type that can be worn as one. */
export const ITMTYPETOCOSTUMESLOT: Readonly<Record<number, number>> = {
  [ITEMTYPE.SET]: COSTUMESLOT.SET,
  [ITEMTYPE.HELMET]: COSTUMESLOT.HELMET,
  [ITEMTYPE.ARMOR]: COSTUMESLOT.ARMOR,
  [ITEMTYPE.ARMS]: COSTUMESLOT.ARMS,
  [ITEMTYPE.BOOTS]: COSTUMESLOT.BOOTS,
  [ITEMTYPE.FACE_ITEM]: COSTUMESLOT.FACE_ITEM,
  [ITEMTYPE.BACK]: COSTUMESLOT.BACK,
};

/** Who can wear a full-body set, as the table of sets has it. */
export const SET_GENDER = { BOTH: 0, MALE: 1, FEMALE: 2 } as const;

/** The visible part that shows each worn slot; jewellery has none. */
export const ITMPARTTOVISPART: Readonly<Record<number, number>> = {
  [INVEQUIPIDX.FACE_ITEM]: VISEQUIPIDX.FACE_ITEM,
  [INVEQUIPIDX.HELMET]: VISEQUIPIDX.HELMET,
  [INVEQUIPIDX.ARMOR]: VISEQUIPIDX.ARMOR,
  [INVEQUIPIDX.ARMS]: VISEQUIPIDX.ARMS,
  [INVEQUIPIDX.BOOTS]: VISEQUIPIDX.BOOTS,
  [INVEQUIPIDX.BACK]: VISEQUIPIDX.BACK,
  [INVEQUIPIDX.WEAPON]: VISEQUIPIDX.WEAPON,
  [INVEQUIPIDX.SHIELD]: VISEQUIPIDX.SHIELD,
};

/** Classes of weapons: the type column of the weapon table. */
export const WPNTYPE = {
  ONE_HAND_SWORD: 211,
  ONE_HAND_BUNT: 212,
  TWO_HAND_SWORD: 221,
  SPEAR: 222,
  TWO_HAND_AXE: 223,
  BOW: 231,
  GUN: 232,
  LAUNCHER: 233,
  STAFF: 241,
  WAND: 242,
  KATAR: 251,
  DOUBLE_SWORD: 252,
  DUAL_GUN: 253,
  CROSSBOW: 271,
} as const;

/** Added to a full-body set's number where it stands for a body: the top bit of the word that carries a worn item. */
export const SET_VISUAL_FLAG = 0x8000;

/** The Autumn Leaf event drop, which lies on the terrain itself and not on the first surface below the sky. */
export const AUTUMN_LEAF_ITEM_TYPE = 10;
export const AUTUMN_LEAF_ITEM_NO = 1423;
