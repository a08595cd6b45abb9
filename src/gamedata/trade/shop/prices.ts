import { ITEM_LIFESPAN_MAX, ITEMTYPE, isEquipment } from '#src/constants/items';
import { ITEM_DATA, NATURAL_DATA, USE_DATA } from '#src/loaders/columns';
import type { Item, ItemKind } from '#src/net/packets/values/packedItem';
import { itemCells } from '../../bag/items/itemCells';
import type { LearnedEffect } from '../../character/types';
import { SKILL_BUFF_DISCOUNT, SKILL_BUFF_MERCHANDISING } from '../../skills/skillRules';

/**
 * What shops ask and pay, for one piece. The zone server reckons with the same functions; they round to single precision
 * and wrap at 32 bits wherever such servers do, so that a quote names the very price.
 */

const f32 = Math.fround;

/** What shops add to the price of gear, in percent together with its quality, and of gems, by their rate. */
const PRICE_TOWN_RATE = 100;
const PRICE_MISC_RATE = 10;

const SELL_TOWN_RATE = 102;
/** Brings the stack formula's product back to money: 56.67 percent of the base price. */
const SELL_NORMALISE = 1 / 180_000;

const F_1EM6 = f32(1e-6);
const F_0P01 = f32(0.01);
const F_0P2 = f32(0.2);

const PRICE_EQUIP_TYPES: ReadonlySet<number> = new Set([
  ITEMTYPE.FACE_ITEM,
  ITEMTYPE.HELMET,
  ITEMTYPE.ARMOR,
  ITEMTYPE.ARMS,
  ITEMTYPE.BOOTS,
  ITEMTYPE.BACK,
  ITEMTYPE.JEWEL,
  ITEMTYPE.WEAPON,
  ITEMTYPE.SHIELD,
  ITEMTYPE.RIDE_PART,
]);
const PRICE_FLAT_TYPES: ReadonlySet<number> = new Set([ITEMTYPE.USE, ITEMTYPE.NATURAL]);
const PRICE_RATE_TYPES: ReadonlySet<number> = new Set([ITEMTYPE.GEM]);

/** Medicine and food, materials and ammunition: the rows whose price value counts. */
const PRICE_VALUE_ROWS: ReadonlySet<number> = new Set([
  311, 312, 313, 421, 422, 423, 424, 425, 426, 427, 428, 431, 432, 433,
]);
/** Lower price values change nothing. */
const LEAST_PRICE_VALUE = 11;
const PLAIN_PRICE_VALUE = 50;

/** What some packets call it otherwise; a value counts as told when it is there, be it 0. */
export interface SoldItem extends ItemKind, Partial<Omit<Item, keyof ItemKind>> {
  refineGrade?: number;
  itemLife?: number;
  isAppraised?: boolean;
}

/** Percent that learned skills take off what shops ask, and add to what they pay. */
export const discountOf = (effects: readonly LearnedEffect[]): number => sumPercents(effects, SKILL_BUFF_DISCOUNT);
export const sellBonusOf = (effects: readonly LearnedEffect[]): number =>
  sumPercents(effects, SKILL_BUFF_MERCHANDISING);

function sumPercents(effects: readonly LearnedEffect[], code: number): number {
  let sum = 0;
  for (const { stat, percent } of effects) if (stat === code) sum += percent;
  return sum;
}

/** What a shop asks; null when it has no price. */
export function buyPrice(itemType: number, itemNo: number, discount: number): number | null {
  const cells = itemCells(itemType, itemNo);
  if (!cells) return null;
  const base = cells[ITEM_DATA.STANDARD_PRICE];
  const rebate = discount < 100 ? (100 - discount) / 100 : 1;
  if (PRICE_EQUIP_TYPES.has(itemType)) {
    const price = ((cells[ITEM_DATA.QUALITY] + PRICE_TOWN_RATE) * base + 0.5) / 100;
    return Math.round(price * rebate);
  }
  if (PRICE_FLAT_TYPES.has(itemType)) return Math.floor((base + 0.5) * rebate);
  if (!PRICE_RATE_TYPES.has(itemType)) return null;
  const price = (cells[ITEM_DATA.PRICE_RATE] * PRICE_MISC_RATE * 0.001 + 1) * base + 0.5;
  return Math.round(price * rebate);
}

