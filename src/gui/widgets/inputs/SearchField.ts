import './SearchField.css';
import { createText } from '#src/platform/dom';
import { Widget } from '../Widget';

/** A field that narrows a list, with a cross that empties it. */
export class SearchField extends Widget<{ changed: [] }> {
  /** What was typed, trimmed and in lower case. */
  filter = '';
  readonly #field = ui.textbox('')._element;
  readonly #cross = createText('div', 'search-clear', '✕');

  /** The element is empty, and has the class `search-field`. */
  constructor(element: HTMLElement, placeholder = 'Search items…') {
    super(element);
    this.#field.placeholder = placeholder;
    this.#field.addEventListener('input', () => this.#read());
    this.#cross.hidden = true;
    this.#cross.addEventListener('click', () => {
      this.#field.value = '';
      this.#read();
      this.#field.focus();
    });
    element.append(this.#field, this.#cross);
  }

  /** The line for a list of which the search has left nothing. */
  nothingMatches(): string {
    return `Nothing matches "${this.filter}".`;
  }

  #read(): void {
    this.filter = this.#field.value.trim().toLowerCase();
    this.#cross.hidden = !this.filter;
    this.emit('changed');
  }
}
