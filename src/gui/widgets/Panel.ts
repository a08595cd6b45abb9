import { Widget } from './Widget';

/** A plain container. */
export class Panel extends Widget {
  static Create(): HTMLElement {
    const element = document.createElement('div');
    element.className = 'panel';
    return element;
  }
}

declare global {
  interface UI {
    Panel: typeof Panel;
    panel: WidgetFactory<Panel>;
  }
}
ui.Panel = Panel;
ui.panel = ui.widgetConstructor('panel', Panel);
