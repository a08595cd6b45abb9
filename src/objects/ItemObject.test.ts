/*
 * Checks which name and model a dropped item takes, using a stub pawn that only records its model.
 */
import { expect, test, vi } from 'vitest';
import { ITEMTYPE } from '../constants/items';
import { serveTables } from '../gamedata/testing/serveTables';
import { ItemObject } from './ItemObject';

test.each([
  [{ itemType: ITEMTYPE.MONEY, money: 340 }, '340 Zivev', 0],
  [{ itemType: ITEMTYPE.USE, itemNo: 1, quantity: 1 }, 'Flask', 4],
  [{ itemType: ITEMTYPE.USE, itemNo: 1, quantity: 5 }, 'Flask (5)', 4],
  [{ itemType: ITEMTYPE.MOUNT, itemNo: 1 }, 'Item', 0],
])('%j lies there as "%s"', (item, name, model) => {
  // The table holds this single row, so the mount finds none and falls back to "Item" and model 0.
  serveTables({ items: { [ITEMTYPE.USE]: { 1: { FIELD_MODEL: 4, STRING_KEY: 'Flask' } } } });
  const setModel = vi.fn();
  const drop = Object.assign(new ItemObject(), { pawn: { setModel, createNamePlate() {} } });
  drop.setItem(item);
  expect([drop.name, setModel.mock.calls]).toEqual([name, [[model]]]);
});
