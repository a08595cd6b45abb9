/*
 * Builds one row of the character sheet: a name, a value with an optional unit, and a tooltip on
 * demand. Callers set the unit first and then the value, since the two are joined only when the
 * value is written, and the text read back includes the unit. A row becomes raisable only once it
 * has been given its cost and buttons, and until then updates to that state are ignored. At load
 * the class and its factory are registered on the global ui object.
 */
import { createElement, setText } from '#src/platform/dom';
import { block } from '#src/platform/markup';
import { attachTooltip } from '../../pointer/attachTooltip';
import type { Button } from '../../widgets/inputs/Button';
import { Widget } from '../../widgets/Widget';

/** One labelled value of the character sheet. */
export class CharacterStat extends Widget {
  readonly name = createElement('span', 'name');
  readonly #value = createElement('span', 'value');
  #unit = '';
  #description = '';
  /**
   * Null on a row that can't be raised. The cost and the buttons are kept together so that one
   * check covers both.
   */
  #raising: { cost: HTMLElement; buttons: Button[] } | null = null;

  constructor(element: HTMLElement) {
    super(element);
    element.append(this.name, this.#value);
    // The description is read when the callback runs, so later changes to it need no new tooltip.
    // An empty one yields null instead of a block.
    attachTooltip(element, () => (this.#description ? block('', this.#description) : null));
  }

  /**
   * Doesn't touch the text already shown: the new unit appears with the next call of value().
   */
  unit(text: string): void {
    this.#unit = text;
  }

  /** With its unit. */
  text(): string {
    return this.#value.textContent;
  }

  value(value: string | number): void {
    setText(this.#value, value + this.#unit);
  }

  visible(flag: boolean): void {
    // Hidden is the opposite of visible, so the two being equal means that the row is in the wrong
    // state. Otherwise nothing is written.
    if (this._element.hidden === flag) this._element.hidden = !flag;
  }

  describe(text: string): void {
    this.#description = text;
  }

  /** Gives an attribute's row its cost and its two buttons, all hidden. */
  offerRaising(onLevelup: () => void, onMaxout: () => void): void {
    const cost = createElement('span', 'cost');
    const buttons = [button('.levelup', '+', onLevelup), button('.maxout', 'MAX', onMaxout)];
    buttons[1]._element.title = 'Spend every point you can afford on this stat.';
    this._element.append(cost, ...buttons.map(({ _element }) => _element));
    this.#raising = { cost, buttons };
    this.setLevelupState(null, false);
  }

  /** No cost while there are no points to spend. */
  setLevelupState(cost: number | null, isAffordable: boolean): void {
    if (!this.#raising) return;
    this.#raising.cost.hidden = cost === null;
    // Only null turns into an empty text; a cost of 0 is still shown as "0".
    setText(this.#raising.cost, String(cost ?? ''));
    // The cost stays visible when it is merely too high, while both buttons disappear.
    for (const { _element } of this.#raising.buttons) _element.hidden = cost === null || !isAffordable;
  }

  static Create = (): HTMLElement => createElement('div', 'stat');
}

function button(className: string, caption: string, onClick: () => void): Button {
  const made = ui.button(className).on('clicked', onClick);
  made.text(caption);
  // A finger that presses it hasn't asked for the row's tooltip.
  made._element.addEventListener('touchstart', (event) => event.stopPropagation(), { passive: true });
  return made;
}

declare global {
  interface UI {
    CharacterStat: typeof CharacterStat;
    charstat: WidgetFactory<CharacterStat>;
  }
}
ui.CharacterStat = CharacterStat;
ui.charstat = ui.widgetConstructor('stat', CharacterStat);
