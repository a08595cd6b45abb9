/** What the codes in the skill table's columns mean. The server reads the same columns, and decides. */

/** The zone server's least gap between two casts; it drops what comes earlier. */
export const SERVER_CAST_GAP_MS = 400;
/** For up to so long it is busy with any cast but an attack on a target. */
export const SERVER_SKILL_DELAY_MS = 600;

/** What a skill does, in `TYPE`. */
export const SKILL_ACTION_TYPE = {
  BASE_ACTION: 1,
  CREATE_WINDOW: 2,
  ACTION_IMMEDIATE: 3,
  ACTION_ENFORCE_WEAPON: 4,
  ACTION_ENFORCE_BULLET: 5,
  ACTION_FIRE_BULLET: 6,
  ACTION_AREA_TARGET: 7,
  ACTION_SELF_BOUND_DURATION: 8,
  ACTION_TARGET_BOUND_DURATION: 9,
  ACTION_SELF_BOUND: 10,
  ACTION_TARGET_BOUND: 11,
  ACTION_SELF_STATE_DURATION: 12,
  ACTION_TARGET_STATE_DURATION: 13,
  ACTION_SUMMON_PET: 14,
  ACTION_PASSIVE: 15,
  EMOTION_ACTION: 16,
  ACTION_SELF_DAMAGE: 17,
  ACTION_WARP: 18,
  ACTION_SELF_AND_TARGET: 19,
  ACTION_RESURRECTION: 20,
} as const;

/** What a base action does, in `BASIC_COMMAND`. */
export const BASIC_COMMAND = {
  SIT: 1,
  PICK_ITEM: 2,
  JUMP: 3,
  AIR_JUMP: 4,
  AUTO_TARGET: 5,
  ATTACK: 6,
  DRIVE_CART: 7,
  ADD_FRIEND: 8,
  PARTY: 9,
  EXCHANGE: 10,
  PRIVATE_STORE: 11,
  SELF_TARGET: 12,
  BOARD_CART: 13,
  VOZAZA_DAVE: 14,
} as const;

/** The kinds of equipment that a skill may ask for. */
export const SKILL_WEAPON_NAME: Readonly<Record<number, string>> = {
  211: 'One-Hand Sword',
  212: 'One-Hand Mace',
  221: 'Two-Hand Sword',
  222: 'Spear',
  223: 'Two-Hand Axe',
  231: 'Bow',
  232: 'Gun',
  233: 'Launcher',
  241: 'Magic Staff',
  242: 'Magic Wand',
  251: 'Katar',
  252: 'Dual Swords',
  253: 'Dual Guns',
  271: 'Crossbow',
  261: 'Shield',
  262: 'Shield',
  263: 'Shield',
};

/** Whether the code is looked for in the shield's hand. */
export const SKILL_WEAPON_IS_SHIELD = (code: number): boolean => code >= 261 && code <= 269;

/** Stats in the server's own numbering, which is that of `ABILTYPE` up to 41 and differs above. Others show no line. */
export const SKILL_ABILITY_NAME: Readonly<Record<number, string>> = {
  10: 'Strength',
  11: 'Dexterity',
  12: 'Intelligence',
  13: 'Concentration',
  14: 'Charm',
  15: 'Sensibility',
  16: 'HP',
  17: 'MP',
  18: 'Attack Power',
  19: 'Defence',
  20: 'Accuracy',
  21: 'Magic Defence',
  22: 'Dodge',
  23: 'Movement Speed',
  24: 'Attack Speed',
  25: 'Weight',
  26: 'Critical',
  27: 'HP Recovery',
  28: 'MP Recovery',
  29: 'MP Consumption',
  33: 'Stealth',
  34: 'Cloaking',
  35: 'Shield Damage',
  36: 'Extra Damage',
  38: 'Max HP',
  39: 'Max MP',
  42: 'One-Hand Weapon Attack',
  43: 'Two-Hand Weapon Attack',
  44: 'Bow Attack',
  45: 'Gun Attack',
  46: 'Magic Weapon Attack',
  47: 'Crossbow Attack',
  48: 'Combat Weapon Attack',
  49: 'Bow Attack Speed',
  50: 'Gun Attack Speed',
  51: 'Combat Weapon Attack Speed',
  52: 'Movement Speed',
  53: 'Defence',
  54: 'Max HP',
  55: 'Max MP',
  56: 'HP Recovery',
  57: 'MP Recovery',
  58: 'Bag Capacity',
  59: 'Shop Discount',
  60: 'Sale Price',
  61: 'MP Cost',
  62: 'Summon Gauge',
  63: 'Drop Rate',
  66: 'Block Rate',
  68: 'Block Rate',
  70: 'Craft Talent',
  76: 'Stamina',
  83: 'Added Damage',
  98: 'Magic Defence',
  99: 'Accuracy',
  100: 'Critical',
  101: 'Dodge',
  102: 'Shield Defence',
  104: 'One-Hand Sword Attack',
  105: 'One-Hand Mace Attack',
  106: 'Two-Hand Sword Attack',
  107: 'Spear Attack',
  108: 'Two-Hand Axe Attack',
  109: 'Bow Attack',
  110: 'Gun Attack',
  111: 'Launcher Attack',
  113: 'Staff Attack',
  114: 'Wand Attack',
  115: 'Katar Attack',
  116: 'Dual Sword Attack',
  117: 'Crossbow Attack',
  118: 'One-Hand Sword Attack Speed',
  119: 'One-Hand Mace Attack Speed',
  120: 'Two-Hand Sword Attack Speed',
  121: 'Spear Attack Speed',
  122: 'Two-Hand Axe Attack Speed',
  123: 'Bow Attack Speed',
  124: 'Gun Attack Speed',
  125: 'Launcher Attack Speed',
  126: 'Dual Gun Attack Speed',
  127: 'Staff Attack Speed',
  128: 'Wand Attack Speed',
  129: 'Katar Attack Speed',
  130: 'Dual Sword Attack Speed',
  131: 'Crossbow Attack Speed',
};

