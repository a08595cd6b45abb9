import type { Push } from '#src/net/PacketType';
import type { Character } from '../Character';
import type { Citizen } from './Citizen';

/** Who is on the world server with a character, found by name or character. */
export class Citizens {
  readonly #peers: () => Iterable<Citizen>;

  constructor(peers: () => Iterable<Citizen>) {
    this.#peers = peers;
  }

  [Symbol.iterator](): Iterator<Citizen & { character: Character }> {
    return [...this.#peers()].filter((peer): peer is Citizen & { character: Character } => !!peer.character).values();
  }

  named(name: string): (Citizen & { character: Character }) | undefined {
    return [...this].find(({ character }) => character.name.toLowerCase() === name.toLowerCase());
  }

  isOnline(character: Character): boolean {
    return this.named(character.name) !== undefined;
  }

  /** Tells those of the characters who are there. */
  tell<Sent>(characters: Iterable<Character>, kind: Push<unknown, Sent>, record: Sent): void {
    for (const character of characters) this.named(character.name)?.push(kind, record);
  }
}
