/*
 * Feeds craft and modify-item packets through a test session's `tell` and checks what they leave
 * behind: quantities in the bag, chat lines in `told`, gem bursts on a pawn and the message
 * relayed through `gn`. The bag cases compare quantities in the order of the item list, so that
 * order is part of what they expect.
 */
import { expect, test, vi } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '../../constants/items';
import * as codes from '../../constants/serverCodes';
import { newItem } from '../../gamedata/bag/items/newItem';
import { serveTables } from '../../gamedata/testing/serveTables';
import { CharObject } from '../../objects/CharObject';
import { CharPawn } from '../../pawns/avatar/CharPawn';
import { openSession, PLAYER_IDX } from './testing/openSession';

const gems = (slotNo: number, itemNo: number, quantity: number) => ({
  ...newItem(ITEMTYPE.GEM, itemNo, quantity),
  location: ITEMLOC.INVENTORY,
  slotNo,
});
/**
 * The packed number by which a reply names inventory slot 0.
 */
const FIRST_SLOT = 12;

// In the first row 3 + 4 burn from 10 and leave 3, and the gem made joins 40 to give 41. In the
// last row all 10 burn, so slot 0 is emptied before the new gem lands there, listed behind the 40.
test.each([
  ['two ingredients of one stack', [3, 4], gems(1, 302, 1), [3, 41]],
  ['a count that is right already', [1], gems(1, 302, 41), [9, 41]],
  ['the slot of a stack that burned', [10], gems(0, 301, 1), [40, 1]],
])('the bag after a craft: %s', (_, amounts, made, left) => {
  serveTables({});
  const { player, tell } = openSession();
  player.inventory.setItems([gems(0, 301, 10), gems(1, 302, 40)]);
  const consumed = amounts.map((amount) => ({ slot: FIRST_SLOT, amount }));
  tell('craft_result', { result: 0, consumed, newItem: { ...made, item: made } });
  expect(player.inventory.items.map(({ quantity }) => quantity)).toEqual(left);
});

test('a result is read by what was asked, and one that nobody asked for says nothing', () => {
  const { tell, told } = openSession();
  // One result code goes in under three actions; the null one must stay silent.
  for (const action of ['drill', 'degem', null] as const) {
    tell('modify_item_result', { action, result: codes.MODIFY_ITEM_DRILL_FAILED, updates: [] });
  }
  expect(told).toEqual(['Drilling failed.', 'Gem removal failed.']);
});

test("a gem glints on its piece's hand, for the player once, and for those who watch", () => {
  serveTables({});
  const { player, gn, tell } = openSession();
  const other = Object.assign(new CharObject(), { serverObjectIdx: 2 });
  GZM.objects!.addObject(other);
  const [own, others] = [player, other].map((each) => {
    const playWeaponGemBurst = vi.fn();
    // Built on the prototype, it passes `instanceof CharPawn` without running the constructor.
    each.pawn = Object.assign(Object.create(CharPawn.prototype), {
      playWeaponGemBurst,
      setWeaponGemEffect() {},
      setRefineShine() {},
    });
    return playWeaponGemBurst.mock.calls;
  });
  const relay = vi.spyOn(gn, 'modifyItemDone');
  const item = { ...newItem(ITEMTYPE.SHIELD, 2), socketed: true };
  const updates = [{ location: ITEMLOC.INVENTORY, slotNo: 0, item }];
  tell('modify_item_result', { action: 'gem', result: codes.MODIFY_ITEM_GEM_SUCCESS, updates });
  // The player's own index and the unknown 99 must add no burst.
  for (const objectIdx of [PLAYER_IDX, 2, 99]) tell('modify_item_done', { objectIdx, payload: ITEMTYPE.WEAPON });
  expect([own, others]).toEqual([[[true]], [[false]]]);
  expect(relay).toHaveBeenCalledWith(ITEMTYPE.SHIELD, 2, codes.MODIFY_DONE_GEM);
});
