import type * as THREE from 'three';
import { PLACES } from '#sampleworld/tables/places';
import type { Push } from '#src/net/PacketType';
import { exitNotice, teleport } from '#src/net/packets/game/zone/entry';
import type { Answer } from '../PacketServer';
import { Creature } from './Creature';
import type { Fighter } from './Fighter';
import type { Drop } from './loot';
import type { Player } from './Player';
import { Villager } from './Villager';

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
  /** Fifty milliseconds have passed. */
  tick?(zones: Zones): void;
}

export const TICK_MS = 50;

/** How near one must stand to deal with a villager or another player, in metres. */
const DEALING_RANGE = 15;

/** All zones, and who is in them. */
export class Zones {
  readonly players = new Set<Player>();
  /** By object index. */
  readonly villagers = new Map<number, Villager>();
  readonly creatures: Creature[] = [];
  /** What lies on the ground, by object index. */
  readonly drops = new Map<number, Drop>();
  /** Milliseconds since the zones began: time passes only from tick to tick. */
  now = 0;
  readonly random: () => number;
  readonly #families: ZoneFamily[];
  #errands: { at: number; run(): void }[] = [];
  #lastIdx = 0;

  constructor(families: ZoneFamily[], random = Math.random) {
    this.#families = families;
    this.random = random;
    for (const [key, { residents, herds }] of Object.entries(PLACES)) {
      const zoneNo = Number(key);
      for (const resident of residents) {
        const villager = new Villager(this, zoneNo, resident);
        this.villagers.set(villager.objectIdx, villager);
      }
      for (const herd of herds) {
        for (let i = 0; i < herd.count; i++) this.creatures.push(new Creature(this, zoneNo, herd));
      }
    }
    // With the first tick the creatures are there
    this.tick();
  }

  tick(): void {
    this.now += TICK_MS;
    const due = this.#errands.filter(({ at }) => at <= this.now);
    if (due.length) this.#errands = this.#errands.filter(({ at }) => at > this.now);
    for (const { run } of due) run();
    for (const family of this.#families) family.tick?.(this);
  }

  /** Whether a player has waited long enough. The ticks may be late by two, and nobody is refused for that. */
  isOver(until: number): boolean {
    return this.now + 2 * TICK_MS >= until;
  }

  /** Does something after so many milliseconds. */
  later(delay: number, run: () => void): void {
    this.#errands.push({ at: this.now + delay, run });
  }

  /** Tells everyone in a zone, but for one. */
  tell<Sent>(zoneNo: number, kind: Push<unknown, Sent>, record: Sent, exceptIdx = 0): void {
    for (const player of this.players) {
      const { objectIdx } = player;
      if (objectIdx !== 0 && objectIdx !== exceptIdx && player.zoneNo === zoneNo) player.push(kind, record);
    }
  }

  find(zoneNo: number, objectIdx: number): Fighter | undefined {
    const isIt = (fighter: Fighter) => fighter.objectIdx === objectIdx && fighter.zoneNo === zoneNo;
    return objectIdx === 0 ? undefined : (this.creatures.find(isIt) ?? [...this.players].find(isIt));
  }

  in(zoneNo: number): Player[] {
    return [...this.players].filter((player) => player.objectIdx !== 0 && player.character.zoneNo === zoneNo);
  }

  /** A villager whom the player can deal with. */
  villagerNear(player: Player, objectIdx: number): Villager | undefined {
    const villager = this.villagers.get(objectIdx);
    return villager && isNear(player, villager) ? villager : undefined;
  }

  /** Another player whom the player can deal with. */
  playerNear(player: Player, objectIdx: number): Player | undefined {
    const other = this.in(player.character.zoneNo).find((each) => each.objectIdx === objectIdx);
    return other && other !== player && isNear(player, other.character) ? other : undefined;
  }

  /** An index that no object has had for long; 0 stands for none. */
  nextObjectIdx(): number {
    const isTaken = (idx: number) =>
      this.villagers.has(idx) ||
      this.drops.has(idx) ||
      [...this.creatures, ...this.players].some(({ objectIdx }) => objectIdx === idx);
    do this.#lastIdx = (this.#lastIdx % 0xfffe) + 1;
    while (isTaken(this.#lastIdx));
    return this.#lastIdx;
  }

  /** The player is in the game, but in no zone before the client asks to join it. */
  greet(player: Player): void {
    this.players.add(player);
    for (const family of this.#families) family.greet?.(player);
  }

  join(player: Player): void {
    this.leave(player);
    player.objectIdx = this.nextObjectIdx();
    for (const family of this.#families) family.join?.(player);
  }

  leave(player: Player): void {
    if (player.objectIdx === 0) return;
    for (const family of this.#families) family.leave?.(player);
    player.objectIdx = 0;
  }

  /** Moves a player to any place, which takes the client through its zone change. */
  send(player: Player, zoneNo: number, position: THREE.Vector2): void {
    this.leave(player);
    player.character.zoneNo = zoneNo;
    player.character.position.copy(position);
    player.push(teleport, { zoneNo, position, moveSpeed: player.moveSpeed });
  }

  /** Ends a player's game, whether the player asked for it or not. */
  dismiss(player: Player): void {
    this.quit(player);
    player.push(exitNotice, {});
    player.end();
  }

  quit(player: Player): void {
    this.leave(player);
    if (!this.players.delete(player)) return;
    for (const family of this.#families) family.quit?.(player);
  }
}

function isNear({ character }: Player, other: { zoneNo: number; position: THREE.Vector2 }): boolean {
  return other.zoneNo === character.zoneNo && other.position.distanceTo(character.position) < DEALING_RANGE;
}
