/*
 * Runs the pets of the players in a zone: brings them out and puts them away, dresses them, sends
 * them on trips and passes requests about the pouch on. What a player owns is kept in the kennel,
 * while the body that others see exists only as long as the pet is out. Changes to it go through
 * `callPet`, which replaces the body and tells the owner. The tick moves the bodies, then drops
 * overdue items, then ends trips.
 */
import { isBagSlot, makeItem } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { ITEMTYPE } from '#src/constants/items';
import { EAT_EMOTE, PetEmotes } from '#src/gamedata/pets/PetEmotes';
import { PetItems } from '#src/gamedata/pets/PetItems';
import { tierOf } from '#src/gamedata/pets/petKinds';
import * as packets from '#src/net/packets/game/pets/pets';
import { mobSpawn } from '#src/net/packets/game/zone/objects';
import { TICK_MS } from '../../const';
import { giveItem, tellSlots } from '../../rules/belongings';
import { rulesOf } from '../../rules/events/eventRules';
import type { Player, ZoneFamily } from '../../types';
import { growFonder, kennelOf, tellPets } from './kennel/Kennel';
import { PetBody } from './kennel/PetBody';
import { claim, loseOverdue, tellPouch } from './kennel/pouch';

const LONGEST_NAME = 16;
const FONDNESS = { TRICK: 5, MEAL: 100 };
const USUAL_TRIP_SECONDS = 60;
const LONGEST_TRIP_SECONDS = 86_400;
/** What a pet brings home from a trip: driftwood. */
const SOUVENIR = { itemType: ITEMTYPE.NATURAL, itemIdx: 1, quantity: 3 };

/**
 * Only what walks about now. The kennel's `objectIdx` mirrors it, with 0 for no body, so the two
 * must change together.
 */
const bodies = new WeakMap<Player, PetBody>();

/**
 * Leaves `isOut` as it is: after a change of zone, `join` can tell by it that the pet should come
 * out again.
 */
function putAway(player: Player): void {
  bodies.get(player)?.vanish();
  bodies.delete(player);
  kennelOf(player).objectIdx = 0;
}

/** Brings the active pet out anew, or puts it away. One that is on a trip doesn't come, nor one of an unseen owner. */
export function callPet(player: Player, out: boolean): void {
  const kennel = kennelOf(player);
  const { active, trip } = kennel;
  // The old body must go first, or it would stay in the zone with nobody to move or remove it.
  putAway(player);
  // Compares the objects, so another pet may come out while one is travelling.
  kennel.isOut = out && active !== undefined && trip?.pet !== active;
  // `isOut` can be true without a body: the wish is kept while the owner is in no zone or unseen.
  if (kennel.isOut && player.objectIdx !== 0 && !rulesOf(player)?.isUnseen) {
    const body = new PetBody(player, active!.kind.npcIdx);
    bodies.set(player, body);
    kennel.objectIdx = body.objectIdx;
  }
  tellPets(player);
}

/** Answers whether the old look, if any, found room in the bag. */
function takeOff(player: Player, slot: number): boolean {
  // `slot` counts from 1 and `worn` from 0. The look is cleared only after the bag has taken it,
  // and a slot that was empty already counts as success.
  const { worn } = kennelOf(player);
  const itemNo = PetItems.itemForWorn(slot, worn[slot - 1] ?? 0);
  if (itemNo && giveItem(player, makeItem(ITEMTYPE.USE, itemNo))) worn[slot - 1] = 0;
  return worn[slot - 1] === 0;
}

function showWorn(player: Player): void {
  const { objectIdx, worn } = kennelOf(player);
  // Without a body there is nothing for others to see, so just the owner is told.
  if (objectIdx) player.tellAll(packets.petCosmetic, { objectIdx, worn });
  tellPets(player);
}

/** With a full bag the pet waits at the door. */
function settleTrip(player: Player): void {
  const kennel = kennelOf(player);
  if (!kennel.trip || kennel.trip.until > player.zones.now) return;
  // The trip stays open until the souvenir fits, and each tick tries again.
  if (!giveItem(player, makeItem(SOUVENIR.itemType, SOUVENIR.itemIdx, SOUVENIR.quantity))) return;
  kennel.trip = null;
  player.push(packets.petExploreResult, SOUVENIR);
  tellPets(player);
}

