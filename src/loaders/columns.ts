/**
 * Columns of the data tables, one record a table, and codes that stand in them. Readers and the sample world's
 * generator both take them from here.
 */

export const ZONE_TABLE = {
  NAME: 0,
  /** Path of the zone file, with backslashes. */
  FILE: 1,
  /** Row of the sky table. */
  BG_IMAGE: 2,
  IS_UNDERGROUND: 4,
  DAY_MUSIC: 5,
  NIGHT_MUSIC: 6,
  MINIMAP_NAME: 7,
  MINIMAP_STARTX: 8,
  MINIMAP_STARTY: 9,
  /** Model lists of the decoration and of the buildings. */
  OBJECT_TABLE: 10,
  CNST_TABLE: 11,
  /** Length of a day in ticks, then the starts of morning, day, evening and night. */
  DAY_CYCLE: 13,
  PVP_STATE: 18,
  STEP_SOUND_TYPE: 20,
  STRING_KEY: 26,
  WEATHER_TYPE: 27,
} as const;

/** The last three hold four colours each: morning, day, evening, night. */
export const SKY_TABLE = {
  MESH: 0,
  DAY_TEXTURE: 1,
  NIGHT_TEXTURE: 2,
  WORLD_LIGHT: 6,
  SKY_TINT: 10,
  CHARACTER_LIGHT: 14,
} as const;

/** A zone's folder, and the names of its chunks with blanks between. */
export const MAP_BOUNDS = { FOLDER: 0, CHUNKS: 1 } as const;

/** Flags, banners and water that move by themselves. A switch is off at 0 only. */
export const MORPH_TABLE = {
  MESH: 1,
  MOTION: 2,
  TEXTURE: 3,
  /** From 0 to 1. */
  ALPHA: 4,
  TWO_SIDED: 5,
  ALPHA_TEST: 6,
  DEPTH_TEST: 7,
  DEPTH_WRITE: 8,
  /** Codes of `QQ_BLEND` and `QQ_BLEND_OP`. */
  BLEND_SRC: 9,
  BLEND_DST: 10,
  BLEND_OP: 11,
} as const;

export const STATUS = { NAME: 0, TYPE: 1, IS_DEBUFF: 2, EFFECT: 3, ICON: 9 } as const;

/** Codes of the status table's type column; from 4 on they are also the numbers of the status flags' bits. */
export const STATUS_TYPE = {
  HP_RECOVERY: 1,
  MP_RECOVERY: 2,
  POISONED: 3,
  MAX_HP: 4,
  MAX_MP: 5,
  INC_MOV_SPEED: 6,
  DEC_MOV_SPEED: 7,
  INC_ATK_SPEED: 8,
  DEC_ATK_SPEED: 9,
  INC_ATTACK: 10,
  DEC_ATTACK: 11,
  INC_DEFENSE: 12,
  DEC_DEFENSE: 13,
  INC_MAGIC_DEF: 14,
  DEC_MAGIC_DEF: 15,
  INC_ACCURACY: 16,
  DEC_ACCURACY: 17,
  INC_CRITICAL: 18,
  DEC_CRITICAL: 19,
  INC_DODGE: 20,
  DEC_DODGE: 21,
  SILENCED: 22,
  ASLEEP: 23,
  FAINTING: 24,
  DISGUISE: 25,
  TRANSPARENT: 26,
  SHIELD_DAMAGE: 27,
  ADDED_DAMAGE: 28,
} as const;

export const EFFECT_LIST = { NAME: 0, HIT_NORMAL: 9, HIT_CRITICAL: 10, BULLET: 11, VELOCITY: 15 } as const;

export const EFFECT_FILE = { NAME: 0, PATH: 1 } as const;

export const SOUND_FILE = { PATH: 0, MAX_PLAYS: 1 } as const;

export const EVENT_TABLE = { NAME: 0, CONVERSATION: 3 } as const;

export const QUEST_TABLE = { NAME: 0, MINUTES: 1, STRING_KEY: 4 } as const;

