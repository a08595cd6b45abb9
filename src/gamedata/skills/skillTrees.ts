/** The skill trees of each job, and what may be learned or raised in them now. */
import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { JOB_NAMES } from '../character/jobWeights';
import { classMayLearn, type Learner, missingSkill, type SkillTable } from './learning';

type Row = readonly string[];

export const TREE_COLS = 7;
export const TREE_ROWS = 6;
export const TREE_CELLS = TREE_COLS * TREE_ROWS;
/** Pixels of a tree's art from one cell to the next. */
export const TREE_PITCH = 56;
export const TREE_ART_PATH = '3DDATA/CONTROL/RES/skill-tree/';

/** The line's shared tree, its two specialisations, and the second job's. All lines use the same numbers. */
export const JOB_PAGES: readonly number[] = [21, 22, 23, 24];

/** Of the first three trees, by the line's first job. */
const LINE_LABELS: Readonly<Record<number, readonly string[]>> = {
  111: ['Soldier', 'One Hand', 'Two Hand'],
  211: ['Muse', 'Attack', 'Support'],
  311: ['Hawker', 'Bow', 'Melee'],
  411: ['Dealer', 'Attack', 'Crafting'],
};
const LINE_ART: Readonly<Record<number, readonly string[]>> = {
  111: ['111', '111_ONEHAND', '111_TWOHAND'],
  211: ['211', '211_ATTACK', '211_SUB'],
  311: ['311', '311_BOW', '311_MEELE'],
  411: ['411', '411_ATTACK', '411_MAKE'],
};
const SOLDIER = 111;

export interface JobTree {
  label: string;
  art: string;
  page: number;
  /** The job whose skills it offers. */
  job: number;
}

/** The first job of a job's line; 0 without a job. */
function classLine(job: number): number {
  const line = Math.floor(job / 100) * 100 + 11;
  return job && (line in LINE_LABELS ? line : SOLDIER);
}

/** The second job that it is or has grown from, or 0. */
function secondJobClass(job: number): number {
  const tier = Math.floor(job / 10) % 10;
  return tier >= 2 ? job - (tier - 2) * 10 : 0;
}

/** None without a job, three with the first, four with the second. */
export function treesOf(job: number): JobTree[] {
  const [line, second] = [classLine(job), secondJobClass(job)];
  if (!line) return [];
  const trees = LINE_LABELS[line].map((label, i) => ({ label, art: LINE_ART[line][i], job }));
  if (second) trees.push({ label: JOB_NAMES[second] ?? 'Job 2', art: String(second), job: second });
  return trees.map((tree, i) => ({ ...tree, page: JOB_PAGES[i] }));
}

/** Where a skill stands in its grid; null for one that never shows. */
export function cellOfSkill(row: Row): number | null {
  const cell = Number.parseInt(row[SKILL.SLOT_NUM], 10);
  return cell >= 0 ? cell : null;
}

/** Level and earlier skills; the class is not asked. */
function requirementsMet(learner: Learner, table: SkillTable, row: Row): boolean {
  return cellNumbers(row)[SKILL.REQUIRE_LEVEL] <= learner.level && !missingSkill(learner, table, row);
}

export function canLearn(learner: Learner, table: SkillTable, row: Row): boolean {
  return (learner.skillPoints ?? 0) >= cellNumbers(row)[SKILL.SP_COST] && requirementsMet(learner, table, row);
}

/** The row of a skill's next level, if the learner can have it now. Even a free one takes a point in hand. */
export function affordableLevel(learner: Learner, table: SkillTable, skillIdx: number) {
  const [row, next] = [table.getData(skillIdx), table.getData(skillIdx + 1)];
  if (!row || !next) return null;
  const cells = cellNumbers(next);
  // What everybody can do names no first row, and has no levels.
  const isSameSkill = cells[SKILL.BASE_IDX] > 0 && cells[SKILL.BASE_IDX] === cellNumbers(row)[SKILL.BASE_IDX];
  const isAffordable = isSameSkill && (learner.skillPoints ?? 0) >= 1 && canLearn(learner, table, next);
  return isAffordable ? { skillIdx: skillIdx + 1, cost: cells[SKILL.SP_COST] } : null;
}

const firstLevels = new WeakMap<SkillTable, number[]>();

/** The first level of each skill that a tree offers, by its cell. */
export function offeredSkills(table: SkillTable, { page, job }: JobTree): Map<number, number> {
  if (!firstLevels.has(table)) firstLevels.set(table, findFirstLevels(table));
  const offered = new Map<number, number>();
  for (const skillIdx of firstLevels.get(table)!) {
    const row = table.getData(skillIdx)!;
    const cell = cellOfSkill(row);
    const isHere = cellNumbers(row)[SKILL.PAGE] === page && classMayLearn({ job, level: 0 }, row);
    if (isHere && cell !== null && cell < TREE_CELLS) offered.set(cell, skillIdx);
  }
  return offered;
}

function findFirstLevels(table: SkillTable): number[] {
  const all = Array.from({ length: table.data?.rowCount ?? 0 }, (_, skillIdx) => skillIdx);
  return all.filter((skillIdx) => Number.parseInt(table.getData(skillIdx)![SKILL.BASE_IDX], 10) === skillIdx);
}
