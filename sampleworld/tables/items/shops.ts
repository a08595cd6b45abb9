import { ITEMTYPE } from '#src/constants/items';
import { byNumber } from '../table';
import { CRAFT_MATERIALS, cellOf } from './crafts';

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
