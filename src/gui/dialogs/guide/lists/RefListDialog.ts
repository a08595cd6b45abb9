import './reflist.css';
import { Dialog } from '#src/gui/widgets/Dialog';

ui.loadTemplateFile('reflist');

export const REF_LIST_MAX_ROWS = 500;
/** The picker's value for all subjects; any other is a subject's place in the list. */
export const REF_LIST_ALL = '';

export interface Column {
  label: string;
  cls: string;
  /** False prints a value even where the row above has the same. */
  repeat?: boolean;
}

/** The name fills the first column, and each row those after it. */
export interface Subject {
  name: string;
  rows: (string | number | undefined)[][];
}

/** A table to look things up in, with a picker and a search. A subclass gives its columns, texts and subjects. */
export class RefListDialog extends Dialog {
  readonly COLUMNS: readonly Column[] = [];
  /** Built at the first `show`; a subclass that sets it to null gets it built again at the next. */
  _data: Subject[] | null = null;
  _building = false;
  readonly #picker = this.find<HTMLSelectElement>('.picker');
  readonly #search = this.find<HTMLInputElement>('.search');
  readonly #status = this.find('.list-status');

  constructor(className: string) {
    super('reflist');
    this._element.classList.add(className);
    this.setTitle(this._title());
    this.#search.placeholder = this._searchPlaceholder();
    this.#picker.addEventListener('change', () => this._refresh());
    this.#search.addEventListener('input', () => this._refresh());
    this.center();
  }

  _title(): string {
    return 'List';
  }

  _searchPlaceholder(): string {
    return 'Search...';
  }

  _allLabel(count: number): string {
    return `All (${count})`;
  }

  /** Sorted. It is asked once the bestiary's tables have come, and may throw. */
  _groups(): Subject[] {
    return [];
  }

  override show(): void {
    super.show();
    this._build();
  }

  _build(): void {
    if (this._data || this._building) return;
    this._building = true;
    this._renderHead();
    this.#status.textContent = 'Loading...';
    Bestiary.load(() => {
      this._building = false;
      if (!this._element) return;
      try {
        this._data = this._groups();
      } catch (error) {
        console.log('RefListDialog: could not build the list', error);
        this.#status.textContent = 'This list is unavailable -- the game data failed to load.';
        return;
      }
      this._renderPicker(this._data);
      this._refresh();
    });
  }

  _renderHead(): void {
    const cells = this.COLUMNS.map(({ label, cls }) => `<th class="${cls}">${ui.escapeHtml(label)}</th>`);
    this.find('thead tr').innerHTML = cells.join('');
  }

  _renderPicker(subjects: Subject[]): void {
    const all = new Option(this._allLabel(subjects.length), REF_LIST_ALL);
    this.#picker.replaceChildren(all, ...subjects.map(({ name }, i) => new Option(name, String(i))));
  }

  /** A subject whose name holds the term stays whole; of the others, the rows that hold it. */
  _filter(): Subject[] {
    const subjects = this._data ?? [];
    const picked = this.#picker.value === REF_LIST_ALL ? null : subjects[Number(this.#picker.value)];
    const candidates = picked ? [picked] : subjects;
    const term = this.#search.value.trim().toLowerCase();
    const matches = (cell: unknown) => `${cell ?? ''}`.toLowerCase().includes(term);
    return candidates.flatMap(({ name, rows }) => {
      if (matches(name)) return { name, rows };
      const found = rows.filter((row) => row.some(matches));
      return found.length > 0 ? { name, rows: found } : [];
    });
  }

  _refresh(): void {
    if (!this._data) return;
    const shown: string[] = [];
    let total = 0;
    for (const { name, rows } of this._filter()) {
      total += rows.length;
      let above: string[] | undefined;
      for (const row of rows.slice(0, REF_LIST_MAX_ROWS - shown.length)) {
        const values = this.COLUMNS.map((_, i) => (i === 0 ? name : `${row[i - 1] ?? ''}`));
        shown.push(this.#rowHtml(values, above));
        above = values;
      }
    }
    this.find('tbody').innerHTML = shown.join('');
    this.find('.table-wrapper').scrollTop = 0;
    this.#status.textContent = statusLine(shown.length, total);
  }

  #rowHtml(values: string[], above?: string[]): string {
    const cells = this.COLUMNS.map(({ cls, repeat = true }, i) =>
      repeat && values[i] === above?.[i]
        ? `<td class="${cls} repeat"></td>`
        : `<td class="${cls}">${ui.escapeHtml(values[i])}</td>`,
    );
    return `<tr${above ? '' : ' class="group-start"'}>${cells.join('')}</tr>`;
  }
}

function statusLine(shown: number, total: number): string {
  if (total === 0) return 'Nothing matches.';
  if (shown < total) return `Showing ${shown} of ${total} -- pick a name or search to narrow it down.`;
  return `${total} ${total === 1 ? 'entry' : 'entries'}`;
}

declare global {
  interface UI {
    RefListDialog: typeof RefListDialog;
  }
}
ui.RefListDialog = RefListDialog;
