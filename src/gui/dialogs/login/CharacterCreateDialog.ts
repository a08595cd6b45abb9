import './charactercreate.css';
import { FIRST_LOOKS } from '#src/gamedata/character/FIRST_LOOKS';
import { Dialog } from '../../widgets/Dialog';
import type { MessageBoxDialog } from '../questions/MessageBoxDialog';

ui.loadTemplateFile('charactercreate');

export type Creation = [name: string, gender: number, face: number, hairStyle: number, hairColor: number];

/** The rows of the form. Choices without captions are shown by their position. */
const ROWS = {
  gender: { selector: '.gender', event: 'change_gender', captions: ['Male', 'Female'] },
  face: { selector: '.face', event: 'change_face', captions: [] },
  hairStyle: { selector: '.hair', event: 'change_hair_style', captions: [] },
} as const;
type RowEvents = Record<(typeof ROWS)[keyof typeof ROWS]['event'], [value: number]>;
/** The form offers no other. */
const HAIR_COLOR = 1;
const NAME_LENGTH = { min: 4, max: 20 };

/**
 * The form for a new character. It emits each row's change with the new value, `create` with a `Creation` whose name
 * has passed its checks, and `cancel`. After `create` it stays, for the server may refuse.
 */
export class CharacterCreateDialog extends Dialog<RowEvents & { create: Creation; cancel: [] }> {
  /** A hole in the window, through which the scene shows. */
  readonly portraitOpening = this.find('.portrait-opening');
  readonly chosen: Record<keyof typeof ROWS, number> = {
    gender: FIRST_LOOKS.gender[0],
    face: FIRST_LOOKS.face[0],
    hairStyle: FIRST_LOOKS.hairStyle[0],
  };
  readonly #name = ui.textbox(this, '.name')!;
  #complaint: MessageBoxDialog | null = null;

  constructor() {
    super('charactercreate');
    for (const row of Object.keys(ROWS) as (keyof typeof ROWS)[]) this.#wireRow(row);
    const create = ui.button(this, '.create')!;
    create.on('clicked', () => this.#create());
    this.#name.on('returnpressed', () => {
      // A message box takes the keys from a button, not from a field.
      create._element.focus();
      this.#create();
    });
    ui.button(this, '.cancel')!.on('clicked', () => this.dismiss());
    this.atEnd(() => this.#withdrawComplaint());
    // A phone's keyboard would cover the portrait.
    if (!ui.hasCoarsePointer()) this.#name._element.focus();
  }

  /** Never merely hidden: whoever opened it must hear that it is over. */
  override dismiss(): boolean {
    this.emit('cancel');
    this.close();
    return true;
  }

  #wireRow(row: keyof typeof ROWS): void {
    const { selector, event, captions } = ROWS[row];
    const values = FIRST_LOOKS[row];
    const label = ui.label(this, `${selector} .label`)!;
    let index = 0;
    const paint = () => label.text(captions.at(index) ?? String(index + 1));
    const turn = (step: number) => {
      index = (index + step + values.length) % values.length;
      this.chosen[row] = values[index];
      paint();
      this.emit(event, values[index]);
    };
    ui.button(this, `${selector} .previous`)!.on('clicked', () => turn(-1));
    ui.button(this, `${selector} .next`)!.on('clicked', () => turn(1));
    paint();
  }

  #create(): void {
    this.#withdrawComplaint();
    const name = this.#name.text();
    const fault = faultOf(name);
    const { gender, face, hairStyle } = this.chosen;
    if (fault) this.#complaint = ui.messageBox(fault);
    else this.emit('create', ...([name, gender, face, hairStyle, HAIR_COLOR] satisfies Creation));
  }

  #withdrawComplaint(): void {
    this.#complaint?.closeIfOpen();
  }
}

function faultOf(name: string): string | undefined {
  const { min, max } = NAME_LENGTH;
  if (name.length < min || name.length > max)
    return `Character name must be between ${min} and ${max} characters long.`;
  if (/[^A-Za-z0-9]/.test(name)) return 'Character name must only contain the characters [A-Z], [a-z], [0-9].';
}

declare global {
  interface UI {
    CharacterCreateDialog: typeof CharacterCreateDialog;
    characterCreateDialog: () => CharacterCreateDialog;
  }
}
ui.CharacterCreateDialog = CharacterCreateDialog;
ui.characterCreateDialog = () => new CharacterCreateDialog();
