import './Checkbox.css';
import { createElement } from '#src/platform/dom';
import { Widget } from '../Widget';

/** A box to tick. It emits nothing: a press handler that a window adds to its element reads the new state. */
export class Checkbox extends Widget {
  constructor(element: HTMLElement) {
    super(element);
    element.addEventListener('click', () => element.classList.toggle('checked'));
  }

  checked(): boolean;
  checked(flag: boolean): void;
  checked(flag?: boolean): boolean | undefined {
    if (flag === undefined) return this._element.classList.contains('checked');
    this._element.classList.toggle('checked', flag);
  }

  click(): void {
    this._element.click();
  }

  static Create = (): HTMLElement => createElement('div', 'checkbox');
}

declare global {
  interface UI {
    Checkbox: typeof Checkbox;
    checkbox: WidgetFactory<Checkbox>;
  }
}
ui.Checkbox = Checkbox;
ui.checkbox = ui.widgetConstructor('checkbox', Checkbox);
