/**
 * The one numbering of what a character has and can do: in the item tables' bonuses and conditions, in gems, in quest
 * conditions and in the server's updates. A look-up from code to name takes the first, so bounds stand before members.
 */
export const ABILTYPE = {
  // Identity and appearance
  SEX: 2,
  HAIRCOLOR: 3,
  /** The job. */
  CLASS: 4,
  /** The union house. */
  UNION: 5,
  RANK: 6,
  FAME: 7,
  FACE: 8,
  HAIRSTYLE: 9,

  // Base attributes, all in a row
  STR: 10,
  DEX: 11,
  INT: 12,
  CON: 13,
  CHA: 14,
  SEN: 15,

  // Current health and mana; as an item's bonus, flat additions to the maxima
  HP: 16,
  MP: 17,

  // Combat
  ATK: 18,
  DEF: 19,
  /** Accuracy. */
  HIT: 20,
  /** Magic defence. */
  RES: 21,
  /** Dodge. */
  AVOID: 22,
  /** Of moving. */
  SPEED: 23,
  ATK_SPD: 24,
  /** Carry capacity. */
  WEIGHT: 25,
  CRITICAL: 26,
  RECOVER_HP: 27,
  RECOVER_MP: 28,
  SAVE_MP: 29,

  // Progression and state
  EXP: 30,
  LEVEL: 31,
  /** Unspent stat points. */
  BONUSPOINT: 32,
  PK_FLAG: 33,
  TEAM_NO: 34,
  HEAD_SIZE: 35,
  BODY_SIZE: 36,
  SKILLPOINT: 37,
  MAX_HP: 38,
  MAX_MP: 39,
  MONEY: 40,

  // Extended modifiers
  CRITICAL_DMG: 41,
  IGNORE_DEF: 42,
  IGNORE_MDEF: 43,
  ENHANCED_DMG: 44,
  ENHANCE_DMG_REDUC: 45,
  MAXHP_PERCENT: 46,
  MAXMP_PERCENT: 47,
  SKILL_POWER: 48,
  HEAL_POWER: 49,
  ATTACK_RANGE: 50,
  SKILL_RANGE: 51,
  AOE_RADIUS: 52,
  ALL_STATS: 53,
  REFLECT_ATTACK: 54,
  MELEE_POWER: 55,
  HP_PERCENT: 56,
  MP_PERCENT: 57,

  // Trade, equipment and world
  PSV_BUYING: 59,
  PSV_SELLING: 60,
  SUMMON_MOB_CNT: 62,
  BUFF_ENHANCE: 64,
  SHIELD_MDEF: 65,
  SHIELD_BLOCK_RATE: 66,
  SHIELD_DEF: 67,
  R_WEAPON_TYPE: 68,
  L_WEAPON_TYPE: 69,
  CRAFT_TALENT: 70,
  RACE: 71,
  DROP_RATE: 72,
  FAME_G: 73,
  FAME_B: 74,
  CURRENT_PLANET: 75,
  STAMINA: 76,
  FUEL: 77,
  IMMUNITY: 78,
  DROP_COUNT_RATE: 79,

  // Currencies; the first five carry the points of the five union houses
  CURRENCY_BEGIN: 81,
  CURRENCY_END: 90,
  CURRENCY_HONOR: 81,
  CURRENCY_VALOR: 82,
  CURRENCY3: 83,
  CURRENCY4: 84,
  CURRENCY_PREMIUM_POINTS: 85,
  CURRENCY_GAMEARENA_ENERGY: 86,
  CURRENCY7: 87,
  CURRENCY8: 88,
  CURRENCY9: 89,
  CURRENCY10: 90,
  UNION_TOKENS: 86,

  // Clan and storage
  GUILD_NO: 91,
  GUILD_SCORE: 92,
  GUILD_POS: 93,
  MAINTAIN_ABILITY: 94,
  BANK_FREE: 94,
  BANK_ADDON: 95,
  STORE_SKIN: 96,
  PHP: 97,
  MAX_PHP: 98,
  GAMEARENA_TEAM_SIZE: 99,

  // Passive rewards and resistances
  PSV_EXPERIENCE_ITEM: 133,
  PSV_DROP_QUANTITY: 134,
  PSV_DROP_QUALITY: 135,
  PSV_DROP_LOWLEVEL: 136,
  PSV_NO_DEATH_PENALTY: 137,
  PSV_NO_EXP_GAIN: 138,
  BANK_ADDON2: 139,
  BANK_ADDON3: 140,
  BANK_ADDON4: 141,
  QUESTEMOTICON: 142,
  ADJUST_RECEIVE_HP_ALL: 143,
  ADJUST_RECEIVE_MP_ALL: 144,
  ADJUST_RECEIVE_HP_SKILL: 145,
  ADJUST_RECEIVE_MP_SKILL: 146,
  ADJUST_RECEIVE_HP_CONSUME: 147,
  ADJUST_RECEIVE_MP_CONSUME: 148,
  REDUCE_STATUS_EFFECT_ALL: 149,
  REDUCE_STATUS_EFFECT_STUN: 150,
  REDUCE_STATUS_EFFECT_MUTE: 151,
  REDUCE_STATUS_EFFECT_SLEEP: 152,
  DROP_MONEY_QTY: 153,
  DROP_ITEM_QTY_MIN: 154,
  DROP_ITEM_QTY_MAX: 155,
  BASE_ATTRIBUTE: 156,
  ATK_ATTRIBUTE: 157,
  DEF_ATTRIBUTE: 158,

  // Drop categories
  DROP_CATEGORY_RATE_BEGIN: 160,
  DROP_CATEGORY_RATE_END: 165,
  DROP_CATEGORY_RATE_COMMON: 160,
  DROP_CATEGORY_RATE_UNCOMMON: 161,
  DROP_CATEGORY_RATE_RARE: 162,
  DROP_CATEGORY_RATE_VERYRARE: 163,
  DROP_CATEGORY_RATE_EPIC: 164,
  DROP_CATEGORY_RATE_LEGENDARY: 165,

  // Hobby
  HOBBY_EXP: 166,
  HOBBY_LEVEL: 167,
  HOBBY_POINT: 168,

  /** One past the servers' last code. */
  MAX: 169,
  /** The birth stone: a code of the client's own. */
  BIRTH: 1000,
} as const;

/** The servers' second code of carry capacity, beside `WEIGHT`; their numbering has no name for it. */
export const BAG_CAPACITY = 58;

declare global {
  var ABILTYPE: typeof import('./ABILTYPE').ABILTYPE;
}
globalThis.ABILTYPE = ABILTYPE;
