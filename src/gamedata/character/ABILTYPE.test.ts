/*
 * Checks that a code shared by several names yields the one declared first: 81 gives
 * `CURRENCY_BEGIN`, not `CURRENCY_HONOR`.
 */
import { expect, test } from 'vitest';
import { enumToName } from '../../util/debug/enumToName';
import { ABILTYPE } from './ABILTYPE';

test('a code with several names goes by the first', () => {
  expect([81, 86, 90, 94, 160, 165].map((code) => enumToName(ABILTYPE, code))).toEqual([
    'CURRENCY_BEGIN',
    'CURRENCY_GAMEARENA_ENERGY',
    'CURRENCY_END',
    'MAINTAIN_ABILITY',
    'DROP_CATEGORY_RATE_BEGIN',
    'DROP_CATEGORY_RATE_END',
  ]);
});
