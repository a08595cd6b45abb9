import { randomInt } from 'node:crypto';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import { SPEAKERS } from '#src/net/packets/game/chat';
import { passwordDigest } from '#src/platform/passwordDigest';
import type { Account, Vault } from './Account';
import type { Character } from './Character';
import { Clans } from './Clans';
import { Deeds } from './Deeds';
import { makeCharacter } from './makeCharacter';
import { makeVeteran } from './makeVeteran';
import { movePoints } from './movePoints';

const TAKEN_BY_SERVERS = Object.values(SPEAKERS).map((name) => name.toLowerCase());
const TICKET_MS = 60_000;

const STORAGE_SIZE = 200;
const CLAIM_BOX_SIZE = 48;
const OPENING_POINTS = 200;

interface Ticket {
  key: number;
  account: Account;
  character?: Character;
  until: number;
}

/** Accounts and their characters, in memory, and the tickets that lead from one server to the next. */
export class Accounts {
  readonly clans = new Clans();
  /** The accounts of the beta test, which now only prove who is owed its reward. Names are in lower case. */
  readonly testers: { name: string; digest: string; claim?: { by: Account; variant: number } }[] = [];
  readonly #byName = new Map<string, Account>();
  /** The last one of each. */
  readonly #tickets = new Map<Account, Ticket>();

  /** An account with one character, whom it hands back. */
  add(name: string, password: string, accessLevel: number, characterName: string): Character {
    const character = makeCharacter(characterName, accessLevel > 0 ? 1 : 0, 1, 1);
    const characters = [accessLevel > 0 ? makeVeteran(character) : character];
    const vault: Vault = {
      storage: new Array(STORAGE_SIZE).fill(null),
      money: 0,
      claimBox: new Array(CLAIM_BOX_SIZE).fill(null),
      diamonds: 500,
      rewardPoints: 0,
      ledger: [],
      unionPoints: 100,
      unionTokens: 0,
    };
    movePoints(vault, OPENING_POINTS, SOURCE.LEGACY);
    this.#byName.set(name.toLowerCase(), {
      name,
      digest: passwordDigest(password),
      accessLevel,
      invited: [],
      characters,
      vault,
      deeds: new Deeds(),
    });
    return character;
  }

  remove({ name }: Account): void {
    this.#byName.delete(name.toLowerCase());
  }

  get all(): Account[] {
    return [...this.#byName.values()];
  }

  find(name: string): Account | undefined {
    return this.#byName.get(name.toLowerCase());
  }

  findCharacter(name: string): { account: Account; character: Character } | undefined {
    const wanted = name.toLowerCase();
    for (const account of this.all) {
      const character = account.characters.find((each) => each.name.toLowerCase() === wanted);
      if (character) return { account, character };
    }
    return undefined;
  }

  /** Whether a newcomer must choose another name. */
  hasCharacter(name: string): boolean {
    return TAKEN_BY_SERVERS.includes(name.toLowerCase()) || this.findCharacter(name) !== undefined;
  }

  /** A transfer key for the next server: it opens one connection, soon, and only together with the password. */
  issueTicket(account: Account, character?: Character): number {
    const key = randomInt(1, 2 ** 32);
    this.#tickets.set(account, { key, account, character, until: Date.now() + TICKET_MS });
    return key;
  }

  takeTicket(key: number, digest: string): Ticket | undefined {
    const ticket = [...this.#tickets.values()].find((each) => each.key === key);
    if (!ticket || ticket.account.digest !== digest) return undefined;
    this.#tickets.delete(ticket.account);
    return ticket.until > Date.now() ? ticket : undefined;
  }
}
