import { NOTIFY_DIAMOND, NOTIFY_OFFLINE_LOG, type StallEntry } from '#src/net/packets/game/trade/stalls';
import type { Item } from '#src/net/packets/values/packedItem';
import { addPlayerModel } from '#src/objects/playerModels';
import { EventEmitter } from '#src/util/EventEmitter';
import { ItemRestrict } from '../../bag/items/ItemRestrict';
import { priceHtml, priceText } from '../priceText';
import { ItemPrice } from '../shop/ItemPrice';
import { isDiamondShopType, SHOP_TYPE_DIAMOND } from './shopTypes';
import { MAX_DIAMOND_PRICE, MIN_DIAMOND_PRICE, TAX_PCT, taxFor } from './stallRules';

export const CANNOT_BE_TRADED = 'That item cannot be traded.';

/** The stall of another player that is being browsed. Emits `changed`, and `ended` when the browsing stops. */
export class VendShopData extends EventEmitter<{ changed: []; ended: [] }> {
  static readonly SHOP_TYPE_DIAMOND = SHOP_TYPE_DIAMOND;
  static readonly NOTIFY_DIAMOND = NOTIFY_DIAMOND;
  static readonly NOTIFY_OFFLINE_LOG = NOTIFY_OFFLINE_LOG;
  static readonly TAX_PCT = TAX_PCT;
  static readonly MIN_DIAMOND_PRICE = MIN_DIAMOND_PRICE;
  static readonly MAX_DIAMOND_PRICE = MAX_DIAMOND_PRICE;
  static readonly isDiamondShopType = isDiamondShopType;
  static readonly taxFor = taxFor;
  static readonly priceText = priceText;
  static readonly priceHtml = priceHtml;

  /** Null as long as the mall's catalogue hasn't come. */
  static isMallItem(itemType: number, itemNo: number): boolean | null {
    return MC?.itemMall?.catalogLoaded ? ItemPrice.isMallItem(itemType, itemNo) : null;
  }

  /** Why an item can't be sold for Diamonds; empty when it can. Whether it holds a gem of the mall, only the server knows. */
  static diamondRefusal(item: Item): string {
    if (!ItemRestrict.canTrade(item)) return CANNOT_BE_TRADED;
    return VendShopData.isMallItem(item.itemType, item.itemNo) ? 'Item Mall items cannot be sold for Diamonds.' : '';
  }

  /** From the moment in which its contents are asked for. */
  active = false;
  vendorIdx = 0;
  vendorName = '';
  diamond = false;
  selling: StallEntry[] = [];
  /** The quantity of an item is how many the owner still wants. */
  buying: StallEntry[] = [];

  reset(): void {
    Object.assign(this, { active: false, vendorIdx: 0, vendorName: '', diamond: false, selling: [], buying: [] });
  }

  begin(vendorIdx: number, vendorName = '', shopType = 0): void {
    this.reset();
    Object.assign(this, { active: true, vendorIdx, vendorName, diamond: isDiamondShopType(shopType) });
    this.emit('changed');
  }

  /** The server needs no word of it. */
  end(): void {
    if (!this.active) return;
    this.reset();
    this.emit('ended');
  }

  isBrowsing(objectIdx: number): boolean {
    return this.active && objectIdx === this.vendorIdx;
  }

  setContents(selling: StallEntry[] = [], buying: StallEntry[] = []): void {
    Object.assign(this, { selling, buying });
    this.emit('changed');
  }

  updateSelling(index: number, item: Item | null): void {
    this.#updateList(this.selling, index, item);
  }

  updateBuying(index: number, item: Item | null): void {
    this.#updateList(this.buying, index, item);
  }

  /** Such news name no price: what they add has the price 0, which stands for an unknown one. */
  #updateList(list: StallEntry[], index: number, item: Item | null): void {
    const at = list.findIndex((entry) => entry.index === index);
    if (at >= 0 && item) list[at] = { ...list[at], item };
    else if (at >= 0) list.splice(at, 1);
    else if (item) list.push({ index, item, price: 0 });
    this.emit('changed');
  }
}

declare global {
  var VendShopData: typeof import('./VendShopData').VendShopData;
  interface PlayerModels {
    vendShop: VendShopData;
  }
}
globalThis.VendShopData = VendShopData;
addPlayerModel('vendShop', () => new VendShopData());
