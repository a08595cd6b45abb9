/*
 * Shows two item grids, the parts fitted to the cart and the cart parts in the bag, and asks the
 * server to move a part when its cell is activated. Nothing is moved locally: a change of the
 * inventory or of the driving state runs the rebuild, which fills both grids and the ride controls
 * afresh from the character's data.
 */
import './cart.css';
import { ANY_BAG_SLOT, ITEMTYPE } from '#src/constants/items';
import { CartData } from '#src/gamedata/pets/CartData';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { ItemGrid } from '../../widgets/items/ItemGrid';
import { TransientDialog } from '../../widgets/TransientDialog';
import { fittedParts, RideControls } from './RideControls';

ui.loadTemplateFile('cart');

/** Puts the cart together. What the server would refuse without a word is greyed out. */
export class CartDialog extends TransientDialog {
  /**
   * Taken once, when the window is made, so a character must exist by then; the listeners and each
   * rebuild keep using this same one.
   */
  readonly #character = MC!;
  readonly #fitted = new ItemGrid(this.find('.fitted-parts'), { labels: CartData.SLOT_NAMES });
  readonly #spare = new ItemGrid(this.find('.spare'), { whenEmpty: 'No cart parts in your bag.' });
  readonly #ride = new RideControls(this);

  constructor() {
    super('cart');
    const { inventory } = this.#character;
    this.#fitted.on('activate', ({ slotNo }) => netGame?.changeCart(slotNo, ANY_BAG_SLOT));
    this.#spare.on('activate', ({ itemNo, location, slotNo }) => {
      netGame?.changeCart(CartData.slotForPart(itemNo), inventory.getSlotFromLocSlot(location, slotNo));
    });
    this.listen(inventory, 'changed', () => this._rebuild());
    this.listen(this.#character, 'driving_changed', () => this._rebuild());
    this._rebuild();
    this.center();
  }

  _rebuild(): void {
    const { inventory, driving } = this.#character;
    const fitted = fittedParts(inventory);
    const isPart = ({ itemType, itemNo }: PlacedItem) =>
      itemType === ITEMTYPE.RIDE_PART && CartData.slotForPart(itemNo) >= 0;
    const parts = inventory.inBag().filter(isPart);
    // A part of the right family is still greyed out when its slot is locked by driving.
    const mayFit = ({ itemNo }: PlacedItem) =>
      CartData.matchesFamily(fitted, itemNo) && !CartData.isLocked(CartData.slotForPart(itemNo), driving);
    this.#fitted.fill(fitted, (slot) => CartData.isLocked(slot, driving));
    // The callback gets an index, so it must look into the same `parts` array that fills the grid.
    this.#spare.fill(parts, (i) => !mayFit(parts[i]));
    this.#ride.show(fitted, driving);
  }
}

declare global {
  interface UI {
    CartDialog: typeof CartDialog;
    cartDialog: () => CartDialog;
  }
}
ui.CartDialog = CartDialog;
ui.cartDialog = () => ui.openOnce(CartDialog);
