import { ITEMTYPE } from '../../constants/items';
import { SKILL, USE_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import {
  classMayLearn,
  type Learner,
  missingSkill,
  type RequiredSkill,
  requiredSkills,
  type SkillTable,
} from '../skills/learning';
import { SKILL_ACTION_TYPE, SKILL_CLASS_NAME } from '../skills/skillRules';
import { itemCells } from './items/itemCells';
import { USE_TYPE_SKILLBOOK } from './useTypes';

/** How windows name a kind of skill, and the style class that colours it. */
interface SkillKind {
  label: string;
  cls: 'passive' | 'command' | 'active';
}

const KINDS: Readonly<Record<number, SkillKind>> = {
  [SKILL_ACTION_TYPE.ACTION_PASSIVE]: { label: 'Passive', cls: 'passive' },
  [SKILL_ACTION_TYPE.BASE_ACTION]: { label: 'Command', cls: 'command' },
  [SKILL_ACTION_TYPE.EMOTION_ACTION]: { label: 'Emote', cls: 'command' },
  [SKILL_ACTION_TYPE.CREATE_WINDOW]: { label: 'Active (Crafting)', cls: 'active' },
};
const ACTIVE: SkillKind = { label: 'Active', cls: 'active' };

/** What a book teaches, and to whom. */
interface SkillBookInfo {
  /** A row of the skill table. */
  skillIdx: number;
  skillName: string;
  skillLevel: number;
  useType: SkillKind;
  /** 0 for any class. */
  classCode: number;
  className: string;
  /** Of the character; 0 for any. */
  requireLevel: number;
  requiredSkills: readonly RequiredSkill[];
  /** Whether the player's class may ever learn it; null without a player. */
  canLearn(): boolean | null;
  /** The first thing in the way now, in the server's order; null when there is none. */
  lockReason(): string | null;
}

const useTypeOf = (row: readonly string[]): SkillKind => KINDS[cellNumbers(row)[SKILL.TYPE]] ?? ACTIVE;

function lockReason(learner: Learner, table: SkillTable, skillIdx: number, row: readonly string[]): string | null {
  if (learner.skills?.hasSkillIdx(skillIdx)) return 'Already learned';
  if (!classMayLearn(learner, row)) return 'Wrong class';
  const requireLevel = cellNumbers(row)[SKILL.REQUIRE_LEVEL];
  if ((learner.level ?? 0) < requireLevel) return `Requires Lv.${requireLevel}`;
  const missing = missingSkill(learner, table, row);
  if (!missing) return null;
  return `Requires ${missing.name}${missing.level > 1 ? ` Lv.${missing.level}` : ''}`;
}

/** Skill books before they are bought or read. */
export const SkillBook = {
  useTypeOf,

  /** Null for what is no skill book, and as long as nobody can tell. */
  infoFor(itemType: number, itemNo: number): SkillBookInfo | null {
    const book = itemType === ITEMTYPE.USE ? itemCells(itemType, itemNo) : null;
    const skillIdx = book?.[USE_DATA.TYPE] === USE_TYPE_SKILLBOOK ? book[USE_DATA.SKILL_NUMBER] : 0;
    const table = GDM.getIfLoaded('skill_data');
    const row = skillIdx ? table?.getData(skillIdx) : null;
    if (!table || !row) return null;

    const cells = cellNumbers(row);
    const classCode = cells[SKILL.REQUIRE_JOB];
    return {
      skillIdx,
      skillName: table.getName(skillIdx),
      skillLevel: cells[SKILL.LEVEL],
      useType: useTypeOf(row),
      classCode,
      className: classCode ? (SKILL_CLASS_NAME[classCode] ?? `Class ${classCode}`) : 'Any Class',
      requireLevel: cells[SKILL.REQUIRE_LEVEL],
      requiredSkills: requiredSkills(table, row),
      canLearn: () => MC && classMayLearn(MC, row),
      lockReason: () => MC && lockReason(MC, table, skillIdx, row),
    };
  },
} as const;

declare global {
  var SkillBook: typeof import('./SkillBook').SkillBook;
}
globalThis.SkillBook = SkillBook;
