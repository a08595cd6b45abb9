/*
 * Joins one socket to the character that plays through it. Place and health are read from and
 * written to the character itself, so they outlast the connection, while foe, goal, statuses and
 * mount live here and go with it. Speeds and fighting figures are worked out on demand from what
 * the player rides, wears as statuses, and is taking part in.
 */
import type { Socket } from 'node:net';
import type * as THREE from 'three';
import { MountData } from '#src/gamedata/pets/MountData';
import type { Push } from '#src/net/PacketType';
import { teleport } from '#src/net/packets/game/zone/entry';
import type { Account } from '../../Account';
import type { Character } from '../../Character';
import { Peer } from '../../PacketServer';
import { CharacterFigures } from '../rules/combat/figures';
import { copyOf } from '../rules/copies';
import { rulesOf } from '../rules/events/eventRules';
import { ON_FOOT, ride } from '../rules/riding';
import type { Fighter, Figures, Player, Status, Zones } from '../types';

const WALK_SPEED = 200;
const CART_SPEED = 900;

/** The player behind one connection; account and character are known after the handshake. */
export class ConnectedPlayer extends Peer implements Player {
  /**
   * Unset until the handshake; zoneNo, position and hp read the character and would throw before
   * that.
   */
  account!: Account;
  character!: Character;
  readonly zones: Zones;
  copyNo = 0;
  /**
   * Counts up with each teleport pushed to this player, whoever pushes it.
   */
  joinsDue = 0;
  objectIdx = 0;
  goal: THREE.Vector2 | null = null;
  foe: Fighter | null = null;
  nextBlowAt = 0;
  nextUseAt = 0;
  readonly statuses: Status[] = [];
  isSitting = false;
  isWalking = false;
  isDriving = false;
  mountNpcId = ON_FOOT;
  stallSign: Player['stallSign'] = null;
  #reckoned: CharacterFigures | undefined;

  constructor(socket: Socket, zones: Zones) {
    super(socket);
    this.zones = zones;
  }

  /** Whoever is told to travel asks to join once more, also when an operator has told them. */
  override push<Sent>(kind: Push<unknown, Sent>, record: Sent): void {
    if ((kind as object) === teleport) this.joinsDue++;
    super.push(kind, record);
  }

  get characterId(): number {
    return this.character.id;
  }

  get zoneNo(): number {
    // The character keeps the plain zone number; copyNo turns it into the number of the copy the
    // player stands in.
    return copyOf(this.character.zoneNo, this.copyNo);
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
    // Built at first use, since the character is not yet there in the constructor.
    return (this.#reckoned ??= new CharacterFigures(this.character, this.statuses, this.zones.clans));
  }

  get figures(): Figures {
    return Object.assign(this.reckoned.inFight, rulesOf(this)?.figures);
  }

  get moveSpeed(): number {
    // The cart goes before the mount, and the mount before the runner's own speed: a driver gets
    // 900 even with mountNpcId set.
    return this.isDriving ? CART_SPEED : (MountData.forNpc(this.mountNpcId)?.speed ?? this.reckoned.runSpeed);
  }

  get pace(): number {
    // Walking also slows a rider to 200, but not a driver.
    return this.isWalking && !this.isDriving ? WALK_SPEED : this.moveSpeed;
  }

  /** A blow throws a rider off. */
  flinch(): void {
    ride(this, ON_FOOT);
  }

  fall(): void {
    this.isSitting = false;
    this.goal = null;
  }

  tellOthers<Sent>(kind: Push<unknown, Sent>, record: Sent): void {
    this.zones.tell(this.zoneNo, kind, record, this.objectIdx);
  }

  tellAll<Sent>(kind: Push<unknown, Sent>, record: Sent): void {
    this.push(kind, record);
    this.tellOthers(kind, record);
  }
}
