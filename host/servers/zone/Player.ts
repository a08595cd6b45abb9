import type { Socket } from 'node:net';
import type * as THREE from 'three';
import type { Push } from '#src/net/PacketType';
import type { Account } from '../Accounts';
import type { Character } from '../Character';
import { Peer } from '../PacketServer';
import type { Fighter } from './Fighter';
import { CharacterFigures } from './figures';
import type { Status } from './statuses';
import type { Zones } from './Zones';

const WALK_SPEED = 200;
const CART_SPEED = 900;

/** A character in the game, and the line to whoever plays it. */
export class Player extends Peer implements Fighter {
  account!: Account;
  character!: Character;
  readonly zones: Zones;
  /** The character's index among the objects of its zone; new on every join, and 0 before it. */
  objectIdx = 0;
  goal: THREE.Vector2 | null = null;
  foe: Fighter | null = null;
  nextBlowAt = 0;
  /** When a consumable can be used again, by the zones' clock. */
  nextUseAt = 0;
  readonly statuses: Status[] = [];
  isSitting = false;
  isWalking = false;
  isDriving = false;
  #reckoned: CharacterFigures | undefined;

  constructor(socket: Socket, zones: Zones) {
    super(socket);
    this.zones = zones;
  }

  get characterId(): number {
    return this.character.id;
  }

  get zoneNo(): number {
    return this.character.zoneNo;
  }

  get position(): THREE.Vector2 {
    return this.character.position;
  }

  get hp(): number {
    return this.character.hp;
  }

  set hp(hp: number) {
    this.character.hp = hp;
  }

  get reckoned(): CharacterFigures {
    return (this.#reckoned ??= new CharacterFigures(this.character, this.statuses));
  }

  get figures() {
    return this.reckoned.inFight;
  }

  /** At a run or in the cart; centimetres per second. */
  get moveSpeed(): number {
    return this.isDriving ? CART_SPEED : this.reckoned.runSpeed;
  }

  get pace(): number {
    return this.isWalking && !this.isDriving ? WALK_SPEED : this.moveSpeed;
  }

  flinch(): void {}
  fall(): void {
    this.statuses.length = 0;
    this.goal = null;
  }

  /** `push` tells the player, this tells everyone else in the zone. */
  tellOthers<Sent>(kind: Push<unknown, Sent>, record: Sent): void {
    this.zones.tell(this.zoneNo, kind, record, this.objectIdx);
  }

  /** The player and everyone else in the zone. */
  tellAll<Sent>(kind: Push<unknown, Sent>, record: Sent): void {
    this.push(kind, record);
    this.tellOthers(kind, record);
  }
}
