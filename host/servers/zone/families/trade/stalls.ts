/*
 * Keeps the stalls that players open for one another and carries out the deals made at them, all
 * in memory. Opening turns the client's lists into entries, drawn from the owner's bag where
 * things are for sale; customers then view the lists and name an entry by its position. Purchases
 * and sales both end in `settle`, which checks everything again before it moves goods and money.
 * `openStalls` holds the living stalls, whose entries shrink with each deal, and `lastStalls` a
 * copy of each character's latest one, to fill in the next setup.
 */
import type { Character } from '#host/servers/Character';
import { isBagSlot } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { VENDNOTIFY_BOUGHT, VENDNOTIFY_SOLD } from '#src/constants/serverCodes';
import { ItemRestrict } from '#src/gamedata/bag/ItemRestrict';
import * as packets from '#src/net/packets/game/trade/stalls';
import { type Item, isStackable } from '#src/net/packets/values/packedItem';
import type { Player, ZoneFamily } from '../../types';

const MOST_ENTRIES = 30;
const LONGEST_NAME = 30;
const MOST_MONEY = 999_999_999;
const DIAMOND_TAX = 0.1;
/** Codes of the two lists in stock news. */
const SELLING = 5;
const BUYING = 7;

interface Entry {
  /** Of the owner's bag; for a wish its place in the list. */
  index: number;
  item: Item;
  /** How many are left to sell or to buy. */
  count: number;
  price: number;
}

/**
 * Null stands for an entry that is used up. It keeps its position, since customers name entries by
 * position and a shorter list would point them at other goods.
 */
interface Stall {
  name: string;
  diamond: boolean;
  selling: (Entry | null)[];
  buying: (Entry | null)[];
}

const openStalls = new WeakMap<Player, Stall>();
/** How others see that a player keeps one. */
export function stallSignOf(player: Player) {
  const stall = openStalls.get(player);
  return stall && { shopType: stall.diamond ? packets.SHOP_TYPE_DIAMOND : 0, shopName: stall.name };
}
/**
 * Kept by character and not by player, so closing the stall doesn't forget it.
 */
const lastStalls = new WeakMap<Character, Stall>();

/**
 * The index told is the position in the list, not the entry's own `index`, which for goods on sale
 * is a bag slot. The quantity is what is left, not what the item held at first.
 */
const contents = (list: (Entry | null)[]): packets.StallEntry[] =>
  list.flatMap((entry, index) =>
    entry ? [{ index, item: { ...entry.item, quantity: entry.count }, price: entry.price }] : [],
  );

/**
 * Quantity is left out on purpose of the comparison: a stack that has grown or shrunk is still the
 * same goods.
 */
const isSame = (a: Item, b: Item, exactly: boolean): boolean =>
  a.itemType === b.itemType &&
  a.itemNo === b.itemNo &&
  (!exactly || (a.refine === b.refine && a.gem === b.gem && a.socketed === b.socketed));

function close(player: Player): void {
  // `delete` is true only if there was a stall, so players who leave without one cause no news.
  if (openStalls.delete(player)) player.tellAll(packets.stallClosed, { objectIdx: player.objectIdx });
}

interface Deal {
  owner: Player;
  customer: Player;
  /** `SELLING` when the customer buys. */
  listType: number;
  index: number;
  /** The seller's bag slot. */
  slot: number;
  count: number;
  diamondPrice: number;
}

/** Goods and money change hands, and all who see it hear of it; nothing happens when anything is amiss. */
function settle({ owner, customer, listType, index, slot, count, diamondPrice }: Deal): void {
  // Callers must have made sure that the owner's stall is open; it isn't tested here.
  const stall = openStalls.get(owner)!;
  const list = listType === SELLING ? stall.selling : stall.buying;
  const entry = list[index];
  // The owner sells in one list and buys in the other, so the roles swap while the rest of the
  // method stays the same.
  const [seller, buyer] = listType === SELLING ? [owner, customer] : [customer, owner];
  const offered = seller.character.bag.at(slot);
  // The owner's bag may have changed since the stall was opened, so the count is held against the
  // stack as it is now as well as against the entry.
  if (!entry || !offered || !isBagSlot(slot) || count < 1 || count > entry.count || count > offered.quantity) return;
  // Refinement, gem and socket must match for goods on sale and throughout a diamond stall. A wish
  // at an ordinary stall is met by any item of the right type and number.
  if (!isSame(offered, entry.item, stall.diamond || listType === SELLING) || !ItemRestrict.canTrade(offered)) return;
  if (stall.diamond && diamondPrice !== entry.price) return;

  const total = entry.price * count;
  // The buyer pays the full total and the seller bears the tax, rounded up: of 25 diamonds 2.5
  // becomes 3, and the seller gets 22.
  const tax = stall.diamond ? Math.ceil(total * DIAMOND_TAX) : 0;
  const purse = ({ account, character }: Player) => (stall.diamond ? account.vault.diamonds : character.bag.money);
  if (total > purse(buyer)) return;
  // Comes before anything is taken or paid, so that a buyer without room ends the deal with both
  // sides unchanged.
  const into = buyer.character.bag.add({ ...offered, quantity: count });
  if (into === 0) return;
  seller.character.bag.take(slot, count);
  if (stall.diamond) {
    buyer.account.vault.diamonds -= total;
    seller.account.vault.diamonds += total - tax;
  } else {
    buyer.character.bag.money -= total;
    seller.character.bag.money += total;
  }

  entry.count -= count;
  if (entry.count === 0) list[index] = null;
  owner.tellAll(packets.stallStock, {
    objectIdx: owner.objectIdx,
    listType,
    slot: index,
    item: entry.count > 0 ? { ...entry.item, quantity: entry.count } : null,
  });
  // Each side hears only of its own purse and of the one slot that changed in its own bag.
  for (const [player, changed] of [
    [seller, slot],
    [buyer, into],
  ] as const) {
    const { bag } = player.character;
    player.push(packets.stallSettlement, { money: bag.purse, updates: bag.now(changed) });
  }

  // Told from the owner's side: a customer's purchase is news of something sold.
  const what = listType === SELLING ? VENDNOTIFY_SOLD : VENDNOTIFY_BOUGHT;
  const { itemType, itemNo } = offered;
  const news = { itemType, itemNo, count, total };
  // At an ordinary stall only the owner gets this news; the customer has the settlement alone. A
  // diamond deal is told to both, each with their own balance.
  if (!stall.diamond) {
    owner.push(packets.stallTrade, { action: what, otherName: customer.character.name, ...news });
    return;
  }
  for (const [player, other] of [
    [owner, customer],
    [customer, owner],
  ]) {
    const balance = player.account.vault.diamonds;
    const otherName = other.character.name;
    player.push(packets.diamondTrade, { what, owner: player === owner, otherName, ...news, tax, balance });
  }
}

