import { ITEM_LIFESPAN_MAX, isEquipment } from '#src/constants/items';
import { EQUIP_DATA } from '#src/loaders/columns';
import type { Item } from '#src/net/packets/values/packedItem';
import { itemCells } from './itemCells';

const DURABILITY_OF_GOODS = 100;

/** An item as a shop hands it over, for showing what the player would get. */
export function newItem(itemType: number, itemNo: number, quantity = 1): Item {
  const durability = isEquipment(itemType) ? itemCells(itemType, itemNo)?.[EQUIP_DATA.DURABILITY] : DURABILITY_OF_GOODS;
  return {
    itemType,
    itemNo,
    quantity,
    refine: 0,
    appraised: true,
    socketed: false,
    lifespan: ITEM_LIFESPAN_MAX,
    durability: durability ?? 0,
    gemOpt: 0,
    gem: 0,
    statsOpt: 0,
    gemOption1: 0,
    gemOption2: 0,
    gemOption3: 0,
  };
}
