/*
 * Runs the cycle that both trackers share: choosing a tab or pressing search passes the box's text
 * to the subclass, and a change in the model redraws the panes. The subclass supplies the query,
 * the words for a miss and the view. It must also call _setMode after super, since `tab` is unset
 * until then.
 */
import './tracker.css';
import type { TrackerData } from '#src/gamedata/staff/TrackerData';
import { TransientDialog } from '../../widgets/TransientDialog';
import { aside, type View } from './trackerParts';

/** What both trackers are: tabs, a box to search in, and the model's last answer in two panes. */
export abstract class TrackerDialog<Tab extends string> extends TransientDialog {
  protected tab!: Tab;
  readonly #model: TrackerData<string>;
  readonly #placeholders: Partial<Record<Tab, string>>;
  readonly #box = ui.textbox(this, '.textbox')!;
  readonly #tabs = this.findAll('[data-tab]');

  /** A tab without a placeholder takes no text. */
  constructor(template: string, model: TrackerData<string>, placeholders: Partial<Record<Tab, string>>) {
    super(template);
    this.#model = model;
    this.#placeholders = placeholders;
    for (const tab of this.#tabs) ui.button(tab).on('clicked', () => this._setMode(tab.dataset.tab as Tab));
    ui.button(this, '.primary')!.on('clicked', () => this._search());
    this.#box.on('returnpressed', () => this._search());
    this.listen(model, 'changed', () => this._onChanged());
  }

  _setMode(tab: Tab, text = ''): void {
    this.tab = tab;
    for (const { classList, dataset } of this.#tabs) classList.toggle('selected', dataset.tab === tab);
    this.find('.query').hidden = !this.#placeholders[tab];
    this.#box._element.placeholder = this.#placeholders[tab] ?? '';
    this.#box.text(text);
    // Drops the former tab's answer before the new search; the redraw that follows is needed
    // because a search with blank text may send nothing.
    this.#model.clear();
    this._onChanged();
    // A tab that needs no text shows something at once.
    this._search();
  }

  _search(): void {
    this.search(this.#box.text().trim());
  }

  _onChanged(): void {
    // Pending is tested first, so an earlier outcome isn't shown while a query runs.
    const { pending, notFound } = this.#model;
    if (pending) this.say('Searching...');
    else if (notFound) this.say(this.notFoundText());
    else this.#show(this.answer());
  }

  protected say(message: string): void {
    this.#show({ results: [aside(message)] });
  }

  protected abstract search(text: string): void;
  protected abstract notFoundText(): string;
  protected abstract answer(): View;

  /**
   * A pane that the view leaves out is emptied, so say also removes the old summary.
   */
  #show({ summary = [], results = [] }: View): void {
    this.find('.summary').replaceChildren(...summary);
    this.find('.results').replaceChildren(...results);
    // The summary makes the window grow.
    ui.clampDialogToViewport(this);
  }
}
