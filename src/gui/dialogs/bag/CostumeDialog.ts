/*
 * Shows the costume pieces being worn in one grid and those in the bag that could be worn in
 * another. Activating a piece sends a changeCostume request and moves nothing here. When the
 * inventory reports a change, both grids are filled again from it.
 */
import './costume.css';
import { ANY_BAG_SLOT, COSTUMESLOTNAMES, ITEMLOC, ITMTYPETOCOSTUMESLOT } from '#src/constants/items';
import { refuseWrongGenderSet } from '#src/gamedata/bag/refuseWrongGenderSet';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { ItemGrid } from '../../widgets/items/ItemGrid';
import { TransientDialog } from '../../widgets/TransientDialog';
import { COSTUME_DISPLAY_ORDER } from './itemPlaces';

ui.loadTemplateFile('costume');

/** Puts on and takes off the pieces that only change how the character looks. */
export class CostumeDialog extends TransientDialog {
  readonly #inventory = MC!.inventory;
  /**
   * The labels follow the same order in which _rebuild fills the cells; the two must stay in step.
   */
  readonly #worn = new ItemGrid(this.find('.worn'), {
    labels: COSTUME_DISPLAY_ORDER.map((slotNo) => COSTUMESLOTNAMES[slotNo]),
  });
  readonly #spare = new ItemGrid(this.find('.spare'), {
    whenEmpty: 'No wearable costume items in your bag.',
  });

  constructor() {
    super('costume');
    this.#worn.on('activate', (item) => this._unequip(item));
    this.#spare.on('activate', (item) => this._equip(item));
    this.listen(this.#inventory, 'changed', () => this._rebuild());
    // The first filling is done by hand, since the listener answers later changes alone.
    this._rebuild();
    this.center();
  }

  _rebuild(): void {
    const inventory = this.#inventory;
    this.#worn.fill(COSTUME_DISPLAY_ORDER.map((slotNo) => inventory.findByLocSlot(ITEMLOC.EQUIPPED_COSTUME, slotNo)));
    // Tests whether the type has an entry, not the entry's value, so a costume slot numbered 0
    // would still count.
    this.#spare.fill(inventory.inBag().filter(({ itemType }) => itemType in ITMTYPETOCOSTUMESLOT));
  }

  _equip(item: PlacedItem): void {
    if (refuseWrongGenderSet(item)) return;
    // The request takes one index over all spaces, not a location and a cell, so the place is
    // converted first.
    const index = this.#inventory.getSlotFromLocSlot(item.location, item.slotNo);
    netGame?.changeCostume(ITMTYPETOCOSTUMESLOT[item.itemType], index);
  }

  _unequip({ slotNo }: PlacedItem): void {
    // The worn piece is named by its costume slot, and ANY_BAG_SLOT asks for no particular cell to
    // put it in.
    netGame?.changeCostume(slotNo, ANY_BAG_SLOT);
  }
}

declare global {
  interface UI {
    CostumeDialog: typeof CostumeDialog;
    costumeDialog: () => CostumeDialog;
  }
}
ui.CostumeDialog = CostumeDialog;
ui.costumeDialog = () => ui.openOnce(CostumeDialog);
