import { createElement } from '#src/platform/dom';

/** Folds each note of a window away behind a "?" in the row before it. At most one is open. */
export class HelpNotes {
  readonly #entries: { note: HTMLElement; mark: HTMLElement }[] = [];

  constructor(root: HTMLElement) {
    for (const note of root.querySelectorAll<HTMLElement>('.row + .note')) {
      const mark = createElement('span', 'help');
      Object.assign(mark, { textContent: '?', title: 'What does this do?', role: 'button' });
      mark.addEventListener('click', (event) => {
        event.stopPropagation();
        this.#show(note.hidden ? note : undefined);
      });
      placeMark(note.previousElementSibling!, mark);
      this.#entries.push({ note, mark });
    }
    this.close();
  }

  close(): void {
    this.#show(undefined);
  }

  #show(open: HTMLElement | undefined): void {
    for (const { note, mark } of this.#entries) {
      note.hidden = note !== open;
      mark.classList.toggle('active', note === open);
    }
    open?.scrollIntoView({ block: 'nearest' });
  }
}

/** A label that has to wrap takes the mark down with its last word. */
function placeMark(row: Element, mark: HTMLElement): void {
  const label = row.querySelector('.label');
  if (!label) {
    row.append(mark);
    return;
  }
  const text = label.textContent.trimEnd();
  const cut = text.lastIndexOf(' ') + 1;
  const last = createElement('span', 'unbroken');
  last.append(`${text.slice(cut)} `, mark);
  label.replaceChildren(text.slice(0, cut), last);
}
