/*
 * Passes storage messages on to the player's models; a money message sets bag and storage
 * together, so neither shows an old sum.
 */
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

export function onList({ items, ruridu, capacity }: ZoneEvents['storage_list'], { player }: Session): void {
  player.storage.setAll(items, ruridu, capacity);
}

export function onMoney({ money, storageRuridu }: ZoneEvents['storage_ruze'], { player }: Session): void {
  player.inventory.setMoney(money);
  player.storage.setRuridu(storageRuridu);
}
