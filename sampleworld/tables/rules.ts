import { ITEMTYPE } from '#src/constants/items';
import { CRAFT_MATERIALS, cellOf } from './crafts';

type Row = (string | number)[];

/** Grades from 0, which nothing has, to the highest. */
const GRADES = Array.from({ length: 31 }, (_, grade) => grade);

/** What a refine grade adds, in points and percent: attack, accuracy, defence, magic defence, dodge. */
export const LIST_GRADE: Row[] = GRADES.map((g) => [2 * g, 3 * g, g, g, 2 * g, 3 * g, g, 3 * g, g, g]);

/** Chances in percent to reach a grade: in column 1 for armour, in column 3 for weapons. */
export const LIST_UPGRADE: Row[] = GRADES.map((g) => ['', Math.max(95 - 3 * g, 5), '', Math.max(90 - 3 * g, 4)]);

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

/** What the shops sell, shelf by shelf: item kind and number in one. The first two columns aren't read. */
export const LIST_SELL = byNumber({
  1: ['groceries', '', 10001, 10002, 10003, 10007, 10005, 12001, 12002],
  2: [
    'baskets and hats',
    '',
    2001,
    2002,
    6001,
    1001,
    3001,
    4001,
    5001,
    7001,
    7002,
    7003,
    10841,
    10847,
    14001,
    14002,
    14003,
    14601,
  ],
  3: ['weapons', '', 8001, 8002, 8003, 8004, 8005, 8006, 8007, 8008, 8009, 8010, 8011, 12011, 12012, 12013],
  4: ['armour and tools', '', 3002, 3003, 4002, 5002, 9001, 9002, 10004, 10006, 10009, 10010, 10011, 10012, 10013],
  11: [
    'hammers and materials',
    '',
    10291,
    10292,
    ...Object.keys(CRAFT_MATERIALS).map((no) => cellOf(ITEMTYPE.NATURAL, Number(no))),
  ],
});

function byNumber(rows: Readonly<Record<number, Row>>): Row[] {
  const height = 1 + Math.max(...Object.keys(rows).map(Number));
  return Array.from({ length: height }, (_, number) => rows[number] ?? []);
}
