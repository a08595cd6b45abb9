/*
 * Connects players' requests to the `Stall` class, which makes the deals but tells nobody, and
 * sends the news of what came of them. A stall is found either through its owner in the game or
 * among those left standing by owners who went offline, and `deal` treats both alike except for
 * who is told. On going offline the same stall object passes from `openStalls` to the standing
 * ones. When the account comes back, `greet` takes that stall down and `join` reports the sales
 * made meanwhile.
 */
import type { Character } from '#host/servers/Character';
import { isBagSlot } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { stopFight } from '#host/servers/zone/rules/combat/fighting';
import { isInEvent } from '#host/servers/zone/rules/events/eventRules';
import { notice } from '#host/servers/zone/rules/notices';
import { partyOf } from '#host/servers/zone/rules/Party';
import { isRiding } from '#host/servers/zone/rules/riding';
import type { Player, ZoneFamily } from '#host/servers/zone/types';
import { VEND_SHOP_LEAVE_RANGE } from '#src/constants/distances';
import { VENDNOTIFY_BOUGHT, VENDNOTIFY_SOLD } from '#src/constants/serverCodes';
import { priceRange, STALL_LIST, VEND_MAX_ITEMS } from '#src/gamedata/trade/stalls/stallRules';
import * as packets from '#src/net/packets/game/trade/stalls';
import { objectStop } from '#src/net/packets/game/zone/objects';
import { leaveStanding, noteSale, showStanding, stallsLeftIn, takeDownOwn, tellSales } from './absentOwners';
import { type Entry, type Order, refusalOf, Stall, type StallSetup } from './Stall';

const LONGEST_NAME = 30;
const OFFLINE = { GRANTED: 0, REFUSED: 1 } as const;

const openStalls = new WeakMap<Player, Stall>();
/**
 * Outlives the open stall, to fill in the setup window the next time.
 */
const lastSetups = new WeakMap<Character, StallSetup>();

/**
 * The sign is cleared whether or not there was a stall; the others are told only if one was really
 * open.
 */
export function closeStall(player: Player): void {
  player.stallSign = null;
  if (openStalls.delete(player)) player.tellAll(packets.stallClosed, { objectIdx: player.objectIdx });
}

/** Whoever sits stays seated. The others hear of it in any case: they would see a cast go on into a fight. */
function halt(player: Player): void {
  const { objectIdx, position } = player;
  if (player.isSitting) return;
  stopFight(player);
  player.goal = null;
  player.tellOthers(objectStop, { objectIdx, posTo: position });
}

/** A stall that the customer can deal with, and its owner if they are in the game. */
function stallNear(customer: Player, objectIdx: number): { stall?: Stall; owner?: Player } {
  // An owner who is in the game settles the matter, even without a stall. Only when nobody is
  // found does the index get looked up among the stalls left standing.
  const owner = customer.zones.playerNear(customer, objectIdx);
  if (owner) return { stall: openStalls.get(owner), owner };
  const stall = stallsLeftIn(customer.zones).get(objectIdx);
  const place = stall?.owner.character;
  // Positions mean something only within one zone, so the zone is compared first. An index without
  // a stall fails there too, before `place.position` is read.
  const isNear =
    place?.zoneNo === customer.zoneNo && place.position.distanceTo(customer.position) < VEND_SHOP_LEAVE_RANGE;
  return isNear ? { stall } : {};
}

/** Makes a deal, of which all hear who see it; or tells the customer why not. */
function deal(customer: Player, vendorIdx: number, order: Order): void {
  const { stall, owner } = stallNear(customer, vendorIdx);
  // `settle` gives a deal or the reason against it as text, and those texts are never empty, so
  // the next line stops only where there is no stall.
  const made = stall?.settle(customer, order);
  if (!stall || !made) return;
  if (typeof made === 'string') {
    notice(customer, made);
    return;
  }
  const { listType, index, count } = order;
  const { item, total, tax } = made;
  const { diamond } = stall.setup;
  const what = listType === STALL_LIST.SELLING ? VENDNOTIFY_SOLD : VENDNOTIFY_BOUGHT;
  const news = { what, itemType: item.itemType, itemNo: item.itemNo, count, total, tax };
  // Both sides get their purse and changed slot. Beyond that a diamond deal is reported to both,
  // an ordinary one to the owner alone.
  const tell = (player: Player, slot: number, otherName: string) => {
    const { bag } = player.character;
    const balance = player.account.vault.diamonds;
    player.push(packets.stallSettlement, { money: bag.purse, updates: bag.now(slot) });
    if (diamond) player.push(packets.diamondTrade, { ...news, owner: player === owner, otherName, balance });
    else if (player === owner) player.push(packets.stallTrade, { ...news, action: what, otherName });
  };

  // Sent from the customer, who is there in either case, while the owner may be out of the game.
  customer.tellAll(packets.stallStock, { objectIdx: vendorIdx, listType, slot: index, item: made.left });
  tell(customer, made.customerSlot, stall.owner.character.name);
  const otherName = customer.character.name;
  // An absent owner's sale is noted under the character, and `tellSales` passes it on at the next
  // `join`.
  if (owner) tell(owner, made.ownerSlot, otherName);
  else noteSale(customer.zones, stall.owner.character, { ...news, diamond, otherName });
}

