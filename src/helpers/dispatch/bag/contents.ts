import type { Session } from '../Session';
import { LIST_PART, type ZoneEvents } from '../types';

export function onBag({ result, money, items }: ZoneEvents['inventory_data'], { player }: Session): void {
  player.inventory.setMoney(money);
  if (result === LIST_PART.FIRST) player.inventory.setItems(items);
  else if (result === LIST_PART.MORE) player.inventory.appendItems(items);
  else console.warn('Received unexpected inventory_data result.', result);
}

/** A purchase, a sale or a repair; one with a tool costs nothing, and names no money. */
export function onPayment(paid: ZoneEvents['shop_result' | 'repair_result'], { player }: Session): void {
  if ('money' in paid && paid.money !== undefined) player.inventory.setMoney(paid.money);
  player.inventory.updateSlots(paid.updates);
}
