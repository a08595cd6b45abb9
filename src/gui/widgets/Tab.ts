/*
 * Offers a `div` of class `tab` as a widget; showing and hiding it work as `Widget` defines them.
 */
import { createElement } from '../../platform/dom';
import { Widget } from './Widget';

/** One page of a tab panel. */
export class Tab extends Widget {
  static Create = (): HTMLElement => createElement('div', 'tab');
}

declare global {
  interface UI {
    Tab: typeof Tab;
    tab: WidgetFactory<Tab>;
  }
}
ui.Tab = Tab;
ui.tab = ui.widgetConstructor('tab', Tab);
