/*
 * Checks the summon gauge against small served tables and a stubbed player, first as reckoned from
 * skills and summons in sight, then with server figures. The steps build on each other: the
 * stubbed player is one object changed in place, so each expectation depends on the assignments
 * before it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { serveTables } from '../testing/serveTables';
import { SkillData } from './SkillData';
import { SummonGauge } from './SummonGauge';
import { SKILL_ACTION_TYPE } from './skillRules';

beforeEach(() => {
  serveTables({
    monsters: { 1: { SUMMON_COST: 30 }, 2: { NAME: 'Free' } },
    skills: {
      1: { TYPE: SKILL_ACTION_TYPE.ACTION_PASSIVE, BUFF_STATUS2: [0, 62, 20, ''] },
      2: { TYPE: SKILL_ACTION_TYPE.ACTION_SELF_BOUND, SUMMON_NPC: 1 },
      3: { TYPE: SKILL_ACTION_TYPE.ACTION_SUMMON_PET, SUMMON_NPC: 2 },
      4: { TYPE: SKILL_ACTION_TYPE.ACTION_SUMMON_PET },
    },
  });
});

test('the gauge is reckoned until the server tells it', () => {
  const skills = new SkillData();
  const player = { serverObjectIdx: 5, skills } as unknown as NonNullable<typeof MC>;
  vi.stubGlobal('MC', player);
  const summon = { isSummon: true, isDead: false, summonOwnerIdx: 5, charIdx: 1 };
  // Only the first entry counts towards the 30 used: the others belong to owner 6, are dead, or
  // are no summon.
  const objects = [summon, { ...summon, summonOwnerIdx: 6 }, { ...summon, isDead: true }, { type: 'item' }];
  vi.stubGlobal('GZM', { objects: { objects } });
  expect([SummonGauge.getUsed(), SummonGauge.getMax(), SummonGauge.hasAnySummonSkill()]).toEqual([30, 50, false]);
  skills.setSkills([1, 2].map((skillIdx) => ({ slot: skillIdx, skillIdx, expireSec: 0 })));
  expect([SummonGauge.getMax(), SummonGauge.hasAnySummonSkill()]).toEqual([70, true]);

  // A told maximum of 0 counts as not told, so 70 stays, while a told use of 0 is taken as it is.
  player.svSummonGaugeMax = 0;
  player.svSummonGauge = 0;
  expect([SummonGauge.getUsed(), SummonGauge.getMax()]).toEqual([0, 70]);

  player.svSummonGaugeMax = 50;
  const why = (used: number, skillIdx: number) => {
    player.svSummonGauge = used;
    return SummonGauge.getCastError(GDM.getNow('skill_data').getData(skillIdx)!);
  };
  // With 50 as maximum, 20 used leaves exactly the 30 needed. Skill 3's summon has no cost, so
  // only a full gauge refuses it; skill 4 names no summon and passes even then.
  expect([why(20, 2), why(30, 2), why(50, 3), why(49, 3), why(50, 4)]).toEqual([
    null,
    'Not enough summon gauge (30 needed, 20 left).',
    'Your summon gauge is full.',
    null,
    null,
  ]);
});
