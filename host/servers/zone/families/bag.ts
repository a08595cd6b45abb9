/*
 * Tells an arriving player what the bag and the costume slots hold, then answers requests to drop,
 * equip, dress and use things. The handlers check a request against the player's own bag, change
 * the bag, and only then push the touched slots back, so the client shows the server's result. A
 * handler whose checks fail returns without pushing anything itself.
 */
import { INVEQUIPIDX, ITEMLOC, ITEMTYPE, ITMTYPETOCOSTUMESLOT } from '#src/constants/items';
import { fullSetFits } from '#src/gamedata/bag/items/fullSets';
import { ItemRestrict } from '#src/gamedata/bag/items/ItemRestrict';
import * as packets from '#src/net/packets/game/bag';
import { makeMoney } from '#src/net/packets/values/foundItem';
import type { Item, SlotUpdate } from '#src/net/packets/values/packedItem';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { FIRST_AMMO_SLOT, FIRST_CART_SLOT, isBagSlot } from '../../itemRows';
import { serve } from '../../PacketServer';
import { charge, tellSlots } from '../rules/belongings';
import { layDown } from '../rules/combat/loot';
import { consume } from '../rules/consume';
import { rulesOf } from '../rules/events/eventRules';
import { showCostume, showWorn } from '../rules/showWorn';
import type { ZoneFamily } from '../types';

/** The interval that all consumables share. */
export const USE_SECONDS = 1.5;
const BONUS_MS = 3600_000;
const MONEY_SLOT = 0;

const costume = (slotNo: number, item: Item | null): SlotUpdate => ({
  location: ITEMLOC.EQUIPPED_COSTUME,
  slotNo,
  item,
});
/**
 * Fills the second place of the greeting's costume updates, where a change of costume tells the
 * bag slot involved.
 */
const NOWHERE: SlotUpdate = { location: -1, slotNo: 0, item: null };

/** Bag, equipment and costumes. */
export const bag: ZoneFamily = {
  greet(player) {
    const { bag } = player.character;
    const items = bag.now(...bag.slots.keys()).filter((update): update is SlotUpdate & { item: Item } => !!update.item);
    player.push(packets.bagList, {
      result: 1,
      money: bag.purse,
      items: items.map(({ item, ...place }): PlacedItem => ({ ...item, ...place })),
    });
    // Unlike the bag list, this tells empty slots too, with a null item.
    for (const [slotNo, item] of bag.costumes.entries()) {
      player.push(packets.costumeInventory, { updates: [costume(slotNo, item), NOWHERE] });
    }
  },

  answers: [
    serve(packets.dropItem, (player, { slot, amount }) => {
      const { bag } = player.character;
      if (slot === MONEY_SLOT) {
        // The charge comes first, so money reaches the ground only once it has been paid.
        if (amount > 0 && charge(player, amount)) layDown(player.zones, player, makeMoney(amount));
        return;
      }
      // Whether the item may be dropped is asked before the take, which already removes it from
      // the bag.
      const item = isBagSlot(slot) && ItemRestrict.canDrop(bag.at(slot)) ? bag.take(slot, amount) : null;
      if (!item) return;
      tellSlots(player, slot);
      layDown(player.zones, player, item);
    }),

    serve(packets.equipItem, (player, { srcSlot, destSlot }) => {
      const { bag } = player.character;
      // A destSlot of 0 leaves the choice to freeSlot.
      const to = destSlot || bag.freeSlot(bag.at(srcSlot));
      // The swap stands last because it changes the bag; cart slots are ruled out at both ends
      // before it.
      if (srcSlot >= FIRST_CART_SLOT || to >= FIRST_CART_SLOT || !bag.swap(srcSlot, to)) return;
      tellSlots(player, srcSlot, to);
      for (const slot of [srcSlot, to]) if (slot < INVEQUIPIDX.MAX || slot >= FIRST_AMMO_SLOT) showWorn(player, slot);
    }),

    serve(packets.changeCostume, (player, { costumeSlot, bagSlot }) => {
      const { bag } = player.character;
      const slot = bagSlot || bag.freeSlot(bag.costumes[costumeSlot]);
      const item = bag.at(slot);
      // A costume slot out of range reads undefined, while an empty one holds null and passes.
      if (bag.costumes[costumeSlot] === undefined || !isBagSlot(slot)) return;
      if (item && ITMTYPETOCOSTUMESLOT[item.itemType] !== costumeSlot) return;
      if (item && !fullSetFits(item.itemType, item.itemNo, player.character.gender)) return;
      // The worn costume moves to the bag before its slot is overwritten; the new item was read
      // earlier.
      bag.slots[slot] = bag.costumes[costumeSlot];
      bag.costumes[costumeSlot] = item;
      player.push(packets.costumeInventory, { updates: [costume(costumeSlot, item), ...bag.now(slot)] });
      // When nothing was put on, the costume just taken off lies in the bag slot and says what to
      // show.
      const moved = item ?? bag.at(slot);
      if (moved) showCostume(player, moved.itemType);
    }),

    serve(packets.useItem, (player, { slot }) => {
      const { zones, character } = player;
      const { bag } = character;
      const item = bag.at(slot);
      if (rulesOf(player)?.forbidsItems) return;
      // The effect comes last: if consume refuses, the item stays and no cooldown starts.
      if (item?.itemType !== ITEMTYPE.USE || !zones.isOver(player.nextUseAt) || !consume(player, item)) return;
      player.nextUseAt = zones.now + USE_SECONDS * 1000;
      bag.take(slot);
      player.push(packets.useEcho, { slot, cooldown: USE_SECONDS });
      tellSlots(player, slot);
    }),

    serve(packets.expTimeCoupon, (player, { action }) => {
      // One hour ahead, in the server's local time. Months count from 0, hence the 1 added below:
      // 23:30 on 31 January gives month 2, day 1, hour 0, minute 30.
      const end = new Date(Date.now() + BONUS_MS);
      player.push(packets.bonusCoupon, {
        action,
        year: end.getFullYear(),
        month: end.getMonth() + 1,
        day: end.getDate(),
        hour: end.getHours(),
        minute: end.getMinutes(),
      });
    }),
  ],
};
