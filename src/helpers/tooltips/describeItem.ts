/*
 * Puts an item's tooltip together: name and type first, then what its type calls for, then
 * quantity, weight, prices and restrictions. The item's state is read once into a view that the
 * name and the equipment parts share, while fixed figures come from the table row. An item that
 * isn't appraised stops after its head. Parts that don't apply yield null or false in place of a
 * line, so the order stays readable in one list.
 */
import { ITEMTYPE, ITMSTACKABLE, SET_GENDER } from '../../constants/items';
import type { ItemDataManager } from '../../datamanagers/ItemDataManager';
import { fullSetFits, fullSetGender } from '../../gamedata/bag/items/fullSets';
import { ItemNameColors } from '../../gamedata/bag/items/ItemNameColors';
import { ItemRestrict } from '../../gamedata/bag/items/ItemRestrict';
import { ItemPrice } from '../../gamedata/trade/shop/ItemPrice';
import { ITEM_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { block, type Markup, span } from '../../platform/markup';
import { consumableSections } from './consumableSections';
import { _cartFuelHtml, equipmentConditions, equipmentSections } from './equipmentSections';
import { _gemStatsHtml } from './gemSections';
import { _itemRuntime, type DescribedItem, type ItemRuntime } from './itemRuntime';
import { _itemTypeName } from './itemTypeName';
import { condition } from './markup';
import { materialSections } from './materialSections';

type Row = readonly string[];

/** What stands before and behind the note that it is only the gem's doing. */
const RESTRICTIONS = [
  [ItemRestrict.NO_TRADE, 'Cannot be traded', ''],
  [ItemRestrict.NO_DROP, 'Cannot be dropped', ''],
  [ItemRestrict.NO_STORE, 'Bound to this character', ' -- cannot be stored'],
] as const;

/** The lines of an item's tooltip in their order, down to its description. */
export function describeItem(items: ItemDataManager, item: DescribedItem, row: Row): Markup {
  // An item that comes without a quantity counts as one, and one gets no quantity line.
  const { itemType, itemNo, quantity = 1 } = item;
  const view = _itemRuntime(item);
  const { [ITEM_DATA.TYPE]: family, [ITEM_DATA.WEIGHT]: weight } = cellNumbers(row);
  const head = [
    block('item name', _itemNameHtml(items.getName(itemType, itemNo), view)),
    block('tt-type', `Type: ${_itemTypeName(item, family)}`),
  ];
  // Must come before the sections, which would give away the figures, prices and restrictions of
  // an unidentified item.
  if (!view.appraised) return [head, block('tt-unappraised', '(Unidentified)')];
  return [
    head,
    sectionsOfType(item, row, view),
    ITMSTACKABLE[itemType] && quantity > 1 && block('tt-weight', `Quantity: ${quantity}`),
    weight > 0 && block('tt-weight', `Weight: ${weight}`),
    priceLine('Buy Price', ItemPrice.getBuyPrice(itemType, itemNo)),
    priceLine('Sell Price', ItemPrice.getSellPrice(item)),
    _restrictionHtml(item),
  ];
}

function _itemNameHtml(name: string, { refineGrade }: ItemRuntime): Markup {
  const coloured = span('', name);
  coloured.style.color = ItemNameColors.forName(name);
  // Only the name takes the colour; the grade is a span of its own, and grade 0 adds nothing.
  return [coloured, refineGrade > 0 && [' ', span('tt-refine', `+${refineGrade}`)]];
}

function sectionsOfType(item: DescribedItem, row: Row, view: ItemRuntime): Markup {
  // Relies on the order of the type numbers: whatever stands at or below SHIELD is treated as
  // equipment. A new type numbered in that range would land here too.
  if (item.itemType <= ITEMTYPE.SHIELD) return equipmentSections(item, row, view);
  switch (item.itemType) {
    case ITEMTYPE.RIDE_PART:
      return _cartFuelHtml(item, view);
    case ITEMTYPE.GEM:
      return _gemStatsHtml(item);
    case ITEMTYPE.USE:
      return consumableSections(item, cellNumbers(row));
    case ITEMTYPE.NATURAL:
      return materialSections(item, cellNumbers(row));
    case ITEMTYPE.SET:
      // The gender is the only condition shown for a set, under the same heading as those of
      // equipment.
      return equipmentConditions(genderCondition(item));
    default:
      return null;
  }
}

function genderCondition({ itemType, itemNo }: DescribedItem): Markup {
  const wanted = fullSetGender(itemNo);
  if (wanted === SET_GENDER.BOTH) return null;
  const gender = MC?.gender;
  // Any gender but 0 or 1, an absent player's included, leaves the verdict open instead of failing
  // it.
  const met = gender === 0 || gender === 1 ? fullSetFits(itemType, itemNo, gender) : null;
  return condition(wanted === SET_GENDER.MALE ? '[Male only]' : '[Female only]', met);
}

function priceLine(label: string, price: number | null): Markup {
  // Only null means no price; a price of 0 is still shown, as "0z".
  return price !== null && block('tt-price', `${label}: ${price.toLocaleString()}z`);
}

function _restrictionHtml({ itemType, itemNo, gem = 0 }: DescribedItem): Markup {
  const own = ItemRestrict.flags(itemType, itemNo);
  const lent = ItemRestrict.gemFlags({ itemType, itemNo, gem });
  // A restriction shows if the item or its gem has it, and the gem is named only where the item
  // lacks the bit itself. If the item can't be dropped and its gem can be neither traded nor
  // dropped, the lines are "Cannot be traded (socketed gem)" and "Cannot be dropped".
  return RESTRICTIONS.filter(([bit]) => (own | lent) & bit).map(([bit, text, end]) =>
    block('tt-restrict', text, !(own & bit) && ' (socketed gem)', end),
  );
}
