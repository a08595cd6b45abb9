/** All that families and rules know of the zone server. The classes behind it are met only where they are made. */

import type * as THREE from 'three';
import type { Place } from '#sampleworld/tables/zones/places';
import type { McStats } from '#src/gamedata/character/McStats';
import type { Push } from '#src/net/PacketType';
import type { mobSpawn, npcSpawn } from '#src/net/packets/game/zone/objects';
import type { FoundItem } from '#src/net/packets/values/foundItem';
import type { Account } from '../Account';
import type { Character } from '../Character';
import type { Clans } from '../Clans';
import type { Answer, Peer } from '../PacketServer';

/** One family of the zone server's packets, in a module of the same name as the client's. */
export interface ZoneFamily {
  answers: Answer<Player>[];
  /** What a player gets right behind the handshake's reply, in the same write. */
  greet?(player: Player): void;
  /** The player now stands in a zone, under a new index. */
  join?(player: Player): void;
  /** The player is about to go from the zone, or out of the game. */
  leave?(player: Player): void;
  /** The player has left the game. */
  quit?(player: Player): void;
  /** Is shown each answer of all families once, and may put one in its place that also takes note. */
  watch?(answer: Answer<Player>): Answer<Player>;
  /** Fifty milliseconds have passed. */
  tick?(zones: Zones): void;
}

/** All zones, and who is in them. */
export interface Zones {
  readonly players: ReadonlySet<Player>;
  readonly clans: Clans;
  /** By object index. */
  readonly villagers: ReadonlyMap<number, Villager>;
  readonly creatures: Creature[];
  /** What lies on the ground, by object index. */
  readonly drops: Map<number, Drop>;
  /** The indexes of objects that a family keeps itself: they aren't dealt to others. */
  readonly keptIndexes: Set<number>;
  /** Milliseconds since the zones began: time passes only from tick to tick. */
  readonly now: number;
  /** Chance, from 0 to 1. */
  readonly random: () => number;

  /** Whether a player has waited long enough. The ticks may be late by two, and nobody is refused for that. */
  isOver(until: number): boolean;
  /** Does something after so many milliseconds. */
  later(delay: number, run: () => void): void;
  /** Tells everyone in a zone, but for one. */
  tell<Sent>(zoneNo: number, kind: Push<unknown, Sent>, record: Sent, exceptIdx?: number): void;
  /** All who are in the game, also on their way between two zones. */
  tellEverybody<Sent>(kind: Push<unknown, Sent>, record: Sent): void;
  /** Nothing while the character is out of the game. */
  playerOf(character: Character): Player | undefined;

  find(zoneNo: number, objectIdx: number): Fighter | undefined;
  /** The players who stand in a zone. */
  in(zoneNo: number): Player[];
  /** A villager whom the player can deal with. */
  villagerNear(player: Player, objectIdx: number): Villager | undefined;
  /** Another player whom the player can deal with. */
  playerNear(player: Player, objectIdx: number): Player | undefined;
  /** An index that no object has had for long; 0 stands for none. */
  nextObjectIdx(): number;

  /** Puts the player into the character's zone, under a new index. */
  join(player: Player): void;
  /** Moves a player to any place, or else to the zone's start, which takes the client through its zone change. */
  send(player: Player, zoneNo: number, place?: Place): void;
  /** Ends a player's game, whether the player asked for it or not. */
  dismiss(player: Player): void;
}

/** Whoever walks, fights and dies in a zone: players and creatures. */
export interface Fighter {
  readonly objectIdx: number;
  /** 0 for creatures. */
  readonly characterId: number;
  readonly zoneNo: number;
  readonly position: THREE.Vector2;
  /** Where the legs carry it; nothing while it stands. */
  goal: THREE.Vector2 | null;
  /** Centimetres per second. */
  readonly pace: number;
  /** Below zero after a killing blow. */
  hp: number;
  readonly figures: Figures;
  /** Whom it fights. */
  foe: Fighter | null;
  /** When the next blow may fall, by the zones' clock. */
  nextBlowAt: number;
  readonly statuses: Status[];
  /** Percentages of its swings. */
  readonly tricks?: { twice?: number; knockOut?: number };
  /** A blow has hit, or just missed. */
  flinch(attacker: Fighter): void;
  /** The last blow has fallen. */
  fall(victor: Fighter): void;
}

