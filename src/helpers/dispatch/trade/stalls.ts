/** Stalls that open and close, and the one that is being browsed. What they have traded is told in `stallNews.ts`. */

import { isDiamondShopType } from '#src/gamedata/trade/stalls/shopTypes';
import { STALL_LIST } from '#src/gamedata/trade/stalls/stallRules';
import { playerAt } from '../actors';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

export function onOpen({ objectIdx, shopName = '', shopType }: ZoneEvents['shop_open'], { player }: Session): void {
  if (objectIdx === player.serverObjectIdx) {
    player.myShopOpen = true;
    // As when stunned: who walks or fights stops at once, and who sits stays seated.
    player._holdStunned();
    ui.findDialog(ui.VendSetupDialog)?.close();
    const shop = isDiamondShopType(shopType) ? 'Diamond shop' : 'shop';
    GCM.system(`Your ${shop} "${shopName}" is now open. Press V to close it.`);
  }
  playerAt(objectIdx)?.setVending(shopName, shopType);
}

export function onClose({ objectIdx }: ZoneEvents['shop_close'], { player }: Session): void {
  if (objectIdx === player.serverObjectIdx) {
    player.myShopOpen = false;
    GCM.system('Your shop is closed.');
    // No stance was sent from behind the stall, whatever it sold or bought.
    player.updateWeight();
    player._applyEncumbranceStance();
  }
  playerAt(objectIdx)?.clearVending();
  if (player.vendShop.isBrowsing(objectIdx)) player.vendShop.end();
}

export function onContents({ selling, buying }: ZoneEvents['shop_contents'], { player: { vendShop } }: Session): void {
  if (!vendShop.active) return;
  vendShop.setContents(selling, buying);
  ui.safeOpen('The shop', () => ui.vendShopDialog());
}

export function onStock({ objectIdx, listType, slot, item }: ZoneEvents['shop_stock'], { gn, player }: Session): void {
  const { vendShop } = player;
  if (!vendShop.isBrowsing(objectIdx)) return;
  if (listType === STALL_LIST.SELLING) vendShop.updateSelling(slot, item);
  else if (listType === STALL_LIST.BUYING) vendShop.updateBuying(slot, item);
  else return;
  // What is new to the list has come without its price.
  if ([...vendShop.selling, ...vendShop.buying].some(({ price }) => price === 0)) gn.showShop(objectIdx);
}

export function onSavedSetup(setup: ZoneEvents['vend_setup']): void {
  ui.findDialog(ui.VendSetupDialog)?.applySaved(setup);
}
