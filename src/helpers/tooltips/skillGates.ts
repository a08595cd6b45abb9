/*
 * Builds the lines that say what a skill asks for before it can be learned or used, and colours
 * them by whether the current player complies. The verdict is null, shown as neutral, when there
 * is no player or a table needed for it isn't loaded. A requirement of 0 in the row leaves its
 * line out.
 */
import type { SkillBook } from '../../gamedata/bag/SkillBook';
import {
  classMayLearn,
  hasSkillAtLeast,
  type RequiredSkill,
  requiredSkills,
  type SkillTable,
} from '../../gamedata/skills/learning';
import { SKILL_CLASS_NAME, SKILL_WEAPON_NAME } from '../../gamedata/skills/skillRules';
import { heldWeaponTypes, requiredWeaponTypes } from '../../gamedata/skills/skillWeapons';
import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { block, type Markup } from '../../platform/markup';
import { condition } from './markup';

/** What kind a skill is, and what stands before it: lines that a skill and its book share. */

type Row = readonly string[];

/**
 * Level 1 goes unmarked: Guard at 2 reads "Guard Lv.2", at 1 just "Guard".
 */
export const atLevel = (name: string, level: number): string => (level > 1 ? `${name} Lv.${level}` : name);

export const className = (code: number): string => SKILL_CLASS_NAME[code] ?? `Class ${code}`;

export function kindLine({ label, cls }: ReturnType<typeof SkillBook.useTypeOf>): HTMLElement {
  return block(`tt-type tt-skill-type ${cls}`, label);
}

export function levelGate(level: number): Markup {
  return level > 0 && condition(`Required Level: ${level}`, MC ? MC.level >= level : null);
}

export function skillGate({ skillId, name, level }: RequiredSkill): HTMLElement {
  const table = GDM.getIfLoaded('skill_data');
  // The skill table is needed as well as the player's skills; while either is absent the line
  // stays neutral instead of unmet.
  const met = MC?.skills && table ? hasSkillAtLeast(MC.skills.skills, table, skillId, level) : null;
  return condition(`Requires: ${atLevel(name, level)}`, met);
}

function weaponGate(row: Row): Markup {
  const codes = requiredWeaponTypes(row);
  if (codes.length === 0) return null;
  // The set shows a name once when several codes share it. A code without a name still appears, as
  // "Type 299" for 299.
  const names = new Set(codes.map((code) => SKILL_WEAPON_NAME[code] ?? `Type ${code}`));
  const held = heldWeaponTypes(MC);
  // One matching weapon is enough, however many the row lists.
  const met = held ? codes.some((code) => held.includes(code)) : null;
  return condition(`Required Weapon: ${[...names].join(' / ')}`, met);
}

/**
 * The lines keep this order, which the tooltip tests compare exactly. Missing skill points count
 * as 0, so a positive cost is then unmet.
 */
export function _skillRequirementsHtml(table: SkillTable, row: Row): Markup {
  const { [SKILL.REQUIRE_LEVEL]: level, [SKILL.REQUIRE_JOB]: job, [SKILL.SP_COST]: cost } = cellNumbers(row);
  return [
    levelGate(level),
    job > 0 && condition(`Required Class: ${className(job)}`, MC ? classMayLearn(MC, row) : null),
    cost > 0 && condition(`SP Cost: ${cost}`, MC ? (MC.skillPoints ?? 0) >= cost : null),
    weaponGate(row),
    requiredSkills(table, row).map(skillGate),
  ];
}
