import { createElement } from '#src/platform/dom';
import { Widget } from '../Widget';
import type { Button } from './Button';

/** Buttons of which one is chosen, the first at the start. */
export class RadioGroup extends Widget<{ itemclicked: [position: number] }> {
  readonly #buttons: Button[];
  #index = 0;

  constructor(element: HTMLElement) {
    super(element);
    this.#buttons = [...element.querySelectorAll<HTMLElement>(':scope > .button')].map((each) => ui.button(each));
    for (const [position, button] of this.#buttons.entries()) {
      button.on('clicked', () => {
        this.index(position, true);
        this.emit('itemclicked', position);
      });
    }
    this.#buttons[0]?.click();
  }

  /** Chooses a button as a press would; `noClick` does it silently, to restore a saved choice. */
  index(): number;
  index(position: number, noClick?: boolean): void;
  index(position?: number, noClick = false): number | undefined {
    if (position === undefined) return this.#index;
    this.#index = position;
    for (const [i, button] of this.#buttons.entries()) button.active(i === position);
    if (!noClick) this.#buttons[position]?.click();
  }

  static Create = (): HTMLElement => createElement('div', 'radiogroup');
}

declare global {
  interface UI {
    RadioGroup: typeof RadioGroup;
    radiogroup: WidgetFactory<RadioGroup>;
  }
}
ui.RadioGroup = RadioGroup;
ui.radiogroup = ui.widgetConstructor('radiogroup', RadioGroup);
