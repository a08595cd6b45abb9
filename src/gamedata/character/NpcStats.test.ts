/*
 * Reads monster figures off two served rows, then off indices that have no row, where each figure
 * asked for has to be 0.
 */
import { expect, test } from 'vitest';
import { serveTables } from '../testing/serveTables';
import { NpcStats } from './NpcStats';

test('monsters are what their rows say, and rage as the server lets them', () => {
  serveTables({
    monsters: {
      1: { LEVEL: 30, HP: 120, ATK_SPEED: 80, ATK_DISTANCE: 250, HEIGHT: 180, SUMMON_COST: 30 },
      2: { ATK_SPEED: 1 },
    },
  });
  const monster = new NpcStats({}, 1);
  // A monster's 120 health counts for each of its 30 levels, hence 3600; a summon's is taken as it
  // is.
  expect([monster.getMaxHp(), monster.getMaxHp(true), monster.getAttackDistance(), monster.getHeight()]).toEqual([
    3600, 120, 2.5, 1.8,
  ]);
  const speeds = [
    [1, 0],
    [1, 150],
    [2, 50],
  ].map(([row, bossRageSpeedPct]) => new NpcStats({ bossRageSpeedPct }, row).getAttackSpeed());
  // 80 at 150 percent is 120; 1 at 50 percent rounds down to 0 and is lifted to 1.
  expect(speeds).toEqual([80, 120, 1]);
  // Hidden objects come with a row that there isn't.
  const hidden = new NpcStats({}, -3);
  expect([hidden.getMaxHp(), hidden.getLevel(), hidden.getHeight(), hidden.getAttackSpeed()]).toEqual([0, 0, 0, 0]);
  expect([0, -3, 3, 1].map((row) => NpcStats.getSummonCost(row))).toEqual([0, 0, 0, 30]);
});