/** Monsters and people. Monsters that can be summoned keep their cost where shopkeepers keep their first store tab. */
export const NPC_DATA = {
  NAME: 0,
  /** Centimetres a second. */
  WALK_SPEED: 2,
  RUN_SPEED: 3,
  /** Percent. */
  SIZE: 4,
  WEAPON_ITEM: 5,
  LEVEL: 7,
  HP: 8,
  ATTACK: 9,
  ACCURACY: 10,
  DEFENSE: 11,
  MAGIC_DEFENSE: 12,
  DODGE: 13,
  ATK_SPEED: 14,
  /** Experience for its defeat. */
  REWARD_XP: 17,
  STORE_TABS: 21,
  SUMMON_COST: 21,
  ATK_DISTANCE: 26,
  HIT_MATERIAL: 28,
  SND_IDLE: 30,
  SND_ATTACK: 31,
  SND_HURT: 32,
  SND_DIE: 35,
  STRING_KEY: 40,
  DIE_QUEST: 41,
  HEIGHT: 42,
} as const;

/** What all item tables have in common; the key of an item's name stands in the last column of each. */
export const ITEM_DATA = {
  NAME: 0,
  /** Bits: 0x02 can't be traded, 0x10 can't be stored. */
  RESTRICTION: 3,
  TYPE: 4,
  STANDARD_PRICE: 5,
  PRICE_RATE: 6,
  WEIGHT: 7,
  QUALITY: 8,
  ICON: 9,
  FIELD_MODEL: 10,
  EQUIP_SOUND: 11,
  CRAFT_SKILL: 12,
  CRAFT_LEVEL: 13,
  CRAFT_RECIPE: 14,
  CRAFT_DIFFICULT: 15,
} as const;

export const EQUIP_DATA = {
  ...ITEM_DATA,
  /** Three codes, each a union or a row of the class table. */
  CLASSES: 16,
  /** Two pairs of a stat's code and the least value it must have. */
  CONDITIONS: 19,
  ADD1_TYPE: 24,
  ADD1_VALUE: 25,
  ADD2_TYPE: 27,
  ADD2_VALUE: 28,
  DURABILITY: 29,
  /** Dodge on armour, accuracy on a weapon, block rate in hundredths on a shield. */
  DODGE: 30,
  DEFENSE: 31,
  MAGIC_DEF: 32,
  /** The rank of the piece among its kind, whatever it is refined to. */
  GRADE: 44,
  REFINE_RECIPE: 45,
  PREFIX: 46,
  STRING_KEY: 47,
} as const;

export const CAP_DATA = { ...EQUIP_DATA, HAIR_TYPE: 33 } as const;
export const BOOTS_DATA = { ...EQUIP_DATA, MOVE_SPEED: 33 } as const;

export const WEAPON_DATA = {
  ...EQUIP_DATA,
  /** Centimetres. */
  RANGE: 33,
  WEAPON_ATK: 35,
  ATK_SPEED: 36,
  /** Rows of the effect list. */
  HIT_EFFECT: 37,
  BULLET_EFFECT: 38,
  SND_ATTACK: 40,
  SND_SHOOT: 41,
  SND_HIT_ROW: 42,
} as const;

export const USE_DATA = {
  ...ITEM_DATA,
  REQUIRE_STAT: 17,
  REQUIRE_AMOUNT: 18,
  AFFECTED_STAT: 19,
  AFFECTED_AMOUNT: 20,
  /** The skill that the item casts or teaches. */
  SKILL_NUMBER: 21,
  PRICE_VALUE: 22,
  STRING_KEY: 23,
} as const;

export const NATURAL_DATA = {
  ...ITEM_DATA,
  /** Ammunition's row of the effect list. */
  EFFECT: 17,
  RUNE_BONUS: 18,
  PRICE_VALUE: 22,
  STRING_KEY: 23,
} as const;

/** Families of materials that are loaded as ammunition. */
export const AMMO_TYPE = { ARROW: 431, BULLET: 432, SHELL: 433 } as const;

export const GEM_DATA = {
  ...ITEM_DATA,
  STAT1_TYPE: 16,
  STAT1_VALUE: 17,
  STAT2_TYPE: 18,
  STAT2_VALUE: 19,
  GROUP: 21,
  STAT1_PERCENT: 25,
  STAT2_PERCENT: 26,
  STRING_KEY: 27,
} as const;

/** A row for each refine grade: points that it adds, and percent of the piece's own figure. */
export const GRADE_COL = {
  ATK_ADD: 0,
  ATK_PCT: 1,
  ACC_ADD: 2,
  ACC_PCT: 3,
  DEF_ADD: 4,
  DEF_PCT: 5,
  MDEF_ADD: 6,
  MDEF_PCT: 7,
  DODGE_ADD: 8,
  DODGE_PCT: 9,
} as const;

