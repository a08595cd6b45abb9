/*
 * Runs a trade between two players, from the request to the swap. The open trades live in one map
 * that holds an entry for both partners or for neither. A request has to be on record before an
 * accept opens the pair. Offers may then change until their side locks, both sides must be locked
 * before either can confirm, and the second standing confirmation sets off the exchange. That runs
 * as one all-or-nothing step over both bags, and the pair is closed afterwards whichever way it
 * went.
 */
import { allOrNothing } from '#host/servers/Bag';
import { isBagSlot } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import {
  TRADE_ACTION_ACCEPT,
  TRADE_ACTION_CANCEL,
  TRADE_ACTION_EXECUTE,
  TRADE_ACTION_LOCK,
  TRADE_ACTION_REQUEST,
} from '#src/constants/serverCodes';
import { ItemRestrict } from '#src/gamedata/bag/items/ItemRestrict';
import { isSameItem } from '#src/gamedata/bag/items/isSameItem';
import { npcTradeResult } from '#src/net/packets/game/trade/shops';
import * as packets from '#src/net/packets/game/trade/trade';
import type { Item } from '#src/net/packets/values/packedItem';
import { notice } from '../../rules/notices';
import type { Player, ZoneFamily } from '../../types';

const TRADE_SLOTS = 10;

/** One side of a trade. */
interface Side {
  partner: Player;
  /**
   * Keyed by the trade slot. The inner `slot` is the bag slot the goods come from, and `item` is
   * kept so that the exchange can tell whether the bag still holds the same thing.
   */
  offers: Map<number, { slot: number; item: Item; count: number }>;
  money: number;
  locked: boolean;
  confirmed: boolean;
}

const sides = new WeakMap<Player, Side>();
/** Whom a player has asked to trade, and has no answer from. */
const asked = new WeakMap<Player, WeakSet<Player>>();

export const isTrading = (player: Player): boolean => sides.has(player);

function tell(player: Player, action: number, from: Player): void {
  player.push(packets.tradeActionRelayed, { action, objectIdx: from.objectIdx });
}

function begin(player: Player, partner: Player): void {
  sides.set(player, { partner, offers: new Map(), money: 0, locked: false, confirmed: false });
}

/**
 * Harmless for a player who isn't trading. The partner is read before the first delete, as the
 * entry is the only link to them.
 */
function end(player: Player): void {
  const partner = sides.get(player)?.partner;
  sides.delete(player);
  if (partner) sides.delete(partner);
}

/** Takes out what a player has offered; nothing comes of it when the bag holds something else by now. */
function takeOffer(player: Player): Item[] | null {
  // The player must have an open trade. A failed take leaves the earlier takes done, so this has
  // to run inside `allOrNothing`, which puts the bags back.
  const { offers, money } = sides.get(player)!;
  const { bag } = player.character;
  const goods = [...offers.values()].map(({ slot, item: shown, count }) => {
    const item = bag.take(slot, count);
    return item && isSameItem(item, shown) ? item : null;
  });
  return bag.pay(money) && goods.every((item) => item !== null) ? goods : null;
}

/** Puts in what the partner has offered. Both hear it when there is no room. */
function receive(player: Player, partner: Player, goods: Item[]): boolean {
  const { bag, name } = player.character;
  // The partner's money is read from their side, which must therefore still exist. It is added
  // before the goods are known to fit; a false result has the whole exchange undone.
  bag.money += sides.get(partner)!.money;
  if (bag.addAll(goods)) return true;
  notice(player, `Your bag has no room for ${partner.character.name}'s offer.`);
  notice(partner, `${name}'s bag has no room for your offer.`);
  return false;
}

/** Both get the other's offer, or everything stays as it was. */
function exchange(one: Player, other: Player): boolean {
  const bags = [one.character.bag, other.character.bag];
  // Copies of the slot arrays, since the bags change their own during the exchange.
  const before = bags.map(({ slots }) => [...slots]);
  const isDone = allOrNothing(bags, () => {
    // Both offers leave first, so that full bags can swap
    const [ones, others] = [takeOffer(one), takeOffer(other)];
    return !!ones && !!others && receive(one, other, others) && receive(other, one, ones);
  });
  if (!isDone) return false;
  for (const [i, player] of [one, other].entries()) {
    const { bag } = player.character;
    // Compared by identity: a slot is sent when it no longer holds the very same object as before.
    const changed = [...bag.slots.keys()].filter((slot) => bag.at(slot) !== before[i][slot]);
    player.push(npcTradeResult, { money: bag.purse, updates: bag.now(...changed) });
  }
  return true;
}

