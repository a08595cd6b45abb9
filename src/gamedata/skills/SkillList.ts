import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { EventEmitter } from '../../util/EventEmitter';
import type { LearnedEffect } from '../character/types';
import { SKILL_ACTION_TYPE } from './skillRules';
import type { LearnedSkill } from './types';

/** The first column of each effect group's stat; value and percent follow. */
const EFFECT_STATS = [SKILL.BUFF_STAT1, SKILL.BUFF_STAT2, SKILL.BUFF_STAT3];

export type ListEvents = { changed: [] };

/** The learned skills, in the order in which they came. */
export class SkillList<Events extends ListEvents = ListEvents> extends EventEmitter<Events> {
  skills: LearnedSkill[] = [];
  #effects: LearnedEffect[] | null = null;

  /** All stats that learned skills touch; the stats and the summon gauge sum over them. */
  get effects(): readonly LearnedEffect[] {
    const table = GDM.getIfLoaded('skill_data');
    if (!table) return [];
    this.#effects ??= this.skills.flatMap(({ skillIdx }) => {
      const row = table.getData(skillIdx);
      if (!row) return [];
      const cells = cellNumbers(row);
      const passive = cells[SKILL.TYPE] === SKILL_ACTION_TYPE.ACTION_PASSIVE;
      return EFFECT_STATS.filter((at) => cells[at] > 0).map((at) => {
        return { passive, stat: cells[at], value: cells[at + 1], percent: cells[at + 2] };
      });
    });
    return this.#effects;
  }

  setSkills(skills: readonly LearnedSkill[]): void {
    this.#replace([...skills]);
  }

  appendSkills(skills: readonly LearnedSkill[]): void {
    this.#replace([...this.skills, ...skills]);
  }

  /** A skill was learned or has risen to another level. */
  updateSkill(slot: number, skillIdx: number): void {
    const known = this.findBySlot(slot);
    if (known) known.skillIdx = skillIdx;
    else this.skills.push({ slot, skillIdx, expireSec: 0 });
    this.#replace(this.skills);
  }

  /** The skills of these slots are forgotten; `to` itself stays. */
  removeSlotRange(from: number, to: number): void {
    this.#replace(this.skills.filter(({ slot }) => slot < from || slot >= to));
  }

  /** Whether it is known at exactly this level. */
  hasSkillIdx(skillIdx: number): boolean {
    return this.skills.some((skill) => skill.skillIdx === skillIdx);
  }

  findBySlot(slot: number): LearnedSkill | null {
    return this.skills.find((skill) => skill.slot === slot) ?? null;
  }

  #replace(skills: LearnedSkill[]): void {
    this.skills = skills;
    this.#effects = null;
    this.emit('changed');
  }
}
