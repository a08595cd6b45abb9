/** The server's own weights, one for one. The first digit of a job is its line, the second its tier. */

export const VISITOR = 0;
export const FIRST_JOB_LEVEL = 10;

export const JOB_NAMES: Readonly<Record<number, string>> = {
  [VISITOR]: 'Visitor',
  111: 'Soldier',
  121: 'Knight',
  122: 'Champion',
  211: 'Muse',
  221: 'Mage',
  222: 'Cleric',
  311: 'Hawker',
  321: 'Raider',
  322: 'Scout',
  411: 'Dealer',
  421: 'Bourgeois',
  422: 'Artisan',
};

/** What all jobs share. */
export const JOBSTAT = {
  /** The most attack speed that dexterity buys, in percent. */
  ASPD_DEX_CAP: 12,
  /** The most that critical defence takes off the multiplier of a critical hit. */
  CRITDEF_MAX_REDUCE: 0.4,
  CRITDEF_DIVISOR: 500,
  CRIT_LEVEL_WEIGHT: 0.14,
  CRIT_BASE: 10,
  /** The share of a weapon's attack that goes into magic attack. */
  MAP_WEAPON_SCALE: 0.85,
  /** The weapon's part of magic attack is never below this share of attack. */
  MAP_PHYS_FLOOR: 0.95,
  DOT_POWER_SCALE: 0.35,
  CRAFT_QUALITY_DIV: 20,
} as const;

/** The yardstick: a job is special where its weight is above this. */
export const JOB_DEFAULTS = {
  ap_str: 0.06,
  ap_dex: 0,
  ap_con: 0,
  ap_sen: 0,
  /** Concentration counts for attack only with a gun, dual guns or a launcher. */
  ap_con_gun_only: false,
  map_int: 0.55,
  map_sen: 0,
  hp_str: 1,
  mp_mult: 3,
  mp_jobval: 4,
  mp_int: 4,
  def_str: 0.35,
  mdef_int: 0.6,
  dodge_dex: 1.25,
  acc_con: 1.25,
  crit_sen: 1,
  aspd_dex: 0.02,
  hprec_con: 0.05,
  mprec_con: 0.04,
  weight_str: 6,
  critdef_cha: 0,
  heal_int: 0.6,
  heal_cha: 0.5,
  buff_cha: 0.55,
  dot_cha: 0,
  craft_sen: 0,
};

export type JobWeights = Readonly<typeof JOB_DEFAULTS>;

const job = (own: Partial<JobWeights>): JobWeights => ({ ...JOB_DEFAULTS, ...own });

export const JOB_WEIGHTS: Readonly<Record<number, JobWeights>> = {
  [VISITOR]: job({ weight_str: 7.5 }),
  111: job({ ap_sen: 0.1, mp_mult: 4, mp_jobval: 3, weight_str: 7.5, critdef_cha: 0.55 }),
  121: job({ mp_mult: 4.5, mp_jobval: 0, weight_str: 7.5 }),
  122: job({ ap_sen: 0.12, mp_mult: 5, mp_jobval: -6, weight_str: 7.5, critdef_cha: 0.6 }),
  211: job({ map_sen: 0.15, mp_mult: 6, mp_jobval: 0, heal_cha: 0.6, buff_cha: 0.65, dot_cha: 0.45 }),
  221: job({ map_sen: 0.18, mp_mult: 7, mp_jobval: -7, heal_cha: 0.6, buff_cha: 0.65, dot_cha: 0.55 }),
  222: job({ mp_mult: 6.5, mp_jobval: -4, critdef_cha: 0.45, heal_int: 1.1, heal_cha: 0.85, buff_cha: 0.8 }),
  311: job({ ap_dex: 0.05, mp_mult: 4 }),
  321: job({ ap_dex: 0.04, ap_sen: 0.04, mp_mult: 4 }),
  322: job({ ap_dex: 0.07, mp_mult: 4.5, mp_jobval: 0 }),
  411: job({ ap_dex: 0.06, ap_con: 0.05, ap_con_gun_only: true, mp_mult: 4, mp_jobval: 3, craft_sen: 0.4 }),
  421: job({ ap_dex: 0.09, ap_con: 0.07, mp_mult: 4, mp_jobval: 3 }),
  422: job({ ap_dex: 0.06, ap_con: 0.06, mp_mult: 4.5, mp_jobval: 0, craft_sen: 0.55 }),
};
