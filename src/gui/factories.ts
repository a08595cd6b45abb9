import type { Widget } from './widgets/Widget';

/** A widget class over elements of one class name. */
interface WidgetClass<T extends Widget> {
  new (element: HTMLElement): T;
  /** A fresh element of the class name. */
  Create(): HTMLElement;
}

declare global {
  type WidgetFactory<T extends Widget> = Factory<T>;
}

/** How windows get their widgets: over an element they have, over a new one, or over the one a selector finds. */
interface Factory<T extends Widget> {
  /** A fresh element; the text names further classes for it, such as ".close.small". */
  (classes?: string): T;
  (element: HTMLElement): T;
  /** The one element in the parent that the selector finds, or none. */
  (parent: Widget, selector: string): T | null;
}

export const factories = {
  /** The lower-case factory of a widget class. */
  widgetConstructor<T extends Widget>(className: string, type: WidgetClass<T>): Factory<T> {
    return ((first?: Widget | HTMLElement | string, selector?: string) => {
      const element = ui._getWidgetElement(className, type, first, selector);
      return element && new type(element);
    }) as Factory<T>;
  },

  _getWidgetElement<T extends Widget>(
    className: string,
    type: WidgetClass<T>,
    first?: Widget | HTMLElement | string,
    selector?: string,
  ): HTMLElement | null {
    let element: HTMLElement | null = null;
    if (first === undefined) {
      element = type.Create();
    } else if (typeof first === 'string') {
      element = type.Create();
      element.classList.add(...first.split('.').filter(Boolean));
    } else if (first instanceof HTMLElement) {
      element = first;
    } else if (selector !== undefined) {
      const found = first._element.querySelectorAll<HTMLElement>(selector);
      if (found.length > 1) {
        throw new Error(`UI: "${selector}" finds ${found.length} elements for one ${className} widget; name one.`);
      }
      element = found[0] ?? null;
    }
    if (element && !element.classList.contains(className)) {
      throw new Error(`Tried to create a new ${className} widget on an element without the class`);
    }
    return element;
  },
};
