import type { Account } from '../Account';
import type { Character } from '../Character';
import { Peer } from '../PacketServer';

/** An account on the world server; once a character is chosen, the one who talks and befriends. */
export class Citizen extends Peer {
  account!: Account;
  character: Character | undefined;
}
