/*
 * Refines equipment and takes it apart, for a fee. For a refining, materialsIn first turns the
 * named slots into checked materials with counts, and the same object then decides what is taken,
 * how likely success is and how far a failure throws the piece back. The fee is the last check in
 * both handlers, because charging already changes the purse. After it the bag is changed, and
 * tellOutcome reports the slots as they then are.
 */
import type { Bag } from '#host/servers/Bag';
import { isBagSlot, makeItem, numberOf } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { ITEMTYPE, isEquipment } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { CraftData } from '#src/gamedata/craft/CraftData';
import { ItemModData } from '#src/gamedata/craft/ItemModData';
import { gradeOf, REFINE_PER_GRADE } from '#src/gamedata/craft/pieceFigures';
import { MATERIAL_KEYS, MATERIALS } from '#src/gamedata/craft/RefineOrder';
import type { CraftIngredient, RefineMaterials } from '#src/gamedata/craft/types';
import { ITEM_DATA } from '#src/loaders/columns';
import * as packets from '#src/net/packets/game/craft';
import type { Item } from '#src/net/packets/values/packedItem';
import { charge } from '../../rules/belongings';
import type { ZoneFamily } from '../../types';
import { isLucky, tellOutcome } from './outcomes';

/** What is left of a piece that has no recipe. */
const DRIFTWOOD = { itemType: ITEMTYPE.NATURAL, itemNo: 1, amount: 6 };

/** Half of the first thing that its recipe names. */
function remainsOf(piece: Item): Item | null {
  const ingredients = CraftData.getIngredients(numberOf(piece, ITEM_DATA.CRAFT_RECIPE));
  const { itemType, itemNo, amount } = ingredients.find(({ generic }) => !generic) ?? DRIFTWOOD;
  return makeItem(itemType, itemNo, Math.ceil(amount / 2));
}

/** What a try takes of the named slots, never more than counts; nothing if one of them isn't what it should be. */
function materialsIn(bag: Bag, talisman: CraftIngredient, slots: readonly number[], counts: readonly number[]) {
  const materials: RefineMaterials = {};
  for (const [i, key] of MATERIAL_KEYS.entries()) {
    // A slot of 0 leaves that material out. Whether it may be missing is decided at the end, where
    // only mat1 and mat2 are demanded.
    if (slots[i] === 0) continue;
    const item = isBagSlot(slots[i]) ? bag.at(slots[i]) : null;
    const { family, cap } = MATERIALS[key];
    // For the talisman the requested count is ignored and its own amount holds. For the others 0
    // or a missing count means 1, and more than the cap is cut: 25 under a cap of 20 becomes 20.
    const count = key === 'mat1' ? talisman.amount : Math.min(counts[i] || 1, cap);
    if (!item || item.quantity < count) return null;
    const isOfFamily = item.itemType === ITEMTYPE.NATURAL && numberOf(item, ITEM_DATA.TYPE) === family;
    // One wrong material spoils the whole try, even an optional one, instead of being left out
    // silently.
    if (!(key === 'mat1' ? CraftData.itemQualifies(talisman, item) : isOfFamily)) return null;
    materials[key] = { item, count };
  }
  return materials.mat1 && materials.mat2 ? materials : null;
}

/** Refining and taking apart. */
export const smithy: ZoneFamily = {
  answers: [
    serve(packets.refine, (player, { itemSlot, materialSlots, materialCounts }) => {
      const { bag } = player.character;
      const piece = bag.at(itemSlot);
      // Besides telling what mat1 must be, this shows whether the piece can be refined at all:
      // without a talisman the request is refused.
      const talisman = piece && isEquipment(piece.itemType) && ItemModData.getRefineMat1(piece.itemType, piece.itemNo);
      if (!talisman || gradeOf(piece.refine) >= ItemModData.REFINE_MAX_GRADE) {
        return tellOutcome(player, codes.MODIFY_ITEM_INVALID_ITEM);
      }
      const materials = materialsIn(bag, talisman, materialSlots, materialCounts);
      if (!materials) return tellOutcome(player, codes.MODIFY_ITEM_INVALID_MATERIAL);
      if (!charge(player, ItemModData.getRefinePrice(piece)))
        return tellOutcome(player, codes.MODIFY_ITEM_NOT_ENOUGH_MONEY);

      // Takes the checked counts, not those from the request, so nothing above the cap is lost.
      // Materials left out pass a count of 0.
      for (const [i, key] of MATERIAL_KEYS.entries()) bag.take(materialSlots[i], materials[key]?.count ?? 0);
      const succeeds = isLucky(player, ItemModData.projectRefineChance(piece, materials));
      const before = gradeOf(piece.refine);
      // Failure can cost grades, unlike success, which adds exactly one. The item used as mat4 has
      // a say in it: a piece at 12 may fall to 10, or stay at 12 with the right one.
      const after = succeeds ? before + 1 : ItemModData.gradeAfterFailure(before, materials.mat4?.item.itemNo);
      bag.slots[itemSlot] = { ...piece, refine: after * REFINE_PER_GRADE };
      const result = succeeds ? codes.MODIFY_ITEM_REFINE_SUCCESS : codes.MODIFY_ITEM_REFINE_FAILED;
      tellOutcome(player, result, itemSlot, ...materialSlots);
    }),

    serve(packets.disassemble, (player, { itemSlot }) => {
      const { bag } = player.character;
      // Asks for a bag slot, which refining doesn't, so a piece in any other slot is refused
      // before the fee.
      const piece = isBagSlot(itemSlot) ? bag.at(itemSlot) : null;
      if (!piece || !isEquipment(piece.itemType)) return tellOutcome(player, codes.MODIFY_ITEM_INVALID_ITEM);
      // Who can't pay for it hears nothing.
      if (!charge(player, ItemModData.getDisassemblyPrice(piece))) return;
      // Taken before the remains are added, so that they can use the slot that comes free. The
      // piece is still at hand to look up its recipe.
      bag.take(itemSlot);
      const remains = remainsOf(piece);
      tellOutcome(player, codes.MODIFY_ITEM_DISASSEMBLE_OK, itemSlot, remains ? bag.add(remains) : 0);
    }),
  ],
};
