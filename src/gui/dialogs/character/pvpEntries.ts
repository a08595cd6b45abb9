/** How each stat works against another player, with the working on the character's own numbers. */
import type { _PvpProfile } from '#src/gamedata/combat/PvpProfile';

/**
 * A profile's view() may be null; the type rules that out here, so a caller has to wait for a
 * profile before asking for entries.
 */
export type PvpView = NonNullable<ReturnType<_PvpProfile['view']>>;

export interface PvpEntry {
  /** Shown in the row; without it, the row is as on the Base tab. */
  value?: string;
  text: string;
  /**
   * Lines of arithmetic under the text, in reading order. They must lead to the same number as the
   * value.
   */
  working?: string[];
}

/** This much of its attribute gives a skill half of the bonus that there is. */
const HALF_STAT_BONUS = 300;
/**
 * One object shared by several rows, so it must not be changed in place.
 */
const NOT_CHANGED = { text: 'Not changed in PvP.' };

/**
 * NaN and undefined come out as 0. The grouping follows the player's locale, so the result is for
 * display and not for further reckoning.
 */
const num = (x: number, decimals = 0): string =>
  (x || 0).toLocaleString(undefined, { minimumFractionDigits: decimals, maximumFractionDigits: decimals });
/**
 * Only the plus is added, as a negative number brings its own minus.
 */
const signed = (x: number, decimals: number): string => (x >= 0 ? '+' : '') + num(x, decimals);
/**
 * Takes a number that is in percent already: 50 gives 50.0%, while a share of 0.5 would give 0.5%.
 */
const percent = (x: number, decimals = 1): string => `${num(x, decimals)}%`;
const factor = (x: number): string => x.toFixed(2);
/**
 * Drops the lines whose condition was false. An empty string would stay, as the test is for false
 * alone.
 */
const lines = (...all: (string | false)[]): string[] => all.filter((line) => line !== false);

/** What all of the character's hits on players are multiplied by. */
const hitFactor = ({ dealt, global, pace }: PvpView): number => dealt * global * pace;
/**
 * Left out at exactly 1, where it would change nothing; 0.8 reads as 80%.
 */
const pacePercent = ({ pace }: PvpView): string => (pace === 1 ? '' : ` × pace ${Math.round(pace * 100)}%`);

/** By the keys of the sheet's rows. */
export function _pvpEntries(view: PvpView, baseAttackSpeed: number): Record<string, PvpEntry | undefined> {
  // The fields of `d` named Pct are whole percents, while view.dealt, view.global and view.pace
  // are fractions: classDealtPct 90 is a dealt of 0.90.
  const { d } = view;
  return {
    str: { text: 'The same in PvP. STR reaches PvP through your Attack, Defense and Max HP.' },
    dex: { text: 'The same in PvP. DEX reaches PvP through your Dodge and Attack Speed.' },
    int: {
      text: 'The same in PvP. INT reaches PvP through your Magic Attack and Magic Defense, and adds a little power to magic skills.',
      working: [statBonus(view, 'Magic', 'INT', d.int)],
    },
    con: { text: 'The same in PvP. CON reaches PvP through your Accuracy.' },
    cha: { text: 'The same in PvP. CHA reaches PvP through your Heal Power and Buff Power.' },
    sen: {
      text: 'The same in PvP. SEN reaches PvP through your Critical, and adds a little power to physical skills.',
      working: [statBonus(view, 'Physical', 'SEN', d.sen)],
    },

    attack: attack(view),
    accuracy: accuracy(view),
    critical: critical(view),
    magicAttack: magicAttack(view),
    healPower: {
      text: `The same. A heal landing on a player who is in a PvP area or a duel gives ${d.healPct}% of its amount.`,
    },
    buffPower: {
      text: `The same in PvP, except that only ${d.buffDodgePct}% of Dodge and ${d.buffCritPct}% of Critical from buffs count.`,
    },
    attackSpeed: attackSpeed(view, baseAttackSpeed),
    craftQuality: { text: 'Not used in PvP.' },
    pvpOffense: pvpOffense(view),
    mpCost: NOT_CHANGED,
    summonGauge: NOT_CHANGED,

    defense: defence(view, false),
    magicDefense: defence(view, true),
    dodge: dodge(view),
    blockRate: { text: 'The same in PvP. A block works against normal attacks only and takes part of the hit off.' },
    criticalDefense: criticalDefense(view),
    runSpeed: NOT_CHANGED,
    pvpDefense: pvpDefense(view),
    hpRecovery: { text: `Not changed in PvP. A heal landing on you in a PvP area or a duel gives ${d.healPct}%.` },
    mpRecovery: NOT_CHANGED,
  };
}

