/*
 * Reads the fitted cart parts and shows from them whether the cart can be ridden. The controls
 * listen to no data themselves: their owner passes the parts and the driving state to `show` after
 * each change.
 */
import { ITEMLOC } from '#src/constants/items';
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { CartData, type FittedParts } from '#src/gamedata/pets/CartData';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import type { Dialog } from '../../widgets/Dialog';
import type { Button } from '../../widgets/inputs/Button';
import type { Label } from '../../widgets/Label';

/**
 * The index in the result is the slot number, so an empty slot stays in place as `undefined`.
 */
export function fittedParts(inventory: InventoryData): (PlacedItem | undefined)[] {
  return CartData.SLOT_NAMES.map((_, slot) => inventory.findByLocSlot(ITEMLOC.EQUIPPED_PAT, slot));
}

/** The Ride button and its hint, in the bag and in the cart's own window. It always asks: the server decides. */
export class RideControls {
  readonly #button: Button;
  readonly #hint: Label;

  constructor(window: Dialog) {
    this.#button = ui.button(window, '.ride')!.on('clicked', () => netGame?.toggleMount());
    this.#hint = ui.label(window, '.ride-hint')!;
  }

  show(fitted: FittedParts, isDriving: boolean): void {
    // Missing parts only take away the button's highlight and explain themselves in the hint;
    // while driving, the lack isn't shown at all.
    const lack = CartData.incompleteReason(fitted);
    this.#button.text(isDriving ? 'Get Off' : 'Ride');
    this.#button._element.classList.toggle('primary', !isDriving && !lack);
    if (isDriving) this.#hint.text('Driving -- only the Ability slot can be changed.');
    else this.#hint.text(lack ?? 'Ready to ride (on maps that allow carts).');
  }
}
