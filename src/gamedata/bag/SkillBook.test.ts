/*
 * Checks what `SkillBook` tells about a book and which obstacle it names to the current player.
 * Books and skills come from small tables served before each test. An info object is made once and
 * asked again while the player changes, since its two methods read `MC` at the moment of the call.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ITEMTYPE } from '../../constants/items';
import { SkillData } from '../skills/SkillData';
import { SKILL_ACTION_TYPE } from '../skills/skillRules';
import { serveTables } from '../testing/serveTables';
import { SkillBook } from './SkillBook';
import { USE_TYPE_SKILLBOOK } from './useTypes';

const { USE, GEM } = ITEMTYPE;
const SOLDIER = 41;
const KNIGHT_JOB = 121;
const MUSE_JOB = 211;

const book = (SKILL_NUMBER: number) => ({ TYPE: USE_TYPE_SKILLBOOK, SKILL_NUMBER });

beforeEach(() => {
  serveTables({
    items: { [USE]: { 1: book(10), 2: book(20), 3: book(0), 4: book(999), 5: { TYPE: 311, SKILL_NUMBER: 10 } } },
    skills: {
      10: { TYPE: SKILL_ACTION_TYPE.ACTION_PASSIVE, STRING_KEY: 'Calm' },
      20: {
        STRING_KEY: 'Cleave',
        LEVEL: 2,
        TYPE: SKILL_ACTION_TYPE.ACTION_IMMEDIATE,
        REQUIRE_JOB: SOLDIER,
        REQUIRE_LEVEL: 30,
        REQUIRE_SKILL1: [30, ''],
        REQUIRE_SKILL3: [40, 3],
      },
      30: { BASE_IDX: 30, LEVEL: 1, STRING_KEY: 'Chop' },
      41: { BASE_IDX: 40, LEVEL: 2 },
      42: { BASE_IDX: 40, LEVEL: 3 },
    },
  });
});

test('a book tells what it teaches, and to whom', () => {
  expect(SkillBook.infoFor(USE, 1)).toMatchObject({
    skillIdx: 10,
    skillName: 'Calm',
    skillLevel: 0,
    useType: { label: 'Passive', cls: 'passive' },
    classCode: 0,
    className: 'Any Class',
    requireLevel: 0,
    requiredSkills: [],
  });
  // Skill 40 has rows for levels 2 and 3 but none numbered 40, so its name falls back to the
  // number.
  expect(SkillBook.infoFor(USE, 2)).toMatchObject({
    skillLevel: 2,
    useType: { label: 'Active', cls: 'active' },
    className: 'Soldier',
    requireLevel: 30,
    requiredSkills: [
      { skillId: 30, name: 'Chop', level: 1 },
      { skillId: 40, name: 'Skill 40', level: 3 },
    ],
  });
  // Skill number 0, a skill without a row, a consumable that is no skill book, and a gem.
  const others = [SkillBook.infoFor(USE, 3), SkillBook.infoFor(USE, 4), SkillBook.infoFor(USE, 5)];
  expect([...others, SkillBook.infoFor(GEM, 1)]).toEqual([null, null, null, null]);
});

test('a locked book names the first thing in the way', () => {
  const calm = SkillBook.infoFor(USE, 1)!;
  const cleave = SkillBook.infoFor(USE, 2)!;
  vi.stubGlobal('MC', null);
  expect([cleave.canLearn(), cleave.lockReason()]).toEqual([null, null]);

  const skills = new SkillData();
  const player = { job: MUSE_JOB, level: 29, skills };
  vi.stubGlobal('MC', player);
  const know = (...known: number[]) => skills.setSkills(known.map((skillIdx) => ({ slot: 0, skillIdx, expireSec: 0 })));
  expect([calm.canLearn(), calm.lockReason()]).toEqual([true, null]);

  // The class is wrong as well, but having learned the skill is checked first.
  know(20);
  expect([cleave.canLearn(), cleave.lockReason()]).toEqual([false, 'Already learned']);
  know(41);
  // The mends add up, so the rows follow the order of the checks. Row 41 is level 2 of skill 40
  // and falls short of 3; row 42 meets it. For Chop, level 1 is left unsaid.
  const steps: [mend: () => unknown, reason: string | null][] = [
    [() => {}, 'Wrong class'],
    [() => (player.job = KNIGHT_JOB), 'Requires Lv.30'],
    [() => (player.level = 30), 'Requires Chop'],
    [() => know(30, 41), 'Requires Skill 40 Lv.3'],
    [() => know(30, 42), null],
  ];
  for (const [mend, reason] of steps) {
    mend();
    expect(cleave.lockReason()).toBe(reason);
  }
});
