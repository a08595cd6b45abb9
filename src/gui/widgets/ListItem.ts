/*
 * Turns the browser's clicks and double clicks on one row element into the events `clicked` and
 * `doubleclicked`. `click` can also be called from code, so a selection made by the program takes
 * the same path as one made by hand.
 */
import { createElement } from '../../platform/dom';
import { Widget } from './Widget';

/** A row of a list. It makes no sound. */
export class ListItem extends Widget<{ clicked: []; doubleclicked: [] }> {
  constructor(element: HTMLElement) {
    super(element);
    element.addEventListener('click', () => this.click());
    // The browser sends two clicks before this one, so `clicked` has gone out twice by then.
    element.addEventListener('dblclick', () => this.emit('doubleclicked'));
  }

  click(): void {
    this.emit('clicked');
  }

  text(value: string): void {
    this._element.textContent = value;
  }

  html(markup: string): void {
    this._element.innerHTML = markup;
  }

  selected(): boolean;
  selected(flag: boolean): void;
  selected(flag?: boolean): boolean | undefined {
    if (flag === undefined) return this._element.classList.contains('selected');
    this._element.classList.toggle('selected', flag);
  }

  static Create = (): HTMLElement => createElement('div', 'listitem');
}

declare global {
  interface UI {
    ListItem: typeof ListItem;
    listitem: WidgetFactory<ListItem>;
  }
}
ui.ListItem = ListItem;
ui.listitem = ui.widgetConstructor('listitem', ListItem);
