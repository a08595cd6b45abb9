import { VEND_SHOP_OPEN_RANGE } from '#src/constants/distances';
import { isInSight } from '#src/objects/isInSight';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { distanceBetween } from '#src/util/distanceBetween';
import { isWithin } from '#src/util/isWithin';
import type { Following } from '../Following';

/** Spans the second click of a double click. */
const VEND_SHOP_REASK_MS = 800;

let askedAt = 0;

/** Asks for what another player's stall holds, after walking there if need be. The answer opens its window. */
export function browseStall(seller: ZoneObject, following: Following): void {
  if (!MC || !seller.vending || !isInSight(seller)) return;
  const { vendShop, position } = MC;
  const open = ui.findDialog(ui.VendShopDialog);
  if (vendShop.isBrowsing(seller.serverObjectIdx) && (open || isWithin(VEND_SHOP_REASK_MS, askedAt))) return;

  if (distanceBetween(seller.position, position) > VEND_SHOP_OPEN_RANGE) {
    following.giveUpFor(seller);
    GC.moveToObj(seller)?.on('finish', () => browseStall(seller, following));
    return;
  }
  open?.close();
  askedAt = Date.now();
  vendShop.begin(seller.serverObjectIdx, seller.shopName || seller.name, seller.shopType);
  netGame?.showShop(seller.serverObjectIdx);
}
