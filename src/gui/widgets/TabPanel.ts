/*
 * Pairs header buttons with pages by position and shows the page of the selected pair. A click on
 * a button leads to `index`, which hides every page before it shows the chosen one. `visible`
 * takes pairs out of sight and back, and moves the selection where that is needed. Hidden pairs
 * stay in the array, so positions never shift.
 */
import './TabPanel.css';
import { createElement } from '../../platform/dom';
import type { Button } from './inputs/Button';
import type { Tab } from './Tab';
import { Widget } from './Widget';

interface Pair {
  button: Button;
  tab: Tab;
  /**
   * Kept apart from the page element's own `hidden`, which is also set on pages that merely aren't
   * selected.
   */
  hidden: boolean;
}

/** Pages under a row of buttons: `.header > .button` and `.tab` in the same order. */
export class TabPanel extends Widget {
  readonly #pairs: Pair[];
  #index = 0;

  constructor(element: HTMLElement) {
    super(element);
    if (!element.matches('.vertical, .horizontal')) element.classList.add('horizontal');
    const buttons = element.querySelectorAll<HTMLElement>(':scope > .header > .button');
    const tabs = element.querySelectorAll<HTMLElement>(':scope > .tab');
    if (buttons.length !== tabs.length) console.log('Tab panel with different amount of buttons and contents');
    // Pairing stops at the shorter list: 3 buttons and 2 tabs make 2 pairs.
    this.#pairs = [...buttons]
      .slice(0, tabs.length)
      .map((button, i) => ({ button: ui.button(button), tab: ui.tab(tabs[i]), hidden: false }));
    for (const [i, { button }] of this.#pairs.entries()) button.on('clicked', () => this.index(i));
    // Comes after the listeners are attached, since it is through them that this click selects the
    // first page.
    this.#pairs[0]?.button.click();
  }

  /** Selects silently; a window that reacts to a choice listens to that tab's button. */
  index(): number;
  index(position: number): void;
  index(position?: number): number | undefined {
    if (position === undefined) return this.#index;
    // Clearing all pairs, not just the previous one, means that a position out of range leaves no
    // page showing.
    for (const { button, tab } of this.#pairs) {
      button.active(false);
      tab.hide();
    }
    this.#index = position;
    this.#pairs[position]?.button.active(true);
    this.#pairs[position]?.tab.show();
  }

  tab(position: number): Tab {
    return this.#pairs[position]?.tab;
  }

  button(position: number): Button {
    return this.#pairs[position]?.button;
  }

  /** Shows or hides a tab with its button; the panel never stays on a hidden tab while another can be seen. */
  visible(position: number, flag: boolean): void {
    const pair = this.#pairs[position];
    if (!pair) return;
    const wasHidden = pair.hidden;
    pair.hidden = !flag;
    if (flag) {
      pair.button.show();
      const selected = this.#pairs[this.#index];
      // Selects the returning tab if the current one can't be seen. The last case is a sole tab
      // that was hidden while selected: `index` must run again to bring its page back.
      if (!selected || selected.hidden || (selected === pair && wasHidden)) this.index(position);
      return;
    }
    pair.button.hide();
    // The pair is already marked hidden, so it can't find itself. The search starts at the front:
    // hiding selected tab 2 of 0 to 2 goes to 0 if that is visible.
    const next = this.#pairs.findIndex(({ hidden }) => !hidden);
    if (position === this.#index && next >= 0) this.index(next);
    else pair.tab.hide();
  }

  static Create(): HTMLElement {
    const element = createElement('div', 'tabpanel');
    element.append(createElement('div', 'header'));
    return element;
  }
}

declare global {
  interface UI {
    TabPanel: typeof TabPanel;
    tabpanel: WidgetFactory<TabPanel>;
  }
}
ui.TabPanel = TabPanel;
ui.tabpanel = ui.widgetConstructor('tabpanel', TabPanel);
