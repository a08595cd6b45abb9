import type { Read } from '../../net/PacketType';
import type { pvpProfile } from '../../net/packets/game/combat/profile';
import { EventEmitter } from '../../util/EventEmitter';

type Profile = Required<Read<typeof pvpProfile>>;

/** The skill that the view reckons with. */
interface ExampleSkill {
  name?: string;
  power: number;
  /** By the magical formula. */
  magic?: boolean;
  /** A miss lands nothing, where others graze for half. */
  outright?: boolean;
}

/** An attack against a defence. */
interface Side {
  attack: number;
  defence: number;
  /** The most that the defence takes away, in percent, and the least that is left. */
  cap: number;
  floor: number;
  /** What would be left without that limit. */
  raw: number;
}

const EXAMPLE_POWER = 1000;
/** Rating points for each percent of a critical blow. */
const CRIT_POINTS = 7;
/** This much of its attribute gives a skill half of the bonus that there is. */
const HALF_STAT_BONUS = 300;
/** Skills that are sized by the normal hit; others go by the older formula. */
const ANCHORED = 1;

/**
 * What the server's rules of battle between players make of the character, for the character sheet. The server answers
 * with its settings and with the character's figures; the steps in between are worked out here, for showing only.
 *
 * Emits `changed` with every answer.
 */
export class _PvpProfile extends EventEmitter<{ changed: [] }> {
  readonly CLASS_NAMES = [
    'Other',
    'Soldier',
    'Muse',
    'Hawker',
    'Dealer',
    'Knight',
    'Champion',
    'Mage',
    'Battle Cleric',
    'Support Cleric',
    'Raider',
    'Scout',
    'Bourgeois',
    'Artisan',
  ];
  readonly CLASS_BATTLE_CLERIC = 8;
  readonly CLASS_SUPPORT_CLERIC = 9;
  /** Muses, Mages and Clerics. */
  readonly MAGIC_SKILL_CLASSES = [2, 7, 8, 9];
  /** Of the older formula. */
  readonly SKILL_DAMAGE_CONSTANT = 2.5;
  /** The middle of the random spread of a skill's damage. */
  readonly SKILL_MEAN_ROLL = 1.045;

  loaded = false;
  data: Profile | null = null;

  update(profile: Profile): void {
    this.data = profile;
    this.loaded = true;
    this.emit('changed');
  }

  reset(): void {
    this.loaded = false;
    this.data = null;
  }

  className(pvpClass: number): string {
    return this.CLASS_NAMES[pvpClass] ?? this.CLASS_NAMES[0];
  }

  /** The share of an attack that passes the defence, which can take away so many percent at most. */
  defFactor(attack: number, defence: number, capPct: number): number {
    return attack > 0 ? Math.max(attack / (attack + Math.max(0, defence)), 1 - capPct / 100) : 0;
  }

  /** A swing before its multipliers. The defence is measured against the reference attack, or against the attack itself. */
  autoMagnitude(attack: number, defence: number, reference: number, capPct: number): number {
    return attack > 0 ? attack * this.defFactor(reference > 0 ? reference : attack, defence, capPct) : 0;
  }

  /** Above a share of the health, only a part of a blow lands. */
  burstCap(damage: number, maxHp: number, thresholdPct: number, excessPct: number): number {
    if (!(damage > 0 && maxHp > 0)) return damage;
    const threshold = burstThreshold(maxHp, thresholdPct);
    return damage <= threshold ? damage : threshold + Math.floor(((damage - threshold) * excessPct) / 100);
  }

  /** How much of an attack-speed bonus counts, and by how much that slows the real pace. */
  hasteWorking(hastePct: number, softPct: number, excessPct: number) {
    const real = 100 + hastePct;
    if (!(hastePct > softPct)) return { capped: false, counted: hastePct, real, scale: 1 };
    const counted = softPct + ((hastePct - softPct) * excessPct) / 100;
    const scale = real > 0 ? Math.min(1, Math.max(0, (100 + counted) / real)) : 1;
    return { capped: true, counted, real, scale };
  }

