/*
 * Lets players work on their items with single-use tools: drilling sockets, setting and freeing
 * gems, repairing or rerolling with hammers, and opening chests. The handlers look at tool and
 * piece first, spend the tool, and then put a changed copy of the piece into its slot. Rolls go
 * through isLucky and anyOf, so they follow the random source of the zones. Outcomes are reported
 * by tellOutcome, except for hammers, which have a packet of their own.
 */
import { itemOfCell, makeItem, numberOf } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { ITEM_LIFESPAN_MAX, ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { USE_TYPE_CHEST, USE_TYPE_REPAIR_TOOL } from '#src/gamedata/bag/useTypes';
import { canSocketGem } from '#src/gamedata/craft/canSocketGem';
import { GemData } from '#src/gamedata/craft/GemData';
import { hammerWorkOf, socketWorkOf, takesHammerWork, takesSocketWork } from '#src/gamedata/craft/tools';
import { EQUIP_DATA, USE_DATA } from '#src/loaders/columns';
import * as packets from '#src/net/packets/game/craft';
import { repairedWithTool, repairWithTool } from '#src/net/packets/game/trade/shops';
import type { Item } from '#src/net/packets/values/packedItem';
import type { Player, ZoneFamily } from '../../types';
import { contentsOf } from '../trade/mallCatalog';
import { anyOf, isLucky, tellOutcome } from './outcomes';

/** What may lie in a chest. */
const TREASURES = [8004, 10001, 11301, 12011] as const;

/**
 * The item type has to be tested first, since the column read after it belongs to the data of
 * usable items.
 */
const isTool = (item: Item | null, useType: number): item is Item =>
  item?.itemType === ITEMTYPE.USE && numberOf(item, USE_DATA.TYPE) === useType;

/** Either tool leaves a free socket; only the perfect one saves the gem. */
const takeGem =
  (work: 'degem' | 'degemPerfect') =>
  (player: Player, { toolSlot, itemSlot }: { toolSlot: number; itemSlot: number }) => {
    const { bag } = player.character;
    const [tool, piece] = [bag.at(toolSlot), bag.at(itemSlot)];
    if (!piece?.gem) return tellOutcome(player, codes.MODIFY_ITEM_NO_SOCKET);
    if (!tool || socketWorkOf(tool) !== work) return tellOutcome(player, codes.MODIFY_ITEM_INVALID_MATERIAL);
    // False for the imperfect work, so the later tests of gem skip the room check and the add.
    const gem = work === 'degemPerfect' && makeItem(ITEMTYPE.GEM, piece.gem);
    // Must stand before the take, or a full bag would cost both tool and gem. The tool's slot is
    // named because the last tool of a stack leaves it free for the gem.
    if (gem && !bag.hasRoomFor(gem, toolSlot)) return tellOutcome(player, codes.MODIFY_ITEM_DRILL_FAILED);
    bag.take(toolSlot);
    // Clears gemOpt along with gem but leaves socketed as it was, which lets another gem go in.
    bag.slots[itemSlot] = { ...piece, gem: 0, gemOpt: 0 };
    const result = gem ? codes.MODIFY_ITEM_DEGEM_PERFECT : codes.MODIFY_ITEM_DEGEM_IMPERFECT;
    return tellOutcome(player, result, toolSlot, itemSlot, gem ? bag.add(gem) : 0);
  };

/**
 * Returns a changed copy and touches neither bag nor hammer. A reroll changes the stat alone;
 * other work fills up the lifespan and may cost durability.
 */
function hammered(player: Player, piece: Item, hammer: Item): Item {
  const work = hammerWorkOf(hammer);
  if (work === 'reroll') {
    // Rows are counted from 1, because 0 means no stat. Those without a name are left out of the
    // draw, and if none is left the stat becomes 0.
    const rows = Array.from({ length: GemData.STAT_ROW_MAX }, (_, i) => i + 1);
    const stat = anyOf(player, rows.filter(GemData.getName)) ?? 0;
    return { ...piece, statsOpt: stat, gemOpt: stat };
  }
  // Rare gear, known by the word before its name, takes no harm.
  const harm = work === 'roughRepair' && !numberOf(piece, EQUIP_DATA.PREFIX) ? 1 : 0;
  // A rough repair of ordinary gear takes durability from 30 to 29, and at 0 it stays 0.
  return { ...piece, lifespan: ITEM_LIFESPAN_MAX, durability: Math.max(piece.durability - harm, 0) };
}

/** What players do to their things by themselves: with drills, gems, picks and hammers. And chests. */
export const tools: ZoneFamily = {
  answers: [
    serve(packets.drill, (player, { toolSlot, itemSlot }) => {
      const { bag } = player.character;
      const [drill, piece] = [bag.at(toolSlot), bag.at(itemSlot)];
      if (!piece || !canSocketGem(piece.itemType)) return tellOutcome(player, codes.MODIFY_ITEM_INVALID_ITEM);
      if (piece.socketed) return tellOutcome(player, codes.MODIFY_ITEM_ALREADY_SOCKETED);
      if (!drill || socketWorkOf(drill) !== 'drill') return tellOutcome(player, codes.MODIFY_ITEM_INVALID_MATERIAL);
      // Spent before the roll, so a failed try costs the drill as well. The piece itself is
      // unharmed.
      bag.take(toolSlot);
      const succeeds = isLucky(player, numberOf(drill, USE_DATA.AFFECTED_AMOUNT));
      if (succeeds) bag.slots[itemSlot] = { ...piece, socketed: true };
      tellOutcome(
        player,
        succeeds ? codes.MODIFY_ITEM_DRILL_SUCCESS : codes.MODIFY_ITEM_DRILL_FAILED,
        toolSlot,
        itemSlot,
      );
    }),

    // The gem takes the place of a rolled stat.
    serve(packets.insertGem, (player, { itemSlot, gemSlot }) => {
      const { bag } = player.character;
      const piece = bag.at(itemSlot);
      if (!piece || !takesSocketWork(piece, 'gem')) return tellOutcome(player, codes.MODIFY_ITEM_NO_SOCKET);
      // The take runs only if the type fits, so another item named by mistake isn't lost.
      const gem = bag.at(gemSlot)?.itemType === ITEMTYPE.GEM && bag.take(gemSlot);
      if (!gem) return tellOutcome(player, codes.MODIFY_ITEM_INVALID_MATERIAL);
      // Clears statsOpt in the same step, as gemOpt now stands for the gem and no longer for the
      // rolled stat.
      bag.slots[itemSlot] = { ...piece, gem: gem.itemNo, gemOpt: gem.itemNo, statsOpt: 0 };
      tellOutcome(player, codes.MODIFY_ITEM_GEM_SUCCESS, itemSlot, gemSlot);
    }),

    serve(packets.degem, takeGem('degem')),
    serve(packets.degemPerfect, takeGem('degemPerfect')),

    serve(repairWithTool, (player, { toolSlot, combinedSlot }) => {
      const { bag } = player.character;
      const [hammer, piece] = [bag.at(toolSlot), bag.at(combinedSlot)];
      // A wrong tool or piece gets no answer at all, unlike in the handlers that use tellOutcome.
      if (!isTool(hammer, USE_TYPE_REPAIR_TOOL) || !piece || !takesHammerWork(piece, hammerWorkOf(hammer))) return;
      bag.take(toolSlot);
      // Tool and piece were read before the take, so the work can still be told from a hammer that
      // is already gone.
      bag.slots[combinedSlot] = hammered(player, piece, hammer);
      player.push(repairedWithTool, { updates: bag.now(toolSlot, combinedSlot) });
    }),

    serve(packets.openChest, (player, { itemSlot }) => {
      const { bag } = player.character;
      // Fetched before the bag changes, because contentsOf needs the chest itself and not just its
      // slot.
      const chest = bag.at(itemSlot);
      if (!chest || !isTool(chest, USE_TYPE_CHEST)) return tellOutcome(player, codes.MODIFY_ITEM_INVALID_ITEM);
      // A set box of the mall holds what its card said; any other chest a surprise.
      const pieces = contentsOf(chest).flatMap(({ itemType, itemNo }) => makeItem(itemType, itemNo) ?? []);
      if (pieces.length === 0) pieces.push(itemOfCell(anyOf(player, TREASURES))!);
      // No take comes before this, unlike with the other tools: addAll gets the chest's slot along
      // with the pieces. A falsy result is told as a refusal, so the bag must then be as it was,
      // with the chest still in it.
      const slots = bag.addAll(pieces, itemSlot);
      if (slots) tellOutcome(player, codes.MODIFY_ITEM_CHEST_OK, ...slots, itemSlot);
      else tellOutcome(player, codes.MODIFY_ITEM_INVALID_ITEM);
    }),
  ],
};
