import { from } from '../PacketEvents';
import * as packets from '../packets/game/bag';
import type { GameFamily } from './GameClientCore';

/** Bag, equipment and costumes. The server owns them: nothing changes before it says so. */
export const bag = {
  events: {
    inventory_data: packets.bagList,
    inventory_update_slots: [packets.slotUpdate, packets.costumeInventory],
    ruze_sync: packets.purse,
    _use_echo: from(packets.useEcho, ({ cooldown }) => MC?.inventory?.startUseCooldown(cooldown)),
    char_equip_item: packets.equipBroadcast,
    char_ammo: packets.ammoBroadcast,
    exp_coupon: packets.bonusCoupon,
  },

  requests: {
    /** Slot 0 drops money. */
    dropItem(slot: number, amount: number): void {
      this.request(packets.dropItem, { slot, amount });
    },

    /** Swaps two slots; destination 0 is any free one of the bag. */
    equipItem(srcSlot: number, destSlot: number): void {
      this.request(packets.equipItem, { srcSlot, destSlot });
    },

    useItem(slot: number): void {
      this.request(packets.useItem, { slot });
    },

    /** Swaps a costume with what is in the bag; bag slot 0 is any free one. */
    changeCostume(costumeSlot: number, bagSlot: number): void {
      this.request(packets.changeCostume, { costumeSlot, bagSlot });
    },

    /** Confirms a medal that was just used, and asks until when its bonus runs. */
    expTimeCoupon(action: number): void {
      this.request(packets.expTimeCoupon, { action });
    },
  },
} satisfies GameFamily;
