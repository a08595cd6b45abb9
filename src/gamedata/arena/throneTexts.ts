/** The words of Vado za rad Izudur that more than one window says. */

import type { ZoneEvents } from '../../helpers/dispatch/types';
import { DENIED, END, STATUS } from '../../net/packets/game/arena/kingOfTheDragon';
import { counted } from '../../util/text/counted';
import { JOB_NAMES } from '../character/jobWeights';
import { SECOND_JOBS } from '../character/McStats';

export const EVENT_NAME = 'Vado za rad Izudur';
export const CHAT_TAG = `[${EVENT_NAME}]`;
export const DOT = '  ·  ';
/**
 * Any other category is a job number, which is why the functions below can hand it to jobName.
 */
export const CATEGORY_FFA = 0;

const TOWERS = ['Ember Tower', 'Tide Tower', 'Moss Tower', 'Dusk Tower'];
const STATUS_TEXTS: Readonly<Record<number, string>> = { [STATUS.LEFT]: 'left', [STATUS.FORFEIT]: 'forfeited' };
/**
 * These follow the winner's name, except CANCELLED, which is a whole sentence and stands without
 * one.
 */
const END_TEXTS: Readonly<Record<number, string>> = {
  [END.SCORE]: 'held the throne to the end',
  [END.TIME]: 'led at the bell',
  [END.SUDDEN_DEATH]: 'won in Sudden Death',
  [END.LAST_LEFT]: 'is the last one left',
  [END.CANCELLED]: 'The match was called off, and nobody is crowned.',
};
/**
 * LEVEL is not listed because its text needs the bounds; denyText builds it before it looks here.
 */
const DENY_TEXTS: Readonly<Record<number, string>> = {
  [DENIED.CLOSED]: `${EVENT_NAME} is not open right now.`,
  [DENIED.JOB]: 'That category is not for your job.',
  [DENIED.BUSY]: 'Finish what you are taking part in first.',
  [DENIED.DEAD]: 'You cannot do that while you are dead.',
  [DENIED.NO_MATCH]: 'That match is over.',
  [DENIED.FULL]: 'Every seat of that match is taken.',
};

export const isSecondJob = (job: number | undefined): boolean => SECOND_JOBS.has(job);
/**
 * A job without a name still gives a usable text, such as "Job 99".
 */
const jobName = (job: number) => JOB_NAMES[job] ?? `Job ${job}`;

export const categoryName = (category: number): string =>
  category === CATEGORY_FFA ? 'Free for All' : `${jobName(category)} Bracket`;
/**
 * The pattern takes a final s along if there is one, so "Knight" becomes "Knights" and a name
 * already ending in s doesn't get a second.
 */
export const categoryFighters = (category: number): string =>
  category === CATEGORY_FFA ? 'warriors' : jobName(category).replace(/s?$/, 's');
/**
 * Towers count from 0, but the fallback counts from 1: index 4 reads "Tower 5".
 */
export const towerName = (tower: number): string => TOWERS[tower] ?? `Tower ${tower + 1}`;
export const statusText = (status: number): string => STATUS_TEXTS[status] ?? 'out';
export const endText = (reason: number): string => END_TEXTS[reason] ?? 'won';

/** A bound of 0 is none. */
export function levelWindowText(minLevel: number, maxLevel: number): string {
  // 30 and 49 give "levels 30-49", 30 and 0 "level 30 and up", 0 and 49 "levels up to 49".
  if (minLevel && maxLevel) return `levels ${minLevel}-${maxLevel}`;
  if (minLevel) return `level ${minLevel} and up`;
  return maxLevel ? `levels up to ${maxLevel}` : 'all levels';
}

export function denyText({ reason, minLevel, maxLevel }: ZoneEvents['kotd_denied']): string {
  // The bounds come from the refusal itself, so the text doesn't depend on any stored queue.
  if (reason === DENIED.LEVEL) return `${EVENT_NAME} is for ${levelWindowText(minLevel, maxLevel)}.`;
  return DENY_TEXTS[reason] ?? 'That is not possible right now.';
}

export function callText({ name, category, waiting, matchSize, more, minLevel, maxLevel }: ZoneEvents['kotd_call']) {
  const where = 'Join at the Dragon Egg Master in Diduz';
  const who = `${levelWindowText(minLevel, maxLevel)}, second jobs`;
  // Capped at the seats of one match: six waiting for four seats reads 4/4.
  const queue = `${categoryName(category)}: ${Math.min(waiting, matchSize)}/${matchSize} waiting`;
  // more counts those registered besides the one named; at 0 the call speaks of that one alone.
  const headline = more
    ? `${name} and ${counted(more, 'other')} registered for ${EVENT_NAME}!`
    : `${name} is looking for a fight in ${EVENT_NAME}!`;
  // Both texts share the queue part and the place, but the level window and the second-job
  // condition appear just in detail.
  return { headline, detail: `${queue}${DOT}${where} (${who}).`, chat: `${CHAT_TAG} ${headline} ${queue}. ${where}!` };
}
