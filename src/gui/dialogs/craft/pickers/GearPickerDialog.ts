import './gearpicker.css';
import { ITEMLOC } from '#src/constants/items';
import { isSameItem } from '#src/gamedata/bag/items/isSameItem';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { type CellLook, ItemCells } from '../ItemCell';
import { WorkbenchDialog } from '../WorkbenchDialog';

ui.loadTemplateFile('gearpicker');

export interface PickerTexts {
  title: string;
  info: string;
  whenEmpty: string;
}

/** Asks which piece is to be worked on. */
export class GearPickerDialog extends WorkbenchDialog {
  readonly #texts: PickerTexts;
  readonly #list = new ItemCells(this.find('.cells'));

  constructor(className: string, texts: PickerTexts) {
    super('gearpicker');
    this._element.classList.add(className);
    this.#texts = texts;
    this.setTitle(texts.title);
  }

  /** Ammunition, cart parts and costumes are never worked on. */
  wornOrInBag(): PlacedItem[] {
    return this.bag.items.filter(
      ({ location }) => location === ITEMLOC.EQUIPPED_EQUIP || location === ITEMLOC.INVENTORY,
    );
  }

  /** Shows the pieces, now and after each change of the bag. With a tool, only for as long as that lies in its slot. */
  offer(pieces: () => CellLook[], tool?: PlacedItem): void {
    const show = () => this.#list.fill(pieces(), this.#texts.whenEmpty);
    this.listen(this.bag, 'changed', () => {
      const there = tool && this.bag.findByLocSlot(tool.location, tool.slotNo);
      if (!tool || (there && isSameItem(there, tool))) show();
      else this.close();
    });
    this.write('.info', this.#texts.info);
    show();
    this.center();
  }
}
