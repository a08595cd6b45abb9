/*
 * Draws a value within a range as a bar whose width is a percentage, with optional figures over
 * it. Each setter stores its number and then calls the same repaint, which derives the width and
 * the texts from the three stored numbers. Which figures exist is settled in the constructor, so a
 * class added to the element later brings none.
 */
import './ProgressBar.css';
import { createElement } from '../../platform/dom';
import type { Label } from './Label';
import { Widget } from './Widget';

/** A gauge. The classes `absolute` and `percent` on its element put figures on it. */
export class ProgressBar extends Widget {
  #min = 0;
  #max = 100;
  #value = 50;
  readonly #bar = createElement('div', 'bar');
  readonly #absolute: Label | null;
  readonly #percent: Label | null;

  constructor(element: HTMLElement) {
    super(element);
    const figures = createElement('div', 'text');
    const figure = (name: string) => {
      if (!element.classList.contains(name)) return null;
      const label = ui.label(`.${name}`);
      // Only a second figure gets a divider before it: with both classes the row is absolute, `|`,
      // percent.
      if (figures.firstChild) {
        const spacer = createElement('div', 'spacer');
        spacer.textContent = '|';
        figures.append(spacer);
      }
      figures.append(label._element);
      return label;
    };
    this.#absolute = figure('absolute');
    this.#percent = figure('percent');
    element.replaceChildren(this.#bar, figures);
    this.#repaint();
  }

  min(): number;
  min(value: number): void;
  min(value?: number): number | undefined {
    if (value === undefined) return this.#min;
    this.#min = value;
    this.#repaint();
  }

  max(): number;
  max(value: number): void;
  max(value?: number): number | undefined {
    if (value === undefined) return this.#max;
    this.#max = value;
    this.#repaint();
  }

  value(): number;
  value(value: number): void;
  value(value?: number): number | undefined {
    if (value === undefined) return this.#value;
    this.#value = value;
    this.#repaint();
  }

  /** Both at once. What is shown already costs nothing, so it may be told at every blow. */
  fill(value: number, max: number): void {
    if (value === this.#value && max === this.#max) return;
    this.#value = value;
    this.#max = max;
    this.#repaint();
  }

  #repaint(): void {
    // A range without length is an empty bar.
    const share = (100 * (this.#value - this.#min)) / (this.#max - this.#min || Number.POSITIVE_INFINITY);
    // With min 20, max 120 and value 45 the share is 25; a value of 140 gives 120 and is held at
    // 100.
    const shown = Math.min(Math.max(share, 0), 100);
    this.#bar.style.width = `${shown}%`;
    // Rounded down, so 99.9 reads 99% and 100% appears only on a full bar.
    this.#percent?.text(`${Math.floor(shown)}%`);
    // The stored value goes in as it is, so it can exceed the maximum here while the bar stops at
    // its end.
    this.#absolute?.text(`${this.#value} / ${this.#max}`);
  }

  static Create = (): HTMLElement => createElement('div', 'progressbar');
}

declare global {
  interface UI {
    ProgressBar: typeof ProgressBar;
    progressbar: WidgetFactory<ProgressBar>;
  }
}
ui.ProgressBar = ProgressBar;
ui.progressbar = ui.widgetConstructor('progressbar', ProgressBar);
