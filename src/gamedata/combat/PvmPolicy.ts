/** The server's settings, with the least and the greatest value that is believed. */
const LIMITS = {
  skillAtkContribPct: [0, 100],
  playerDmgPct: [1, 1000],
  skillDefPct: [1, 2000],
  magicDmgPct: [1, 1000],
  legacySoftenerPct: [1, 1000],
  damageConstantPct: [1, 10_000],
  hitBasePct: [0, 100],
  hitAdvPct: [0, 100],
  hitLevelPenaltyBp: [0, 1000],
  hitMinPct: [0, 100],
  hitMaxPct: [0, 100],
} as const;

type Setting = keyof typeof LIMITS;

/**
 * How the server reckons a player's blows at monsters, for the tooltips that describe a cast. The damage itself arrives as
 * finished numbers. Until the server has told its settings, its defaults stand here.
 */
export const PvmPolicy = {
  received: false,
  /** Off, the older formulas count, as they always do against players, for summons and for event objects. */
  enabled: false,
  /** How much of the caster's attack a skill adds to its own. */
  skillAtkContribPct: 10,
  playerDmgPct: 100,
  /** The factor of attack against defence; this much makes both formulas agree where the two are equal. */
  skillDefPct: 260,
  magicDmgPct: 100,
  /** The older formulas' softening of the defence, and what they divide by. */
  legacySoftenerPct: 130,
  damageConstantPct: 250,
  hitBasePct: 85,
  /** For each unit of advantage in accuracy. */
  hitAdvPct: 30,
  /** Hundredths of a percent for each level that the monster stands above the player. */
  hitLevelPenaltyBp: 20,
  hitMinPct: 50,
  hitMaxPct: 100,
  /** The middle of the random bonus on a skill's damage. */
  SKILL_MEAN_ROLL: 1.05,

  applyFromServer(record: Readonly<Partial<Record<Setting, number>> & { enabled?: unknown }> | null | undefined): void {
    if (!record) return;
    PvmPolicy.enabled = Boolean(record.enabled);
    for (const [name, [least, greatest]] of Object.entries(LIMITS)) {
      const value = record[name as Setting];
      if (typeof value === 'number' && value >= least && value <= greatest) PvmPolicy[name as Setting] = value;
    }
    PvmPolicy.hitMinPct = Math.min(PvmPolicy.hitMinPct, PvmPolicy.hitMaxPct);
    PvmPolicy.received = true;
  },

  /** Whether the newer formulas count; false for a target that they are never used on. */
  appliesTo: (pvmTarget = true): boolean => PvmPolicy.enabled && pvmTarget,

  /** What a skill adds to its own power. */
  skillAttackContribution: (attack: number): number =>
    attack > 0 ? Math.floor((attack * PvmPolicy.skillAtkContribPct) / 100) : 0,

  /** What attack against defence makes of a skill's damage; null where the older formula has no answer. */
  skillDefenseFactor(attack: number, defense: number, pvmTarget?: boolean): number | null {
    if (!(attack > 0)) return 0;
    if (PvmPolicy.appliesTo(pvmTarget)) {
      const sum = attack + defense;
      return sum > 0 ? ((PvmPolicy.skillDefPct / 100) * attack) / sum : 0;
    }
    return defense > 0 ? attack / (defense / (PvmPolicy.legacySoftenerPct / 100)) : null;
  },

  /** From 0 to 1; null where no formula has an answer. */
  hitChance(
    accuracy: number,
    dodge: number,
    playerLevel: number,
    monsterLevel: number,
    pvmTarget?: boolean,
  ): number | null {
    const sum = accuracy + dodge;
    if (!PvmPolicy.appliesTo(pvmTarget)) return sum > 0 ? Math.min(1, accuracy / sum) : null;
    const advantage = sum > 0 ? (accuracy - dodge) / sum : 0;
    const penalty = (PvmPolicy.hitLevelPenaltyBp * Math.max(0, monsterLevel - playerLevel)) / 100;
    const chance = PvmPolicy.hitBasePct + PvmPolicy.hitAdvPct * advantage - penalty;
    return Math.min(PvmPolicy.hitMaxPct, Math.max(PvmPolicy.hitMinPct, chance)) / 100;
  },
};

declare global {
  var PvmPolicy: typeof import('./PvmPolicy').PvmPolicy;
}
globalThis.PvmPolicy = PvmPolicy;
