/** Which row of the mall's catalogue stands on which shelf, and under which chip. */
import { ITEMTYPE } from '#src/constants/items';
import { boxContents, type MallEntry } from '#src/gamedata/trade/mall/mallRules';
import { byItemType, byPrice } from '../shelves/shelfParts';

const FUN_WEAPON_IDS = [461, 462, 463, 464, 465, 466, 467, 468, 469];
const FUN_BACK_IDS = [1043, 753, 752, 751, 665, 666, 667, 668, 669];

/** The chips by their keys, in the order of the rail. */
export const MALL_CATEGORY_TABS = new Map([
  ['costume', 'Costumes'],
  ['wings', 'Wings'],
  ['funback', 'Fun Backshield'],
  ['face', 'Face'],
  ['mount', 'Mounts'],
  ['pet', 'Pets'],
  ['weapon', 'Weapons'],
  ['jewel', 'Jewellery'],
  ['gem', 'Gems'],
  ['mats', 'Materials'],
  ['use', 'Usables'],
  ['etc', 'Other'],
]);

/** An item type, or what sets a row apart from its type. */
type Group = number | 'box' | 'mount' | 'pet' | 'fun' | 'funback';

const SHELVES: readonly (readonly [group: Group, title: string, category: string])[] = [
  ['box', 'Costume Sets', 'costume'],
  ['mount', 'Mounts', 'mount'],
  ['pet', 'Pet Wardrobe', 'pet'],
  [ITEMTYPE.WEAPON, 'Weapons', 'weapon'],
  [ITEMTYPE.SHIELD, 'Sub-Weapons', 'weapon'],
  [ITEMTYPE.HELMET, 'Headgear', 'costume'],
  [ITEMTYPE.ARMOR, 'Body Armour', 'costume'],
  [ITEMTYPE.ARMS, 'Gauntlets', 'costume'],
  [ITEMTYPE.BOOTS, 'Boots', 'costume'],
  [ITEMTYPE.BACK, 'Back Items', 'wings'],
  ['funback', 'Fun Backshield', 'funback'],
  [ITEMTYPE.FACE_ITEM, 'Face Items', 'face'],
  [ITEMTYPE.JEWEL, 'Jewellery', 'jewel'],
  [ITEMTYPE.GEM, 'Gems & Etc', 'gem'],
  [ITEMTYPE.USE, 'Consumables', 'use'],
  [ITEMTYPE.NATURAL, 'Materials', 'mats'],
  [ITEMTYPE.RIDE_PART, 'Cart Parts', 'mount'],
  [ITEMTYPE.QUEST, 'Quest Items', 'etc'],
  ['fun', 'Fun Weapons', 'etc'],
];

function groupOf(entry: MallEntry): Group {
  const { itemType, itemNo } = entry;
  if (boxContents(entry).length > 0) return 'box';
  if (itemType === ITEMTYPE.USE && MountData.isMountItem(itemNo)) return 'mount';
  if (PetItems.isWearItem(itemType, itemNo)) return 'pet';
  if (itemType === ITEMTYPE.WEAPON && FUN_WEAPON_IDS.includes(itemNo)) return 'fun';
  if (itemType === ITEMTYPE.BACK && FUN_BACK_IDS.includes(itemNo)) return 'funback';
  return itemType;
}

/** The shelves that hold something, in their order. No row is left out for want of a shelf: the last takes the rest. */
export function mallShelves(
  catalog: readonly MallEntry[],
): { title: string; category: string; entries: MallEntry[] }[] {
  const places = catalog.map(groupOf).map((group) => SHELVES.findIndex(([each]) => each === group));
  const entriesAt = (place: number) => catalog.filter((_, i) => places[i] === place);
  return [
    ...SHELVES.map(([, title, category], place) => ({ title, category, entries: byPrice(entriesAt(place)) })),
    { title: 'Other', category: 'etc', entries: byPrice(byItemType(entriesAt(-1))) },
  ].filter(({ entries }) => entries.length > 0);
}
