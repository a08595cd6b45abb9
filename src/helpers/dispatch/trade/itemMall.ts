/*
 * Takes in the server's Item Mall and Gem Buyer messages, writes them into the shared models and
 * tells the player how a deal ended. Balances go through `setAccountBalances`, while the catalogue
 * and storage slots go to `player.itemMall`. A successful purchase also asks for the catalogue
 * again, and `onCatalog` takes in a catalogue when it arrives.
 */
import { GEM_RESULT, MALL_RESULT } from '#src/gamedata/trade/mall/mallRules';
import { counted } from '#src/util/text/counted';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';
import { setAccountBalances } from './setAccountBalances';

/**
 * Keyed by result code; a code without an entry gets the fallback line in `onBought`.
 */
const PURCHASE_LINES: Readonly<Record<number, string>> = {
  [MALL_RESULT.OK]: 'Purchased. The item is waiting in your Item Mall storage.',
  [MALL_RESULT.NO_POINTS]: 'You do not have enough for that.',
  [MALL_RESULT.BOX_FULL]: 'Your Item Mall storage is full -- claim something first.',
  [MALL_RESULT.ONLY_DIAMONDS]: 'That item can only be bought with Diamonds.',
  [MALL_RESULT.CAP_SPENT]: 'You have already bought as many of those as Reward Points allow.',
};

const GEM_REFUSALS: Readonly<Record<number, string>> = {
  [GEM_RESULT.NOT_TAKEN]: 'The Gem Buyer only takes grade 9 gems.',
  [GEM_RESULT.BAD_COUNT]: 'You do not have that many of those gems.',
  [GEM_RESULT.BUSY]: 'Close your trade or shop first.',
  [GEM_RESULT.CLOSED]: 'The Gem Buyer is closed right now.',
};

export function onCatalog(reply: ZoneEvents['itemmall_catalog'], { player }: Session): void {
  setAccountBalances(reply.points, reply.rewardPoints);
  player.itemMall.setCatalog(reply.catalog);
}

/**
 * One message carries both sides of the move, so the bag slots and the mall slot change together.
 */
export function onTaken({ updates, mallSlot, mallItem }: ZoneEvents['itemmall_take'], { player }: Session): void {
  player.inventory.updateSlots(updates);
  player.itemMall.updateSlot(mallSlot, mallItem);
}

export function onBought({ result, points, rewardPoints }: ZoneEvents['itemmall_bought']): void {
  // Set before the result is looked at, so a refused purchase refreshes the balances too.
  setAccountBalances(points, rewardPoints);
  GCM.system(PURCHASE_LINES[result] ?? 'That item is no longer on sale.');
  // Only the server knows which rows share the allowance that this may have used.
  if (result === MALL_RESULT.OK) netGame?.itemMallCatalog();
}

export function onGemsSold({ result, points, rewardPoints, sold, paid }: ZoneEvents['itemmall_gemsold']): void {
  setAccountBalances(points, rewardPoints);
  // `GEM_REFUSALS` has no entry for OK, so success must branch off here or it would read as a
  // failed sale.
  if (result === GEM_RESULT.OK) {
    GCM.system(`Sold ${counted(sold, 'gem')} for ${paid.toLocaleString()} Reward Points.`);
  } else GCM.system(GEM_REFUSALS[result] ?? 'The sale did not go through -- your gems were returned.');
}

/** The server's gate is higher than ours: the window would wait for a catalogue for ever. */
export function onLocked({ minLevel }: ZoneEvents['itemmall_locked']): void {
  ui.refuseItemMall(minLevel);
}
