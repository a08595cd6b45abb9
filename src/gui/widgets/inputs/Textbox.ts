import './Textbox.css';
import { createElement } from '#src/platform/dom';
import { toOneByte } from '#src/util/text/toOneByte';
import { Widget } from '../Widget';

/** What a key press reads while an input method is at work. */
const KEY_COMPOSING = 229;

/** A line to type. It emits `returnpressed` when the player confirms it, on every repeat of a held key too. */
export class Textbox extends Widget<{ returnpressed: [] }> {
  declare _element: HTMLInputElement;

  constructor(element: HTMLElement) {
    super(element);
    element.addEventListener('keydown', (event) => {
      // Enter accepts the word being composed, and belongs to the keyboard.
      if (event.isComposing || event.keyCode === KEY_COMPOSING) return;
      if (event.key === 'Enter' || event.keyCode === ui.KEY_CODES.ENTER) this.#confirm(event);
    });
    // Some soft keyboards report every key as composing; only the line break that follows gives Enter away.
    element.addEventListener('beforeinput', (event) => {
      if (event.inputType === 'insertLineBreak' || event.inputType === 'insertParagraph') this.#confirm(event);
    });
  }

  text(): string;
  text(value: string | number): void;
  text(value?: string | number): string | undefined {
    if (value === undefined) return this._element.value;
    this._element.value = String(value);
  }

  /** The line as others will read it, or nothing if no letter that was typed can reach them. */
  sendable(): string | undefined {
    const typed = this.text().trim();
    return toOneByte(typed).trim() || (typed ? undefined : '');
  }

  #confirm(event: Event): void {
    event.preventDefault();
    this.emit('returnpressed');
  }

  static Create(): HTMLElement {
    const element = createElement('input', 'textbox');
    element.type = 'text';
    element.autocomplete = 'off';
    return element;
  }
}

declare global {
  interface UI {
    Textbox: typeof Textbox;
    textbox: WidgetFactory<Textbox>;
  }
}
ui.Textbox = Textbox;
ui.textbox = ui.widgetConstructor('textbox', Textbox);
