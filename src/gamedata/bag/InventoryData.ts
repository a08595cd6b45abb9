import {
  ANY_BAG_SLOT,
  INVEQUIPIDX,
  ITEMLOC,
  ITEMTYPE,
  ITMSTACKABLE,
  ITMTYPETOCOSTUMESLOT,
  ITMTYPETOPART,
  JEWEL_TYPE_TO_SLOT,
  MAX_STACK_SIZE,
} from '../../constants/items';
import { ITEM_DATA, USE_DATA } from '../../loaders/columns';
import { type ItemKind, locationToPackedSlot, type SlotUpdate } from '../../net/packets/values/packedItem';
import type { PlacedItem } from '../../net/packets/values/slotUpdates';
import { addPlayerModel } from '../../objects/playerModels';
import type { Int64 } from '../../types/Int64';
import { isWithin } from '../../util/isWithin';
import { ItemModData } from '../craft/ItemModData';
import { wasSent } from '../craft/wasSent';
import { type Cooldown, cooldownLeft, type StartedCooldown } from '../skills/cooldowns';
import { CART_SLOT, type CarriedEvents, CarriedItems } from './CarriedItems';
import { ammoSlotForItem } from './items/ammunition';
import { ItemRestrict } from './items/ItemRestrict';
import { isSameItem } from './items/isSameItem';
import { itemCells } from './items/itemCells';
import { refuseWrongGenderSet } from './refuseWrongGenderSet';
import { useRefusal } from './useRefusal';
import {
  MEDAL_ACTION_OFFSET,
  NON_CONSUME_USE_TYPES,
  resetBookPrompt,
  USE_AFFECTED_MEDAL_MAX,
  USE_AFFECTED_MEDAL_MIN,
  USE_TYPE_CHEST,
  USE_TYPE_ENGINE_FUEL,
  USE_TYPE_REPAIR_TOOL,
  USE_TYPE_RESET_BOOK,
} from './useTypes';

const FULL_TANK = 100;
const JEWEL_SLOTS = [INVEQUIPIDX.NECKLACE, INVEQUIPIDX.RING, INVEQUIPIDX.EARRING];
/** For how long the server's word on a use is waited for, before the same slot may be tried again. */
const ECHO_WAIT_MS = 1000;

/**
 * What the character holds, and what it does with it. What the server would refuse is refused here, with a word; the
 * rest is asked of the server, and seen when its answer changes the items.
 *
 * Emits `cooldown` when the interval starts that all consumables share.
 */
export class InventoryData extends CarriedItems<CarriedEvents & { cooldown: [] }> {
  #cooldown: StartedCooldown | null = null;
  /** The use that the server hasn't answered yet: a second press must not spend another piece. */
  #asked: { slot: number; at: number } | null = null;

  /** All that a bag's packet tells, as a model of its own. */
  static fromPacketData({ money, items }: { money: Int64 | number; items: readonly PlacedItem[] }): InventoryData {
    const inventory = new InventoryData();
    inventory.setMoney(money);
    inventory.setItems(items);
    return inventory;
  }

  /** The server has let something be used, and says how many seconds the next use has to wait. */
  startUseCooldown(duration: number): void {
    this.#asked = null;
    this.#cooldown = { start: Date.now(), duration };
    this.emit('cooldown');
  }

  /** Seconds; null when consumables can be used. */
  getUseCooldown(): Cooldown | null {
    const left = this.#cooldown && cooldownLeft(this.#cooldown);
    if (!left) this.#cooldown = null;
    return left;
  }

  /** Whether it waits for that interval. */
  isConsumable({ itemType, itemNo }: ItemKind): boolean {
    const cells = itemType === ITEMTYPE.USE ? itemCells(itemType, itemNo) : null;
    return cells !== null && !NON_CONSUME_USE_TYPES.has(cells[USE_DATA.TYPE]);
  }