/**
 * With anchored skills the bonus climbs towards its limit without reaching it. If the limit is
 * 20%, a stat of 300 gives 20 × 300 ÷ 600 = 10%, and 900 gives 20 × 900 ÷ 1200 = 15%. Otherwise
 * the stat is simply added to the power, and there is no percentage to show.
 */
function statBonus({ d, skillAnchored }: PvpView, kind: string, label: string, stat: number): string {
  if (!skillAnchored) return `${kind} skills: your ${label} ${num(stat)} is added to their power.`;
  const most = d.skillStatBonusPct;
  const bonus = percent((most * stat) / (stat + HALF_STAT_BONUS));
  return `${kind} skills: +${bonus} power = ${most}% × ${num(stat)} ÷ (${num(stat)} + ${HALF_STAT_BONUS}), never more than ${most}%.`;
}

/** The value of an attack stat, and the first two lines of its working. */
function reckonAttack(view: PvpView, stat: number, name: string, defenceName: string, cap: number) {
  // 200 Attack × 0.90 × 0.50 = 90; with a pace of 0.80 it is 72. The target's defence is not in
  // it, since that differs from target to target.
  const value = Math.round(stat * hitFactor(view));
  const pace = view.pace === 1 ? '' : ` × pace ${factor(view.pace)}`;
  // With a positive autoDefK the defence formula has a fixed reference, so its number is shown.
  // Without one the attacker's own stat takes that place, and the line names the stat instead.
  const reference = view.d.autoDefK > 0 ? num(view.d.autoDefK) : name;
  return {
    value: String(value),
    steps: [
      `${num(stat)} × class ${factor(view.dealt)} × PvP ${factor(view.global)}${pace} = ${num(value)}`,
      `Then × ${reference} ÷ (${reference} + the target's ${defenceName}); ${defenceName} takes away at most ${cap}%.`,
    ],
  };
}

/**
 * The hit after the cap on large hits, so it can be lower than the steps above it suggest.
 */
const normalAttackLine = (view: PvpView): string =>
  `Against a copy of you: ${num(view.autoHitCapped)} per normal attack.`;

/**
 * Gives false when there is no skill power to reckon with, and lines() then leaves the line out.
 * Writing the test as a negated `> 0` also catches NaN.
 */
function skillLine(view: PvpView): string | false {
  const { skillName, skillPower, skillInHits } = view;
  if (!(skillPower > 0)) return false;
  const skill = skillName
    ? `Your strongest attack skill, ${skillName} (${num(skillPower)} power),`
    : `A ${num(skillPower)}-power skill`;
  // Null means that there is no figure in normal attacks to give, so that part of the sentence is
  // dropped.
  const inHits = skillInHits === null ? '' : ` = ${skillInHits.toFixed(1)} normal attacks`;
  // Only one shape of the view has skillPowerEff. The `in` test picks it, and so lets the compiler
  // accept the field. Power is counted in thousandths here: 1500 shows as × 1.50.
  const sizing =
    'skillPowerEff' in view
      ? `. It starts from the same hit, × speed ${factor(view.skillRate)} × power ${factor(view.skillPowerEff / 1000)} × weight ${factor(view.skillWeight)}`
      : '';
  const miss = view.skillOutright ? 'it deals nothing' : 'it grazes for half';
  return `${skill} hits a copy of you for ${num(view.skillHitCapped)}${inHits}${sizing}; if it misses, ${miss}.`;
}

