import type { Account } from '#host/servers/Account';
import type { Character } from '#host/servers/Character';
import { isBagSlot } from '#host/servers/itemRows';
import { ITEMTYPE } from '#src/constants/items';
import { ItemRestrict } from '#src/gamedata/bag/items/ItemRestrict';
import { isSameItem, isSameKind } from '#src/gamedata/bag/items/isSameItem';
import { isExactMatch, STALL_LIST, taxFor } from '#src/gamedata/trade/stalls/stallRules';
import { SHOP_TYPE_DIAMOND, type StallEntry } from '#src/net/packets/game/trade/stalls';
import type { Item } from '#src/net/packets/values/packedItem';
import { isMallItem } from '../mallCatalog';

/** Either side of a deal; a stall's owner needn't be in the game. */
export interface Trader {
  readonly account: Account;
  readonly character: Character;
}

export interface Entry {
  /** Of the owner's bag; for a wish its place in the list. */
  index: number;
  item: Item;
  /** How many are left to sell or to buy. */
  count: number;
  price: number;
}

export interface StallSetup {
  name: string;
  diamond: boolean;
  selling: (Entry | null)[];
  buying: (Entry | null)[];
}

/** What a customer asks for. */
export interface Order {
  /** One of `STALL_LIST`: the selling one when the customer buys. */
  listType: number;
  index: number;
  /** The customer's bag slot, for a sale. */
  slot?: number;
  count: number;
  diamondPrice: number;
}

export interface Deal {
  item: Item;
  total: number;
  tax: number;
  /** What the entry holds now. */
  left: Item | null;
  ownerSlot: number;
  customerSlot: number;
}

const shown = (entry: Entry): Item => ({ ...entry.item, quantity: entry.count });

/** Why a stall in that currency can't deal in an item; empty when it can. */
export function refusalOf(item: Item, diamond: boolean): string {
  if (!ItemRestrict.canTrade(item)) return 'That item cannot be traded.';
  const isFromMall = isMallItem(item) || isMallItem({ itemType: ITEMTYPE.GEM, itemNo: item.gem });
  return diamond && isFromMall ? 'Item Mall items, and what holds an Item Mall gem, cannot be sold for Diamonds.' : '';
}

/** A stall that stands: its lists, and the deals that are made at it. It tells nobody anything. */
export class Stall {
  readonly owner: Trader;
  readonly setup: StallSetup;

  constructor(owner: Trader, setup: StallSetup) {
    this.owner = owner;
    this.setup = setup;
  }

  /** How others see it. */
  get sign() {
    return { shopType: this.setup.diamond ? SHOP_TYPE_DIAMOND : 0, shopName: this.setup.name };
  }

  get contents(): { selling: StallEntry[]; buying: StallEntry[] } {
    const of = (list: (Entry | null)[]) =>
      list.flatMap((entry, index) => (entry ? [{ index, item: shown(entry), price: entry.price }] : []));
    return { selling: of(this.setup.selling), buying: of(this.setup.buying) };
  }

  /** Goods and money change hands; or nothing does, and the answer is the reason. */
  settle(customer: Trader, { listType, index, slot: customerSlot = 0, count, diamondPrice }: Order): Deal | string {
    const { diamond, selling, buying } = this.setup;
    const sells = listType === STALL_LIST.SELLING;
    const list = sells ? selling : buying;
    const entry = list[index];
    const isAgreed = entry && count >= 1 && count <= entry.count && diamondPrice === (diamond ? entry.price : 0);
    if (!isAgreed) return 'That offer no longer stands.';

    const [seller, buyer] = sells ? [this.owner, customer] : [customer, this.owner];
    const slot = sells ? entry.index : customerSlot;
    const offered = isBagSlot(slot) ? seller.character.bag.at(slot) : null;
    const fits = sells ? isSameItem : diamond ? isExactMatch : isSameKind;
    if (!offered || count > offered.quantity || !fits(offered, entry.item)) {
      return sells ? 'That item is no longer there.' : 'The shop wants exactly what it shows.';
    }
    const refusal = refusalOf(offered, diamond);
    if (refusal) return refusal;

    const total = entry.price * count;
    const tax = diamond ? taxFor(total) : 0;
    if (total > (diamond ? buyer.account.vault.diamonds : buyer.character.bag.money)) {
      return sells ? 'You cannot afford that.' : 'The shop cannot afford that.';
    }
    const item = { ...offered, quantity: count };
    const into = buyer.character.bag.add(item);
    if (into === 0) return sells ? 'There is no room in your bag for that.' : 'The shop has no room for that.';
    seller.character.bag.take(slot, count);
    this.#credit(buyer, -total);
    this.#credit(seller, total - tax);

    entry.count -= count;
    if (entry.count === 0) list[index] = null;
    const left = entry.count > 0 ? shown(entry) : null;
    return { item, total, tax, left, ownerSlot: sells ? slot : into, customerSlot: sells ? into : slot };
  }

  #credit({ account, character }: Trader, amount: number): void {
    if (this.setup.diamond) account.vault.diamonds += amount;
    else character.bag.money += amount;
  }
}
