import { twoDigits } from '#src/util/text/twoDigits';

const MONTHS = 'January February March April May June July August September October November December'.split(' ');

/** "5 March 2025" and "05 Mar", from the text alone: no time zone moves a post to another day. */
export function newsDateParts(date: string): { full: string; short: string } {
  const [year, ...rest] = date.split('-');
  const [month, day] = rest.map((part) => Number.parseInt(part, 10));
  const name = MONTHS[month - 1];
  if (!name || !Number.isInteger(day)) return { full: date, short: date };
  return { full: `${day} ${name} ${year}`, short: `${twoDigits(day)} ${name.slice(0, 3)}` };
}
