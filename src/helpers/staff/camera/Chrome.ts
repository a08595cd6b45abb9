import './chrome.css';
import { createText } from '#src/platform/dom';

const OFF = 'tb-chrome-off';
const HINT_MS = 5000;
const SEPARATOR = '\u00a0\u00a0·\u00a0\u00a0';

/** Takes windows and pointer off the screen once it is made, and says for a moment how to get them back. */
export class Chrome {
  /** The pointer over the world is the page's, on which the windows' root has no say. */
  readonly #roots = [ui._element, document.documentElement];
  readonly #hint: HTMLElement;
  readonly #fade: ReturnType<typeof setTimeout>;

  constructor(hint: readonly string[]) {
    for (const root of this.#roots) root.classList.add(OFF);
    // A chat field that nobody sees would swallow the keys.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    this.#hint = document.body.appendChild(createText('div', 'tb-chrome-hint', hint.join(SEPARATOR)));
    this.#fade = setTimeout(() => this.#hint.classList.add('faded'), HINT_MS);
  }

  bringBack(): void {
    clearTimeout(this.#fade);
    this.#hint.remove();
    for (const root of this.#roots) root.classList.remove(OFF);
  }
}