/** No request feeds a pet or sends it on a trip: here, words in the chat do. */
export const PET_COMMANDS = {
  '/feed'(player: Player): void {
    const body = bodies.get(player);
    body?.perform(EAT_EMOTE);
    if (body) growFonder(player, FONDNESS.MEAL);
  },
  '/explore'(player: Player, seconds: string): void {
    const kennel = kennelOf(player);
    if (!kennel.active || kennel.trip) return;
    // Words, 0 or nothing give 60 seconds, -30 gives 30, and 999999 is cut to 86,400.
    const length = Math.min(Math.abs(Number(seconds)) || USUAL_TRIP_SECONDS, LONGEST_TRIP_SECONDS);
    kennel.trip = { pet: kennel.active, until: player.zones.now + length * 1000 };
    // Also clears `isOut`, so the pet doesn't come out by itself after the trip: the owner has to
    // call it.
    callPet(player, false);
  },
};

/** Pets: they follow, perform, dress up and fetch. A refusal is the unchanged state. */
export const pets: ZoneFamily = {
  greet: tellPets,

  join(player) {
    // The newcomer missed the spawns of the pets that were out before, so they are sent now.
    for (const other of player.zones.in(player.zoneNo)) {
      const body = bodies.get(other);
      if (body) player.push(mobSpawn, body.sight);
    }
    // A body keeps the zone it was made in, so each arrival needs a new one.
    if (kennelOf(player).isOut) callPet(player, true);
  },

  leave: putAway,

  tick(zones) {
    for (const player of zones.players) {
      // Whoever is in no zone is skipped whole: their overdue items and finished trips wait until
      // they are back.
      if (player.objectIdx === 0) continue;
      bodies.get(player)?.live(TICK_MS / 1000);
      loseOverdue(player);
      settleTrip(player);
    }
  },

  answers: [
    serve(packets.petRequestState, tellPets),
    serve(packets.petToggle, (player) => callPet(player, !kennelOf(player).isOut)),

    serve(packets.petSelect, (player, { npcIdx }) => {
      const kennel = kennelOf(player);
      const pet = kennel.petOf(npcIdx);
      if (!pet || pet === kennel.trip?.pet) return tellPets(player);
      kennel.active = pet;
      // Choosing a pet also brings it out, even if the last one was put away.
      callPet(player, true);
      // Storage, loot and flags come from the active pet, so the pouch looks different now.
      tellPouch(player);
    }),

    serve(packets.petRename, (player, { name }) => {
      const { active } = kennelOf(player);
      // Trimmed before it is cut, so leading spaces don't use up the 16 characters.
      if (active) active.name = name.trim().slice(0, LONGEST_NAME);
      tellPets(player);
    }),

    serve(packets.petEmote, (player, { emoteIdx }) => {
      const body = bodies.get(player);
      const emote = PetEmotes.EMOTES.find(({ id }) => id === emoteIdx);
      // A body is made only for an active pet, hence the `!`.
      if (!body || !PetEmotes.isUnlocked(emote, tierOf(kennelOf(player).active!.familiarity))) return;
      body.perform(emoteIdx);
      growFonder(player, FONDNESS.TRICK);
    }),

    serve(packets.petWear, (player, { bagSlot }) => {
      const { bag } = player.character;
      const kennel = kennelOf(player);
      const item = isBagSlot(bagSlot) ? bag.at(bagSlot) : null;
      if (!kennel.active || !item || !PetItems.isWearItem(item.itemType, item.itemNo)) return;
      // Out of the bag first, which may make the room for the old look.
      bag.take(bagSlot);
      // If the old look finds no room, the item goes back into its slot and the pet looks as
      // before.
      if (takeOff(player, PetItems.slotFor(item.itemNo))) kennel.worn = PetItems.wornWith(kennel.worn, item.itemNo);
      else bag.slots[bagSlot] = item;
      // Sent in both cases, so the client's bag agrees with the server's.
      tellSlots(player, bagSlot);
      showWorn(player);
    }),

    serve(packets.petUnwear, (player, { wearSlot }) => {
      takeOff(player, wearSlot);
      showWorn(player);
    }),

    serve(packets.petQueryCosmetic, (player, { objectIdx }) => {
      const owner = player.zones.in(player.zoneNo).find((each) => bodies.get(each)?.objectIdx === objectIdx);
      if (owner) player.push(packets.petCosmetic, { objectIdx, worn: kennelOf(owner).worn });
    }),

    serve(packets.petBag, tellPouch),
    serve(packets.petBagTakeAll, (player) => claim(player)),
    serve(packets.petPouchTake, (player, { slotNo }) => claim(player, slotNo)),

    serve(packets.petAutoLoot, (player, { on }) => {
      kennelOf(player).autoLoot = on;
      tellPouch(player);
    }),

    serve(packets.petLootFilter, (player, { lootActive }) => {
      // Stored for any pet, but it takes effect only with one that is SMART.
      kennelOf(player).filter = lootActive;
      tellPouch(player);
    }),
  ],
};