/**
 * Shares its line-up with magicAttack. The normal attack line goes to the row whose stat the
 * weapon swings with, and the skill line to the row whose stat the skill uses, so neither shows up
 * in both.
 */
function attack(view: PvpView): PvpEntry {
  const { value, steps } = reckonAttack(view, view.d.attack, 'Attack', 'DEF', view.d.defMaxReducePct);
  const swing = view.magic
    ? ['Your weapon swings with Magic Attack, so your normal attacks use Magic Attack.']
    : ['A normal attack also counts your attack speed only in part (see Attack Speed).', normalAttackLine(view)];
  return {
    value,
    text: 'What your Attack counts as when you hit a player. Every hit you land on a player takes these, normal attacks and skills alike.',
    working: lines(...steps, ...swing, !view.skillMagic && skillLine(view)),
  };
}

/**
 * The counterpart of attack, with MDEF and its own cap. Both conditions are the reverse of those
 * there and have to stay so, or a line would appear twice or not at all.
 */
function magicAttack(view: PvpView): PvpEntry {
  const { value, steps } = reckonAttack(view, view.d.magicAttack, 'Magic Attack', 'MDEF', view.d.mdefMaxReducePct);
  return {
    value,
    text: "What your Magic Attack counts as against players. Magic skills, and normal attacks with a staff or wand, use it against the target's Magic Defense.",
    working: lines(...steps, view.magic && normalAttackLine(view), view.skillMagic && skillLine(view)),
  };
}

/**
 * Gives no value, so the row keeps its number from the Base tab. The copy's Dodge is dodgeEff,
 * what is left after buffs are cut for PvP, and not the Dodge on the sheet. When Accuracy equals
 * Dodge the fraction is 0 and the chance is hitBasePct.
 */
function accuracy({ d, dodgeEff, hitSelf }: PvpView): PvpEntry {
  const [formula, own, copy] = [`${d.hitBasePct} + ${d.hitAdvPct}`, num(d.accuracy), num(dodgeEff)];
  return {
    text: 'The same in PvP. It decides how often you hit a player.',
    working: [
      `Hit chance = ${formula} × (Accuracy − Dodge) ÷ (Accuracy + Dodge), from ${d.hitMinPct} to ${d.hitMaxPct}%.`,
      `Against a copy of you: ${formula} × (${own} − ${copy}) ÷ (${own} + ${copy}) = ${percent(hitSelf)}.`,
      'A skill that misses grazes for half or deals nothing, depending on the skill.',
    ],
  };
}

function critical({ d, critRating, critRawPct, critPct, critMultBase }: PvpView): PvpEntry {
  // Mentioned only if buffs give any Critical; critRating is the figure that goes into the
  // division.
  const buffs = d.critBuff ? ` (only ${d.buffCritPct}% of the ${num(d.critBuff)} from buffs counts)` : '';
  // A rate of exactly critSoft1Pct still counts in full, so only a higher one brings up the two
  // steps.
  const caps =
    critRawPct > d.critSoft1Pct
      ? `Above ${d.critSoft1Pct}% counts ${d.critSoft1EffPct}%, above ${d.critSoft2Pct}% counts ${d.critSoft2EffPct}%`
      : `Under ${d.critSoft1Pct}%, so it all counts`;
  // The row rounds down while the working keeps a decimal: 33.7% shows as 33% in the row.
  return {
    value: `${Math.floor(critPct)}%`,
    text: `Crit chance counts less above ${d.critSoft1Pct}% in PvP, and a crit hits softer.`,
    working: [
      `Critical ${num(critRating)} ÷ 7 = ${percent(critRawPct)}${buffs}.`,
      `${caps}: ${percent(critPct)}.`,
      `A crit on a player hits ×${factor(critMultBase)} (×1.50 outside PvP), less against their Critical DEF.`,
    ],
  };
}

