/** What clans cost and allow, and the codes of their house and war. The servers go by the same. */

export const RANK = { FIRST: 1, COMMANDER: 4, DEPUTY: 5, MASTER: 6 } as const;
/** Rank 0 is one that isn't known. */
const RANK_NAMES = ['Rookie', 'Rookie', 'Member', 'Veteran', 'Commander', 'Deputy Master', 'Master'];

export const CLAN_NAME_LENGTH = { least: 2, most: 16 } as const;

export const CLAN_RULES = {
  CREATE_COST: 1_000_000,
  CAP_BASE: 20,
  CAP_PER_GRADE: 5,
  MAX_GRADE: 7,
  /** The clan points that raise a clan to each grade. */
  GRADE_COST: { 2: 100, 3: 1000, 4: 2000, 5: 4000, 6: 8000, 7: 16_000 } as Readonly<Record<number, number>>,
} as const;

export const CLAN_HOUSE = {
  MAP_ID: 40,
  MIN_GRADE: 2,
  PRICE_CP: 100_000,
  PRICE_DIAMONDS: 500,
  REQUIRED_GRADE: 7,
} as const;

/** A run of waves in the house's Event Hall. */
export const EVENT_PHASE = { IDLE: 0, COUNTDOWN: 1, FIGHT: 2, BREAK: 3 } as const;
/** What each wave past the top one adds to its monsters. */
export const CE_ENDLESS_HP_PCT = 5;
export const CE_ENDLESS_ATK_PCT = 3;

export const CRYSTALS_PER_HOUSE = 4;

export const getRankName = (rank: number): string => RANK_NAMES[Math.min(Math.max(rank, 0), RANK.MASTER)];

export const getMemberCap = (grade: number): number =>
  CLAN_RULES.CAP_BASE + (Math.max(1, grade) - 1) * CLAN_RULES.CAP_PER_GRADE;

/** The furthest wave at which a run may start, by the highest that the clan has cleared. */
export const currentWave = (clanBest: number): number => clanBest + 1;
