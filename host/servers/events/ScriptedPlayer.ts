import { randomUUID } from 'node:crypto';
import type { Place } from '#sampleworld/tables/zones/places';
import type { GameClient } from '#src/net/GameClient';
import type { Accounts } from '../Accounts';
import type { Character } from '../Character';
import { makeReady, restore } from '../makeCharacter';
import { mayHarm } from '../zone/rules/events/eventRules';
import { isPresent } from '../zone/rules/presence';
import type { Fighter, Player } from '../zone/types';
import type { ZoneServer } from '../zone/ZoneServer';

/** How often a script has its company look around. */
export const THINK_MS = 500;

export interface Servers {
  accounts: Accounts;
  zone: ZoneServer;
}

export interface Role {
  name: string;
  at: Place & { zoneNo: number };
  /** Changes the character before it comes. */
  prepare?(character: Character): void;
}

/**
 * Company for an event: the game's own client without a page. It asks like any player, through `client`, and follows
 * teleports by itself. Its script may look at the server's side of it, the `player`.
 */
export class ScriptedPlayer {
  readonly client: GameClient;
  readonly player: Player;
  readonly #servers: Servers;

  /** Answers once it stands in its zone. */
  static async enter(servers: Servers, { name, at, prepare }: Role): Promise<ScriptedPlayer> {
    const { accounts, zone } = servers;
    // Most hosts never need it.
    const { ScriptedClient } = await import('./ScriptedClient');
    const [login, password] = [randomUUID(), randomUUID()];
    const character = makeReady(accounts.add(login, password, 0, name));
    character.zoneNo = at.zoneNo;
    character.position.set(at.x, at.y);
    prepare?.(character);
    restore(character);

    const client = new ScriptedClient();
    const ticket = accounts.issueTicket(accounts.find(login)!, character);
    await new Promise<void>((done) => client.connect('127.0.0.1', zone.port, ticket, password, done));
    await new Promise((done) => client.joinZone(0, done));
    client.on('teleport', () => client.joinZone(0, () => {}));
    return new ScriptedPlayer(servers, client, zone.zones.playerOf(character)!);
  }

  private constructor(servers: Servers, client: GameClient, player: Player) {
    this.#servers = servers;
    this.client = client;
    this.player = player;
  }

  walkTo({ x, y }: Place): void {
    this.client.moveTo(x, y, 0);
  }

  halt(): void {
    this.client.stopChar(this.player.position.x, this.player.position.y);
  }

  /** Goes for the nearest of these that the rules allow, unless it has a foe. Answers whether it fights now. */
  fight(candidates: readonly Fighter[]): boolean {
    const { player } = this;
    if (!isPresent(player, player.zoneNo)) return false;
    if (player.foe) return true;
    const distance = (other: Fighter) => other.position.distanceTo(player.position);
    const [nearest] = candidates
      .filter((other) => isPresent(other, player.zoneNo) && mayHarm(player, other))
      .sort((one, other) => distance(one) - distance(other));
    if (nearest) this.client.attackObj(nearest.objectIdx);
    return nearest !== undefined;
  }

  /** For good: its account goes too. */
  leave(): void {
    this.#servers.zone.zones.quit(this.player);
    this.client.end();
    this.#servers.accounts.remove(this.player.account);
  }
}
