import type { SkillTable } from '#src/gamedata/skills/learning';
import { cellOfSkill, JOB_PAGES, TREE_CELLS } from '#src/gamedata/skills/skillTrees';
import type { LearnedSkill } from '#src/gamedata/skills/types';
import { SKILL } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';

/** The first slot of each category of learned skills. */
export const SLOT = { JOB: 0, PARTS: 80, UNIQUE: 110, MILEAGE: 140, BASIC: 340, END: 382 } as const;
/** A row that the book never shows. */
const SKILL_HIDDEN = 21;

export const CATEGORIES = ['basic', 'job', 'parts', 'unique', 'mall'] as const;
export type Category = (typeof CATEGORIES)[number];

/** The cells of each category, page after page, with gaps. Basic and job skills have places; others fill up in turn. */
export function arrangeSkills(skills: readonly LearnedSkill[], table: SkillTable): Record<Category, LearnedSkill[]> {
  const cells: Record<Category, LearnedSkill[]> = { basic: [], job: [], parts: [], unique: [], mall: [] };
  for (const skill of skills) {
    const row = skill.skillIdx === SKILL_HIDDEN ? null : table.getData(skill.skillIdx);
    const cell = row && cellOfSkill(row);
    if (!row || cell === null) continue;
    const category = categoryOf(skill.slot);
    if (category !== 'basic' && category !== 'job') cells[category].push(skill);
    else if (cell < TREE_CELLS) {
      const page = category === 'job' ? Math.max(0, JOB_PAGES.indexOf(cellNumbers(row)[SKILL.PAGE])) : 0;
      cells[category][page * TREE_CELLS + cell] = skill;
    }
  }
  return cells;
}

function categoryOf(slot: number): Category {
  if (slot >= SLOT.BASIC && slot < SLOT.END) return 'basic';
  if (slot >= SLOT.MILEAGE) return 'mall';
  if (slot >= SLOT.UNIQUE) return 'unique';
  return slot >= SLOT.PARTS ? 'parts' : 'job';
}