/** What a shop pays; null when it doesn't deal in such things. */
export function sellPrice(item: SoldItem, bonus: number): number | null {
  const { itemType, itemNo } = item;
  const isStack = PRICE_FLAT_TYPES.has(itemType);
  if (!isStack && !PRICE_EQUIP_TYPES.has(itemType) && !PRICE_RATE_TYPES.has(itemType)) return null;
  const cells = itemCells(itemType, itemNo);
  if (!cells) return null;
  if (PRICE_EQUIP_TYPES.has(itemType)) return Math.floor(ofPiece(item, cells, bonus));
  const price = isStack ? ofStack(itemType, cells) : byRate(cells);
  return Math.floor(bonus ? f32(price + f32(f32(price * bonus) / 100)) : price);
}

function ofPiece(item: SoldItem, cells: readonly number[], bonus: number): number {
  const refine = item.refine ?? (item.refineGrade ?? 0) * 16;
  const lifespan = item.lifespan ?? item.itemLife ?? 0;
  let price = f32(cells[ITEM_DATA.STANDARD_PRICE]);
  price = f32(price * (40 + refine));
  price = f32(price * (200 + (item.durability ?? 0)));
  price = f32(price * SELL_TOWN_RATE);
  price = f32(price * f32((4000 + lifespan) / 14000));
  price = f32(price * F_1EM6);
  if (bonus) price = f32(price * f32(1 + f32(bonus * F_0P01)));
  if (!item.gem || !(item.appraised ?? item.isAppraised ?? true)) return price;
  // The server looks a gem's number up among the jewels, too.
  const jewel = itemCells(ITEMTYPE.JEWEL, item.gem);
  return jewel ? f32(price + f32(jewel[ITEM_DATA.STANDARD_PRICE] * F_0P2)) : price;
}

function ofStack(itemType: number, cells: readonly number[]): number {
  if (!PRICE_VALUE_ROWS.has(cells[ITEM_DATA.TYPE])) return byRate(cells);
  const value = cells[itemType === ITEMTYPE.USE ? USE_DATA.PRICE_VALUE : NATURAL_DATA.PRICE_VALUE];
  const factor = (value >= LEAST_PRICE_VALUE ? ~value : PLAIN_PRICE_VALUE) - PLAIN_PRICE_VALUE;
  const rated = Math.imul(factor, cells[ITEM_DATA.PRICE_RATE]) + 1000;
  const total = Math.imul(Math.imul(rated, cells[ITEM_DATA.STANDARD_PRICE]), SELL_TOWN_RATE) >>> 0;
  return f32(total * SELL_NORMALISE);
}

/** The same part of the base price as for a plain stack, and more of what has a higher rate. */
function byRate(cells: readonly number[]): number {
  const price = (cells[ITEM_DATA.PRICE_RATE] * PRICE_MISC_RATE * 0.001 + 1) * cells[ITEM_DATA.STANDARD_PRICE];
  return f32(price * 1000 * SELL_TOWN_RATE * SELL_NORMALISE);
}

/** What mending a piece costs; null for what no smith takes. */
export function repairPrice(itemType: number, itemNo: number, lifespan = ITEM_LIFESPAN_MAX): number | null {
  if (!isEquipment(itemType)) return null;
  const cells = itemCells(itemType, itemNo);
  if (!cells) return null;
  const lost = ITEM_LIFESPAN_MAX - lifespan;
  return lost > 0 ? Math.max(1, Math.floor(cells[ITEM_DATA.STANDARD_PRICE] * (lost / 100) * 0.02)) : 0;
}
