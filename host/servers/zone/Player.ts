import type { Socket } from 'node:net';
import type { Push } from '../../../src/net/PacketType';
import type { Account } from '../Accounts';
import type { Character } from '../Character';
import { Peer } from '../PacketServer';
import type { Zones } from './Zones';

/** A character in the game, and the line to whoever plays it. */
export class Player extends Peer {
  account!: Account;
  character!: Character;
  readonly zones: Zones;
  /** The character's index among the objects of its zone; new on every join, and 0 before it. */
  objectIdx = 0;
  /** Centimetres per second. */
  moveSpeed = 550;

  constructor(socket: Socket, zones: Zones) {
    super(socket);
    this.zones = zones;
  }

  /** `push` tells the player, this tells everyone else in the zone. */
  tellOthers<Sent>(kind: Push<unknown, Sent>, record: Sent): void {
    for (const other of this.zones.in(this.character.zoneNo)) if (other !== this) other.push(kind, record);
  }

  /** The player and everyone else in the zone. */
  tellAll<Sent>(kind: Push<unknown, Sent>, record: Sent): void {
    this.push(kind, record);
    this.tellOthers(kind, record);
  }
}
