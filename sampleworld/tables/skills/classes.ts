/*
 * Keeps the job groups, each a name followed by its job numbers, and has byNumber turn them into
 * the list that is exported. The key of a group is what other tables refer to, as REQUIRE_JOB in
 * skills.ts does with 41, 42 and 44. A group can therefore gain or lose jobs here, but not change
 * its number alone.
 */
import { byNumber } from '../table';

/** Groups of jobs that equipment and quests name. */
const CLASSES: Readonly<Record<number, [name: string, ...jobs: number[]]>> = {
  0: ['Visitor', 0],
  11: ['Knight', 121],
  12: ['Champion', 122],
  13: ['Mage', 221],
  14: ['Cleric', 222],
  15: ['Raider', 321],
  16: ['Scout', 322],
  17: ['Bourgeois', 421],
  18: ['Artisan', 422],
  41: ['Soldier and after', 111, 121, 122, 131, 132],
  42: ['Muse and after', 211, 221, 222, 231, 232],
  43: ['Hawker and after', 311, 321, 322, 331, 332],
  44: ['Dealer and after', 411, 421, 422, 431, 432],
  46: ['First jobs', 111, 211, 311, 411],
  47: ['Second jobs', 121, 122, 221, 222, 321, 322, 421, 422],
  51: ['Knight or Champion', 121, 122],
  52: ['Mage or Cleric', 221, 222],
  53: ['Raider or Scout', 321, 322],
  54: ['Bourgeois or Artisan', 421, 422],
  61: ['Knight and after', 121, 131],
  62: ['Champion and after', 122, 132],
  63: ['Mage and after', 221, 231],
  64: ['Cleric and after', 222, 232],
  65: ['Raider and after', 321, 331],
  66: ['Scout and after', 322, 332],
  67: ['Bourgeois and after', 421, 431],
  68: ['Artisan and after', 422, 432],
};

export const LIST_CLASS = byNumber(CLASSES);
