import type { Character } from '#host/servers/Character';
import { oneEach } from '#host/servers/oneEach';
import type { Player } from '#host/servers/zone/types';
import type { PetOffer } from '#src/gamedata/pets/PetShop';
import { LOOT } from '#src/gamedata/pets/petAbilities';
import { colourNoOf } from '#src/gamedata/pets/petKinds';
import { petState } from '#src/net/packets/game/pets/pets';
import type { Item } from '#src/net/packets/values/packedItem';

const FAMILIARITY_PER_LEVEL = 100;

export interface OwnedPet {
  /** What its colour does. */
  readonly kind: PetOffer;
  name: string;
  familiarity: number;
}

/** A character's pets. They share one wardrobe and one pouch; times are by the zones' clock. */
export class Kennel {
  readonly pets: OwnedPet[] = [];
  active: OwnedPet | undefined;
  /** The active one follows its owner, also through gates and into the next game. */
  isOut = false;
  /** While it stands in a zone. */
  objectIdx = 0;
  worn = [0, 0, 0, 0];
  trip: { pet: OwnedPet; until: number } | null = null;

  /** By slot. `until` is 0 for what stays until it is claimed. */
  readonly pouch = new Map<number, { item: Item; until: number }>();
  heldRuze = 0;
  nextClaimAt = 0;
  autoLoot = true;
  /** Counts only for a colour with Smart Loot. */
  filter: number = LOOT.ALL;

  petOf(npcIdx: number): OwnedPet | undefined {
    return this.pets.find(({ kind }) => kind.npcIdx === npcIdx);
  }
}

const kennels = oneEach((_: Character) => new Kennel());
export const kennelOf = ({ character }: Player): Kennel => kennels(character);

export const secondsUntil = ({ zones }: Player, at: number): number => Math.max(0, Math.ceil((at - zones.now) / 1000));

export function tellPets(player: Player): void {
  const { pets, active, objectIdx, worn, trip } = kennelOf(player);
  const about = ({ kind, name, familiarity }: OwnedPet) => {
    return { ...kind, name, familiarity, level: 1 + Math.floor(familiarity / FAMILIARITY_PER_LEVEL) };
  };
  const tripRemain = trip ? secondsUntil(player, trip.until) : 0;
  player.push(petState, {
    ...(active && { ...about(active), owned: true, colour: colourNoOf(active.kind.npcIdx) }),
    summoned: objectIdx !== 0,
    objectIdx,
    worn,
    roster: pets.map(about),
    exploreNpc: trip?.pet.kind.npcIdx,
    tripRemain,
    exploreRemain: trip?.pet === active ? tripRemain : 0,
  });
}

export function growFonder(player: Player, points: number): void {
  kennelOf(player).active!.familiarity += points;
  tellPets(player);
}
