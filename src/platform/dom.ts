/** Calls back once the page's own scripts have run; at once when that is past. */
export function whenReady(callback: () => void): void {
  const { domContentLoadedEventStart } = performance.getEntriesByType('navigation')[0] as PerformanceNavigationTiming;
  if (domContentLoadedEventStart > 0) callback();
  else document.addEventListener('DOMContentLoaded', callback, { once: true });
}

/** A fresh element with its classes. */
export function createElement<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  className: string,
): HTMLElementTagNameMap[Tag] {
  const element = document.createElement(tag);
  element.className = className;
  return element;
}

/** Leaves a text that is there already alone: writing it again would have the page laid out anew. */
export function setText(element: Element, text: string): void {
  if (element.textContent !== text || element.firstElementChild) element.textContent = text;
}

/** A fresh element with its classes and its words. */
export function createText(tag: keyof HTMLElementTagNameMap, className: string, text: string): HTMLElement {
  return Object.assign(createElement(tag, className), { textContent: text });
}
