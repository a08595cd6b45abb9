/** How making and changing things went: the bag follows, the player is told, and everybody near sees it. */

import { SND } from '../../audio/SND';
import { ITEMTYPE } from '../../constants/items';
import * as codes from '../../constants/serverCodes';
import { isSameKind } from '../../gamedata/bag/items/isSameItem';
import { stackQty } from '../../gamedata/craft/CraftData';
import { isStackable, type SlotUpdate } from '../../net/packets/values/packedItem';
import type { CharObject } from '../../objects/CharObject';
import { CharPawn } from '../../pawns/avatar/CharPawn';
import { playerAt } from './actors';
import type { Session } from './Session';
import type { ZoneEvents } from './types';

type Modified = ZoneEvents['modify_item_result'];

/**
 * A code without an entry here is passed over in silence by `onCraftRefused`.
 */
const REFUSALS: Readonly<Record<number, string>> = {
  [codes.CRAFT_STATUS_NOT_ENOUGH_RESOURCE]: 'You do not have enough HP/MP to craft this.',
  [codes.CRAFT_STATUS_BAD_MATERIALS]: 'Your materials no longer match this recipe.',
  [codes.CRAFT_STATUS_NO_SKILL]: 'You lack the crafting skill for this recipe.',
};

/** By what was asked for, since the requests share their result codes. */
const LINES: Readonly<Record<NonNullable<Modified['action']>, { [result: number]: string; otherwise: string }>> = {
  gem: {
    [codes.MODIFY_ITEM_GEM_SUCCESS]: 'Gem inserted.',
    otherwise: 'That item cannot hold a gem, or already has one.',
  },
  drill: {
    [codes.MODIFY_ITEM_DRILL_SUCCESS]: 'Drilling succeeded -- a socket opened.',
    [codes.MODIFY_ITEM_ALREADY_SOCKETED]: 'That item has already been drilled.',
    otherwise: 'Drilling failed.',
  },
  degem: {
    [codes.MODIFY_ITEM_DEGEM_IMPERFECT]: 'The gem was destroyed freeing the socket.',
    [codes.MODIFY_ITEM_DEGEM_PERFECT]: 'The gem was recovered.',
    otherwise: 'Gem removal failed.',
  },
  disassemble: { [codes.MODIFY_ITEM_DISASSEMBLE_OK]: 'Item disassembled.', otherwise: 'Disassembly failed.' },
  chest: { [codes.MODIFY_ITEM_CHEST_OK]: 'You opened the box.', otherwise: 'The box could not be opened.' },
  refine: {
    [codes.MODIFY_ITEM_REFINE_SUCCESS]: 'Refine succeeded!',
    [codes.MODIFY_ITEM_REFINE_FAILED]: 'Refine failed.',
    [codes.MODIFY_ITEM_INVALID_ITEM]: 'That item cannot be refined.',
    [codes.MODIFY_ITEM_NOT_ENOUGH_MONEY]: 'You do not have enough ruridu to refine this.',
    otherwise: 'Refine materials were invalid.',
  },
};

/** Of the word that tells of another's work. */
const KIND_SHIFT = 24;
/**
 * Masks the low five bits, 0 to 31. A payload of 0x02000005 splits into kind 2 and item type 5.
 */
const ITEM_TYPE_BITS = 0x1f;

/** The reply names what burned, but not what is left of it. */
export function onCrafted(crafted: ZoneEvents['craft_result'], { player }: Session): void {
  const { result, consumed, newItem, protectedFailure } = crafted;
  const { inventory } = player;
  // Two ingredients may come from one stack.
  const burned = new Map<number, number>();
  // Amounts are summed per slot first: 3 and 4 from a stack of 10 must leave 3. Two separate
  // updates would each subtract from the full stack and give 7 and 6.
  for (const { slot, amount } of consumed) burned.set(slot, (burned.get(slot) ?? 0) + amount);
  // A slot that holds nothing yields no update. A stack used up yields a null item, which empties
  // its slot.
  const updates = [...burned].flatMap(([slot, amount]): SlotUpdate[] => {
    const stack = inventory.findBySlot(slot);
    if (!stack) return [];
    const quantity = stackQty(stack) - amount;
    return [{ location: stack.location, slotNo: stack.slotNo, item: quantity > 0 ? { ...stack, quantity } : null }];
  });
  if (newItem) {
    const { location, slotNo, item } = newItem;
    // The made item may land in a slot that this same craft has just drawn from, and the bag
    // itself has not changed yet, so the pending updates are searched first.
    const spent = updates.find((each) => each.location === location && each.slotNo === slotNo);
    // A pending null means that the stack burned away and there is nothing to join. This is why
    // `spent` itself is tested: falling back on a null item would find the old stack, still in the
    // bag.
    const there = spent ? spent.item : inventory.findByLocSlot(location, slotNo);
    // The reply may count the one that was made, and not the stack that it joins.
    const least = there && isStackable(item.itemType) && isSameKind(item, there) ? there.quantity + 1 : 0;
    // If the reply says 1 and the slot holds 40 of the same kind, 41 is stored; if it says 41
    // already, 41 stays. The update goes in last, because it may name a slot that an earlier one
    // empties.
    updates.push({ location, slotNo, item: { ...item, quantity: Math.max(item.quantity, least) } });
  }
  inventory.updateSlots(updates);

  // Used only in the failure line below; a success never mentions the protection item.
  const isSaved = protectedFailure ? ' Your protection item was used up; your materials are safe.' : '';
  GCM.system(result === 0 ? 'Crafting succeeded.' : `Crafting failed.${isSaved}`);
  // Any result other than 0 shows as a failure, to the player and to those around.
  showAll(player, result === 0 ? codes.MODIFY_DONE_SUCCESS : codes.MODIFY_DONE_FAILED);
}

