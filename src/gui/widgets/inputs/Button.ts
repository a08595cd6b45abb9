/*
 * Makes an element a button: its text moves into a caption child, and a DOM click plays a sound
 * and emits `clicked`. `text` and `active` read without an argument and write with one. Loading
 * the module also registers the class and its factory on `ui`, which `RadioGroup` uses to wrap its
 * buttons.
 */
import './Button.css';
import { SND } from '#src/audio/SND';
import { createElement } from '#src/platform/dom';
import { Widget } from '../Widget';

/** A captioned button. */
export class Button extends Widget<{ clicked: [] }> {
  readonly #caption = createElement('div', 'text');

  constructor(element: HTMLElement) {
    super(element);
    // Read before `replaceChildren` below, which throws the original text away.
    this.#caption.textContent = element.textContent.trim();
    element.replaceChildren(this.#caption);
    element.addEventListener('click', () => this.click());
    // A key still held from the window before must not answer this one.
    element.addEventListener('keydown', (event) => {
      if (event.repeat && event.key === 'Enter') event.preventDefault();
    });
  }

  text(): string;
  text(caption: string): void;
  text(caption?: string): string | undefined {
    if (caption === undefined) return this.#caption.textContent;
    this.#caption.textContent = caption;
  }

  /** The pressed look. */
  active(): boolean;
  active(flag: boolean): void;
  active(flag?: boolean): boolean | undefined {
    if (flag === undefined) return this._element.classList.contains('active');
    this._element.classList.toggle('active', flag);
  }

  /**
   * Code may call this too, as `RadioGroup` does, with the same sound and event as a press.
   */
  click(): void {
    ui.playSound(SND.BUTTON_CLICK);
    this.emit('clicked');
  }

  static Create = (): HTMLElement => createElement('div', 'button');
}

declare global {
  interface UI {
    Button: typeof Button;
    button: WidgetFactory<Button>;
  }
}
ui.Button = Button;
ui.button = ui.widgetConstructor('button', Button);
