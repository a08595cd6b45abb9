/*
 * Runs the character windows over an already built room: the select window, the creation form with
 * its preview, and one message box at a time. Picks in the select window go to the room, while
 * requests to the world server go through the shared `ServerLine`, which drops answers once its
 * connection is gone. Playing and a successful creation are handed back to the owner through
 * `Outcomes`. Since the line can outlive these windows, late answers first check that the select
 * window still has its `_element`.
 */
import * as codes from '#src/constants/serverCodes';
import type { CharacterCreateDialog, Creation } from '#src/gui/dialogs/login/CharacterCreateDialog';
import type { CharacterSelectDialog } from '#src/gui/dialogs/login/CharacterSelectDialog';
import type { MessageBoxDialog } from '#src/gui/dialogs/questions/MessageBoxDialog';
import type { CharacterRecord } from '#src/net/packets/world/characters';
import type { ServerLine } from '../ServerLine';
import type { CharacterRoom } from './CharacterRoom';
import { CreatePreview } from './CreatePreview';
import { enableCharPicking } from './enableCharPicking';

const FORM_SIZE = [606, 550] as const;
const FORM_FIT = { maxScale: 1, padX: 0.98, padY: 0.96 };

/**
 * A result without an entry here is shown with the text of `RESULT_CREATE_CHAR_FAILED`.
 */
const REFUSALS: Readonly<Record<number, string>> = {
  [codes.RESULT_CREATE_CHAR_FAILED]: 'Create character failed for unknown reason.',
  [codes.RESULT_CREATE_CHAR_DUP_NAME]: 'Character name is already taken.',
  [codes.RESULT_CREATE_CHAR_INVALID_NAME]: 'Character name is invalid.',
  [codes.RESULT_CREATE_CHAR_NO_MORE_SLOT]: 'No more free character slots available.',
  [codes.RESULT_CREATE_CHAR_BLOCKED]: 'Create character is blocked.',
  [codes.RESULT_CREATE_CHAR_NEED_PREMIUM]: 'Pay2win',
};

/** How a choice ends. */
interface Outcomes {
  play(name: string): void;
  /** A character was made, so the list is out of date. */
  created(): void;
}

/** What the player does in the room: selects, makes and deletes characters. It owns the windows for that. */
export class CharacterChoice {
  _createPreview: CreatePreview | null = null;
  /**
   * The position in this list matters: a delete request sends it along with the name.
   */
  readonly #characters: readonly CharacterRecord[];
  readonly #room: CharacterRoom;
  readonly #line: ServerLine;
  readonly #outcomes: Outcomes;
  readonly #select: CharacterSelectDialog;
  #form: CharacterCreateDialog | null = null;
  #box: MessageBoxDialog | null = null;
  /** A creation awaits its answer. */
  #isCreating = false;

  constructor(characters: readonly CharacterRecord[], room: CharacterRoom, line: ServerLine, outcomes: Outcomes) {
    this.#characters = characters;
    this.#room = room;
    this.#line = line;
    this.#outcomes = outcomes;
    const select = ui.characterSelectDialog(characters);
    this.#select = select;
    select.on('selectionChanged', (index) => room._setSelectedChar(index));
    // Handed over without its object, so `play` must not rely on `this`.
    select.on('done', outcomes.play);
    select.on('create', () => this._beginCharacterCreate());
    select.on('delete', () => this.#askToDelete(select.selectedIndex()));
    select.on('cancel', () => location.reload());
    enableCharPicking(room, select);
  }

  /** After the room's. */
  update(delta: number): void {
    this._createPreview?.update(delta);
  }

  /** Answers that come later count for nothing. */
  close(): void {
    for (const window of [this.#box, this.#form, this.#select]) if (window?._element) window.close();
  }

  _beginCharacterCreate(): void {
    this.#closeBox();
    this.#select.hide();
    this.#room.showSitters(false);
    const form = ui.characterCreateDialog();
    this.#form = form;
    ui.autoFitDialog(form, ...FORM_SIZE, FORM_FIT);
    this._createPreview = new CreatePreview(form);
    form.on('create', (...creation: Creation) => this.#create(creation));
    form.on('cancel', () => this.#select.show());
    // Tied to the form's end rather than to `cancel`, so that `close` also gets rid of the preview
    // and brings the sitters back.
    form.atEnd(() => {
      this.#closeBox();
      this._createPreview?.destroy();
      this._createPreview = null;
      this.#room.showSitters(true);
    });
  }

  /** One at a time: an impatient second press would be told that the name is taken, by the first. */
  #create(creation: Creation): void {
    // The flag falls only with an answer. If the line is lost it stays set, but the owner then
    // closes this choice, and the next one starts afresh.
    if (this.#isCreating) return;
    this.#isCreating = true;
    this.#line.ask(
      (answer) => netWorld!.createCharacter(...creation, answer),
      ({ result }: { result: number }) => {
        this.#isCreating = false;
        if (!this.#select._element) return;
        // The form is left to the owner on success, which closes all windows and asks for the list
        // again. After a refusal it stays open for another try.
        if (result === codes.RESULT_CREATE_CHAR_OK) this.#outcomes.created();
        else this.#openBox(REFUSALS[result] ?? REFUSALS[codes.RESULT_CREATE_CHAR_FAILED]);
      },
    );
  }

  /** The answer is about the character that the question names, whoever is selected by then. */
  #askToDelete(index: number): void {
    const character = this.#characters[index];
    if (!character) return;
    const { name } = character;
    // Zero means that no deletion is pending. So 0 asks "Delete" and sends true; if the answer
    // brings 3600, the next press offers to cancel and sends false.
    const doDelete = character.remainTime === 0;
    const question = this.#openBox(doDelete ? `Delete ${name}?` : `Cancel the deletion of ${name}?`, ['OK', 'Cancel']);
    question.on('ok', () =>
      this.#line.ask(
        (answer) => netWorld!.deleteCharacter(index, name, doDelete, answer),
        ({ remainTime }: { remainTime: number }) => {
          character.remainTime = remainTime;
          if (this.#select._element) this.#select._update();
        },
      ),
    );
  }

  #openBox<Caption extends string = 'OK'>(message: string, buttons?: readonly Caption[]): MessageBoxDialog<Caption> {
    // `#box` remembers a single box, so an older one left open would be out of reach of `close`.
    this.#closeBox();
    const box = ui.messageBox(message, buttons, { markup: false });
    this.#box = box;
    return box;
  }

  #closeBox(): void {
    if (this.#box?._element) this.#box.close();
  }
}