/** Trading between two players. Goods change hands only when both have locked their offers and confirmed. */
export const trade: ZoneFamily = {
  leave(player) {
    const partner = sides.get(player)?.partner;
    if (partner) tell(partner, TRADE_ACTION_CANCEL, player);
    end(player);
    asked.delete(player);
  },

  answers: [
    serve(packets.tradeAction, (player, { action, objectIdx }) => {
      const side = sides.get(player);
      // Set only when the packet names the current partner. The cases below use it to tell an open
      // trade from a mere request.
      const partner = side?.partner.objectIdx === objectIdx ? side.partner : undefined;
      const other = partner ?? player.zones.playerNear(player, objectIdx);
      if (!other) {
        // Who accepts has the window open already, and must hear that nothing comes of it
        if (action === TRADE_ACTION_ACCEPT)
          player.push(packets.tradeActionRelayed, { action: TRADE_ACTION_CANCEL, objectIdx });
        return;
      }
      switch (action) {
        case TRADE_ACTION_REQUEST:
          asked.set(player, (asked.get(player) ?? new WeakSet<Player>()).add(other));
          return tell(other, action, player);

        case TRADE_ACTION_ACCEPT:
          if (partner) return;
          // The delete both checks for the request and uses it up, so one request can be accepted
          // once, even if the accept then fails because someone is trading already.
          if (!asked.get(other)?.delete(player) || side || sides.has(other))
            return tell(player, TRADE_ACTION_CANCEL, other);
          begin(player, other);
          begin(other, player);
          return tell(other, action, player);

        case TRADE_ACTION_CANCEL:
          // Either closes the open trade for both or turns down a request that the other has made.
          if (partner) end(player);
          else if (!asked.get(other)?.delete(player)) return;
          return tell(other, action, player);

        case TRADE_ACTION_LOCK:
          // A lock can't be taken back within a trade; only a new trade starts unlocked.
          if (!partner || !side || side.locked) return;
          side.locked = true;
          return tell(other, action, player);

        case TRADE_ACTION_EXECUTE: {
          const theirs = sides.get(other);
          if (!partner || !side?.locked || !theirs?.locked) return;
          // A second press withdraws the confirmation. If one confirms twice and the other then
          // confirms once, the flags are false and true, and nothing is exchanged yet.
          side.confirmed = !side.confirmed;
          if (!side.confirmed || !theirs.confirmed) return;
          const result = exchange(player, other) ? TRADE_ACTION_EXECUTE : TRADE_ACTION_CANCEL;
          // Comes after the exchange, which still reads both sides.
          end(player);
          tell(player, result, other);
          return tell(other, result, player);
        }
      }
    }),

    serve(packets.offerItem, (player, { tradeSlot, slot, count }) => {
      const side = sides.get(player);
      if (!side || side.locked || tradeSlot >= TRADE_SLOTS) return;
      if (count === 0) {
        side.offers.delete(tradeSlot);
        return side.partner.push(packets.itemOffered, { tradeSlot, item: null });
      }
      const item = player.character.bag.at(slot);
      // One bag slot may stand in one trade slot only, or the same goods would count twice. With
      // bag slot 5 in trade slot 0, offering it in trade slot 1 is refused, but a new count for
      // trade slot 0 is accepted.
      const isOffered = [...side.offers].some(([place, offer]) => place !== tradeSlot && offer.slot === slot);
      if (!item || !isBagSlot(slot) || count > item.quantity || isOffered || !ItemRestrict.canTrade(item)) return;
      side.offers.set(tradeSlot, { slot, item, count });
      side.partner.push(packets.itemOffered, { tradeSlot, item: { ...item, quantity: count } });
    }),

    serve(packets.offerMoney, (player, { amount }) => {
      const side = sides.get(player);
      // Checked against the money held now. It may be spent before the exchange, where `pay`
      // decides again.
      if (!side || side.locked || amount > player.character.bag.money) return;
      side.money = amount;
      side.partner.push(packets.moneyOffered, { amount });
    }),
  ],
};