/** What a player wants to sell or to buy, as far as its price can be. */
function entriesOf(list: packets.StallEntry[], diamond: boolean): Entry[] {
  // The limits depend on the currency. An entry outside them is dropped without a word, and the
  // rest of the stall still opens.
  const { min, max } = priceRange(diamond);
  return list.flatMap(({ index, item, price }) =>
    item && item.quantity > 0 && price >= min && price <= max ? [{ index, item, count: item.quantity, price }] : [],
  );
}

/** Personal stalls. */
export const stalls: ZoneFamily = {
  greet: takeDownOwn,
  leave: closeStall,

  join(player) {
    showStanding(player);
    tellSales(player);
  },

  answers: [
    serve(packets.openShop, (player, { name, diamond, selling, buying }) => {
      const { objectIdx, character, zones } = player;
      const isTooLong = selling.length > VEND_MAX_ITEMS || buying.length > VEND_MAX_ITEMS;

      // These cases are ignored silently; the ones below give the player a reason.
      if (isTooLong || objectIdx === 0 || isRiding(player) || openStalls.has(player)) return;
      if (isInEvent(player)) return notice(player, 'Finish what you are taking part in first.');
      // Only built here, not yet open: until `openStalls` knows it, a refusal can return without
      // anything to undo.
      const stall = new Stall(player, {
        name: name.slice(0, LONGEST_NAME),
        diamond,
        // The bag says what the items are; only the size of a stack is the player's to choose
        selling: entriesOf(selling, diamond).flatMap((entry) => {
          // The item is read from the bag, so a false description from the client has no effect.
          // Asking for 50 of a stack of 20 puts up 20.
          const item = isBagSlot(entry.index) ? character.bag.at(entry.index) : null;
          return item ? [{ ...entry, item, count: Math.min(entry.count, item.quantity) }] : [];
        }),
        buying: entriesOf(buying, diamond),
      });
      // A single item that can't be dealt in keeps the whole stall from opening, and the first
      // reason found is told. Wishes aren't looked at here; `settle` tests the item when somebody
      // offers it.
      const refusal = stall.setup.selling.map((entry) => refusalOf(entry!.item, diamond)).find(Boolean);
      if (refusal) return notice(player, refusal);
      // Waits until nothing can refuse the stall any more, so a failed attempt doesn't break off a
      // fight or a walk.
      halt(player);
      openStalls.set(player, stall);
      player.stallSign = stall.sign;
      // Copied deeply, since `settle` lowers counts and clears entries in the setup itself.
      lastSetups.set(character, structuredClone(stall.setup));
      player.tellAll(packets.stallOpened, { objectIdx, ...player.stallSign });
      const news = { otherName: character.name, shopName: stall.setup.name, mapId: character.zoneNo, diamond };
      zones.tellEverybody(packets.stallAnnounced, news);
    }),

    serve(packets.closeShop, closeStall),

    serve(packets.showShop, (player, { vendorIdx }) => {
      const { stall } = stallNear(player, vendorIdx);
      if (stall) player.push(packets.shopContents, stall.contents);
    }),

    serve(packets.buyFromShop, (customer, { vendorIdx, sellIndex, diamondPrice, count }) => {
      deal(customer, vendorIdx, { listType: STALL_LIST.SELLING, index: sellIndex, count, diamondPrice });
    }),

    serve(packets.sellToShop, (customer, { vendorIdx, slot, buyIndex, diamondPrice, count }) => {
      deal(customer, vendorIdx, { listType: STALL_LIST.BUYING, index: buyIndex, slot, count, diamondPrice });
    }),

    serve(packets.stallSetupRequest, (player) => {
      const { bag } = player.character;
      const last = lastSetups.get(player.character);
      // Leaves out used-up entries and those whose bag slot has since been emptied.
      const selling = (last?.selling ?? []).filter((entry) => entry && bag.at(entry.index)) as Entry[];
      player.push(packets.stallSetup, {
        shopName: last?.name,
        selling: selling.map(({ index, item, ...entry }) => ({ ...item, ...entry, slot: index })),
        buying: (last?.buying ?? []) as Entry[],
        diamond: last?.diamond ?? false,
      });
    }),

    serve(packets.goOffline, (player) => {
      const isInParty = partyOf(player) !== undefined;
      if (isInParty) notice(player, 'Leave your party before you go offline.');
      // Going offline is granted only to somebody with an open stall and no party; everyone else
      // is answered with a refusal and stays.
      const stall = isInParty ? undefined : openStalls.get(player);
      player.push(packets.offlineAnswer, { result: stall ? OFFLINE.GRANTED : OFFLINE.REFUSED });
      if (!stall) return;
      // The answer is sent before the player is dismissed, and the stall was fetched before that
      // too, as `closeStall` would remove it from `openStalls`. Its owner is still this player
      // object, so later deals reach the same bag and account.
      player.zones.dismiss(player);
      leaveStanding(player.zones, stall);
    }),
  ],
};
