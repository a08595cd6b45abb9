/*
 * Answers players who trade with villagers, have gear mended, identify items or use their
 * account's storage. Handlers hold what the client sends against the bag, the villager's stock or
 * the vault, and mostly drop what doesn't fit without a word. Goods and money are changed in place
 * first, and the client is told of the outcome afterwards. `repair` stands behind both mending
 * requests, and `tellStorage` sends the whole storage when it is opened or its goods change.
 */
import { canGrow, int64 } from '#host/servers/Bag';
import { isBagSlot, makeItem } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { ITEM_LIFESPAN_MAX, MAX_STACK_SIZE } from '#src/constants/items';
import { ItemRestrict } from '#src/gamedata/bag/items/ItemRestrict';
import { buyPrice, discountOf, sellBonusOf, sellPrice } from '#src/gamedata/trade/shop/prices';
import { isRepairable, repairBill } from '#src/gamedata/trade/shop/repairs';
import { ShopData } from '#src/gamedata/trade/shop/ShopData';
import * as packets from '#src/net/packets/game/trade/shops';
import { isStackable } from '#src/net/packets/values/packedItem';
import { tellSlots } from '../../rules/belongings';
import { notice, noticeFullBag } from '../../rules/notices';
import type { Player, Villager, ZoneFamily } from '../../types';
import { isMallItem, mayUseMall } from './mallCatalog';

/** So many of what the villager has at that place of the stock. */
function stockItem({ npcNo }: Villager, { tabId, itemId, count }: { tabId: number; itemId: number; count: number }) {
  // The client only names a tab and an item; the goods are made from the villager's own stock
  // entry, so nothing outside that stock can be bought. A count of 0 or above `MAX_STACK_SIZE`
  // gives null, which the caller skips.
  const entry = ShopData.getStock(npcNo).find((each) => each.tabId === tabId && each.itemId === itemId);
  return entry && count > 0 && count <= MAX_STACK_SIZE ? makeItem(entry.itemType, entry.itemNo, count) : null;
}

/** What the smith has mended, as the client is told; nothing without a smith, damage or the money for it. */
function repair(player: Player, npcIdx: number, slots: Iterable<number>) {
  const { bag } = player.character;
  const damaged = [...slots].filter((slot) => isRepairable(bag.at(slot)));
  // One bill covers all the damaged pieces, so they are mended together or not at all.
  const bill = repairBill(damaged.map((slot) => bag.at(slot)!));
  const isSmith = ShopData.isRepairNpc(player.zones.villagerNear(player, npcIdx)?.npcNo ?? 0);
  // `bag.pay` has to stay last: it takes the money, and the tests before it keep a refused repair
  // free of charge.
  if (!isSmith || damaged.length === 0 || bill === null || !bag.pay(bill)) return undefined;
  for (const slot of damaged) bag.slots[slot] = { ...bag.at(slot)!, lifespan: ITEM_LIFESPAN_MAX };
  return { money: bag.purse, updates: bag.now(...damaged) };
}

/**
 * Empty places are left out of the list, but `slotNo` is still the place in the whole storage,
 * which a withdrawal names again.
 */
function tellStorage(player: Player): void {
  const { storage, money } = player.account.vault;
  player.push(packets.storageList, {
    items: storage.flatMap((item, slotNo) => (item ? [{ slotNo, item }] : [])),
    ruridu: int64(money),
    capacity: storage.length,
  });
}

