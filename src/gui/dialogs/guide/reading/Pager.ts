import './reading.css';
import type { Dialog } from '#src/gui/widgets/Dialog';
import { createElement, createText } from '#src/platform/dom';

interface Page {
  name: string;
  html: string;
}

/** What the tutorial and the news share: a body that shows one page of several, with two arrows and a label. */
export class Pager {
  index = 0;
  readonly body: HTMLElement;
  readonly #label: HTMLElement;
  readonly #previous: HTMLElement;
  readonly #next: HTMLElement;
  readonly #turned?: () => void;
  #pages: readonly Page[] = [];

  /** `turned` is told whenever another page has come up. */
  constructor(dialog: Dialog, turned?: () => void) {
    this.body = dialog.find('.body');
    this.#label = dialog.find('.page-label');
    this.#previous = dialog.find('.previous');
    this.#next = dialog.find('.next');
    this.#turned = turned;
    ui.button(this.#previous).on('clicked', () => this.goTo(this.index - 1));
    ui.button(this.#next).on('clicked', () => this.goTo(this.index + 1));
  }

  get count(): number {
    return this.#pages.length;
  }

  get isAtEnd(): boolean {
    return this.index >= this.count - 1;
  }

  open(pages: readonly Page[]): void {
    this.#pages = pages;
    this.index = 0;
    this.#render();
  }

  goTo(wanted: number): void {
    const index = Math.max(0, Math.min(this.count - 1, wanted));
    if (index === this.index) return;
    this.index = index;
    this.#render();
  }

  #render(): void {
    const page = this.#pages[this.index];
    if (!page) return;
    this.body.innerHTML = page.html;
    this.body.scrollTop = 0;
    this.#label.textContent = `${this.index + 1} / ${this.count}  ${page.name}`;
    this.#previous.classList.toggle('disabled', this.index === 0);
    this.#next.classList.toggle('disabled', this.isAtEnd);
    this.#turned?.();
  }
}

/** A row of the index beside the page: a small note, and a name. */
export function indexRow(className: string, note: string, name: string, chosen: () => void): HTMLElement {
  const row = createElement('div', `index-row ${className}`);
  row.append(createText('span', 'index-note', note));
  row.append(createText('span', 'index-name', name));
  row.addEventListener('click', chosen);
  return row;
}