  override updateSlots(updates: readonly SlotUpdate[]): void {
    const slot = this.#asked?.slot;
    if (updates.some(({ location, slotNo }) => locationToPackedSlot(location, slotNo) === slot)) this.#asked = null;
    super.updateSlots(updates);
  }

  /** The worn slot that an item goes to; 0 for what can't be worn. */
  _equipSlotForItem({ itemType, itemNo }: ItemKind): number {
    if (itemType !== ITEMTYPE.JEWEL) return ITMTYPETOPART[itemType] ?? 0;
    const slot = JEWEL_TYPE_TO_SLOT[itemCells(itemType, itemNo)?.[ITEM_DATA.TYPE] ?? 0];
    const free = JEWEL_SLOTS.find((each) => !this.findByLocSlot(ITEMLOC.EQUIPPED_EQUIP, each));
    return slot ?? free ?? INVEQUIPIDX.NECKLACE;
  }

  /** The aim is the costumes' location while their page is open. */
  useItem(item: PlacedItem, aim?: number): void {
    if (MC?.isDead) {
      GCM.system('You cannot use items while dead.');
    } else if (item.location === ITEMLOC.EQUIPPED_COSTUME) {
      netGame?.changeCostume(item.slotNo, ANY_BAG_SLOT);
    } else if (item.location === ITEMLOC.EQUIPPED_PAT) {
      netGame?.changeCart(item.slotNo, ANY_BAG_SLOT);
    } else if (item.location === ITEMLOC.EQUIPPED_EQUIP || item.location === ITEMLOC.EQUIPPED_AMMO) {
      netGame?.equipItem(this.indexOf(item), ANY_BAG_SLOT);
    } else if (item.location === ITEMLOC.INVENTORY) {
      this.#useFromBag(item, aim === ITEMLOC.EQUIPPED_COSTUME || item.itemType === ITEMTYPE.SET);
    }
  }

