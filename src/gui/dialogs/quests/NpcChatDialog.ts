/*
 * Draws one conversation and turns clicks and key presses into calls on its talk. The window
 * decides nothing itself: a pick goes to the talk, whose 'changed' event makes #fill read message
 * and options afresh, and whose 'closed' event closes the window. #fill also rebuilds _optionKeys,
 * which both the click and the key handler use to get from a row to an option id.
 */
import { SND } from '#src/audio/SND';
import './npcchat.css';
import type { Talk } from '#src/events/talks/types';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import { isTextField } from '#src/platform/isTextField';
import { Dialog } from '../../widgets/Dialog';

ui.loadTemplateFile('npcchat');

const KEY_0 = 48;
const KEY_9 = 57;
/** The option that ends every talk. */
const LEAVE = 0;

/** Shows one conversation: what is said, and the replies to pick by key, mouse or finger. */
export class NpcChatDialog extends Dialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  /** The option of each numbered row. */
  _optionKeys: number[] = [];
  readonly #talk: Talk;
  readonly #speech = ui.label(this, '.speech')!;
  readonly #replies = ui.list(this, '.replies')!;

  constructor(talk: Talk) {
    super('npcchat');
    this.#talk = talk;
    this.listen(talk, 'changed', () => this.#fill());
    this.listen(talk, 'closed', () => this.close());
    ui.label(this, '.name')!.text(talk.npc.name || 'NPC');
    if (talk.npc.charIdx) DDS.loadCanvas(`3DDATA/NPCFACE/${talk.npc.charIdx}.DDS`, (face) => this.#showFace(face));
    ui.button(this, '.close')!.on('clicked', () => talk.end());
    // The "(Leave)" row comes after the numbered ones and has no entry in _optionKeys, so it falls
    // through to LEAVE.
    this.#replies.on('itemclicked', (row) => this.#select(this._optionKeys[row] ?? LEAVE));
    this.atEnd(ui.watchNpcRange(talk.npc, () => talk.abandon()));
    this.listen(InputManager, 'keydown', (event) => this.#onKey(event));
    this.#fill();
  }

  /**
   * Ends the talk instead of closing the window; that follows when the talk emits 'closed'.
   */
  override dismiss(): boolean {
    this.#talk.end();
    return true;
  }

  #showFace(face: HTMLCanvasElement | null): void {
    // The face may arrive after the window has closed, hence the optional element.
    const pane = this._element?.querySelector<HTMLElement>('.portrait');
    if (!face || !pane) return;
    pane.replaceChildren(face);
    pane.hidden = false;
    ui.recenterDialog(this);
  }

  #fill(): void {
    const { message, options, _responses } = this.#talk;
    this.#speech.text(message);
    this.#replies.clear();
    // Ids need not be consecutive: options 7 and 2 become [2, 7], shown as "1." and "2.".
    this._optionKeys = [...options.keys()].sort((one, other) => one - other);
    for (const [row, id] of this._optionKeys.entries()) this.#replies.addText(`${row + 1}. ${options.get(id)}`);
    if (!_responses?.some(({ menuIndex }) => menuIndex < 0))
      this.#replies.addText('(Leave)')._element.classList.add('leave');
    this.center();
  }

  #select(id: number): void {
    if (id === LEAVE) this.#talk.end();
    else this.#talk.pickOption(id);
  }

  #onKey(event: KeyboardEvent): void {
    const { keyCode, target } = event;
    const isDigit = keyCode >= KEY_0 && keyCode <= KEY_9;
    if (isTextField(target) || answered.has(event)) return;
    // With several chats open, only the topmost answers keys.
    if (ui._dialogs.findLast((each) => each instanceof NpcChatDialog) !== this) return;
    if (InputManager.isHeldPress(event)) {
      // A held digit must not run through page after page.
      if (isDigit) event.preventDefault();
      return;
    }
    const isLeaving = keyCode === ui.KEY_CODES.ESCAPE || keyCode === KEY_0;
    // Key "3" has code 51, and 51 - 48 - 1 gives index 2, the third row. A digit without a row
    // gives undefined, and the press is left alone.
    const id = isLeaving ? LEAVE : isDigit ? this._optionKeys[keyCode - KEY_0 - 1] : undefined;
    if (id === undefined) return;
    event.preventDefault();
    // Marked before the pick, which may close this window while other listeners have yet to see
    // the same event.
    answered.add(event);
    this.#select(id);
  }
}

/** One press answers one talk, even if it uncovers another. */
const answered = new WeakSet<KeyboardEvent>();

declare global {
  interface UI {
    NpcChatDialog: typeof NpcChatDialog;
    npcChatDialog: (talk: Talk) => NpcChatDialog;
  }
}
ui.NpcChatDialog = NpcChatDialog;
ui.npcChatDialog = (talk) => closeWithZone(new NpcChatDialog(talk));
