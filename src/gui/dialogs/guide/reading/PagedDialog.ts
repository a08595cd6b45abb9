import './reading.css';
import { Dialog } from '#src/gui/widgets/Dialog';
import { createElement, createText } from '#src/platform/dom';
import type { EventMap, NoEvents } from '#src/util/EventEmitter';

interface Page {
  name: string;
  html: string;
}

/** What the tutorial and the news share: a body that shows one page of several, with two arrows and a label. */
export class PagedDialog<Events extends EventMap = NoEvents> extends Dialog<Events> {
  protected pageIndex = 0;
  #pages: readonly Page[] = [];

  constructor(templateName: string) {
    super(templateName);
    ui.button(this, '.previous')!.on('clicked', () => this.previousPage());
    ui.button(this, '.next')!.on('clicked', () => this.nextPage());
  }

  pageCount(): number {
    return this.#pages.length;
  }

  page(wanted: number): void {
    const index = Math.max(0, Math.min(this.pageCount() - 1, wanted));
    if (index === this.pageIndex) return;
    this.pageIndex = index;
    this.#renderPage();
  }

  nextPage(): void {
    this.page(this.pageIndex + 1);
  }

  previousPage(): void {
    this.page(this.pageIndex - 1);
  }

  protected get isAtEnd(): boolean {
    return this.pageIndex >= this.pageCount() - 1;
  }

  protected openPages(pages: readonly Page[]): void {
    this.#pages = pages;
    this.pageIndex = 0;
    this.#renderPage();
  }

  /** Called whenever another page has come up. */
  protected pageTurned(): void {}

  #renderPage(): void {
    const page = this.#pages[this.pageIndex];
    if (!page) return;
    const body = this.find('.body');
    body.innerHTML = page.html;
    body.scrollTop = 0;
    this.write('.page-label', `${this.pageIndex + 1} / ${this.pageCount()}  ${page.name}`);
    this.find('.previous').classList.toggle('disabled', this.pageIndex === 0);
    this.find('.next').classList.toggle('disabled', this.isAtEnd);
    this.pageTurned();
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
