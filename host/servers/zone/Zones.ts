import type * as THREE from 'three';
import { exitNotice, teleport } from '../../../src/net/packets/game/entry';
import type { Answer } from '../PacketServer';
import type { Player } from './Player';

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
}

/** Someone of the village. */
export interface Villager {
  /** Row of the NPC table. */
  npcNo: number;
  zoneNo: number;
  position: THREE.Vector2;
  /** Degrees. */
  direction: number;
  /** Lets everyone see the villager anew, after staff has moved them. */
  reappear(): void;
}

/** How near one must stand to deal with a villager or another player, in metres. */
const DEALING_RANGE = 15;

/** All zones, and who is in them. */
export class Zones {
  readonly players = new Set<Player>();
  /** By object index. */
  readonly villagers = new Map<number, Villager>();
  readonly #families: ZoneFamily[];
  #lastIdx = 0;

  constructor(families: ZoneFamily[]) {
    this.#families = families;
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
    this.#lastIdx = (this.#lastIdx % 0xfffe) + 1;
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
