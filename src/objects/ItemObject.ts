import { AUTUMN_LEAF_ITEM_NO, AUTUMN_LEAF_ITEM_TYPE, ITEMTYPE, ITMSTACKABLE } from '../constants/items';
import { itemCells } from '../gamedata/bag/items/itemCells';
import { ITEM_DATA } from '../loaders/columns';
import type { MapManager } from '../maps/MapManager';
import type { ItemPawn } from '../pawns/ItemPawn';
import { GameObject } from './GameObject';

/** For money, and for items that the tables lack. */
const PLAIN_MODEL = 0;
const UNKNOWN_NAME = 'Item';

export interface DroppedItem {
  readonly itemType: number;
  readonly itemNo?: number;
  readonly quantity?: number;
  readonly money?: number;
}

/** An item, or money, on the ground. */
export class ItemObject extends GameObject {
  declare pawn: ItemPawn | null;
  item: DroppedItem | null = null;
  /** For whom it is reserved: the low half of a character's tag; 0 for nobody. */
  ownerTag = 0;
  /** When the client heard of it, in milliseconds. */
  droppedAt = 0;
  name = '';

  constructor(world?: MapManager | null) {
    super('item', world);
  }

  /** After it has its pawn, and before it joins the zone. */
  setItem(item: DroppedItem): void {
    const { itemType, itemNo = 0 } = item;
    this.name = nameOf(item);
    this.groundOnTerrain = itemType === AUTUMN_LEAF_ITEM_TYPE && itemNo === AUTUMN_LEAF_ITEM_NO;
    this.item = item;
    this.pawn?.setModel(itemCells(itemType, itemNo)?.[ITEM_DATA.FIELD_MODEL] ?? PLAIN_MODEL);
    this.pawn?.createNamePlate();
  }
}

function nameOf({ itemType, itemNo = 0, quantity = 1, money = quantity }: DroppedItem): string {
  if (itemType === ITEMTYPE.MONEY) return `${money} Zivev`;
  const name = GDM.getNow('item_data').getName(itemType, itemNo) || UNKNOWN_NAME;
  return ITMSTACKABLE[itemType] && quantity > 1 ? `${name} (${quantity})` : name;
}

declare global {
  var ItemObject: typeof import('./ItemObject').ItemObject;
}
globalThis.ItemObject = ItemObject;
