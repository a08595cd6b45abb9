import { setText } from '../../platform/dom';
import { EventEmitter, type EventMap, type NoEvents } from '../../util/EventEmitter';

declare global {
  interface HTMLElement {
    /** The widget over this element, by which widgets find the ones around them. */
    __widget?: Widget;
  }
}

/** Base of every control and window: one element of the page, and the events of what the player did with it. */
export class Widget<Events extends EventMap = NoEvents> extends EventEmitter<Events> {
  /** A window's is null once it has closed; what may run after that asks first. */
  _element: HTMLElement;

  constructor(element: HTMLElement) {
    super();
    if (!(element instanceof HTMLElement)) throw new Error('A widget needs exactly one element');
    this._element = element;
    element.__widget = this;
  }

  show(): void {
    this._element.hidden = false;
  }

  toggle(): void {
    if (this._element.hidden) this.show();
    else this.hide();
  }

  hide(): void {
    this._element.hidden = true;
  }

  /** A part of its markup that is always there. */
  find<Part extends Element = HTMLElement>(selector: string): NoInfer<Part> {
    return this._element.querySelector<Part>(selector)!;
  }

  findAll(selector: string): HTMLElement[] {
    return [...this._element.querySelectorAll<HTMLElement>(selector)];
  }

  /** Puts words into a part, never as markup. */
  write(selector: string, text: string): void {
    setText(this.find(selector), text);
  }

  /** The nearest widget around this one, or the nearest whose element has the class. */
  parent(className?: string): Widget | null {
    for (let element = this._element.parentElement; element; element = element.parentElement) {
      const widget = element.__widget;
      if (widget && (!className || element.classList.contains(className))) return widget;
    }
    return null;
  }

  append(widget: Widget): void {
    if (!(widget instanceof Widget)) throw new Error('Tried to append non-widget to widget');
    this._element.append(widget._element);
  }

  /** Runs once, when the window around the widget is gone: ends what the widget started outside its own element. */
  dispose(): void {}
}

declare global {
  interface UI {
    Widget: typeof Widget;
  }
}
ui.Widget = Widget;