/** A row for each grade: the percent that a refining reaches it. */
export const UPGRADE_CHANCE = { OTHER: 1, WEAPON: 3 } as const;

/** The first of a recipe's four slots; each next one stands `WIDTH` columns further. */
export const RECIPE_SLOT = { FAMILY: 1, ITEM: 2, AMOUNT: 3, WIDTH: 3 } as const;

export const QUEST_ITEM_DATA = { ...ITEM_DATA, QUEST: 16, STRING_KEY: 17 } as const;

export const RIDE_PART_DATA = {
  ...ITEM_DATA,
  /** The folder in it names the slot. */
  MODEL_PATH: 1,
  PART_TYPE: 16,
  VEHICLE_MOTION: 40,
  RIDER_MOTION: 41,
  IDLE_SOUND: 48,
  MOVE_SOUND: 50,
  /** Eight of them, one for each point of the vehicle. */
  POINT_EFFECTS: 56,
  PASSENGER_SEAT: 70,
  STRING_KEY: 71,
} as const;

/** Gender: 0 for everybody, 1 for men, 2 for women. */
export const SET_DATA = { ...ITEM_DATA, GENDER: 16, STRING_KEY: 17 } as const;

/** Columns with two names mean one thing or the other, by the type of the row. */
export const SKILL = {
  BASE_IDX: 1,
  LEVEL: 2,
  SP_COST: 3,
  PAGE: 4,
  TAB_TYPE: 4,
  TYPE: 5,
  RANGE: 6,
  BASIC_COMMAND: 6,
  TARGET: 7,
  AOE_RANGE: 8,
  ATTACK_POWER: 9,
  CRAFT_ID: 9,
  SUCCESS_RATE: 13,
  DURATION: 14,
  COST_TYPE1: 16,
  COST_AMOUNT1: 17,
  MP_COST: 17,
  COOLDOWN: 20,
  SUMMON_NPC: 28,
  REQUIRE_WEAPON1: 30,
  REQUIRE_WEAPON2: 31,
  REQUIRE_WEAPON3: 32,
  REQUIRE_WEAPON4: 33,
  REQUIRE_WEAPON5: 34,
  REQUIRE_JOB: 35,
  REQUIRE_SKILL1: 39,
  REQUIRE_SKILL_LEVEL1: 40,
  REQUIRE_SKILL2: 41,
  REQUIRE_SKILL_LEVEL2: 42,
  REQUIRE_SKILL3: 43,
  REQUIRE_SKILL_LEVEL3: 44,
  REQUIRE_LEVEL: 46,
  CASTING_MOTION: 52,
  CASTING_SPEED: 53,
  REPEAT_MOTION: 54,
  REPEAT_COUNT: 55,
  CASTING_EFFECT1: 56,
  CASTING_POINT1: 57,
  CASTING_SOUND1: 58,
  CASTING_EFFECT2: 59,
  CASTING_POINT2: 60,
  CASTING_SOUND2: 61,
  CASTING_EFFECT3: 62,
  CASTING_POINT3: 63,
  CASTING_SOUND3: 64,
  CASTING_EFFECT4: 65,
  CASTING_POINT4: 66,
  CASTING_SOUND4: 67,
  MOTION: 68,
  ANI_ACTION_TYPE: 68,
  SPEED: 69,
  NUMHITS: 70,
  BULLET_EFFECT: 71,
  BULLET_POINT: 72,
  SHOOT_SOUND: 73,
  HIT_EFFECT: 74,
  HIT_POINT: 75,
  HIT_SOUND: 76,
  HIT_EFFECT2: 77,
  HIT_POINT2: 78,
  HIT_SOUND2: 79,
  AREA_SOUND: 84,
  BUFF_STATUS1: 88,
  BUFF_STAT1: 89,
  BUFF_VALUE1: 90,
  BUFF_PERCENT1: 91,
  BUFF_STATUS2: 92,
  BUFF_STAT2: 93,
  BUFF_VALUE2: 94,
  BUFF_PERCENT2: 95,
  BUFF_STATUS3: 96,
  BUFF_STAT3: 97,
  BUFF_VALUE3: 98,
  BUFF_PERCENT3: 99,
  SLOT_NUM: 111,
} as const;

/** Columns of the same table outside that map. */
export const SKILL_TABLE = { ...SKILL, NAME: 0, FORMULA: 15, ICON: 51, STRING_KEY: 112 } as const;
