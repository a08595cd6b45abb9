/*
 * Reads and writes the content of one element as text or as markup. `text` and `html` read when
 * called without an argument and write when given one, so an empty string is a write that empties
 * the label. Plain strings handed to `append` and `prepend` are parsed as markup, like those for
 * `html`.
 */
import { createElement, setText } from '../../platform/dom';
import { Widget } from './Widget';

/** A place for text. What players or servers wrote goes in through `text`, never as markup. */
export class Label extends Widget {
  text(): string;
  text(value: string | number): void;
  text(value?: string | number): string | undefined {
    if (value === undefined) return this._element.textContent;
    setText(this._element, String(value));
  }

  html(): string;
  html(markup: string): void;
  html(markup?: string): string | undefined {
    if (markup === undefined) return this._element.innerHTML;
    this._element.innerHTML = markup;
  }

  clear(): void {
    this._element.replaceChildren();
  }

  override append(content: Widget | Element | string): void {
    this.#insert('beforeend', content);
  }

  prepend(content: Widget | Element | string): void {
    this.#insert('afterbegin', content);
  }

  scrollToBottom(): void {
    // The browser caps the offset at the furthest it can scroll, so the full height is enough to
    // reach the end.
    this._element.scrollTop = this._element.scrollHeight;
  }

  #insert(where: InsertPosition, content: Widget | Element | string): void {
    // A widget or element that already sits elsewhere in the page is moved here, not copied.
    if (typeof content === 'string') this._element.insertAdjacentHTML(where, content);
    else this._element.insertAdjacentElement(where, content instanceof Widget ? content._element : content);
  }

  static Create = (): HTMLElement => createElement('div', 'label');
}

declare global {
  interface UI {
    Label: typeof Label;
    label: WidgetFactory<Label>;
  }
}
ui.Label = Label;
ui.label = ui.widgetConstructor('label', Label);
