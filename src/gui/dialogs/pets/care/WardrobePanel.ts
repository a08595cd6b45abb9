/*
 * Shows the pet's worn looks in a grid and asks the server to put them on or take them off. The
 * grid's cells follow the order of SLOTS, which turns a cell's index into a slot in each handler.
 * Nothing is redrawn on a request: the grid changes when show() reads `Pet.worn` again.
 */
import { ITEMLOC } from '#src/constants/items';
import { PetItems } from '#src/gamedata/pets/PetItems';
import type { Dialog } from '#src/gui/widgets/Dialog';
import { ItemGrid } from '#src/gui/widgets/items/ItemGrid';
import type { Item } from '#src/net/packets/values/packedItem';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';

const SLOTS = Object.values(PetItems.SLOT);

/** What the pet wears, each look as the item that it comes back as. */
export class WardrobePanel {
  readonly #grid: ItemGrid<Item>;
  readonly #say: (message: string) => void;

  constructor(window: Dialog, say: (message: string) => void) {
    this.#say = say;
    this.#grid = new ItemGrid(window.find('.worn'), {
      labels: SLOTS.map((slot) => PetItems.SLOT_NAMES[slot]),
      name: (i) => `pet-wear-slot-${SLOTS[i]}`,
    });
    this.#grid.on('activate', (_, i) => netGame?.petUnwear(SLOTS[i]));
    // A look dragged onto a bag cell, such as "inventory-slot-12", is taken off. A drop anywhere
    // else sends nothing.
    this.#grid.on('swap', (item, target) => {
      const i = this.#grid.cells.findIndex((cell) => cell.icon() === item);
      if (/^inventory-slot-\d+$/.test(target)) netGame?.petUnwear(SLOTS[i]);
    });
  }

  show(): void {
    // Slots are numbered from 1 but `Pet.worn` from 0, so slot 1 reads entry 0.
    this.#grid.fill(SLOTS.map((slot) => PetItems.wornItem(slot, Pet.worn[slot - 1]) ?? undefined));
  }

  /**
   * The first two refusals are told to the player; a pet item that lies outside the inventory is
   * ignored silently. The server is given the item's index in the bag.
   */
  putOn(item: PlacedItem): void {
    if (!Pet.owned) this.#say('You have no pet to dress.');
    else if (!PetItems.isWearItem(item.itemType, item.itemNo)) this.#say('Only pet items go in the wardrobe.');
    else if (item.location === ITEMLOC.INVENTORY) netGame?.petWear(MC!.inventory.indexOf(item));
  }
}
