import './messagebox.css';
import { createElement } from '#src/platform/dom';
import type { EventEmitter } from '#src/util/EventEmitter';
import { Dialog } from '../../widgets/Dialog';
import type { Textbox } from '../../widgets/inputs/Textbox';

ui.loadTemplateFile('messagebox');

export interface MessageBoxOptions {
  /** Adds a field for a number; the answer carries what it holds, unchecked. */
  input?: { min?: number; max?: number; value?: number };
  /** Gives the markup of a hint under that field, such as a running total. */
  onInput?: (value: number) => string | undefined;
  /**
   * What the message is. Without it, a "<" makes it markup, which is for fixed texts only: say `false` whenever the
   * message holds what a player or a server wrote.
   */
  markup?: boolean;
  /** Runs when a back press has sent the box away. */
  onDismiss?: () => void;
}

/** The event of a button. Captions that are only known when the game runs may be any. */
type Answer<Caption extends string> = string extends Caption ? string : Lowercase<Caption>;

/**
 * A question or a notice. The first press of a button closes it and emits that button's label in lower case, with the
 * number if there is a field. Closed in another way, it emits nothing.
 */
export class MessageBoxDialog<Caption extends string = never> extends Dialog<Record<Answer<Caption>, [count: number]>> {
  _answered = false;
  readonly #field: Textbox | null = null;
  readonly #onDismiss: MessageBoxOptions['onDismiss'];

  constructor(message: string, buttons: readonly Caption[] = ['OK' as Caption], options: MessageBoxOptions = {}) {
    super('messagebox');
    this.isQuestion = buttons.length > 1;
    this.#onDismiss = options.onDismiss;
    const label = ui.label(this, '.message')!;
    // Browsers would end a line between the strokes of a dash.
    const words = message.replaceAll('--', '-\u2060-');
    if (options.markup ?? message.includes('<')) label.html(words);
    else label.text(words);

    if (options.input) {
      this.#field = this.#addField(options.input);
      label._element.after(this.#field._element);
      if (options.onInput) this.#addHint(this.#field, options.onInput);
      this.#field.on('returnpressed', () => this.#answer(buttons[0]));
    }

    const area = this.find('.button-area');
    ignoreRestOfDoubleClick(this._element);
    const opener = document.activeElement;
    const takesKeys = opener instanceof HTMLButtonElement;
    for (const [i, caption] of buttons.entries()) {
      const button = ui.button(createElement(takesKeys ? 'button' : 'div', i === 0 ? 'button primary' : 'button'));
      button.text(caption);
      button.on('clicked', () => this.#answer(caption));
      area.append(button._element);
    }
    // Left on the button that opened the box, Enter would open one more. In the game no button has the focus.
    if (takesKeys) {
      area.querySelector('button')?.focus();
      this.atEnd(() => opener.focus());
    }
    this.center();
  }

  override dismiss(): boolean {
    const isGone = super.dismiss();
    this.#onDismiss?.();
    return isGone;
  }

  #addField({ min, max, value }: NonNullable<MessageBoxOptions['input']>): Textbox {
    const field = ui.textbox('.message-input');
    field._element.type = 'number';
    if (min !== undefined) field._element.min = String(min);
    if (max !== undefined) field._element.max = String(max);
    if (value !== undefined) field.text(value);
    // The player types over the proposed amount at once.
    setTimeout(() => {
      field._element.focus();
      field._element.select();
    });
    return field;
  }

  #addHint(field: Textbox, describe: (value: number) => string | undefined): void {
    const hint = createElement('div', 'label message-hint');
    const refresh = () => {
      hint.innerHTML = describe(readNumber(field) || 0) ?? '';
    };
    for (const name of ['input', 'change', 'keyup']) field._element.addEventListener(name, refresh);
    field._element.after(hint);
    refresh();
  }

  #answer(caption: string | undefined): void {
    // A held Enter answers again and again; the next prompt must open once.
    if (this._answered || caption === undefined) return;
    this._answered = true;
    const value = this.#field ? [readNumber(this.#field)] : [];
    this.close();
    (this as EventEmitter).emit(caption.toLowerCase(), ...value);
  }
}

/** A box may open under the pointer, where the second half of the double-click that opened it would answer it. */
function ignoreRestOfDoubleClick(box: HTMLElement): void {
  let isMeant = false;
  const guard = (event: MouseEvent) => {
    isMeant ||= event.detail <= 1;
    if (!isMeant) event.stopPropagation();
  };
  box.addEventListener('click', guard, { capture: true });
}

function readNumber(field: Textbox): number {
  return Number.parseInt(field.text(), 10);
}

declare global {
  interface UI {
    MessageBoxDialog: typeof MessageBoxDialog;
    messageBox: <Caption extends string = 'OK'>(
      message: string,
      buttons?: readonly Caption[],
      options?: MessageBoxOptions,
    ) => MessageBoxDialog<Caption>;
  }
}
ui.MessageBoxDialog = MessageBoxDialog;
ui.messageBox = (message, buttons, options) => new MessageBoxDialog(message, buttons, options);
