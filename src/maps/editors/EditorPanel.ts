import './editor.css';
import { createElement, createText } from '../../platform/dom';
import { EventEmitter } from '../../util/EventEmitter';

/** Plain words, or words with a class of the panel's style sheet. */
export type Words = string | readonly [className: string, text: string];
export type InfoLines = readonly (readonly Words[])[];

interface ListRow {
  label: string;
  isSelected: boolean;
  select(): void;
}

/** Metres. */
const STEPS = [0.1, 0.5, 1, 5];
const FIRST_STEP = 0.5;
const COMPASS = { N: [0, 1], W: [-1, 0], E: [1, 0], S: [0, -1] } as const;

export const placeText = ({ x, y }: { x: number; y: number }): string => `x ${x.toFixed(2)}\u00a0 y ${y.toFixed(2)}`;

const toNode = (words: Words) => (typeof words === 'string' ? words : createText('span', ...words));

function button(className: string, label: string, act: () => void): HTMLElement {
  const element = createText('div', `key ${className}`, label);
  element.addEventListener('click', act);
  return element;
}

/** An editor's controls, added from the top down. It hangs on the page, outside the HUD. */
export class EditorPanel extends EventEmitter<{ close: [] }> {
  /** Metres by which the compass nudges. */
  step = FIRST_STEP;
  readonly #root: HTMLElement;
  readonly #info = createElement('div', 'info');
  readonly #list = createElement('div', 'rows');
  #shownInfo = '';
  #shownList = '';

  constructor(className: string, title: string) {
    super();
    this.#root = createElement('div', `staff-editor ${className}`);
    const head = createElement('div', 'head');
    head.append(
      createText('b', '', title),
      button('close', 'X', () => this.emit('close')),
    );
    this.#root.append(head);
    document.body.append(this.#root);
  }

  addInfo(): void {
    this.#root.append(this.#info);
  }

  addButtons(label: Words | null, actions: Record<string, () => void>): HTMLElement[] {
    const buttons = Object.entries(actions).map(([caption, act]) => button('', caption, act));
    const row = this.#root.appendChild(createElement('div', 'keys'));
    if (label) row.append(toNode(typeof label === 'string' ? ['muted', label] : label));
    row.append(...buttons);
    return buttons;
  }

  /** A button for each step, the chosen one lit. */
  addSteps(
    steps: readonly number[],
    first: number,
    caption: (step: number) => string,
    choose: (step: number) => void,
  ): void {
    const pick = (chosen: number) => {
      for (const [i, step] of steps.entries()) buttons[i].classList.toggle('active', step === chosen);
      choose(chosen);
    };
    const buttons = this.addButtons('step', Object.fromEntries(steps.map((step) => [caption(step), () => pick(step)])));
    pick(first);
  }

  /** With its steps. `nudge` is given metres east and north. */
  addCompass(nudge: (dx: number, dy: number) => void): void {
    this.addSteps(
      STEPS,
      FIRST_STEP,
      (step) => `${step}m`,
      (step) => (this.step = step),
    );
    const pad = this.#root.appendChild(createElement('div', 'compass'));
    pad.append(createText('span', 'muted', '·'));
    for (const [name, [east, north]] of Object.entries(COMPASS)) {
      const key = pad.appendChild(button('', name, () => nudge(east * this.step, north * this.step)));
      key.style.gridArea = name;
    }
  }

  addHint(text: string): void {
    this.#root.append(createText('div', 'hint muted', text));
  }

  addList(): void {
    this.#root.append(this.#list);
  }

  /** Touches the page only when the words have changed. */
  showInfo(lines: InfoLines): void {
    const key = JSON.stringify(lines);
    if (key === this.#shownInfo) return;
    this.#shownInfo = key;
    this.#info.replaceChildren();
    for (const line of lines) this.#info.appendChild(createElement('div', '')).append(...line.map(toNode));
  }

  /** Only when the key has changed: a list that is built anew in each frame can be neither scrolled nor clicked. */
  showList(key: string, rows: () => ListRow[]): void {
    if (key === this.#shownList) return;
    this.#shownList = key;
    this.#list.replaceChildren(...rows().map((row) => button(row.isSelected ? 'selected' : '', row.label, row.select)));
  }

  remove(): void {
    this.#root.remove();
  }
}
