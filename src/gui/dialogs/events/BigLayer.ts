import './biglayer.css';
import { createElement } from '#src/platform/dom';
import { replayAnimation } from '#src/platform/replayAnimation';

/**
 * A countdown's numbers and an event's big words, in the middle of the screen. It lies beside the windows, so a result
 * outlives its banner, and it takes no press. A look is a class of the title; the style knows those that end in `-pop`,
 * `-go`, `-win`, `-lose` and `-draw`.
 */
export class BigLayer {
  readonly element: HTMLElement;
  readonly #title = createElement('div', 'big-title');
  readonly #line = createElement('div', 'big-line');
  #number: number | null = null;
  #flashTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(className: string) {
    this.element = createElement('div', `big-layer ${className}`);
    this.element.hidden = true;
    this.element.append(this.#title, this.#line);
    ui._element.append(this.element);
  }

  get isFlashing(): boolean {
    return this.#flashTimer !== undefined;
  }

  /** It stays until something replaces it. The same number again doesn't pop again. */
  count(number: number, look: string, line = ''): void {
    if (number === this.#number) return;
    this.#show(String(number), look, line);
    this.#number = number;
  }

  flash(title: string, look: string, holdMs: number, line = ''): void {
    this.#show(title, look, line);
    this.#flashTimer = setTimeout(() => this.hide(), holdMs);
  }

  hide(): void {
    clearTimeout(this.#flashTimer);
    this.#flashTimer = undefined;
    this.#number = null;
    this.element.hidden = true;
    this.#title.className = 'big-title';
  }

  dispose(): void {
    this.hide();
    this.element.remove();
  }

  #show(title: string, look: string, line: string): void {
    this.hide();
    this.element.hidden = false;
    this.#title.textContent = title;
    this.#line.textContent = line;
    replayAnimation(this.#title, look);
  }
}