/**
 * `base` is the sheet's attack speed with all haste in it. Dividing by 100 + haste takes the haste
 * out, and multiplying by 100 + counted puts back the part that counts. With a soft limit of 20%
 * and half of the excess counting, +60% becomes 20 + 40 × 0.5 = 40, so 160 × 140 ÷ 160 = 140.
 */
function attackSpeed({ d, autoHaste, skillAnchored, skillRate }: PvpView, base: number): PvpEntry {
  // `counted` is text for the sentences; the sum below needs the number, autoHaste.counted.
  const [haste, counted] = [d.attackSpeedPct, num(autoHaste.counted, 1)];
  // At a haste of -100% or less the division would be by zero or turn the sign, so the base stays
  // as it is.
  const speed = base > 0 && 100 + haste > 0 ? (base * (100 + autoHaste.counted)) / (100 + haste) : base;
  // Below the soft limit, slowing included, nothing is cut and one line is enough.
  const swings = autoHaste.capped
    ? [
        `${signed(haste, 1)}% counts as +${counted}%: ${num(base)} → ${num(speed)}.`,
        `Normal attacks: × ${factor(d.autoHasteScale)} = (100 + ${counted}) ÷ (100 + ${num(haste, 1)}).`,
      ]
    : [`${signed(haste, 1)}% is under +${d.autoHasteSoftPct}%, so it all counts.`];
  // Anchored skills take the same counted haste as normal attacks. The other formula has a soft
  // limit and an excess rate of its own.
  const skills = skillAnchored
    ? `Skills: × ${factor(skillRate)} (1 + ${counted}%), so they keep pace with your normal attacks.`
    : `Skills: attack speed above +${d.hasteSoftPct}% counts ${d.hasteExcessPct}%: × ${factor(d.skillHasteScale)}.`;
  // A base that is no finite number leaves the value out, and the row falls back to the Base tab.
  return {
    value: Number.isFinite(speed) ? String(Math.round(speed)) : undefined,
    text: `You swing just as fast in PvP, but attack speed above +${d.autoHasteSoftPct}% counts only ${d.autoHasteExcessPct}% for damage.`,
    working: [...swings, skills],
  };
}

/**
 * The factor of reckonAttack as a percentage, without a stat: 0.90 × 0.50 gives 45%. Speed and
 * skill factors are listed apart, because they do not apply to every hit alike.
 */
function pvpOffense(view: PvpView): PvpEntry {
  const { d } = view;
  const value = `${Math.round(hitFactor(view) * 100)}%`;
  const skills = view.skillAnchored
    ? `; skills × speed ${factor(view.skillRate)} × power ÷ 1000 × weight ${factor(view.skillWeight)}`
    : '';
  return {
    value,
    text: 'How much of your damage reaches a player, before their DEF, MDEF and class.',
    working: [
      `Class ${d.classDealtPct}% × PvP ${d.dmgPct}%${pacePercent(view)} = ${value}.`,
      `Normal attacks also × attack speed ${factor(d.autoHasteScale)}${skills}.`,
      `Then × what the target's class takes (a ${view.className} takes ${d.classTakenPct}%).`,
    ],
  };
}

/**
 * The share is the part of a hit that gets through, with the cap already applied, so 1 − share is
 * what the stat takes away.
 */
