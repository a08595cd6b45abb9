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

/** Where an item is. These numbers never leave the client. */
export const ITEMLOC = {
  INVENTORY: 0,
  EQUIPPED_EQUIP: 1,
  EQUIPPED_AMMO: 2,
  /** The parts of the cart. */
  EQUIPPED_PAT: 3,
  EQUIPPED_COSTUME: 4,
} as const;

/** Slots of worn equipment, as the servers number them. */
export const INVEQUIPIDX = {
  FACE_ITEM: 1,
  HELMET: 2,
  ARMOR: 3,
  ARMS: 4,
  BOOTS: 5,
  BACK: 6,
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
