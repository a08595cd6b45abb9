/** What the player carries. The server decides; the bag only follows. */

import { ITEMLOC } from '#src/constants/items';
import { twoDigits } from '#src/util/text/twoDigits';
import type { Session } from '../Session';
import { LIST_PART, type ZoneEvents } from '../types';

export function onBag({ result, money, items }: ZoneEvents['inventory_data'], { player }: Session): void {
  player.inventory.setMoney(money);
  if (result === LIST_PART.FIRST) player.inventory.setItems(items);
  else if (result === LIST_PART.MORE) player.inventory.appendItems(items);
  else console.warn('Received unexpected inventory_data result.', result);
}

export function onSlots({ updates }: ZoneEvents['inventory_update_slots'], { player }: Session): void {
  player.inventory.updateSlots(updates);
  // The player's own cart is drawn from these slots.
  if (player.driving && updates.some(({ location }) => location === ITEMLOC.EQUIPPED_PAT)) player._refreshCart();
}

/** A purchase, a sale or a repair; one with a tool costs nothing, and names no money. */
export function onPayment(paid: ZoneEvents['shop_result' | 'repair_result'], { player }: Session): void {
  if ('money' in paid && paid.money !== undefined) player.inventory.setMoney(paid.money);
  player.inventory.updateSlots(paid.updates);
}

/** A medal was used; its end is given in the device's time. */
export function onBonusTime(bonus: ZoneEvents['exp_coupon'], { player }: Session): void {
  const { action, year, month, day, hour, minute } = bonus;
  const medal = MedalData.INFO[action];
  const end = `${year}-${twoDigits(month)}-${twoDigits(day)} ${twoDigits(hour)}:${twoDigits(minute)}`;
  GCM.system(`${medal?.label ?? 'Bonus'} boost active until ${end}.`);
  if (medal) player.medals.setExpiry(action, new Date(year, month - 1, day, hour, minute).getTime());
}
