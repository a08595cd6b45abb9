import './List.css';
import { createElement } from '../../platform/dom';
import { ListItem } from './ListItem';
import { Widget } from './Widget';

/** Rows to choose from. */
export class List extends Widget<{ itemclicked: [position: number]; itemdoubleclicked: [position: number] }> {
  #rows: ListItem[] = [];
  #index = 0;

  get length(): number {
    return this.#rows.length;
  }

  /** Adds a row; any widget that isn't one yet is wrapped into one. */
  override append(widget: Widget): ListItem {
    if (!(widget instanceof Widget)) throw new Error('List.append expects a ui.Widget');
    let row: ListItem;
    if (widget instanceof ListItem) {
      row = widget;
    } else {
      row = ui.listitem();
      row.append(widget);
    }
    const position = this.#rows.push(row) - 1;
    this._element.append(row._element);
    row.on('clicked', () => {
      this.index(position, true);
      this.emit('itemclicked', position);
    });
    row.on('doubleclicked', () => {
      this.index(position, true);
      this.emit('itemdoubleclicked', position);
    });
    return row;
  }

  /** Adds a row of plain words. */
  addText(text: string): ListItem {
    const row = ui.listitem();
    row.text(text);
    return this.append(row);
  }

  /** Selects a row, the last one for a position past the end, as a click would; `noClick` does it silently. */
  index(): number;
  index(position: number, noClick?: boolean): void;
  index(position?: number, noClick = false): number | undefined {
    if (position === undefined) return this.#index;
    this.#index = position;
    const chosen = this.#rows[Math.min(position, this.#rows.length - 1)];
    for (const row of this.#rows) row.selected(row === chosen);
    if (noClick) return;
    if (chosen) chosen.click();
    else this.emit('itemclicked', -1);
  }

  clear(): void {
    this.#rows = [];
    this.#index = -1;
    this._element.replaceChildren();
  }

  static Create = (): HTMLElement => createElement('div', 'list');
}

declare global {
  interface UI {
    List: typeof List;
    list: WidgetFactory<List>;
  }
}
ui.List = List;
ui.list = ui.widgetConstructor('list', List);