/** Percent off what NPCs ask, and on top of what they pay. */
export const SKILL_BUFF_DISCOUNT = 59;
export const SKILL_BUFF_MERCHANDISING = 60;
/** Its flat total is a percentage off every skill's cost. */
export const SKILL_BUFF_MP_COST_CUT = 61;

/** Restored at once by an effect without a status. */
export const SKILL_INSTANT_HP = 16;
export const SKILL_INSTANT_MP = 17;
export const SKILL_INSTANT_STAMINA = 76;
/** Restored as a percentage of the target's maximum; on a timed buff or a passive they raise the maximum. */
export const SKILL_INSTANT_HP_PERCENT = 38;
export const SKILL_INSTANT_MP_PERCENT = 39;

/** Heals that grow with the caster's heal power: rows of the skill table, with the factor. */
export const SKILL_HEAL_SCALE: readonly (readonly [from: number, to: number, factor: number])[] = [
  [921, 925, 1.5863],
  [981, 985, 3.6493],
  [1031, 1035, 1.7608],
  [1041, 1045, 3.3663],
  [1241, 1245, 9.205],
  [6100, 6104, 4.1259],
];

/** How much buff power a caster needs for one more point of each stat. */
export const SKILL_BUFF_POWER_DIVISOR: Readonly<Record<number, number>> = {
  16: 1.42,
  17: 0.315,
  18: 3.15,
  19: 12,
  20: 12.8,
  22: 6.25,
  23: 10.3,
  24: 24,
  26: 12.8,
  52: 10.3,
  53: 12,
  83: 3.15,
  99: 12.8,
  100: 12.8,
  101: 6.25,
};

/** The stat that a timed effect really moves: its status decides, whatever stat the skill names. */
export const SKILL_STATUS_EFFECT_NAME: Readonly<Record<number, string>> = {
  12: 'Max HP',
  44: 'Max HP',
  13: 'Max MP',
  45: 'Max MP',
  14: 'Movement Speed',
  46: 'Movement Speed',
  15: 'Movement Speed',
  16: 'Attack Speed',
  47: 'Attack Speed',
  17: 'Attack Speed',
  18: 'Attack Power',
  48: 'Attack Power',
  19: 'Attack Power',
  20: 'Defence',
  49: 'Defence',
  21: 'Defence',
  22: 'Magic Defence',
  50: 'Magic Defence',
  23: 'Magic Defence',
  24: 'Accuracy',
  51: 'Accuracy',
  25: 'Accuracy',
  26: 'Critical',
  52: 'Critical',
  27: 'Critical',
  28: 'Dodge',
  53: 'Dodge',
  29: 'Dodge',
  35: 'Shield Damage',
  36: 'Added Damage',
  54: 'Added Damage',
  83: 'Added Damage',
};

/** Statuses that are worth the skill's attack power, whatever the effect says. */
export const SKILL_STATUS_USES_ATTACK_POWER: ReadonlySet<number> = new Set([35, 36, 54, 83]);

/** Statuses that lower their stat; all others raise it. */
export const SKILL_STATUS_REDUCES: ReadonlySet<number> = new Set([
  7, 8, 9, 10, 11, 15, 17, 19, 21, 23, 25, 27, 29, 30, 31, 32, 33, 34, 37, 38, 39, 43, 55, 56, 58, 59, 60, 61, 62, 63,
  64, 65, 66, 67, 68, 69, 70, 71, 72, 73, 74, 75, 76, 77, 78, 79, 80, 86, 88, 89,
]);

/** Classes that may learn a skill, by the codes of `REQUIRE_JOB`. */
export const SKILL_CLASS_NAME: Readonly<Record<number, string>> = {
  41: 'Soldier',
  42: 'Muse',
  43: 'Hawker',
  44: 'Dealer',
  61: 'Knight',
  62: 'Champion',
  63: 'Mage',
  64: 'Cleric',
  65: 'Raider',
  66: 'Scout',
  67: 'Bourgeois',
  68: 'Artisan',
};

interface SummonAura {
  /** The skill that the flame casts at every tick. */
  skill: number;
  everySec: number;
  lifeSec: number;
  /** Metres from its caster, beyond which the flame burns out. */
  ownerRange: number;
}

const flame = (skill: number, lifeSec: number): SummonAura => ({ skill, everySec: 3, lifeSec, ownerRange: 15 });

/** What summoned flames do, by their rows of the monster table. */
export const SKILL_SUMMON_AURA: Readonly<Record<number, SummonAura>> = {
  // Bonfires
  802: flame(2971, 60),
  803: flame(2971, 60),
  804: flame(2972, 90),
  805: flame(2972, 90),
  806: flame(2972, 90),
  807: flame(2973, 120),
  808: flame(2973, 120),
  809: flame(2973, 120),
  810: flame(2973, 120),
  // Salamander flames
  778: flame(3074, 60),
  779: flame(3075, 90),
  780: flame(3076, 120),
  // Mana flames
  796: flame(3077, 60),
  797: flame(3078, 90),
  798: flame(3079, 120),
};
