import { createElement } from '../../platform/dom';

/** The pieces that tooltips are made of. A string is always text, so no name can bring markup in. */

/** `false`, null and an empty string stand for a line that doesn't apply. */
export type Markup = HTMLElement | string | false | null | readonly Markup[];

/** Whether the player meets a condition; null when there is nobody to judge, or the server doesn't ask. */
export type Verdict = boolean | null;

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

/** A block that is left out, heading and all, when it has no lines. */
export function section(className: string, lines: Markup, heading: Markup = null): Markup {
  return !isEmpty(lines) && block(className, heading, lines);
}

export function _cell(label: string, value: Markup | number): HTMLElement {
  const shown = typeof value === 'number' ? String(value) : value;
  return span('tt-cell', span('tt-k', `${label}:`), ' ', span('tt-v', shown));
}

/** One cell, or two side by side. */
export const _row = (first: Markup, second: Markup = null): Markup => section('tt-row', [first, second]);

export function condition(text: string, met: Verdict): HTMLElement {
  return block(`tt-cond ${met === null ? 'neutral' : met ? 'met' : 'unmet'}`, text);
}

export const description = (text: string | undefined): Markup => section('description', text ?? '');

/** Of the tables' centimetres. */
export const metres = (centimetres: number): string => `${centimetres / 100}M`;