export function onCraftRefused({ code }: ZoneEvents['craft_status']): void {
  if (REFUSALS[code]) GCM.system(REFUSALS[code]);
}

/** What was spent and what came of it arrives as slots. Only the telling of a refine waits for its bar. */
export function onModified(modified: Modified, { player }: Session): void {
  player.inventory.updateSlots(modified.updates);
  // The telling is wrapped up so that the refine bar can run it later. The slots are already
  // updated by then and do not wait.
  const present = () => tell(modified, player);
  // Without a refine bar on screen there is nothing to wait for, and the result is told at once.
  if (modified.action === 'refine' && ui._refineProgress) ui._refineProgress.setResult(present);
  else present();
}

/**
 * The player's own work was shown when its result arrived, so the echo of it is skipped, as is a
 * worker who cannot be found.
 */
export function onOthersWork({ objectIdx, payload }: ZoneEvents['modify_item_done'], { player }: Session): void {
  const worker = playerAt(objectIdx);
  // The unsigned shift keeps the kind between 0 and 255 even when the payload's top bit is set.
  if (worker && worker !== player) burst(worker, payload >>> KIND_SHIFT, payload & ITEM_TYPE_BITS);
}

function tell({ action, result, updates }: Modified, player: CharObject): void {
  // A result without a pending request has changed the bag by now, but gets no line, sound or
  // effect.
  if (!action) return;
  // A result that the action has no line for falls back on its `otherwise`, so a code that belongs
  // to another action still reads sensibly.
  GCM.system(LINES[action][result] ?? LINES[action].otherwise);
  if (action === 'chest' && result === codes.MODIFY_ITEM_CHEST_OK) {
    SoundEvents.ui(SND.ITEM_PICKUP);
  } else if (action === 'drill' && result === codes.MODIFY_ITEM_DRILL_SUCCESS) {
    // Shown and heard here only: unlike gem and refine, drilling sends nothing on through
    // `netGame`.
    show(player, codes.MODIFY_DONE_SUCCESS);
  } else if (action === 'gem' && result === codes.MODIFY_ITEM_GEM_SUCCESS) {
    // The updates may also hold emptied slots or other items, so the piece is picked out by its
    // socket. If none is found, type and number fall back to 0 in `showAll`.
    const piece = updates.find(({ item }) => item?.socketed)?.item;
    showAll(player, codes.MODIFY_DONE_GEM, piece?.itemType, piece?.itemNo);
  } else if (action === 'refine' && result === codes.MODIFY_ITEM_REFINE_SUCCESS) {
    showAll(player, codes.MODIFY_DONE_SUCCESS);
  } else if (action === 'refine' && result === codes.MODIFY_ITEM_REFINE_FAILED) {
    showAll(player, codes.MODIFY_DONE_FAILED);
  }
}

function showAll(player: CharObject, kind: number, itemType = 0, itemNo = 0): void {
  show(player, kind, itemType);
  // Without a connection the effect simply stays local.
  netGame?.modifyItemDone(itemType, itemNo, kind);
}

function show(player: CharObject, kind: number, itemType = 0): void {
  burst(player, kind, itemType);
  // Success and gem share one sound; a failure makes none here.
  if (kind !== codes.MODIFY_DONE_FAILED) SoundEvents.ui(SND.ITEM_CRISTAL);
}

/**
 * Any kind that is neither success nor failure counts as a gem. That burst exists on a `CharPawn`
 * only, so other pawns show nothing; its flag is true for a shield and false for the rest.
 */
function burst({ pawn }: CharObject, kind: number, itemType: number): void {
  if (kind === codes.MODIFY_DONE_SUCCESS) pawn?.playSuccessEffect();
  else if (kind === codes.MODIFY_DONE_FAILED) pawn?.playFailEffect();
  else if (pawn instanceof CharPawn) pawn.playWeaponGemBurst(itemType === ITEMTYPE.SHIELD);
}
