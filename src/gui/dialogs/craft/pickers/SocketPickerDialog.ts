/*
 * Offers the gear that a gem, a drill or a pick can work on, and sends the work for the piece that
 * is pressed. The tool decides the texts and the filter. It is also handed to offer(), which
 * closes the window when the tool is no longer in its slot.
 */
import { type SocketWork, socketWorkOf, takesSocketWork } from '#src/gamedata/craft/tools';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { sendSocketWork } from '../requests';
import { GearPickerDialog, type PickerTexts } from './GearPickerDialog';

const REMOVAL = {
  title: 'Remove a Gem',
  info: 'Select an item to remove the gem from:',
  whenEmpty: 'No gemmed items to work on.',
};

const TEXTS: Readonly<Record<SocketWork, PickerTexts>> = {
  gem: {
    title: 'Set a Gem',
    info: 'Select an item to set this gem in:',
    whenEmpty: 'No drilled, gem-less gear to set a gem in -- drill a socket first.',
  },
  drill: {
    title: 'Drill a Socket',
    info: 'Select an item to drill a socket into:',
    whenEmpty: 'No un-socketed gear to drill.',
  },
  degem: REMOVAL,
  degemPerfect: REMOVAL,
};

/** A gem, a drill or a pick was used: on what? */
export class SocketPickerDialog extends GearPickerDialog {
  constructor(tool: PlacedItem) {
    // A tool for which socketWorkOf gives nothing counts as a drill.
    const work = socketWorkOf(tool) ?? 'drill';
    super('socketpicker', TEXTS[work]);
    // The window closes only if sendSocketWork reports success; otherwise it stays open for
    // another choice.
    const choose = (piece: PlacedItem) => sendSocketWork(this.bag, work, tool, piece) && this.close();
    const pieces = () => this.wornOrInBag().filter((piece) => takesSocketWork(piece, work));
    this.offer(() => pieces().map((item) => ({ item, press: () => choose(item) })), tool);
  }
}

declare global {
  interface UI {
    SocketPickerDialog: typeof SocketPickerDialog;
    socketPickerDialog: (tool: PlacedItem) => SocketPickerDialog;
  }
}
ui.SocketPickerDialog = SocketPickerDialog;
ui.socketPickerDialog = (tool) => new SocketPickerDialog(tool);
