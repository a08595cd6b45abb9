/** What a click in the storage asks and sends. Nothing moves before the server has answered. */
import { ItemRestrict } from '#src/gamedata/bag/items/ItemRestrict';
import { isSameItem } from '#src/gamedata/bag/items/isSameItem';
import type { StoredItem } from '#src/net/packets/game/trade/shops';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { askCount, askYesNo, mostOf } from '../../questions/askCount';

/**
 * Refuses what may not be stored, then asks for a count, or for a plain yes when there is just
 * one. The request is sent from the answer, not from the click.
 */
export function depositItem({ inventory }: MyCharacter, item: PlacedItem): void {
  if (!ItemRestrict.canStore(item)) {
    GCM.system('That item is bound to this character and cannot be stored.');
    return;
  }
  const deposit = (count: number) => {
    // The bag may change while the question is open, so the item is looked up again. If 50 were
    // asked for and 30 remain, 30 are sent; if it is gone, nothing is.
    const there = inventory.findAgain(item);
    if (there) netGame?.storageDeposit(inventory.indexOf(item), Math.min(count, mostOf(there)));
  };
  const max = mostOf(item);
  if (max > 1) askCount({ message: 'How many do you want to put in?', verb: 'Store', max }, deposit);
  else askYesNo('Put this item into storage?', () => deposit(1));
}

/**
 * A single item is taken out at once, whereas a deposit asks even for one.
 */
export function withdrawItem({ storage }: MyCharacter, { slotNo, item }: StoredItem): void {
  const withdraw = (count: number) => {
    const there = storage.findBySlot(slotNo)?.item;
    // By the time of the answer the slot may hold something else, so a filled slot is not enough:
    // it must be the same item, and the count is capped by what is there now.
    if (there && isSameItem(there, item)) netGame?.storageWithdraw(slotNo, Math.min(count, mostOf(there)));
    else GCM.system('That item is no longer there.');
  };
  const max = mostOf(item);
  if (max > 1) askCount({ message: 'How many do you want to take out?', verb: 'Take', max }, withdraw);
  else withdraw(1);
}

export function moveRuridu({ inventory, storage }: MyCharacter, deposit: boolean): void {
  // The limit comes from the side that gives: the balance on hand when storing, the stored amount
  // when taking out.
  const max = deposit ? inventory.balance() : storage.ruridu.toNumber();
  if (max <= 0) {
    GCM.system(deposit ? 'You have no ruridu on hand.' : 'No ruridu in storage.');
    return;
  }
  const message = `How many ruridu do you want to ${deposit ? 'store' : 'take out'}?`;
  askCount({ message, verb: 'Ok', max }, (amount) => netGame?.storageRuze(deposit, amount));
}
