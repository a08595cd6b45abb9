/*
 * Gives two blank characters their models in turn and checks that nothing passes from the first to
 * the second.
 */
import { expect, test } from 'vitest';
import '../gamedata/models.list';
import { serveTables } from '../gamedata/testing/serveTables';
import type { MyCharacter } from './MyCharacter';
import { makePlayerModels } from './playerModels';

test('the next character finds nothing of the one before', () => {
  serveTables({});
  const [first, next] = [{}, {}] as MyCharacter[];
  makePlayerModels(first);
  first.inventory.setMoney(500);
  makePlayerModels(next);
  expect(next.inventory.money).toBeNull();
  expect(Object.keys(next)).toEqual(expect.arrayContaining(['inventory', 'hotIcons', 'skills', 'ingStatus']));
  // Identity is compared because a maker that handed out one shared model would still fill every
  // field.
  for (const field of Object.keys(next) as (keyof PlayerModels)[]) expect(next[field], field).not.toBe(first[field]);
});
