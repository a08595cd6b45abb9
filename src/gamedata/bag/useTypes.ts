import { ABILTYPE } from '../character/ABILTYPE';

/** What using a consumable does: codes of its type column. */
export const USE_TYPE_SKILLBOOK = 314;
export const USE_TYPE_REPAIR_TOOL = 315;
export const USE_TYPE_ENGINE_FUEL = 317;
export const USE_TYPE_SOCKET_DRILL = 318;
export const USE_TYPE_SEPARATION_DRILL = 319;
export const USE_TYPE_RESET_BOOK = 321;
export const USE_TYPE_CHEST = 322;
export const USE_TYPE_PERFECT_DRILL = 324;

/** These work on another item. They alone don't wait for the interval between two uses. */
export const NON_CONSUME_USE_TYPES: ReadonlySet<number> = new Set([
  USE_TYPE_SOCKET_DRILL,
  USE_TYPE_SEPARATION_DRILL,
  USE_TYPE_PERFECT_DRILL,
]);

/** What a consumable may ask of its user: a class code, a level or so much stamina. */
export const USE_REQ_JOB = ABILTYPE.CLASS;
export const USE_REQ_LEVEL = ABILTYPE.LEVEL;
export const USE_REQ_STAMINA = ABILTYPE.STAMINA;
/** Some rows name stamina by the code before it. */
export const USE_REQ_STAMINA_OLD = 75;

/** The abilities that medals affect, each a bonus for a while. */
export const USE_AFFECTED_MEDAL_MIN = 133;
export const USE_AFFECTED_MEDAL_MAX = 136;
/** From a medal's ability to the action that confirms it. */
export const MEDAL_ACTION_OFFSET = 129;

/** What each reset book takes back: the stats, or the skills that are named. */
export const RESET_BOOK_WHAT: Readonly<Record<number, string>> = { 9: 'stats', 10: 'class skills' };

export function resetBookPrompt(itemNo: number): string {
  const what = RESET_BOOK_WHAT[itemNo];
  if (!what) return 'Use this reset book? It cannot be undone.';
  const refund =
    what === 'stats'
      ? 'Every stat point you have spent is refunded and your attributes go back to their starting values.'
      : 'They are unlearned and the skill points spent on them are refunded.';
  return `Reset your ${what}?<br><br>${refund}`;
}