function defence({ d, defShare, mdefShare, skillAnchored }: PvpView, isMagic: boolean): PvpEntry {
  const [stat, share, cap, hit, name] = isMagic
    ? [d.magicDefense, mdefShare, d.mdefMaxReducePct, 'magic', 'MDEF']
    : [d.defense, defShare, d.defMaxReducePct, 'physical', 'DEF'];
  // Without a fixed reference the result hangs on who attacks. There is no single number to show,
  // so the entry has no value.
  if (share === null) return { text: `In PvP this depends on the attacker's ${isMagic ? 'Magic Attack' : 'Attack'}.` };
  const k = d.autoDefK;
  // A stat of zero or less lets the whole hit through; the fraction would otherwise exceed 1 for a
  // negative stat.
  const through = stat > 0 ? k / (k + stat) : 1;
  // Added only when the cap bites. With k 500, DEF 900 and a cap of 60%, the fraction gives 35.7%,
  // which is under the 40% that must get through.
  const floor = through < 1 - cap / 100 ? `, but never less than ${100 - cap}%` : '';
  // Comes from the capped share and not from `through`, which is the fraction before the cap. In
  // that example the row says 60%, not 64%.
  const value = `${Math.round((1 - share) * 100)}%`;
  return {
    value,
    text: `How much of a ${hit} hit your ${name} takes away in PvP, for normal attacks and skills alike. It never takes away more than ${cap}%.`,
    working: lines(
      `${num(k)} ÷ (${num(k)} + ${num(stat)}) = ${percent(through * 100)} of a hit gets through${floor}.`,
      `Taken away: ${value}.`,
      !skillAnchored && 'Skills use their own defence factor in the older skill formula.',
    ),
  };
}

/**
 * The first working line appears only when buffs change the Dodge. With 300 Dodge, 100 of it from
 * buffs that count 40%, it takes off 60% of 100 and leaves 240.
 */
function dodge({ d, dodgeEff, hitSelf }: PvpView): PvpEntry {
  const own = num(dodgeEff);
  // At 100% buffs count in full, and the remark would only confuse.
  const buffs = d.buffDodgePct < 100 ? `; only ${d.buffDodgePct}% of Dodge from buffs counts in PvP` : '';
  return {
    value: String(Math.round(dodgeEff)),
    text: `It decides how often players hit you${buffs}.`,
    working: lines(
      d.dodgeBuff !== 0 && `${num(d.dodge)} − ${100 - d.buffDodgePct}% of the ${num(d.dodgeBuff)} from buffs = ${own}.`,
      `A player hits you ${d.hitBasePct} + ${d.hitAdvPct} × (their Accuracy − ${own}) ÷ (their Accuracy + ${own}) percent of the time.`,
      `Accuracy ${own} hits you ${d.hitBasePct}%; your own Accuracy ${num(d.accuracy)} would hit you ${percent(hitSelf)}.`,
    ),
  };
}

/**
 * The share of the crit multiplier that is lost: from 1.50 to 1.20 is 0.30 ÷ 1.50 = 20%. A base of
 * 0 gives 0% instead of a division by zero.
 */
function criticalDefense({ critMult, critMultBase }: PvpView): PvpEntry {
  const value = `${critMultBase > 0 ? Math.round(((critMultBase - critMult) / critMultBase) * 100) : 0}%`;
  return {
    value,
    text: "How much of a player's critical hit your Critical DEF takes away.",
    working: [
      `A crit on a player hits ×${factor(critMultBase)}; your Critical DEF brings it to ×${factor(critMult)}: ${value} less.`,
    ],
  };
}

function pvpDefense(view: PvpView): PvpEntry {
  const { d } = view;
  // Rounded once, before both figures are made, so that they add up to 100 on the screen. PvP 0.50
  // × pace 0.80 × class 1.10 = 0.44: 44% reaches the player, 56% less.
  const reaches = Math.round(view.takenMult * 100);
  const value = `${100 - reaches}%`;
  return {
    value,
    text: 'How much less damage you take from players, before your DEF or MDEF.',
    working: [
      `PvP ${d.dmgPct}%${pacePercent(view)} × your class ${d.classTakenPct}% = ${percent(reaches, 0)} of a hit reaches you: ${value} less.`,
      "Then × the attacker's class.",
      `One hit takes at most ${d.burstThresholdPct}% of your Max HP (${num(view.burstThreshold)}) in full; only ${d.burstExcessPct}% of anything above that.`,
    ],
  };
}
