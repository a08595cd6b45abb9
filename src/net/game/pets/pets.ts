/*
 * Ties incoming pet packets to the names of client events and turns client calls into outgoing pet
 * packets. The request methods hand a packet definition and its fields to `this.request` and
 * return nothing, so a caller learns the outcome by listening for events such as `pet_state`. No
 * state is kept here and no argument is checked before it is sent. `pet_shop` lists two packets,
 * so one listener hears both.
 */
import * as packets from '../../packets/game/pets/pets';
import type { GameFamily } from '../GameClientCore';

/** The player's pet, its pouch and the pet shop. A refusal is the unchanged state, or silence and a chat line. */
export const pets = {
  labels: [[0x7fe, 'pet']],
  events: {
    pet_state: packets.petState,
    pet_emote: packets.petEmotePlayed,
    pet_explore_result: packets.petExploreResult,
    pet_cosmetic: packets.petCosmetic,
    pet_access: packets.petAccess,
    pet_bag: packets.petItems,
    pet_shop: [packets.petFoodShop, packets.petShop],
    pet_pouch: packets.petPouch,
    pet_pouch_slot: packets.petPouchSlot,
  },

  requests: {
    petRequestState(): void {
      this.request(packets.petRequestState, {});
    },

    petBag(): void {
      this.request(packets.petBag, {});
    },

    petSelect(npcIdx: number): void {
      this.request(packets.petSelect, { npcIdx });
    },

    petToggle(): void {
      this.request(packets.petToggle, {});
    },

    /** An empty name clears the pet's own. */
    petRename(name: string): void {
      // The trim comes before sending, so a name made only of blanks also goes out empty.
      this.request(packets.petRename, { name: name.trim() });
    },

    petEmote(emoteIdx: number): void {
      this.request(packets.petEmote, { emoteIdx });
    },

    petWear(bagSlot: number): void {
      this.request(packets.petWear, { bagSlot });
    },

    petUnwear(wearSlot: number): void {
      this.request(packets.petUnwear, { wearSlot });
    },

    petAutoLoot(on: boolean): void {
      this.request(packets.petAutoLoot, { on });
    },

    // The filter travels as a number, passed on as it is, unlike the plain on/off flag of
    // `petAutoLoot`.
    petLootFilter(lootActive: number): void {
      this.request(packets.petLootFilter, { lootActive });
    },

    petPouchTake(slotNo: number): void {
      this.request(packets.petPouchTake, { slotNo });
    },

    petBagTakeAll(): void {
      this.request(packets.petBagTakeAll, {});
    },

    /** What another player's pet wears. */
    petQueryCosmetic(objectIdx: number): void {
      this.request(packets.petQueryCosmetic, { objectIdx });
    },

    petShopOpen(): void {
      this.request(packets.petShopOpen, {});
    },

    // A pet is bought by its `npcIdx`, the same kind of key that `petSelect` takes, while a
    // costume goes by its `itemNo`.
    petShopBuyPet(npcIdx: number, payment: number): void {
      this.request(packets.petShopBuyPet, { npcIdx, payment });
    },

    petShopBuyCostume(itemNo: number): void {
      this.request(packets.petShopBuyCostume, { itemNo });
    },
  },
} satisfies GameFamily;