  #useFromBag(item: PlacedItem, asCostume: boolean): void {
    const slot = this.indexOf(item);
    const costumeSlot = asCostume ? ITMTYPETOCOSTUMESLOT[item.itemType] : undefined;
    const channel = ammoSlotForItem(item);
    if (costumeSlot !== undefined) {
      if (!refuseWrongGenderSet(item)) netGame?.changeCostume(costumeSlot, slot);
    } else if (item.itemType === ITEMTYPE.USE) {
      this.#useConsumable(slot, item);
    } else if (item.itemType === ITEMTYPE.MOUNT) {
      netGame?.toggleMount();
    } else if (item.itemType === ITEMTYPE.RIDE_PART) {
      const cartSlot = CartData.slotForPart(item.itemNo);
      if (cartSlot >= 0) netGame?.changeCart(cartSlot, slot);
    } else if (channel >= 0) {
      netGame?.equipItem(slot, this.getSlotFromLocSlot(ITEMLOC.EQUIPPED_AMMO, channel));
    } else if (item.itemType === ITEMTYPE.GEM) {
      ui.socketPickerDialog(item);
    } else {
      const wornSlot = this._equipSlotForItem(item);
      if (wornSlot) netGame?.equipItem(slot, wornSlot);
      else if (ItemModData.isRefineMaterial(item)) GCM.system('This is for refining gear -- talk to a smith.');
    }
  }

  #useConsumable(slot: number, item: PlacedItem): void {
    if (PetItems.isWearItem(item.itemType, item.itemNo)) {
      netGame?.petWear(slot);
      return;
    }
    const cells = itemCells(item.itemType, item.itemNo);
    const useType = cells?.[USE_DATA.TYPE] ?? 0;
    if (NON_CONSUME_USE_TYPES.has(useType)) {
      ui.socketPickerDialog(item);
    } else if (useType === USE_TYPE_REPAIR_TOOL) {
      ui.repairPickerDialog(item);
    } else if (useType === USE_TYPE_CHEST) {
      if (wasSent(netGame?.openChest(slot))) SoundEvents.useItem(item.itemNo);
    } else if ((useType !== USE_TYPE_ENGINE_FUEL || this.#takesFuel()) && this._checkUseRequirement(item)) {
      const use = () => this._sendUseItem(slot, item, cells, useType);
      if (useType === USE_TYPE_RESET_BOOK) {
        const question = ui.messageBox(resetBookPrompt(item.itemNo), ['Reset', 'Cancel']);
        question.on('reset', () => this.findAgain(item) && use());
      } else {
        use();
      }
    }
  }

  #takesFuel(): boolean {
    const fuel = this.getCartFuel();
    const hasFrame = this.findByLocSlot(ITEMLOC.EQUIPPED_PAT, CART_SLOT.FRAME) !== undefined;
    if (fuel === null || !hasFrame) {
      GCM.system('Fit a frame and an engine to your cart first -- the fuel goes into the engine.');
      return false;
    }
    if (fuel >= FULL_TANK) GCM.system("Your cart's tank is already full.");
    return fuel < FULL_TANK;
  }

  /** Says what is missing. */
  _checkUseRequirement({ itemType, itemNo }: ItemKind): boolean {
    const cells = itemCells(itemType, itemNo);
    const refusal = MC && cells ? useRefusal(MC, cells) : null;
    if (refusal) GCM.system(refusal);
    return refusal === null;
  }

  _sendUseItem(slot: number, item: ItemKind, cells: readonly number[] | null, useType: number): void {
    const isAsked = this.#asked?.slot === slot && isWithin(ECHO_WAIT_MS, this.#asked.at);
    if (!NON_CONSUME_USE_TYPES.has(useType) && (isAsked || this.getUseCooldown())) return;
    this.#asked = { slot, at: Date.now() };
    netGame?.useItem(slot);
    SoundEvents.useItem(item.itemNo);
    const stat = cells?.[USE_DATA.AFFECTED_STAT] ?? 0;
    // Right behind the use, during which the server starts the medal's time.
    if (stat >= USE_AFFECTED_MEDAL_MIN && stat <= USE_AFFECTED_MEDAL_MAX) {
      netGame?.expTimeCoupon(stat - MEDAL_ACTION_OFFSET);
    }
  }

  /** Onto the ground, from the bag alone and after a question. */
  dropItem(item: PlacedItem): void {
    if (item.location !== ITEMLOC.INVENTORY) return;
    if (!ItemRestrict.canDrop(item)) {
      GCM.system('That item cannot be dropped.');
      return;
    }
    const limit = ITMSTACKABLE[item.itemType] ? Math.min(item.quantity || 1, MAX_STACK_SIZE) : 1;
    if (limit === 1) {
      ui.messageBox('Are you sure you want to drop item?', ['Yes', 'No']).on('yes', () => this.#drop(item, 1));
    } else {
      const input = { min: 1, max: limit, value: limit };
      const question = ui.messageBox('How many do you want to drop?', ['Drop', 'Cancel'], { input });
      question.on('drop', (count) => {
        if (count >= 1) this.#drop(item, Math.min(count, limit));
      });
    }
  }

  #drop(item: PlacedItem, count: number): void {
    const there = this.findAgain(item);
    if (there) netGame?.dropItem(this.indexOf(item), Math.min(count, there.quantity));
  }

  /** After a question. */
  identifyItem(item: PlacedItem): void {
    ui.messageBox('Identify this item?', ['Yes', 'No']).on('yes', () => {
      if (this.findAgain(item)) netGame?.identifyItem(this.indexOf(item));
    });
  }

  /** The world goes on while a question is open: by the answer, something else may lie in the slot. Says so then. */
  findAgain(item: PlacedItem): PlacedItem | null {
    const there = this.findByLocSlot(item.location, item.slotNo);
    if (there && isSameItem(there, item)) return there;
    GCM.system('That item is no longer there.');
    return null;
  }
}

declare global {
  var InventoryData: typeof import('./InventoryData').InventoryData;
  interface PlayerModels {
    inventory: InventoryData;
  }
}
globalThis.InventoryData = InventoryData;
addPlayerModel('inventory', () => new InventoryData());