/** Shopkeepers, the smith, and the keeper of chests. */
export const shops: ZoneFamily = {
  answers: [
    serve(packets.npcTrade, (player, { npcIdx, buying, selling }) => {
      const { bag, skills } = player.character;
      const villager = player.zones.villagerNear(player, npcIdx);
      if (!villager) return;
      // Who can't see the mall's catalogue yet is quoted the usual price for its goods, and so is paid that
      const knowsMall = mayUseMall(player);
      const changed: number[] = [];
      // Sales go before purchases, so their takings can be spent in the same request: with 100 in
      // the purse, selling for 50 makes a purchase of 140 possible.
      for (const { slot, count } of selling) {
        const item = isBagSlot(slot) ? bag.at(slot) : null;
        const price = item && sellPrice(item, sellBonusOf(skills.effects));
        // An empty slot and an item without a selling price both end up as null here. Money is
        // added only once `take` has given up the goods.
        if (price === null || !bag.take(slot, count)) continue;
        bag.money += knowsMall && isMallItem(item!) ? 0 : price * count;
        changed.push(slot);
      }
      let lacksRoom = false;
      for (const purchase of buying) {
        const item = stockItem(villager, purchase);
        const each = item && buyPrice(item.itemType, item.itemNo, discountOf(skills.effects));
        if (!item || each === null) continue;
        const price = each * item.quantity;
        // What costs too much is passed over alone; a cheaper purchase later in the list may still
        // go through.
        if (price > bag.money) continue;
        // A slot of 0 means that the bag had no room. The price is known to be affordable by now,
        // so goods can be placed first and a full bag costs nothing.
        const slot = bag.add(item);
        if (slot && bag.pay(price)) changed.push(slot);
        else lacksRoom = true;
      }
      if (lacksRoom) noticeFullBag(player);
      if (changed.length) player.push(packets.npcTradeResult, { money: bag.purse, updates: bag.now(...changed) });
    }),

    serve(packets.identifyItem, (player, { combinedSlot }) => {
      const { bag } = player.character;
      const item = bag.at(combinedSlot);
      if (!item) return;
      bag.slots[combinedSlot] = { ...item, appraised: true };
      player.push(packets.identified, { combinedSlot });
    }),

    serve(packets.repairAtNpc, (player, { npcIdx, combinedSlot }) => {
      const mended = repair(player, npcIdx, [combinedSlot]);
      if (mended) player.push(packets.repaired, mended);
    }),

    serve(packets.repairAllAtNpc, (player, { npcIdx }) => {
      // Offers every slot of the bag; `repair` itself leaves out what needs no mending.
      const mended = repair(player, npcIdx, player.character.bag.slots.keys());
      if (mended) player.push(packets.allRepaired, mended);
    }),

    serve(packets.storageOpen, tellStorage),

    serve(packets.storageDeposit, (player, { slot, count }) => {
      const { storage } = player.account.vault;
      const { bag } = player.character;
      const held = isBagSlot(slot) ? bag.at(slot) : null;
      if (!held || !ItemRestrict.canStore(held)) return;
      // Tested with the count to be deposited, not with all that is held, as only that much is
      // added to the stack.
      const stack = storage.findIndex((stored) => canGrow(stored, { ...held, quantity: count }));
      const place = isStackable(held.itemType) && stack >= 0 ? stack : storage.indexOf(null);
      // Must come before `bag.take`, or goods that have no place would already be out of the bag.
      if (place < 0) return notice(player, 'Your storage is full.');
      const item = bag.take(slot, count);
      if (!item) return;
      // Adds to what lies there: 5 put on a stack of 20 make 25, while an empty place counts as 0.
      storage[place] = { ...item, quantity: count + (storage[place]?.quantity ?? 0) };
      tellSlots(player, slot);
      tellStorage(player);
    }),

    serve(packets.storageWithdraw, (player, { slotNo, quantity }) => {
      const slot = player.character.bag.fetch(player.account.vault.storage, slotNo, quantity);
      if (slot === 0) return noticeFullBag(player);
      tellSlots(player, slot);
      tellStorage(player);
    }),

    serve(packets.storageMoney, (player, { action, amount }) => {
      const { bag } = player.character;
      const { vault } = player.account;
      // One signed amount serves both directions. Withdrawing 500 makes it -500, so the vault must
      // hold at least 500, and subtracting it from the bag adds 500 there.
      const deposit = action === packets.MONEY_IN ? amount : -amount;
      if (deposit > bag.money || -deposit > vault.money) return;
      bag.money -= deposit;
      vault.money += deposit;
      player.push(packets.storageMoneyEcho, { money: bag.purse, storageRuridu: int64(vault.money) });
    }),
  ],
};
