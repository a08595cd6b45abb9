/*
 * Answers the requests to craft, refine, drill, set or free gems, open chests and take gear apart.
 * Apart from the relay at the end, the handlers follow one order: check the slots of the player's
 * bag, then take what is spent, then roll or add the outcome, and last push the slots as they now
 * are. The bag is the state they share, and slot 0 stands for no slot. A refusal comes before
 * anything is taken, so it costs nothing.
 */
import { ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import {
  USE_TYPE_CHEST,
  USE_TYPE_PERFECT_DRILL,
  USE_TYPE_SEPARATION_DRILL,
  USE_TYPE_SOCKET_DRILL,
} from '#src/gamedata/bag/useTypes';
import { ITEM_DATA, USE_DATA } from '#src/loaders/columns';
import { purse } from '#src/net/packets/game/bag';
import * as packets from '#src/net/packets/game/craft';
import { encodePackedItem, type Item, isStackable } from '#src/net/packets/values/packedItem';
import { numberAt } from '../../data/rows';
import { isBagSlot, itemOfCell, makeItem, numberOf } from '../../itemRows';
import { serve } from '../../PacketServer';
import { tellSlots } from '../rules/tellSlots';
import type { Player, ZoneFamily } from '../types';

/**
 * Compared directly with a random number from 0 up to 1, unlike the percentages that go through
 * chance.
 */
const CRAFT_CHANCE = 0.75;
/**
 * A piece at this grade is refused; the last try starts from grade 29.
 */
const HIGHEST_GRADE = 30;
/** What may lie in a chest, and what is left of a taken apart item. */
const TREASURES = [8004, 10001, 11301, 12011] as const;
const DRIFTWOOD = 12001;
/** Parts of an item's price. */
const REFINE_FEE = 0.5;
const DISASSEMBLY_FEE = 0.1;

/**
 * With 0 it never succeeds and with 100 it always does, as Math.random stays below 1. At 25, a
 * roll of 0.2499 wins and 0.25 loses.
 */
const chance = (percent: number): boolean => Math.random() * 100 < percent;
/**
 * An empty slot gives null, which equals none of the use types, so callers need no separate test
 * for it.
 */
const typeOf = (item: Item | null): number | null => item && numberOf(item, ITEM_DATA.TYPE);
const isGear = (item: Item | null): item is Item => Boolean(item && !isStackable(item.itemType));

/**
 * Reads the slots at the moment of sending, so it has to come after the changes. A bag.add among
 * the arguments is fine, since arguments are evaluated before the call.
 */
function answer(player: Player, result: number, ...slots: number[]): void {
  player.push(packets.modificationResult, { result, updates: player.character.bag.now(...slots) });
}

/**
 * Rounds the fee up: at a price of 15, a part of 0.5 costs 8 and a part of 0.1 costs 2. On false
 * no purse is sent; on true the money is already gone, so callers must have finished their other
 * checks.
 */
function charge(player: Player, item: Item, part: number): boolean {
  const { bag } = player.character;
  if (!bag.pay(Math.ceil(numberOf(item, ITEM_DATA.STANDARD_PRICE) * part))) return false;
  player.push(purse, { money: bag.purse });
  return true;
}

/** Either tool leaves a free socket; only the perfect one saves the gem. */
const takeGem =
  (perfect: boolean) =>
  (player: Player, { toolSlot, itemSlot }: { toolSlot: number; itemSlot: number }) => {
    const { bag } = player.character;
    const item = bag.at(itemSlot);
    if (!item?.gem) return answer(player, codes.MODIFY_ITEM_NO_SOCKET);
    const tool = perfect ? USE_TYPE_PERFECT_DRILL : USE_TYPE_SEPARATION_DRILL;
    if (typeOf(bag.at(toolSlot)) !== tool) return answer(player, codes.MODIFY_ITEM_INVALID_MATERIAL);
    const gem = makeItem(ITEMTYPE.GEM, item.gem)!;
    // The tool's slot is passed along because one tool is taken from it before the gem is added.
    // The other tool destroys the gem and needs no room.
    if (perfect && !bag.hasRoomFor(gem, toolSlot)) return answer(player, codes.MODIFY_ITEM_DRILL_FAILED);
    bag.take(toolSlot);
    // A new object replaces the old one in the slot, while item keeps its former values.
    bag.slots[itemSlot] = { ...item, gem: 0, gemOpt: 0 };
    const result = perfect ? codes.MODIFY_ITEM_DEGEM_PERFECT : codes.MODIFY_ITEM_DEGEM_IMPERFECT;
    return answer(player, result, toolSlot, itemSlot, perfect ? bag.add(gem) : 0);
  };

/** Making and changing items, with luck. */
export const craft: ZoneFamily = {
  answers: [
    // Until the world has recipes, anything is made of one of each material
    serve(packets.craft, (player: Player, { itemType, itemNo, slots, protectSlot = 0 }) => {
      const { bag } = player.character;
      const made = makeItem(itemType, itemNo);
      const materials = slots.filter((slot) => slot !== 0);
      // The indexOf test refuses a slot named twice: for 5, 5 the second entry has index 1 but is
      // first found at 0. Without it one item could pay for two.
      const areThere = materials.every((slot, i) => isBagSlot(slot) && bag.at(slot) && materials.indexOf(slot) === i);
      // The length has to be tested by itself, because every is true for an empty list.
      if (!made || materials.length === 0 || !areThere || !bag.hasRoomFor(made, ...materials)) {
        const code = codes.CRAFT_STATUS_BAD_MATERIALS;
        return player.push(packets.modificationNews, { objectIdx: player.objectIdx, code });
      }
      const succeeds = Math.random() < CRAFT_CHANCE;
      // The protecting item is taken only after a failed roll; success skips the call. If
      // something was taken, the materials stay.
      const isSaved = !succeeds && bag.take(protectSlot) !== null;
      if (!isSaved) for (const slot of materials) bag.take(slot);
      const newSlot = succeeds ? bag.add(made) : 0;
      const [head, data] = encodePackedItem(newSlot ? bag.at(newSlot) : null);
      player.push(packets.craftResult, {
        result: succeeds ? 0 : 1,
        newSlot,
        markers: slots.map((slot) => (slot === 0 || isSaved ? packets.MATERIAL_KEPT : slot)),
        head,
        data,
      });
      tellSlots(player, ...materials, protectSlot, newSlot);
    }),

    serve(packets.insertGem, (player: Player, { itemSlot, gemSlot }) => {
      const { bag } = player.character;
      const item = bag.at(itemSlot);
      // A filled gemOpt blocks the socket as well as a missing one does.
      if (!item?.socketed || item.gemOpt) return answer(player, codes.MODIFY_ITEM_NO_SOCKET);
      // The type is looked at before the take, so an item that isn't a gem stays in the bag.
      const gem = bag.at(gemSlot)?.itemType === ITEMTYPE.GEM && bag.take(gemSlot);
      if (!gem) return answer(player, codes.MODIFY_ITEM_INVALID_MATERIAL);
      bag.slots[itemSlot] = { ...item, gem: gem.itemNo, gemOpt: gem.itemNo };
      answer(player, codes.MODIFY_ITEM_GEM_SUCCESS, itemSlot, gemSlot);
    }),

    serve(packets.openChest, (player: Player, { itemSlot }) => {
      const { bag } = player.character;
      // Drawn before the checks, since the room needed depends on what comes out. A roll of 0.6
      // over four entries gives 2.4, so index 2.
      const treasure = itemOfCell(TREASURES[Math.floor(Math.random() * TREASURES.length)])!;
      if (typeOf(bag.at(itemSlot)) !== USE_TYPE_CHEST || !bag.hasRoomFor(treasure, itemSlot)) {
        return answer(player, codes.MODIFY_ITEM_INVALID_ITEM);
      }
      bag.take(itemSlot);
      answer(player, codes.MODIFY_ITEM_CHEST_OK, bag.add(treasure), itemSlot);
    }),

    // Who can't pay for it hears nothing
    serve(packets.disassemble, (player: Player, { itemSlot }) => {
      const { bag } = player.character;
      const item = bag.at(itemSlot);
      const rest = itemOfCell(DRIFTWOOD, 3)!;
      if (!isGear(item) || !bag.hasRoomFor(rest, itemSlot)) return answer(player, codes.MODIFY_ITEM_INVALID_ITEM);
      // Comes after the other checks, because it moves money, and before the take, so that a piece
      // nobody paid for stays whole.
      if (!charge(player, item, DISASSEMBLY_FEE)) return;
      bag.take(itemSlot);
      answer(player, codes.MODIFY_ITEM_DISASSEMBLE_OK, itemSlot, bag.add(rest));
    }),

    serve(packets.refine, (player: Player, { itemSlot, materialSlots, materialCounts }) => {
      const { bag } = player.character;
      const item = bag.at(itemSlot);
      // The refine value holds 16 for each grade, so 48 is grade 3. An empty slot counts as 0 here
      // and is refused by isGear below.
      const grade = (item?.refine ?? 0) / 16;
      if (!isGear(item) || grade >= HIGHEST_GRADE) return answer(player, codes.MODIFY_ITEM_INVALID_ITEM);
      // A count of 0 still asks for one. The piece itself can't serve as its own material.
      const isThere = (slot: number, i: number) =>
        slot !== itemSlot && isBagSlot(slot) && (bag.at(slot)?.quantity ?? 0) >= Math.max(1, materialCounts[i]);
      // The last two are optional
      if (!materialSlots.every((slot, i) => isThere(slot, i) || (slot === 0 && i >= 2))) {
        return answer(player, codes.MODIFY_ITEM_INVALID_MATERIAL);
      }
      if (!charge(player, item, REFINE_FEE)) return answer(player, codes.MODIFY_ITEM_NOT_ENOUGH_MONEY);
      // The materials are spent before the roll and don't come back if it fails.
      for (const [i, slot] of materialSlots.entries()) bag.take(slot, Math.max(1, materialCounts[i]));
      // The entry is that of the grade being tried for: from grade 4 it reads number 5. Weapons
      // use 3 as the last argument and other gear 1.
      const succeeds = chance(numberAt('list_upgrade', grade + 1, item.itemType === ITEMTYPE.WEAPON ? 3 : 1));
      // Success adds one grade, say from 48 to 64; failure leaves the piece as it was.
      if (succeeds) bag.slots[itemSlot] = { ...item, refine: item.refine + 16 };
      const result = succeeds ? codes.MODIFY_ITEM_REFINE_SUCCESS : codes.MODIFY_ITEM_REFINE_FAILED;
      answer(player, result, itemSlot, ...materialSlots);
    }),

    serve(packets.drill, (player: Player, { toolSlot, itemSlot }) => {
      const { bag } = player.character;
      const item = bag.at(itemSlot);
      const drill = bag.at(toolSlot);
      if (!isGear(item)) return answer(player, codes.MODIFY_ITEM_INVALID_ITEM);
      if (item.socketed) return answer(player, codes.MODIFY_ITEM_ALREADY_SOCKETED);
      if (!drill || typeOf(drill) !== USE_TYPE_SOCKET_DRILL) return answer(player, codes.MODIFY_ITEM_INVALID_MATERIAL);
      // The drill is used up whatever the roll gives. The reference taken above still tells its
      // percentage afterwards.
      bag.take(toolSlot);
      const succeeds = chance(numberOf(drill, USE_DATA.AFFECTED_AMOUNT));
      if (succeeds) bag.slots[itemSlot] = { ...item, socketed: true };
      const result = succeeds ? codes.MODIFY_ITEM_DRILL_SUCCESS : codes.MODIFY_ITEM_DRILL_FAILED;
      answer(player, result, toolSlot, itemSlot);
    }),

    serve(packets.degem, takeGem(false)),
    serve(packets.degemPerfect, takeGem(true)),

    serve(packets.modificationDone, (player: Player, { payload }) =>
      player.tellOthers(packets.modificationNews, { objectIdx: player.objectIdx, payload }),
    ),
  ],
};
