/*
 * Holds the wording of the escort: the names of its wards, and the answers to a denied start and
 * to a refused action, both keyed by the server's codes. A code that is absent from a table yields
 * undefined, so whoever looks one up needs a fallback.
 */
import { ESCORT_DENIED as DENIED, EGG_REFUSED as REFUSED } from '../../net/packets/game/escorts/dragonEgg';

/**
 * In the order of the route: with one checkpoint done, the second name is the next goal.
 */
export const WARD_NAMES = ['South Seal Ward', 'North Seal Ward', 'Nest Gate Ward'];

/**
 * The names in braces are plain text here, not template expressions. Whoever shows a line must
 * replace {who}, {min}, {max} and {time} first.
 */
export const DENIALS: Readonly<Record<number, string>> = {
  [DENIED.CLOSED]: 'The Dragon Egg Escort is not open right now.',
  [DENIED.SET_OFF]: 'The escort has already set off. Wait for the next one.',
  [DENIED.LEVEL]: '{who} is outside the level range for the escort.',
  [DENIED.NO_ARENA]: 'Every Dragon Arena is taken right now -- try again in a few minutes.',
  [DENIED.DEAD]: '{who} is dead.',
  [DENIED.ON_A_RUN]: '{who} is already on a Dragon Egg run.',
  [DENIED.MOUNTED]: '{who} must dismount first.',
  [DENIED.IN_EVENT]: '{who} is already in another event.',
  [DENIED.NOT_LEADER]: 'Only the party leader can start the escort.',
  [DENIED.NO_PARTY]: 'The escort is for a party of {min} -- form a party first.',
  [DENIED.TOO_FEW]: 'The escort needs a party of {min}.',
  [DENIED.TOO_MANY]: 'The escort takes at most {max} -- your party is too big.',
  [DENIED.COOLDOWN]: "{who}'s account can run the escort again in {time}.",
  [DENIED.LOADING]: '{who} is still loading -- try again in a moment.',
  [DENIED.SHOP]: '{who} must close their shop first.',
  [DENIED.COURIER]: '{who} is on a Dragon Egg Delivery run.',
  [DENIED.OFFLINE]: '{who} is no longer online.',
  [DENIED.FAR_FROM_MASTER]: 'Talk to the Dragon Egg Master in Divid Uzodu to start the escort.',
};

/**
 * These lines have no placeholders and can be shown as they stand.
 */
export const REFUSALS: Readonly<Record<number, string>> = {
  [REFUSED.NOT_UNDER_WAY]: 'The escort is not under way.',
  [REFUSED.TOO_FAR]: 'Get closer first.',
  [REFUSED.SETTLING]: 'The egg is still settling -- wait a moment.',
  [REFUSED.NO_ESCORT]: 'Only registered escorts can do that.',
  [REFUSED.TAKEN]: 'Someone already has that.',
  [REFUSED.DEAD]: 'You cannot do that while dead.',
  [REFUSED.HANDS_FULL]: 'Your hands are full -- you are carrying the egg.',
  [REFUSED.NOT_ALONE]: 'Only a lone escort can set the egg down.',
};
