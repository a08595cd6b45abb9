/*
 * Lists the equipment in the bag and opens the item mod window, limited to disassembly, for the
 * piece that is pressed. The picker then closes, as its part is done.
 */
import { SND } from '#src/audio/SND';
import { isEquipment } from '#src/constants/items';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { GearPickerDialog } from './GearPickerDialog';

/** What the smith is to take apart. What is worn must be taken off first. */
export class DisassemblePickerDialog extends GearPickerDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  constructor() {
    super('disassemblepicker', {
      title: 'Item Disassembly',
      info: 'Choose bag gear to disassemble into materials. This destroys the item.',
      whenEmpty: 'You have no equipment in your bag to disassemble.',
    });
    // A function and not a list, so that each redraw by offer() reads the bag anew. It uses
    // inBag() because wornOrInBag() would offer equipped gear too.
    const pieces = () => this.bag.inBag().filter(({ itemType }) => isEquipment(itemType));
    this.offer(() => pieces().map((item) => ({ item, press: () => this.#choose(item) })));
    this.stayWithSmith();
  }

  #choose(piece: PlacedItem): void {
    ui.itemModDialog(piece, { disassembleOnly: true });
    this.close();
  }
}

declare global {
  interface UI {
    DisassemblePickerDialog: typeof DisassemblePickerDialog;
    disassemblePickerDialog: () => DisassemblePickerDialog;
  }
}
ui.DisassemblePickerDialog = DisassemblePickerDialog;
ui.disassemblePickerDialog = () => new DisassemblePickerDialog();
