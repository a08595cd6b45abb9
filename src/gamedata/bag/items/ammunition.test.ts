/*
 * Checks that a material's row gives both its ammunition channel and its projectile's effect row,
 * or -1 for each.
 */
import { expect, test } from 'vitest';
import { ITEMTYPE } from '#src/constants/items';
import { AMMO_TYPE } from '#src/loaders/columns';
import { serveTables } from '../../testing/serveTables';
import { ammoListEffectRow, ammoSlotForItem } from './ammunition';

test('ammunition knows its channel and its projectile', () => {
  const materials = { 1: { TYPE: AMMO_TYPE.SHELL, EFFECT: 12 }, 2: { TYPE: 421 } };
  const ask = (itemNo: number) => [ammoSlotForItem({ itemType: ITEMTYPE.NATURAL, itemNo }), ammoListEffectRow(itemNo)];
  serveTables({ items: { [ITEMTYPE.NATURAL]: materials } });
  // Material 2 has a row, but type 421 has no channel and no effect is given; 0 and -1 are never
  // looked up.
  expect([1, 2, 0, -1, 999].map(ask)).toEqual([[2, 12], ...new Array(4).fill([-1, -1])]);
  expect(ammoSlotForItem({ itemType: ITEMTYPE.USE, itemNo: 1 })).toBe(-1);
  serveTables({});
  expect(ask(1)).toEqual([-1, -1]);
});
