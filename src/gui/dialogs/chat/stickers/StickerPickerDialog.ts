import './stickerpicker.css';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import * as stickers from '#src/helpers/chat/stickers';
import { block } from '#src/platform/markup';
import '#src/helpers/chat/loadStickerTexture';

ui.loadTemplateFile('stickerpicker');

/** Offers the stickers whose pictures are there, and emits `pick` with the id of each that is chosen. */
export class StickerPickerDialog extends TransientDialog<{ pick: [id: string] }> {
  _shown = 0;
  /** Pictures that have neither come nor failed. */
  #awaited = 0;

  constructor() {
    super('stickerpicker');
    const panel = this.find('.panel');
    for (const { name, items } of stickers.STICKER_GROUPS) {
      panel.append(
        block('sticker-heading', name),
        block(
          'sticker-grid',
          items.map((item) => this.#cell(item)),
        ),
      );
    }
    this.#showNote();
    this.center();
  }

  /** The cells are dimmed while a pick would send nothing. */
  setReady(ready: boolean): void {
    this._element.classList.toggle('cooling', !ready);
  }

  #cell({ id, name, file }: stickers.StickerItem): HTMLElement {
    const picture = Object.assign(new Image(), { alt: '', draggable: false });
    const cell = Object.assign(block('sticker-cell', picture, name), { title: name, hidden: true });
    const report = () => {
      this.#awaited--;
      if (this._element) this.#showNote();
    };
    this.#awaited++;
    picture.addEventListener('error', report);
    picture.addEventListener('load', () => {
      cell.hidden = false;
      this._shown++;
      report();
    });
    // The chat's field keeps the focus.
    cell.addEventListener('mousedown', (event) => event.preventDefault());
    cell.addEventListener('click', () => this.emit('pick', id));
    picture.src = stickers.STICKER_DIR + file;
    return cell;
  }

  #showNote(): void {
    const isEmpty = this._element.classList.toggle('empty', this._shown === 0 && this.#awaited === 0);
    this.write(
      '.sticker-note',
      isEmpty
        ? 'No stickers installed yet. Drop the artwork into client/public/stickers/.'
        : 'Pick a sticker to show it above your character.',
    );
  }
}

declare global {
  interface UI {
    StickerPickerDialog: typeof StickerPickerDialog;
    /** The open one, if there is one. */
    stickerPickerDialog: () => StickerPickerDialog;
  }
}
Object.assign(ui, stickers, { StickerPickerDialog });
ui.stickerPickerDialog = () => ui.openOnce(StickerPickerDialog);
