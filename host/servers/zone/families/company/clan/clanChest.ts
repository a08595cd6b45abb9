/*
 * Lets players look into their clan's chest, put bag items in and, as officers, take items out.
 * Each request goes through atChest, which checks clan, house and presence before the action runs.
 * An action returns a refusal's number, or undefined for success. After a success the whole list
 * goes out again to those at home, so open chests stay alike.
 */
import type { Clan } from '#host/servers/Clans';
import { isBagSlot } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { tellSlots } from '#host/servers/zone/rules/belongings';
import type { Player, ZoneFamily } from '#host/servers/zone/types';
import { ITEMTYPE } from '#src/constants/items';
import * as packets from '#src/net/packets/game/company/clanHouse';
import { atHome, isOfficer } from './houses';

/**
 * OTHER is 0, so a reason has to be compared with undefined; a truthiness test would take it for
 * success.
 */
const REFUSED = { OTHER: 0, NO_CLAN: 1, NO_RIGHT: 2, CHEST_FULL: 3, BAG_FULL: 4, NOT_THIS: 5, NO_HOUSE: 6 } as const;

function tellChest(player: Player, { chest }: Clan): void {
  // Empty slots are left out but the numbers stay: [null, A, null, B] is told as slots 1 and 3.
  const items = chest.flatMap((item, slotNo) => (item ? [{ slotNo, item }] : []));
  // The right to withdraw is reckoned for each receiver, not for whoever caused the change.
  player.push(packets.clanStorageList, { canWithdraw: isOfficer(player), items });
}

/** Does something at the own clan's chest, which answers a refusal's reason or nothing. All at home see the outcome. */
function atChest(player: Player, act: (clan: Clan) => number | undefined) {
  const clan = player.zones.clans.of(player.character);
  const refuse = (reason: number) => player.push(packets.clanStorageDenied, { reason });
  if (!clan) return refuse(REFUSED.NO_CLAN);
  if (!clan.ownsHouse) return refuse(REFUSED.NO_HOUSE);
  const reason = atHome(player) ? act(clan) : REFUSED.OTHER;
  if (reason !== undefined) return refuse(reason);
  for (const member of player.zones.in(player.zoneNo).filter(atHome)) tellChest(member, clan);
}

/** The chest in each clan's house: all that a slot holds goes in or out. */
export const clanChest: ZoneFamily = {
  answers: [
    serve(packets.clanStorageOpen, (player) => atChest(player, () => undefined)),

    serve(packets.clanStorageDeposit, (player, { bagSlot }) =>
      atChest(player, ({ chest }) => {
        const { bag } = player.character;
        const item = bag.at(bagSlot);
        if (!item || !isBagSlot(bagSlot) || item.itemType === ITEMTYPE.QUEST) return REFUSED.NOT_THIS;
        // An empty slot has to hold null, since both this check and the search below look for
        // exactly that. Checking before the take keeps the item in the bag when the chest is full.
        if (!chest.includes(null)) return REFUSED.CHEST_FULL;
        chest[chest.indexOf(null)] = bag.take(bagSlot, item.quantity);
        tellSlots(player, bagSlot);
      }),
    ),

    serve(packets.clanStorageWithdraw, (player, { slotNo }) =>
      atChest(player, ({ chest }) => {
        if (!isOfficer(player)) return REFUSED.NO_RIGHT;
        const item = chest[slotNo];
        // A number beyond the chest gives undefined and ends here too, like an empty slot.
        if (!item) return REFUSED.OTHER;
        // The chest itself is handed over as the source, and nothing else here clears the slot. A
        // result of 0 means that the bag had no room.
        const slot = player.character.bag.fetch(chest, slotNo, item.quantity);
        if (slot === 0) return REFUSED.BAG_FULL;
        tellSlots(player, slot);
      }),
    ),
  ],
};
