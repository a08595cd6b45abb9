/*
 * Builds whistles, horns and cart parts from a few shared drawings that differ by paint or by an
 * added mark. ITEM_ICONS spreads them among its lines, so their order here counts there. The `as
 * const` keeps each entry a pair with a literal paint name, as Icon asks.
 */
import type { Paint } from '../palette';
import { type Picture, patch, placed, rod, solid } from './painting/layers';
import { box, oval } from './painting/outlines';
import * as goods from './pictures/goods';
import * as signs from './pictures/signs';

const whistle = (paint: Paint): Picture => [
  rod(oval(20, 34, 10), 4, 'gold'),
  solid('M40 34 L92 34 L92 50 L56 54', paint),
  solid(oval(40, 58, 25), paint),
  patch(box(54, 34, 66, 42), 'ink', 0.4),
  solid(oval(40, 58, 10), 'gold'),
];

/**
 * The wide gold rim runs along the body's own edge from 62 16 to 92 38, so the two must move
 * together.
 */
const horn = (paint: Paint): Picture => [
  solid('M8 44 Q44 62 62 16 L92 38 Q56 100 8 54', paint),
  rod('M62 16 L92 38', 8, 'gold'),
  rod('M10 43 L9 56', 7, 'gold'),
];

/**
 * At 0.45 of its size around 76, 24, the feather's square spans 53.5 to 98.5 across and 1.5 to
 * 46.5 down.
 */
const marked = (picture: Picture): Picture => [picture, placed(76, 24, 0.45, signs.feather)];

/**
 * Legs come first, so that the seat hides their upper ends.
 */
const backSeat: Picture = [
  rod('M26 66 L22 88', 7, 'steel'),
  rod('M72 66 L76 88', 7, 'steel'),
  solid(box(16, 14, 36, 66, 8), 'lake'),
  solid(box(18, 52, 84, 70, 8), 'lake'),
];

/** Whistles, and the parts of carts beyond the first. */
export const RIDING_ICONS = {
  'Neo Chicken Whistle': ['pine', whistle('linen')],
  'Lucky Girl Whistle': ['pine', whistle('bronze')],
  'Princess Wimble Whistle': ['pine', whistle('blossom')],
  'Ember Scorpion Horn': ['pine', horn('ember')],
  'Sphinx Horn': ['pine', horn('sand')],
  'Silverhorn Whistle': ['pine', whistle('steel')],
  'Aurelia Whistle': ['pine', whistle('wheat')],
  'Astral Steed Whistle': ['pine', whistle('frost')],
  'Dusk Dragon Horn': ['pine', horn('charm')],
  'Swan Frame': ['rose', marked(goods.cartFrame)],
  'Cloud Skiff Frame': ['irisBlue', marked(goods.cartFrame)],
  'Fog Kettle Engine': ['irisBlue', marked(goods.kettle)],
  'Windmill Sails': ['irisBlue', marked(goods.wheel)],
  'Steel Backseat': ['moss', backSeat],
} as const;