/** What a player wants to sell or to buy, as far as it can be had. */
function entriesOf(list: packets.StallEntry[]): Entry[] {
  return list.flatMap(({ index, item, price }) =>
    item && price > 0 && price <= MOST_MONEY ? [{ index, item, count: item.quantity, price }] : [],
  );
}

/** Personal stalls. */
export const stalls: ZoneFamily = {
  leave: close,

  answers: [
    serve(packets.openShop, (player: Player, { name, diamond, selling, buying }) => {
      if (selling.length > MOST_ENTRIES || buying.length > MOST_ENTRIES || openStalls.has(player)) return;
      const { objectIdx, character, zones } = player;
      const stall: Stall = {
        name: name.slice(0, LONGEST_NAME),
        diamond,
        // The bag says what the items are; only the size of a stack is the player's to choose
        selling: entriesOf(selling).flatMap((entry) => {
          const item = character.bag.at(entry.index);
          if (!item || !isBagSlot(entry.index)) return [];
          const count = isStackable(item.itemType) ? Math.min(entry.count, item.quantity) : 1;
          return [{ ...entry, item, count }];
        }),
        buying: entriesOf(buying),
      };
      // Has to precede the news below, as `stallSignOf` looks the stall up here.
      openStalls.set(player, stall);
      // A deep copy, because deals lower the counts and empty the entries of the open stall, while
      // the next setup should offer what was first put up.
      lastStalls.set(character, structuredClone(stall));
      player.tellAll(packets.stallOpened, { objectIdx, ...stallSignOf(player) });
      for (const each of zones.players) {
        each.push(packets.stallAnnounced, {
          otherName: character.name,
          shopName: stall.name,
          mapId: character.zoneNo,
          diamond,
        });
      }
    }),

    serve(packets.closeShop, close),

    serve(packets.showShop, (player: Player, { vendorIdx }) => {
      // With nobody near, the lookup is made with undefined, which a WeakMap answers with
      // undefined.
      const stall = openStalls.get(player.zones.playerNear(player, vendorIdx)!);
      if (!stall) return;
      player.push(packets.shopContents, { selling: contents(stall.selling), buying: contents(stall.buying) });
    }),

    serve(packets.buyFromShop, (customer: Player, { vendorIdx, sellIndex, diamondPrice, count }) => {
      const owner = customer.zones.playerNear(customer, vendorIdx);
      const entry = owner && openStalls.get(owner)?.selling[sellIndex];
      if (!entry) return;
      // The bag slot comes from the owner's entry; the customer has a say only in the position,
      // the count and the price they saw.
      settle({ owner, customer, listType: SELLING, index: sellIndex, slot: entry.index, count, diamondPrice });
    }),

    serve(packets.sellToShop, (customer: Player, { vendorIdx, slot, buyIndex, diamondPrice, count }) => {
      const owner = customer.zones.playerNear(customer, vendorIdx);
      if (!owner || !openStalls.has(owner)) return;
      settle({ owner, customer, listType: BUYING, index: buyIndex, slot, count, diamondPrice });
    }),

    serve(packets.stallSetupRequest, (player: Player) => {
      const { bag } = player.character;
      const last = lastStalls.get(player.character);
      // Goods whose bag slot is empty by now aren't offered again.
      const selling = (last?.selling ?? []).filter((entry) => entry && bag.at(entry.index)) as Entry[];
      player.push(packets.stallSetup, {
        shopName: last?.name,
        selling: selling.map(({ index, item, ...entry }) => ({ ...item, ...entry, slot: index })),
        buying: (last?.buying ?? []) as Entry[],
        diamond: last?.diamond ?? false,
      });
    }),

    // Nobody minds the stalls of those who left
    serve(packets.goOffline, (player: Player) => player.push(packets.offlineAnswer, { result: 1 })),
  ],
};
