/** Elements built in one expression. A string is always text, so no name can bring markup in. */
import { createElement } from './dom';

/** `false`, null and an empty string stand for a line that doesn't apply. */
export type Markup = HTMLElement | string | false | null | readonly Markup[];

function nodesOf(markup: Markup): (HTMLElement | string)[] {
  if (!markup) return [];
  return typeof markup === 'string' || markup instanceof HTMLElement ? [markup] : markup.flatMap(nodesOf);
}

export const isEmpty = (markup: Markup): boolean => nodesOf(markup).length === 0;

function element(tag: 'div' | 'span', className: string, content: Markup): HTMLElement {
  const made = createElement(tag, className);
  made.append(...nodesOf(content));
  return made;
}

export const block = (className: string, ...content: Markup[]): HTMLElement => element('div', className, content);
export const span = (className: string, ...content: Markup[]): HTMLElement => element('span', className, content);
