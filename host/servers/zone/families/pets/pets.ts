import type { Character } from '#host/servers/Character';
import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/pets/pets';
import type { Player, ZoneFamily } from '../../types';

/** The first of the pets' colours. */
const FIRST_NPC = 3804;
const LAST_EMOTE = 27;
const LONGEST_NAME = 16;

interface Pet {
  name: string;
  /** 0 while it is put away. */
  objectIdx: number;
  autoLoot: boolean;
}

const ABILITY = { tier: 1, loot: 31, flags: 1, rangeMult: 1, storage: 20, claimWait: 0 };
const PRICE = 300;

const owned = new WeakMap<Character, Pet>();

/** Everyone has one. */
function petOf({ character }: Player): Pet {
  const pet = owned.get(character) ?? { name: '', objectIdx: 0, autoLoot: false };
  owned.set(character, pet);
  return pet;
}

function tellPet(player: Player): void {
  const { name, objectIdx } = petOf(player);
  const about = { npcIdx: FIRST_NPC, name, level: 1, familiarity: 10 };
  player.push(packets.petState, {
    ...about,
    ...{ owned: true, colour: 1, summoned: objectIdx !== 0, objectIdx },
    roster: [{ ...about, ...ABILITY }],
  });
}

function tellPouch(player: Player): void {
  const { tier, loot, rangeMult, storage, claimWait } = ABILITY;
  player.push(packets.petPouch, {
    ...{ autoLoot: petOf(player).autoLoot, tier, lootCan: loot, lootActive: loot, smart: true },
    ...{ rangeMult, storage, claimWait },
  });
}

/** A pet that comes when called. What it would wear or carry is up to the village's future. */
export const pets: ZoneFamily = {
  greet: tellPet,
  /** A pet stays behind when its owner travels. */
  leave: (player) => void Object.assign(petOf(player), { objectIdx: 0 }),

  answers: [
    serve(packets.petRequestState, tellPet),
    serve(packets.petBag, tellPouch),
    serve(packets.petToggle, (player: Player) => {
      const pet = petOf(player);
      pet.objectIdx = pet.objectIdx ? 0 : player.zones.nextObjectIdx();
      tellPet(player);
    }),
    serve(packets.petRename, (player: Player, { name }) => {
      petOf(player).name = name.slice(0, LONGEST_NAME);
      tellPet(player);
    }),
    serve(packets.petEmote, (player: Player, { emoteIdx }) => {
      const { objectIdx } = petOf(player);
      if (objectIdx && emoteIdx > 0 && emoteIdx <= LAST_EMOTE) {
        player.tellAll(packets.petEmotePlayed, { objectIdx, emoteIdx });
      }
    }),
    serve(packets.petAutoLoot, (player: Player, { on }) => {
      petOf(player).autoLoot = on;
      tellPouch(player);
    }),
    serve(packets.petShopOpen, (player: Player) => {
      const { diamonds, rewardPoints: rp } = player.account.vault;
      const stock = [{ npcIdx: FIRST_NPC, ruze: 0, rp: PRICE, diamonds: 0, ...ABILITY }];
      player.push(packets.petShop, { ownedMask: 1, rp, diamonds, pets: stock });
    }),
  ],
};
