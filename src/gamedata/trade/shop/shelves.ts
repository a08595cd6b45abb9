import { ITEMTYPE } from '#src/constants/items';
import { SkillBook } from '../../bag/SkillBook';
import type { StockEntry } from './ShopData';

/** The types of items in the order in which counters and chests lay them out. */
const TYPE_ORDER: readonly number[] = [
  ITEMTYPE.WEAPON,
  ITEMTYPE.SHIELD,
  ITEMTYPE.HELMET,
  ITEMTYPE.ARMOR,
  ITEMTYPE.ARMS,
  ITEMTYPE.BOOTS,
  ITEMTYPE.BACK,
  ITEMTYPE.FACE_ITEM,
  ITEMTYPE.JEWEL,
  ITEMTYPE.USE,
  ITEMTYPE.GEM,
  ITEMTYPE.NATURAL,
  ITEMTYPE.RIDE_PART,
  ITEMTYPE.QUEST,
];

const SHOP_GROUP_NAME: Readonly<Record<number, string>> = {
  [ITEMTYPE.WEAPON]: 'Weapons',
  [ITEMTYPE.SHIELD]: 'Shields',
  [ITEMTYPE.HELMET]: 'Headgear',
  [ITEMTYPE.ARMOR]: 'Body Armour',
  [ITEMTYPE.ARMS]: 'Gauntlets',
  [ITEMTYPE.BOOTS]: 'Boots',
  [ITEMTYPE.BACK]: 'Back Items',
  [ITEMTYPE.FACE_ITEM]: 'Face Items',
  [ITEMTYPE.JEWEL]: 'Jewellery',
  [ITEMTYPE.USE]: 'Consumables',
  [ITEMTYPE.GEM]: 'Gems & Etc',
  [ITEMTYPE.NATURAL]: 'Materials',
  [ITEMTYPE.RIDE_PART]: 'Cart Parts',
  [ITEMTYPE.QUEST]: 'Quest Items',
  [ITEMTYPE.MOUNT]: 'Mounts',
  [ITEMTYPE.SET]: 'Costume Sets',
};

const BOOK_KIND_ORDER: readonly string[] = ['Active', 'Active (Crafting)', 'Passive', 'Command', 'Emote'];

/** What a list doesn't name comes after all that it does. */
const rankIn = <T>(order: readonly T[], value: T): number =>
  order.includes(value) ? order.indexOf(value) : order.length;

export const rankOfType = (itemType: number): number => rankIn(TYPE_ORDER, itemType);

export interface Shelf {
  header: string;
  /** For books: the style class of their kind of skill. */
  bookClass?: string;
  /** Sorted by the first, then by the second, then by the third. */
  keys: [isBooks: number, first: number, second: number];
  entries: (StockEntry & { price: number | null })[];
}

function shelfOf({ itemType, itemNo }: StockEntry): Shelf {
  const book = SkillBook.infoFor(itemType, itemNo);
  if (!book) return { header: SHOP_GROUP_NAME[itemType] ?? 'Goods', keys: [0, rankOfType(itemType), 0], entries: [] };
  const { className, classCode, useType } = book;
  return {
    header: `${className} — ${useType.label}`,
    bookClass: useType.cls,
    keys: [1, classCode, rankIn(BOOK_KIND_ORDER, useType.label)],
    entries: [],
  };
}

/** A stock as a counter shows it: goods by type, then books by class and kind; on each shelf the cheapest first. */
export function shelve(
  stock: readonly StockEntry[],
  priceOf: (itemType: number, itemNo: number) => number | null,
): Shelf[] {
  const shelves = new Map<string, Shelf>();
  for (const entry of stock) {
    const shelf = shelfOf(entry);
    if (!shelves.has(shelf.header)) shelves.set(shelf.header, shelf);
    shelves.get(shelf.header)!.entries.push({ ...entry, price: priceOf(entry.itemType, entry.itemNo) });
  }
  const last = Number.MAX_SAFE_INTEGER;
  for (const { entries } of shelves.values()) entries.sort((a, b) => (a.price ?? last) - (b.price ?? last));
  return [...shelves.values()].sort(({ keys: a }, { keys: b }) => a[0] - b[0] || a[1] - b[1] || a[2] - b[2]);
}
