/*
 * Checks which trees a job gets, which first levels they offer, and when a next level is
 * affordable. One small skill table is served anew before each test, and its rows sit on the edges
 * of the rules.
 */
import { beforeEach, expect, test } from 'vitest';
import { serveTables } from '../testing/serveTables';
import { SkillList } from './SkillList';
import { affordableLevel, offeredSkills, treesOf } from './skillTrees';

/**
 * Looked up at each call, since `beforeEach` replaces the served table and an earlier reference
 * would go stale.
 */
const table = () => GDM.getNow('skill_data');

beforeEach(() => {
  const first = (no: number, more: object) => ({ [no]: { BASE_IDX: no, LEVEL: 1, PAGE: 21, SLOT_NUM: no, ...more } });
  // Rows 2 and 3 are further levels of skill 1. Rows 5 and 6 never show: an empty slot gives no
  // cell, and 42 is one past the last cell of a 7 by 6 grid.
  serveTables({
    skills: {
      ...first(1, { REQUIRE_JOB: 41 }),
      2: { BASE_IDX: 1, LEVEL: 2, PAGE: 21, SLOT_NUM: 1, REQUIRE_LEVEL: 5 },
      3: { BASE_IDX: 1, LEVEL: 3, SP_COST: 2, REQUIRE_SKILL1: 4 },
      ...first(4, { REQUIRE_JOB: 42 }),
      ...first(5, { SLOT_NUM: '' }),
      ...first(6, { SLOT_NUM: 42 }),
      ...first(7, { PAGE: 24, REQUIRE_JOB: 61 }),
      8: { NAME: 'Sit' },
      9: { NAME: 'Jump' },
    },
  });
});

// For 531 the line would be 511, which has no labels, so the Soldier ones serve; its second job
// 521 falls back to 'Job 2'.
test.each([
  [0, [], []],
  [111, ['Soldier', 'One Hand', 'Two Hand'], [1]],
  [121, ['Soldier', 'One Hand', 'Two Hand', 'Knight'], [1, 7]],
  [122, ['Soldier', 'One Hand', 'Two Hand', 'Champion'], [1]],
  [211, ['Muse', 'Attack', 'Support'], [4]],
  [531, ['Soldier', 'One Hand', 'Two Hand', 'Job 2'], []],
])('job %i has the trees %j, which offer %j', (job, labels, offered) => {
  expect(treesOf(job).map(({ label }) => label)).toEqual(labels);
  expect(treesOf(job).flatMap((tree) => [...offeredSkills(table(), tree).values()])).toEqual(offered);
});

// Row 2 is free but needs level 5; row 3 costs 2 points and needs skill 4. A case without a fourth
// value expects undefined, which `?.` makes of a null answer.
test.each([
  ['a free level', 1, {}, 2],
  ['no free level without a point', 1, { skillPoints: 0 }],
  ['none above the character', 1, { level: 4 }],
  ['one whose earlier skill is known', 2, {}, 3],
  ['none whose earlier skill is not', 2, { skills: null }],
  ['none that is too dear', 2, { skillPoints: 1 }],
  ['none past the top', 3, {}],
  ['no other command for a command', 8, {}],
  ['none past the table', 9, {}],
] as [string, number, object, number?][])('offers %s', (_, skillIdx, more, next) => {
  const skills = new SkillList();
  skills.updateSkill(0, 4);
  expect(affordableLevel({ level: 5, skillPoints: 2, skills, ...more }, table(), skillIdx)?.skillIdx).toBe(next);
});
