/*
 * Supplies the small text elements and the time format from which both trackers build their panes.
 * Names and notes go in as text, not as markup.
 */
import { createText } from '#src/platform/dom';
import { twoDigits } from '#src/util/text/twoDigits';

/** What stands in a tracker's two panes. */
export interface View {
  summary?: HTMLElement[];
  results?: HTMLElement[];
}

export const headline = (text: string) => createText('div', 'headline', text);
export const aside = (text: string, mark = '') => createText('div', `aside ${mark}`, text);
export const cell = (className: string, text: string) => createText('span', className, text);

export function link(text: string, follow: () => void): HTMLElement {
  const element = cell('link', text);
  element.addEventListener('click', follow);
  return element;
}

/** Unix seconds on the viewer's own clock; empty for 0. */
export function timeText(seconds: number): string {
  if (!seconds) return '';
  const at = new Date(seconds * 1000);
  // getMonth counts from 0, hence the 1. map also passes an index, so twoDigits must go by its
  // first argument alone.
  const [month, day, hour, minute] = [at.getMonth() + 1, at.getDate(), at.getHours(), at.getMinutes()].map(twoDigits);
  return `${at.getFullYear()}-${month}-${day} ${hour}:${minute}`;
}
