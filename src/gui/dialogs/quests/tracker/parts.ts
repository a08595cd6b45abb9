/** What the tracker's card and rows are made of. */
import { createElement, createText } from '#src/platform/dom';
import type { TrackerEntry } from './TrackerEntry';

export const textElement = (className: string, text = ''): HTMLElement => createText('div', className, text);

/**
 * The kind doubles as a class beside `pip`, and the label becomes the tooltip.
 */
export function kindPip({ pip }: TrackerEntry): HTMLElement {
  return Object.assign(createElement('span', `pip ${pip.kind}`), { title: pip.label });
}

/** A line that answers a tap. */
export function tappable(className: string, children: readonly (Node | string)[], tapped: () => void): HTMLElement {
  const line = createElement('div', className);
  // Strings go in as text nodes, so markup in a name is shown and not parsed.
  line.append(...children);
  line.addEventListener('click', tapped);
  ui.attachRipple([line]);
  return line;
}

/**
 * Reads the progress once, so a row's counter stands still until the tracker builds its rows anew;
 * its tick refreshes only the card.
 */
export function compactRow(entry: TrackerEntry, tapped: () => void): HTMLElement {
  const { rowCounter, done } = entry.progress();
  const counter = textElement(done ? 'counter done' : 'counter', rowCounter);
  const row = tappable('row', [kindPip(entry), textElement('name', entry.name), counter], tapped);
  row.title = entry.rowTitle;
  return row;
}