/** A character in the game, and the line to whoever plays it. What one family alone keeps of a player, it keeps itself. */
export interface Player extends Fighter, Peer {
  readonly account: Account;
  readonly character: Character;
  readonly zones: Zones;
  /** Of a map that several have for their own; else 0. It is part of `zoneNo`, but not of the character's. */
  copyNo: number;
  /** The character's index among the objects of its zone; new on every join, and 0 before it. */
  objectIdx: number;
  /** How often it has been sent to a zone that it hasn't asked to join yet: two teleports may be on their way. */
  joinsDue: number;
  /** When a consumable can be used again, by the zones' clock. */
  nextUseAt: number;
  isSitting: boolean;
  isWalking: boolean;
  isDriving: boolean;
  /** The creature that it rides; 0 on foot. */
  mountNpcId: number;
  /** How others see the stall that it keeps. */
  stallSign: { shopType: number; shopName: string } | null;
  readonly reckoned: Reckoned;
  /** At a run or in the cart; centimetres per second. */
  readonly moveSpeed: number;
  /** `push` tells the player, this tells everyone else in the zone. */
  tellOthers<Sent>(kind: Push<unknown, Sent>, record: Sent): void;
  /** The player and everyone else in the zone. */
  tellAll<Sent>(kind: Push<unknown, Sent>, record: Sent): void;
}

/** A fighter that nobody plays. */
export interface Creature extends Fighter {
  /** Row of the NPC table. */
  readonly npcNo: number;
  /** How it comes into view. */
  readonly sight: Parameters<typeof mobSpawn.build>[0];
  /** Does what it does by itself, for so long. */
  live(seconds: number): void;
}

/** Someone of the village. */
export interface Villager {
  readonly objectIdx: number;
  readonly zoneNo: number;
  /** Row of the NPC table. */
  readonly npcNo: number;
  readonly position: THREE.Vector2;
  /** Degrees. */
  direction: number;
  /** How the villager comes into view. */
  readonly sight: Parameters<typeof npcSpawn.build>[0];
  /** Lets everyone see the villager anew, after staff has moved them. */
  reappear(): void;
}

/** Something on the ground. */
export interface Drop {
  objectIdx: number;
  zoneNo: number;
  position: THREE.Vector2;
  item: NonNullable<FoundItem>;
  /** The owner's character id cut to 16 bits; 0 for everybody. */
  ownerObjectIdx: number;
  /** The character that dropped it, or for whose blow it fell; 0 for nobody. */
  fromId: number;
  at: number;
  /** What happens instead of its going into a bag. */
  onTaken?(finder: Player): void;
}

/** What a spell or a potion left on somebody for a while. */
export interface Status {
  /** Row of the status table. */
  row: number;
  /** The stat it moves, and by how much. */
  stat: number;
  value: number;
  percent: number;
  until: number;
}

/** What decides a fight. */
export interface Figures {
  level: number;
  maxHp: number;
  attack: number;
  defense: number;
  magicDefense: number;
  accuracy: number;
  dodge: number;
  /** Of 700. */
  critical: number;
  /** 100 is normal. */
  attackSpeed: number;
  /** How long a swing lasts at that speed, in milliseconds. */
  swingMs: number;
  /** Metres. */
  reach: number;
}

/** All that is reckoned from a character's level, points, equipment, skills and statuses. */
export interface Reckoned {
  /** With the character's present points. */
  readonly stats: McStats;
  readonly maxHp: number;
  readonly maxMp: number;
  /** Centimetres per second. */
  readonly runSpeed: number;
  readonly inFight: Figures;
  /** As the character's own client is told of them. */
  readonly told: Record<ToldFigure, number>;
}

type ToldFigure =
  | 'maxHp'
  | 'maxMp'
  | 'atk'
  | 'def'
  | 'mdef'
  | 'acc'
  | 'dodge'
  | 'crit'
  | 'aspd'
  | 'summonGaugeMax'
  | 'magicAtk'
  | 'critDef'
  | 'healPower'
  | 'buffPower'
  | 'craftQuality'
  | 'hpRecovery'
  | 'mpRecovery'
  | 'blockRate';
