import { ITEMTYPE } from '../../constants/items';
import { from } from '../PacketEvents';
import type { Request } from '../PacketType';
import * as packets from '../packets/game/craft';
import { decodePackedItem, packedSlotToLocation } from '../packets/values/packedItem';
import type { GameClientCore, GameFamily } from './GameClientCore';

type Ingredient = { slot: number; amount: number } | null | undefined;

export interface PendingCraft {
  itemType: number;
  /** The four positions as sent. */
  ingredients: Ingredient[];
  protectSlot: number;
}

export type ModifyAction = 'gem' | 'chest' | 'disassemble' | 'refine' | 'drill' | 'degem';

/** A request that wasn't answered by then is given up: the server drops some without a word. */
export const ANSWER_MS = 8000;

/**
 * Crafting and changing items. The replies don't say what they answer, so only one request of each kind is open at a
 * time; while one is, the next isn't sent, and its method gives back false.
 */
export const craft = {
  events: {
    craft_result: from(packets.craftResult, (reply, client: GameClientCore) => {
      const pending = client._pendingCraft;
      client._pendingCraft = null;
      const { result } = reply;
      const consumed = (pending?.ingredients ?? []).flatMap((ingredient, i) =>
        ingredient && reply.markers[i] !== packets.MATERIAL_KEPT ? [ingredient] : [],
      );
      const protectedFailure = result !== 0 && consumed.length === 0 && !!pending?.protectSlot;
      return { result, consumed, protectedFailure, newItem: madeItem(reply, pending?.itemType) };
    }),
    craft_status: from(packets.modificationNews, ({ objectIdx, code }, client: GameClientCore) => {
      if (code === undefined) return undefined;
      client._pendingCraft = null;
      return { objectIdx, code };
    }),
    modify_item_done: from(packets.modificationNews, ({ objectIdx, payload }) =>
      payload === undefined ? undefined : { objectIdx, payload },
    ),
    modify_item_result: from(packets.modificationResult, ({ result, updates }, client: GameClientCore) => {
      const action = client._pendingModifyAction;
      client._pendingModifyAction = null;
      return { action, result, updates };
    }),
  },

  requests: {
    /** Four positions, each with its stack or empty; a protection item is spent in their place when it fails. */
    craft(itemType: number, itemNo: number, ingredientSlots: Ingredient[], protectSlot = 0): boolean {
      if (this._pendingCraft && isOpen(this._craftSentAt)) return false;
      const slots = ingredientSlots.map((ingredient) => ingredient?.slot ?? 0);
      this.request(packets.craft, { itemType, itemNo, slots, protectSlot: protectSlot || undefined });
      this._pendingCraft = { itemType, ingredients: ingredientSlots, protectSlot };
      this._craftSentAt = performance.now();
      return true;
    },

    modifyItemGem(itemSlot: number, gemSlot: number): boolean {
      return modify(this, 'gem', packets.insertGem, { itemSlot, gemSlot });
    },

    openChest(itemSlot: number): boolean {
      return modify(this, 'chest', packets.openChest, { toolSlot: 0, itemSlot });
    },

    modifyItemDisassemble(itemSlot: number): boolean {
      return modify(this, 'disassemble', packets.disassemble, { toolSlot: 0, itemSlot });
    },

    /** Two materials are a must; the third, and a protection item as the fourth, are optional. */
    modifyItemRefine(
      itemSlot: number,
      mat1Slot: number,
      mat2Slot: number,
      mat3Slot = 0,
      mat4Slot = 0,
      mat1Count = 0,
      mat2Count = 0,
      mat3Count = 0,
      mat4Count = 0,
    ): boolean {
      const materialSlots = [mat1Slot, mat2Slot, mat3Slot, mat4Slot];
      const materialCounts = [mat1Count, mat2Count, mat3Count, mat4Count];
      return modify(this, 'refine', packets.refine, { toolSlot: 0, itemSlot, materialSlots, materialCounts });
    },

    modifyItemDrill(toolSlot: number, itemSlot: number): boolean {
      return modify(this, 'drill', packets.drill, { toolSlot, itemSlot });
    },

    modifyItemDegem(toolSlot: number, itemSlot: number): boolean {
      return modify(this, 'degem', packets.degem, { toolSlot, itemSlot });
    },

    modifyItemDegemPerfect(toolSlot: number, itemSlot: number): boolean {
      return modify(this, 'degem', packets.degemPerfect, { toolSlot, itemSlot });
    },

    /** Shows the players nearby how it went. */
    modifyItemDone(itemType: number, itemNo: number, kind = 0): void {
      this.request(packets.modificationDone, { payload: ((kind << 24) | (itemNo << 5) | itemType) >>> 0 });
    },
  },
} satisfies GameFamily;

function modify<Sent>(
  client: GameClientCore,
  action: ModifyAction,
  kind: Request<unknown, Sent>,
  record: Sent,
): boolean {
  if (client._pendingModifyAction && isOpen(client._modifySentAt)) return false;
  client.request(kind, record);
  client._pendingModifyAction = action;
  client._modifySentAt = performance.now();
  return true;
}

const isOpen = (sentAt: number): boolean => performance.now() - sentAt < ANSWER_MS;

/** A made gem comes with its stack's size in the low half of the data word, which can read 0. */
function madeItem({ newSlot, head, data = 0 }: { newSlot: number; head?: number; data?: number }, itemType?: number) {
  if (head === undefined) return null;
  const item = decodePackedItem(head, itemType === ITEMTYPE.GEM ? Math.max(1, data & 0xffff) : data);
  const place = packedSlotToLocation(newSlot);
  return place && item ? { ...place, item } : null;
}
