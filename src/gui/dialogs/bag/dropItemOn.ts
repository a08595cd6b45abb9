import { ANY_BAG_SLOT, ITEMLOC, ITEMTYPE, ITMTYPETOCOSTUMESLOT } from '#src/constants/items';
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { ammoSlotForItem } from '#src/gamedata/bag/items/ammunition';
import { fullSetFits } from '#src/gamedata/bag/items/fullSets';
import { refuseWrongGenderSet } from '#src/gamedata/bag/refuseWrongGenderSet';
import { canSocketGem } from '#src/gamedata/craft/canSocketGem';
import { wasSent } from '#src/gamedata/craft/wasSent';
import { CartData } from '#src/gamedata/pets/CartData';
import { HOT_ICON_TYPE } from '#src/gamedata/skills/shortcuts/HOT_ICON_TYPE';
import { setShortcut, shortcutIdOf } from '#src/gamedata/skills/shortcuts/shortcuts';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { getItemLocationFromName, type ItemPlace } from './itemPlaces';

const { INVENTORY, EQUIPPED_EQUIP, EQUIPPED_AMMO, EQUIPPED_COSTUME, EQUIPPED_PAT } = ITEMLOC;

/**
 * What comes of dropping one of the player's items on a target, by the first rule that applies. Two cells of the bag
 * only change places on the screen, which is left to `tradeCells`. Where no rule applies, the icon springs back.
 */
export function dropItemOn(
  inventory: InventoryData,
  item: PlacedItem,
  target: string,
  tradeCells: (slotNo: number, otherSlotNo: number) => void,
): void {
  const place = getItemLocationFromName(target);
  if (target === 'drop') inventory.dropItem(item);
  else if (!place) handOver(inventory, item, target);
  else if (setsGem(inventory, item, place)) return;
  else if (item.location === INVENTORY && place.location === INVENTORY) tradeCells(item.slotNo, place.slotNo);
  else if (item.location === INVENTORY) putOn(inventory, item, place);
  else if (place.location === INVENTORY) takeOff(inventory, item, place);
}

const indexOf = (inventory: InventoryData, { location, slotNo }: ItemPlace): number =>
  inventory.getSlotFromLocSlot(location, slotNo);

/** To the cell of another window. */
function handOver(inventory: InventoryData, item: PlacedItem, target: string): void {
  if (target.includes('pet-wear-slot-')) ui._petDialog?.wearFromBag(item);
  const id = shortcutIdOf(target);
  // Costumes lie outside the items that a shortcut can name.
  if (id === undefined || item.location === EQUIPPED_COSTUME) return;
  setShortcut(MC!.hotIcons, id, HOT_ICON_TYPE.ITEM, indexOf(inventory, item));
}

/** Whether it was a gem on something that is made to hold one. */
function setsGem(inventory: InventoryData, gem: PlacedItem, place: ItemPlace): boolean {
  if (gem.itemType !== ITEMTYPE.GEM || (place.location !== INVENTORY && place.location !== EQUIPPED_EQUIP))
    return false;
  const piece = inventory.findByLocSlot(place.location, place.slotNo);
  if (!piece || !canSocketGem(piece.itemType)) return false;
  if (piece.gem) GCM.system('That item already holds a gem.');
  else if (!piece.socketed) GCM.system('Drill a socket into this item before setting a gem.');
  else wasSent(netGame?.modifyItemGem(indexOf(inventory, piece), indexOf(inventory, gem)));
  return true;
}

function putOn(inventory: InventoryData, item: PlacedItem, place: ItemPlace): void {
  const { location, slotNo } = place;
  const index = indexOf(inventory, item);
  // Gear finds its own slot, whichever it was dropped on.
  if (location === EQUIPPED_EQUIP) inventory.useItem(item);
  else if (!belongsIn(place, item)) return;
  else if (location === EQUIPPED_AMMO) netGame?.equipItem(index, indexOf(inventory, place));
  else if (location === EQUIPPED_PAT) netGame?.changeCart(slotNo, index);
  else if (!refuseWrongGenderSet(item)) netGame?.changeCostume(slotNo, index);
}

function takeOff(inventory: InventoryData, item: PlacedItem, place: ItemPlace): void {
  // What lies in the cell goes on in exchange, and the server doesn't ask whether a potion is a hat.
  const there = inventory.findByLocSlot(place.location, place.slotNo);
  const isFairTrade = !there || (belongsIn(item, there) && fullSetFits(there.itemType, there.itemNo, MC!.gender));
  const index = isFairTrade ? indexOf(inventory, place) : ANY_BAG_SLOT;
  if (item.location === EQUIPPED_EQUIP) inventory.useItem(item);
  else if (item.location === EQUIPPED_AMMO) netGame?.equipItem(indexOf(inventory, item), ANY_BAG_SLOT);
  else if (item.location === EQUIPPED_COSTUME) netGame?.changeCostume(item.slotNo, index);
  else netGame?.changeCart(item.slotNo, index);
}

/** For a channel of ammunition, or a slot of the costume or of the cart. */
function belongsIn({ location, slotNo }: ItemPlace, item: PlacedItem): boolean {
  if (location === EQUIPPED_AMMO) return ammoSlotForItem(item) === slotNo;
  if (location === EQUIPPED_COSTUME) return ITMTYPETOCOSTUMESLOT[item.itemType] === slotNo;
  return item.itemType === ITEMTYPE.RIDE_PART && CartData.slotForPart(item.itemNo) === slotNo;
}
