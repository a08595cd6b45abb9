/** The pieces that tooltips are made of. */
import { block, isEmpty, type Markup, span } from '../../platform/markup';

/** Whether the player meets a condition; null when there is nobody to judge, or the server doesn't ask. */
export type Verdict = boolean | null;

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
