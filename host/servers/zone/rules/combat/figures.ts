/*
 * Works out how strong a character or a creature is, for the fights and for the client's own
 * display. A character's base comes from McStats. Gear bonuses go on top, then passive skills and
 * statuses, and for health and mana a clan's factor last. A creature's figures come from its table
 * row and its statuses alone. Nothing is cached here: a read reckons anew from the character and
 * the status list it was given, so changes made to them in place count at once.
 */
import type { Character } from '#host/servers/Character';
import type { Clans } from '#host/servers/Clans';
import { numberAt } from '#host/servers/data/rows';
import { McStats } from '#src/gamedata/character/McStats';
import { CombatPace } from '#src/gamedata/combat/CombatPace';
import { ClanSkillData } from '#src/gamedata/company/clan/ClanSkillData';
import { summonGaugeOf } from '#src/gamedata/skills/summons';
import { NPC_DATA } from '#src/loaders/columns';
import { locationToPackedSlot } from '#src/net/packets/values/packedItem';
import type { Figures, Reckoned, Status } from '../../types';
import { gearBonus } from './gearBonus';
import { raise } from './statuses';

/** The codes of stats that raise a figure, in skills and statuses. */
const RAISED_BY = {
  maxHp: [38, 54],
  maxMp: [39, 55],
  attack: [18],
  defense: [19, 53],
  accuracy: [20, 99],
  magicDefense: [21, 98],
  dodge: [22, 101],
  speed: [23, 52],
  attackSpeed: [24],
  critical: [26, 100],
} as const;

type Raised = keyof typeof RAISED_BY;

/** A character's figures, by the rules that its client reckons with. */
export class CharacterFigures implements Reckoned {
  readonly #stats: McStats;
  readonly #character: Character;
  readonly #statuses: readonly Status[];
  readonly #clans: Clans | undefined;

  constructor(character: Character, statuses: readonly Status[], clans?: Clans) {
    this.#clans = clans;
    this.#character = character;
    this.#statuses = statuses;
    this.#stats = new McStats({
      // Getters and not copied values, so a new level or job counts without building McStats
      // again.
      get level() {
        return character.level;
      },
      get job() {
        return character.job;
      },
      inventory: { findByLocSlot: (location, slotNo) => character.bag.at(locationToPackedSlot(location, slotNo)) },
      skills: character.skills,
    });
  }

  /**
   * Copies the character's present stats into the one shared McStats before handing it out. Read
   * figures through this getter: the private field alone may still hold older stats.
   */
  get stats(): McStats {
    return Object.assign(this.#stats, this.#character.stats);
  }

  get maxHp(): number {
    return this.#withClan(ClanSkillData.BONUS_MAXHP, this.#raise('maxHp', this.stats.getMaxHp()));
  }

  get maxMp(): number {
    return this.#withClan(ClanSkillData.BONUS_MAXMP, this.#raise('maxMp', this.stats.getMaxMp()));
  }

  get runSpeed(): number {
    return this.#raise('speed', this.stats.getMoveSpeed());
  }

  get inFight(): Figures {
    const { stats } = this;
    return {
      level: this.#character.level,
      maxHp: this.maxHp,
      attack: this.#raise('attack', stats.getAttack()),
      defense: this.#raise('defense', stats.getDefense()),
      magicDefense: this.#raise('magicDefense', stats.getMagicDefense()),
      accuracy: this.#raise('accuracy', stats.getAccuracy()),
      dodge: this.#raise('dodge', stats.getDodge()),
      critical: this.#raise('critical', stats.getCritical()),
      attackSpeed: this.#raise('attackSpeed', stats.getAttackSpeedValue()),
      swingMs: CombatPace.BASE_SWING_MS,
      reach: stats.getAttackDistance(),
    };
  }

  /**
   * The same figures under the names the client is told, with some that need no fight. Refining
   * and gems on attack raise magic attack by the same amount, reckoned from the plain attack.
   * Recovery counts gear but no statuses. Skills read their attack, healing and summon gauge from
   * here too.
   */
  get told() {
    const { stats, maxHp, maxMp } = this;
    const { attack, defense, magicDefense, accuracy, dodge, critical, attackSpeed } = this.inFight;
    return {
      maxHp,
      maxMp,
      atk: attack,
      def: defense,
      mdef: magicDefense,
      acc: accuracy,
      dodge,
      crit: critical,
      aspd: attackSpeed,
      summonGaugeMax: summonGaugeOf(this.#character.skills.effects),
      magicAtk: stats.getMagicAttack() + gearBonus(this.#character, stats, 'attack', stats.getAttack()),
      critDef: stats.getCriticalDefense(),
      healPower: stats.getHealPower(),
      buffPower: stats.getBuffPower(),
      craftQuality: stats.getCraftQuality(),
      hpRecovery: this.#worn('hpRecovery', stats.getHpRecovery()),
      mpRecovery: this.#worn('mpRecovery', stats.getMpRecovery()),
      blockRate: stats.getBlockRate(),
    };
  }

  /**
   * Gear comes first, so passives and statuses work on the base with the gear's bonus already in
   * it.
   */
  #raise(figure: Raised, base: number): number {
    const passives = this.#character.skills.effects.filter(({ passive }) => passive);
    return raise(this.#worn(figure, base), [...passives, ...this.#statuses], ...RAISED_BY[figure]);
  }

  /**
   * Without clans the factor is 1, and the value is merely rounded.
   */
  #withClan(bonusType: number, value: number): number {
    return Math.round(value * (this.#clans?.factorFor(this.#character, bonusType) ?? 1));
  }

  /**
   * Takes the McStats as it stands. Callers have read `stats` for their base by then, which
   * brought it up to date.
   */
  #worn(figure: string, base: number): number {
    return base + gearBonus(this.#character, this.#stats, figure, base);
  }
}

/**
 * Health grows with level: 50 in the table at level 10 makes 500. The level also serves as
 * critical, so against the 700 sides in `strike` a creature of level 70 has a chance of one in
 * ten. Reach is kept in hundredths, 250 for 2.5. Statuses change neither health, critical nor
 * attack speed here.
 */
export function creatureFigures(npcNo: number, statuses: readonly Status[]): Figures {
  const cell = (column: number) => numberAt('list_npc', npcNo, column);
  const raised = (figure: Raised, column: number) => raise(cell(column), statuses, ...RAISED_BY[figure]);
  const level = cell(NPC_DATA.LEVEL);
  return {
    level,
    maxHp: cell(NPC_DATA.HP) * level,
    attack: raised('attack', NPC_DATA.ATTACK),
    defense: raised('defense', NPC_DATA.DEFENSE),
    magicDefense: raised('magicDefense', NPC_DATA.MAGIC_DEFENSE),
    accuracy: raised('accuracy', NPC_DATA.ACCURACY),
    dodge: raised('dodge', NPC_DATA.DODGE),
    critical: level,
    attackSpeed: cell(NPC_DATA.ATK_SPEED),
    swingMs: CombatPace.MONSTER_SWING_MS,
    reach: cell(NPC_DATA.ATK_DISTANCE) / 100,
  };
}
