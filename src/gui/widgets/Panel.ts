/*
 * Offers a bare `div` of class `panel` as a widget, with no behaviour beyond what `Widget` gives
 * it.
 */
import { createElement } from '../../platform/dom';
import { Widget } from './Widget';

/** A plain container. */
export class Panel extends Widget {
  static Create = (): HTMLElement => createElement('div', 'panel');
}

declare global {
  interface UI {
    Panel: typeof Panel;
    panel: WidgetFactory<Panel>;
  }
}
ui.Panel = Panel;
ui.panel = ui.widgetConstructor('panel', Panel);
