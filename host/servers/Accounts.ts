import { randomInt } from 'node:crypto';
import { passwordDigest } from '../../src/platform/passwordDigest';
import { type Character, makeCharacter } from './Character';

const TICKET_MS = 60_000;

export interface Account {
  name: string;
  digest: string;
  /** 300 and above are staff. */
  accessLevel: number;
  characters: Character[];
}

interface Ticket {
  account: Account;
  character?: Character;
  until: number;
}

/** Accounts and their characters, in memory, and the tickets that lead from one server to the next. */
export class Accounts {
  readonly #byName = new Map<string, Account>();
  readonly #tickets = new Map<number, Ticket>();

  add(name: string, password: string, accessLevel: number, characterName: string): void {
    const characters = [makeCharacter(characterName, accessLevel > 0 ? 1 : 0, 1, 1)];
    this.#byName.set(name.toLowerCase(), { name, digest: passwordDigest(password), accessLevel, characters });
  }

  find(name: string): Account | undefined {
    return this.#byName.get(name.toLowerCase());
  }

  hasCharacter(name: string): boolean {
    const wanted = name.toLowerCase();
    return [...this.#byName.values()].some(({ characters }) =>
      characters.some((character) => character.name.toLowerCase() === wanted),
    );
  }

  /** A transfer key for the next server: it opens one connection, soon, and only together with the password. */
  issueTicket(account: Account, character?: Character): number {
    const key = randomInt(1, 2 ** 32);
    this.#tickets.set(key, { account, character, until: Date.now() + TICKET_MS });
    return key;
  }

  takeTicket(key: number, digest: string): Ticket | undefined {
    const ticket = this.#tickets.get(key);
    if (!ticket || ticket.account.digest !== digest) return undefined;
    this.#tickets.delete(key);
    return ticket.until > Date.now() ? ticket : undefined;
  }
}
