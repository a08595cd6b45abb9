/** How the union's stock is sorted: onto shelves by type, and within those by tier or by set. */
import { ITEMTYPE } from '#src/constants/items';
import { itemCells } from '#src/gamedata/bag/items/itemCells';
import type { UnionEntry } from '#src/gamedata/trade/union/UnionShopData';
import { ITEM_DATA } from '#src/loaders/columns';
import { byItemType, byPrice } from '../shelves/shelfParts';

const { HELMET, ARMOR, ARMS, BOOTS, WEAPON, JEWEL } = ITEMTYPE;
const OTHER = 'Other';

const SHELVES: readonly (readonly [itemType: number, title: string, category: string])[] = [
  [HELMET, 'Headgear', 'armour'],
  [ARMOR, 'Body Armour', 'armour'],
  [ARMS, 'Gloves', 'armour'],
  [BOOTS, 'Boots', 'armour'],
  [ITEMTYPE.BACK, 'Back Items', 'armour'],
  [ITEMTYPE.FACE_ITEM, 'Face Items', 'armour'],
  [JEWEL, 'Union Jewellery', 'jewel'],
  [WEAPON, 'Weapons', 'weapon'],
  [ITEMTYPE.SHIELD, 'Pennants & Sub-Weapons', 'weapon'],
  [ITEMTYPE.USE, 'Consumables', 'use'],
  [ITEMTYPE.GEM, 'Gems & Etc', 'gem'],
  [ITEMTYPE.NATURAL, 'Materials', 'mats'],
  [ITEMTYPE.RIDE_PART, 'Cart Parts', 'mats'],
];

/** The chips by their keys, in the order of the rail. */
export const UNION_CATEGORY_TABS = new Map([
  ['armour', 'Armour'],
  ['weapon', 'Weapons'],
  ['jewel', 'Jewellery'],
  ['gem', 'Gems'],
  ['use', 'Usables'],
  ['mats', 'Materials'],
  ['etc', OTHER],
]);

const UNION_TIER_TYPES: readonly number[] = [HELMET, ARMOR, ARMS, BOOTS, WEAPON];
export const UNION_TIER_ORDER = ['Precious', 'Luminous', 'Chivalrous', 'Glorious', 'Blue Dragon', 'Red Dragon'];
/** Weapons whose tier is in their names, and not a word before them. */
const UNION_NAMED_FAMILIES = [
  { tier: 'Blue Dragon', first: 5117, last: 5129 },
  { tier: 'Red Dragon', first: 5130, last: 5142 },
];
const UNION_UNIFORM_NAME = 'Union Uniform';
const UNION_UNIFORM_ITEMS = [801, 821, 841, 861, 881];

const UNION_JEWEL_SETS = new Map([
  ['Fancy', [490, 492, 491]],
  ['Nature', [307, 308, 309]],
  ['Luxury Ruby', [310, 311, 312]],
  ['Portable', [304, 305]],
  ['Union Rings', [421, 441, 461, 481]],
]);
/** By the type column. */
const UNION_JEWEL_PIECE: Readonly<Record<number, string>> = { 171: 'Rings', 172: 'Necklaces', 173: 'Earrings' };

/** Empty for none. */
export function unionTierOf({ itemType, itemNo }: UnionEntry): string {
  if (!UNION_TIER_TYPES.includes(itemType)) return '';
  const family = UNION_NAMED_FAMILIES.find(
    ({ first, last }) => itemType === WEAPON && itemNo >= first && itemNo <= last,
  );
  return GDM.getIfLoaded('item_data')?.getPrefix(itemType, itemNo) || family?.tier || '';
}

/** The level that it asks for, in digits; empty for none. */
export const unionLevelOf = ({ itemType, itemNo }: UnionEntry): string =>
  String(GDM.getIfLoaded('item_data')?.getRequiredLevel(itemType, itemNo) || '');

export interface UnionShelf {
  title: string;
  category: string;
  /** A single one has no name. */
  subShelves: { name: string; entries: UnionEntry[] }[];
}

/** The shelves that hold something, in their order; the last takes every type that has none of its own. */
export function unionShelves(catalog: readonly UnionEntry[]): UnionShelf[] {
  const unshelved = catalog.filter(({ itemType }) => !SHELVES.some(([type]) => type === itemType));
  const shelves = SHELVES.map(([type, title, category]) => ({
    title,
    category,
    entries: catalog.filter(({ itemType }) => itemType === type),
  }));
  return [...shelves, { title: OTHER, category: 'etc', entries: byItemType(unshelved) }]
    .filter(({ entries }) => entries.length > 0)
    .map(({ entries, ...shelf }) => ({ ...shelf, subShelves: subShelves(byPrice(entries)) }));
}

function subShelves(entries: UnionEntry[]): UnionShelf['subShelves'] {
  const names = GDM.getIfLoaded('item_data') ? entries.map(subShelfOf) : [];
  const known = entries[0].itemType === JEWEL ? UNION_JEWEL_SETS.keys() : [UNION_UNIFORM_NAME, ...UNION_TIER_ORDER];
  const filled = [...new Set([...known, ...names])]
    .map((name) => ({ name, entries: entries.filter((_, i) => names[i] === name) }))
    .filter((subShelf) => subShelf.entries.length > 0);
  return filled.length > 1 ? filled : [{ name: '', entries }];
}

function subShelfOf(entry: UnionEntry): string {
  const { itemType, itemNo } = entry;
  if (itemType === JEWEL) {
    const set = [...UNION_JEWEL_SETS].find(([, numbers]) => numbers.includes(itemNo));
    return set?.[0] ?? UNION_JEWEL_PIECE[itemCells(itemType, itemNo)?.[ITEM_DATA.TYPE] ?? 0] ?? OTHER;
  }
  const isUniform = UNION_TIER_TYPES.includes(itemType) && itemType !== WEAPON && UNION_UNIFORM_ITEMS.includes(itemNo);
  return unionTierOf(entry) || (isUniform ? UNION_UNIFORM_NAME : OTHER);
}
