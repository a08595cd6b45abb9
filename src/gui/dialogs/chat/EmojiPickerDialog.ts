/*
 * Builds the picker window from the emoji groups: a heading and a grid of cells for each group,
 * all made in the constructor. A click on a cell only emits the glyph, and whoever opened the
 * window decides what becomes of it. Loading the module also puts the emoji table and the two
 * converters on the shared `ui` object.
 */
import './emojipicker.css';
import { EMOJI_GROUPS } from '#src/helpers/chat/EMOJI_GROUPS';
import { emojiDecode, emojiEncode } from '#src/helpers/chat/emoji';
import { block } from '#src/platform/markup';
import { TransientDialog } from '../../widgets/TransientDialog';

ui.loadTemplateFile('emojipicker');

/** Offers the emoji, and emits `pick` with each glyph that is chosen. */
export class EmojiPickerDialog extends TransientDialog<{ pick: [glyph: string] }> {
  constructor() {
    super('emojipicker');
    const panel = this.find('.panel');
    for (const { name, items } of EMOJI_GROUPS) {
      const cells = items.map(([glyph, code]) => this.#cell(glyph, code));
      panel.append(block('emoji-heading', name), block('emoji-grid', cells));
    }
    this.center();
  }

  #cell(glyph: string, code: string): HTMLElement {
    const cell = block('emoji-cell', glyph);
    cell.title = `:${code}:`;
    // The chat's field keeps the focus.
    cell.addEventListener('mousedown', (event) => event.preventDefault());
    // The glyph goes out, not its code, and this handler leaves the window open.
    cell.addEventListener('click', () => this.emit('pick', glyph));
    return cell;
  }
}

declare global {
  interface UI {
    EMOJI_GROUPS: typeof EMOJI_GROUPS;
    emojiEncode: typeof emojiEncode;
    emojiDecode: typeof emojiDecode;
    EmojiPickerDialog: typeof EmojiPickerDialog;
    /** The open one, if there is one. */
    emojiPickerDialog: () => EmojiPickerDialog;
  }
}
Object.assign(ui, { EMOJI_GROUPS, emojiEncode, emojiDecode, EmojiPickerDialog });
ui.emojiPickerDialog = () => ui.openOnce(EmojiPickerDialog);
