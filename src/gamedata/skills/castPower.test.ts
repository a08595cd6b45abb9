/*
 * Pins heal and buff amounts to worked numbers on both sides of the neutral power of 15.
 */
import { expect, test } from 'vitest';
import { buffPowerBonus, healAmount } from './castPower';

test('heals and buffs grow with their caster', () => {
  // Row 923 scales by 1.5863: 100 - 5 * 1.5863 is 92.07, cut to 92. Row 926 lies outside the
  // ranges and stays flat.
  expect([healAmount(923, 100, 10), healAmount(923, 100, 15), healAmount(926, 100, 90)]).toEqual([92, 100, 100]);
  // For row 990 its own divisor wins: 63 / 30 gives 2, not 20. Power below 15 adds nothing, nor
  // does stat 21, which has no divisor.
  const bonuses: [skillIdx: number, stat: number, buffPower: number, bonus: number][] = [
    [1, 18, 78, 20],
    [990, 18, 78, 2],
    [303, 53, 46, 5],
    [1, 53, 46, 2],
    [1, 18, 3, 0],
    [1, 21, 900, 0],
  ];
  expect(bonuses.map(([skillIdx, stat, power]) => buffPowerBonus(skillIdx, stat, power))).toEqual(
    bonuses.map(([, , , bonus]) => bonus),
  );
});
