/*
 * Shows the player's bag and the clan chest on two tabs and moves items between them by a click.
 * The house and the inventory are the only state: a click sends a request, and the grids follow
 * when either model reports a change. A deposit is confirmed first, while a withdrawal goes out at
 * once if the player has the right to it.
 */
import './clanstorage.css';
import { SND } from '#src/audio/SND';
import { ITEMTYPE } from '#src/constants/items';
import { ItemGrid } from '#src/gui/widgets/items/ItemGrid';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import type { Item } from '#src/net/packets/values/packedItem';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { askYesNo, mostOf } from '../../questions/askCount';

ui.loadTemplateFile('clanstorage');

/**
 * The positions of the two tabs in the panel.
 */
const [DEPOSIT, WITHDRAW] = [0, 1];

/** The chest in the clan's house. Every member puts in, the officers take out; always all that a slot holds. */
export class ClanStorageDialog extends TransientDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  readonly #inventory = MC!.inventory;
  readonly #house = MC!.clanHouse;
  readonly #modes = ui.tabpanel(this, '.tabpanel')!;
  readonly #rights = ui.label(this, '.rights')!;
  readonly #bag = new ItemGrid(this.find('.deposit'), {
    clicks: true,
    whenEmpty: 'Your bag is empty.',
  });
  readonly #chest = new ItemGrid<Item>(this.find('.withdraw'), {
    clicks: true,
    whenEmpty: 'The clan chest is empty.',
  });

  constructor() {
    super('clanstorage');
    const paint = () => this.#paint();
    this.#bag.on('click', (item) => this.#deposit(item));
    this.#chest.on('click', (_item, index) => this.#withdraw(index));
    // Pressing a tab has to paint, because a paint fills only the grid of the chosen tab.
    for (const mode of [DEPOSIT, WITHDRAW]) this.#modes.button(mode).on('clicked', paint);
    for (const model of [this.#inventory, this.#house]) this.listen(model, 'changed', paint);
    paint();
    this.center();
    netGame?.clanStorageOpen();
    this.stayNearServiceNpc();
  }

  #paint(): void {
    const { canWithdraw, storage } = this.#house;
    const taking = canWithdraw ? 'You may also take them out.' : 'Only officers may take them out.';
    this.#rights.text(`Any member may add items. ${taking}`);
    // The chest grid gets its items in the order of storage, which is what lets a click's index
    // lead back to the slot. Money is left out of the bag, so it can't be picked for a deposit.
    if (this.#modes.index() === WITHDRAW) this.#chest.fill(storage.map(({ item }) => item));
    else this.#bag.fill(this.#inventory.inBag().filter(({ itemType }) => itemType !== ITEMTYPE.MONEY));
  }

  #deposit(item: PlacedItem): void {
    const text =
      mostOf(item) > 1
        ? 'Put this whole stack into the clan chest? Any clan member will be able to see it.'
        : 'Put this item into the clan chest?';
    askYesNo(text, () => {
      // The bag may have changed while the question stood open. The item is looked up again, and
      // its index is taken only now; if it is gone, nothing is sent.
      if (this.#inventory.findAgain(item)) netGame?.clanStorageDeposit(this.#inventory.indexOf(item));
    });
  }

  #withdraw(index: number): void {
    // The index is a place in the storage list, not a slot. With items in slots 2 and 5, a click
    // on the second has index 1 and sends slot 5.
    if (this.#house.canWithdraw) netGame?.clanStorageWithdraw(this.#house.storage[index].slotNo);
    else GCM.system('Only Deputy Masters and the clan Master can take items out.');
  }
}

declare global {
  interface UI {
    ClanStorageDialog: typeof ClanStorageDialog;
    clanStorageDialog: () => ClanStorageDialog;
  }
}
ui.ClanStorageDialog = ClanStorageDialog;
ui.clanStorageDialog = () => closeWithZone(ui.openAnew(ClanStorageDialog));