  /** All that the sheet shows; null before the first answer. */
  view(example?: ExampleSkill) {
    const d = this.data;
    if (!d) return null;
    const skill: ExampleSkill = example ?? {
      power: EXAMPLE_POWER,
      magic: this.MAGIC_SKILL_CLASSES.includes(d.pvpClass),
    };
    const k = d.autoDefK;

    const dealt = d.classDealtPct / 100;
    const taken = d.classTakenPct / 100;
    const global = d.dmgPct / 100;
    const skillBonus = d.skillDmgPct / 100;
    // Older servers send none.
    const pace = d.pacePct ? d.pacePct / 100 : 1;

    const autoMult = dealt * d.autoHasteScale * global * pace;
    const skillAnchored = d.skillMode === ANCHORED;
    const skillRate = d.skillHasteRate;
    const skillWeight = d.skillWeightPct / 100;
    const skillMult = skillAnchored
      ? dealt * global * pace * skillRate * skillWeight * skillBonus
      : dealt * d.skillHasteScale * global * pace * skillBonus;

    const auto = this.#against(d, d.magicWeapon);
    const autoMagnitude = this.autoMagnitude(auto.attack, auto.defence, k, auto.cap);
    const autoHit = Math.floor(autoMagnitude * autoMult * taken);
    const autoLanded = this.#landed(d, autoHit);

    const skillMagic = Boolean(skill.magic);
    const skillPenPct = skillMagic ? d.classMdefPenPct : d.classDefPenPct;
    const skillStat = skillMagic ? d.int : d.sen;
    const cast = this.#against(d, skillMagic, skillPenPct);
    const sized = skillAnchored
      ? this.#anchoredHit(d, cast, skill.power, skillStat, skillMult)
      : this.#olderHit(d, cast, skill.power, skillStat, skillMult);
    const skillLanded = this.#landed(d, sized.skillHit);

    const critRating = Math.max(0, d.critical - (d.critBuff * (100 - d.buffCritPct)) / 100);
    return {
      d,
      className: this.className(d.pvpClass),
      isCleric: d.pvpClass === this.CLASS_BATTLE_CLERIC || d.pvpClass === this.CLASS_SUPPORT_CLERIC,
      dealt,
      taken,
      global,
      skillBonus,
      autoHaste: this.hasteWorking(d.attackSpeedPct, d.autoHasteSoftPct, d.autoHasteExcessPct),
      skillHaste: this.hasteWorking(d.attackSpeedPct, d.hasteSoftPct, d.hasteExcessPct),
      pace,
      autoMult,
      skillAnchored,
      skillRate,
      skillWeight,
      skillMult,

      magic: d.magicWeapon,
      autoAtk: auto.attack,
      autoDef: auto.defence,
      autoCap: auto.cap,
      autoRaw: auto.raw,
      autoFloor: auto.floor,
      autoFloored: auto.raw < auto.floor,
      autoMagnitude,
      autoHit,
      autoHitExtra: autoLanded.extra,
      autoHitCapped: autoLanded.capped,

      skillName: skill.name,
      skillPower: skill.power,
      skillMagic,
      skillOutright: Boolean(skill.outright),
      skillAtk: cast.attack,
      skillStat,
      skillPenPct,
      skillDef: cast.defence,
      skillCap: cast.cap,
      ...sized,
      skillHitExtra: skillLanded.extra,
      skillHitCapped: skillLanded.capped,
      /** One skill, counted in normal hits. */
      skillInHits: autoLanded.capped > 0 ? skillLanded.capped / autoLanded.capped : null,

      critRating,
      critRawPct: Math.min(100, critRating / CRIT_POINTS),
      critPct: d.critChancePct,
      critMult: d.critMultSelf,
      critMultBase: d.critMultPct / 100,

      takenMult: global * pace * taken,
      // Without a reference, the share depends on who attacks.
      defShare: k > 0 ? this.defFactor(k, d.defense, d.defMaxReducePct) : null,
      mdefShare: k > 0 ? this.defFactor(k, d.magicDefense, d.mdefMaxReducePct) : null,
      burstThreshold: burstThreshold(d.maxHp, d.burstThresholdPct),

      dodgeEff: Math.max(0, d.dodge - (d.dodgeBuff * (100 - d.buffDodgePct)) / 100),
      hitSelf: d.hitChanceSelf,
    };
  }

  /** The character's attack, and the defence of a copy of it. */
  #against(d: Profile, magic: boolean, penetrationPct = 0): Side {
    const attack = magic && d.magicAttack > 0 ? d.magicAttack : d.attack;
    const defence = ((magic ? d.magicDefense : d.defense) * (100 - penetrationPct)) / 100;
    const cap = magic ? d.mdefMaxReducePct : d.defMaxReducePct;
    // What passes before the defence meets its limit.
    const reference = d.autoDefK > 0 ? d.autoDefK : attack;
    const raw = attack > 0 ? (attack * reference) / (reference + Math.max(0, defence)) : 0;
    return { attack, defence, cap, raw, floor: attack * (1 - cap / 100) };
  }

  /** A skill as a multiple of the normal hit. */
  #anchoredHit(d: Profile, { attack, defence, cap, raw, floor }: Side, power: number, stat: number, mult: number) {
    const skillStatBonus = 1 + ((d.skillStatBonusPct / 100) * stat) / (stat + HALF_STAT_BONUS);
    const skillPowerEff = power * skillStatBonus;
    const skillMagnitude = this.autoMagnitude(attack, defence, d.autoDefK, cap);
    const taken = d.classTakenPct / 100;
    return {
      skillStatBonus,
      skillPowerEff,
      skillRaw: raw,
      skillMagnitude,
      skillFloored: raw < floor,
      skillHit: Math.floor(((skillMagnitude * mult * skillPowerEff) / 1000) * taken * this.SKILL_MEAN_ROLL),
    };
  }

  /** A skill by its own power, with a share of the attack. */
  #olderHit(d: Profile, { attack, defence, cap }: Side, power: number, stat: number, mult: number) {
    const skillContrib = Math.floor((attack * d.skillAtkContribPct) / 100);
    const skillBase = power + skillContrib + stat;
    const skillFactor = (d.skillDefPct / 100) * this.defFactor(attack, defence, cap);
    const taken = d.classTakenPct / 100;
    const own = (skillBase * skillFactor) / this.SKILL_DAMAGE_CONSTANT;
    return {
      skillContrib,
      skillBase,
      skillFactor,
      skillHit: Math.floor(own * mult * taken * this.SKILL_MEAN_ROLL),
    };
  }

  /** A hit with the extra damage on top, and what of it lands. */
  #landed(d: Profile, hit: number) {
    const extra = hit + Math.floor((hit * d.extraDamagePct) / 100);
    return { extra, capped: this.burstCap(extra, d.maxHp, d.burstThresholdPct, d.burstExcessPct) };
  }
}

const burstThreshold = (maxHp: number, thresholdPct: number): number =>
  Math.max(1, Math.floor((maxHp * thresholdPct) / 100));

declare global {
  var PvpProfile: _PvpProfile;
}
globalThis.PvpProfile = new _PvpProfile();
