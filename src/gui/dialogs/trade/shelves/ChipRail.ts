import './shelves.css';
import { SND } from '#src/audio/SND';
import { Widget } from '#src/gui/widgets/Widget';
import { createText } from '#src/platform/dom';

export interface Chip {
  key: string;
  name: string;
  /** Of the goods behind it. */
  count: number;
}

/** A row of filters behind "All", each with its count. It emits `changed` when the player has chosen. */
export class ChipRail extends Widget<{ changed: [] }> {
  /** Keys, in the order in which they were chosen. None means all. */
  readonly selection = new Set<string>();
  readonly #isMultiple: boolean;
  #chips: readonly Chip[] = [];
  #buttons = new Map<string | null, HTMLElement>();

  /** The element has the class `chip-rail`. */
  constructor(element: HTMLElement, { multiple = false } = {}) {
    super(element);
    this.#isMultiple = multiple;
    this.fill([]);
  }

  get narrows(): boolean {
    return this.selection.size > 0;
  }

  /** What has no key passes only under "All". */
  admits(key = ''): boolean {
    return !this.narrows || this.selection.has(key);
  }

  selectedNames(): string[] {
    return [...this.selection].map((key) => this.#chips.find((chip) => chip.key === key)!.name);
  }

  /** A single chip is no filter, and no choice outlasts its chip: it would hide goods with no way to undo it. */
  fill(chips: readonly Chip[]): void {
    this.#chips = chips.length > 1 ? chips : [];
    for (const key of this.selection) if (!this.#chips.some((chip) => chip.key === key)) this.selection.delete(key);
    const all = { key: null, name: 'All', count: chips.reduce((sum, { count }) => sum + count, 0) };
    this.#buttons = new Map([all, ...this.#chips].map((chip) => [chip.key, this.#makeButton(chip)]));
    this._element.replaceChildren(...this.#buttons.values());
    this._element.hidden = this.#chips.length === 0;
    this.#mark();
  }

  #makeButton({ key, name, count }: Omit<Chip, 'key'> & { key: string | null }): HTMLElement {
    const button = createText('div', 'rail-chip', name);
    button.dataset.count = String(count);
    button.addEventListener('click', () => this.#choose(key));
    return button;
  }

  #choose(key: string | null): void {
    const wasChosen = this.#isChosen(key);
    if (wasChosen && !this.#isMultiple) return;
    ui.playSound(SND.BUTTON_CLICK);
    if (key === null || !this.#isMultiple) this.selection.clear();
    if (key !== null) this.selection[wasChosen ? 'delete' : 'add'](key);
    this.#mark();
    this.emit('changed');
  }

  #isChosen(key: string | null): boolean {
    return key === null ? !this.narrows : this.selection.has(key);
  }

  #mark(): void {
    for (const [key, button] of this.#buttons) button.classList.toggle('active', this.#isChosen(key));
  }
}

/** A chip for each key that occurs: first those that have a name here, in that order, then the others as they came. */
export function countChips(keys: readonly string[], names: ReadonlyMap<string, string>): Chip[] {
  return [...new Set([...names.keys(), ...keys])]
    .map((key) => ({ key, name: names.get(key) ?? key, count: keys.filter((each) => each === key).length }))
    .filter(({ key, count }) => key && count > 0);
}
