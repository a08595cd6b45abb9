import './characterselect.css';
import { FIRST_JOB_LEVEL, JOB_NAMES } from '#src/gamedata/character/jobWeights';
import type { CharacterRecord } from '#src/net/packets/world/characters';
import { Dialog } from '../../widgets/Dialog';

ui.loadTemplateFile('characterselect');

/**
 * What lies over the room with the account's characters: who is selected, and what can be done. It emits
 * `selectionChanged`, `create`, `delete`, `cancel`, and `done` with the name of the character to play.
 */
export class CharacterSelectDialog extends Dialog<{
  create: [];
  delete: [];
  cancel: [];
  selectionChanged: [index: number];
  done: [name: string];
}> {
  override backAction = 'none' as const;

  /** Shared with the login, which changes them and calls `_update`. */
  readonly #characters: readonly CharacterRecord[];
  #selected: number;
  readonly #name = ui.label(this, '.name')!;
  readonly #level = ui.label(this, '.level')!;
  readonly #job = ui.label(this, '.job')!;

  constructor(characters: readonly CharacterRecord[]) {
    super('characterselect');
    this.#characters = characters;
    this.#selected = characters.length > 0 ? 0 : -1;
    const start = ui.button(this, '.start')!;
    start.on('clicked', () => this._selectCharacter());
    start._element.focus();
    ui.button(this, '.create')!.on('clicked', () => this.emit('create'));
    ui.button(this, '.delete')!.on('clicked', () => this.emit('delete'));
    ui.button(this, '.exit')!.on('clicked', () => this.emit('cancel'));
    this._update();
  }

  selectedIndex(): number {
    return this.#selected;
  }

  setSelected(index: number): void {
    if (!this.#characters[index]) return;
    this.#selected = index;
    this._update();
    this.emit('selectionChanged', index);
  }

  _update(): void {
    const character = this.#characters[this.#selected];
    this.#name.text(character?.name ?? 'No Characters');
    this.#level.text(character ? `Level: ${character.level}` : '');
    this.#job.text(character ? jobLine(character) : 'Create one!');
  }

  /** Browsers allow the full screen only within the click itself, so it comes first. */
  _selectCharacter(): void {
    const character = this.#characters[this.#selected];
    if (!character) return;
    ui.enterFullscreen();
    this.emit('done', character.name);
    this.closeIfOpen();
  }
}

function jobLine({ remainTime, job, level }: CharacterRecord): string {
  if (remainTime !== 0) {
    const minutes = Math.floor(remainTime / 60);
    return `Deleting in ${Math.floor(minutes / 60)}h ${minutes % 60}m`;
  }
  return `Job: ${JOB_NAMES[job] ?? (level < FIRST_JOB_LEVEL ? 'Visitor' : job)}`;
}

declare global {
  interface UI {
    CharacterSelectDialog: typeof CharacterSelectDialog;
    characterSelectDialog: (characters: readonly CharacterRecord[]) => CharacterSelectDialog;
  }
}
ui.CharacterSelectDialog = CharacterSelectDialog;
ui.characterSelectDialog = (characters) => new CharacterSelectDialog(characters);
