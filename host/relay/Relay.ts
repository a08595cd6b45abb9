import type { Socket as Channel, Server } from 'socket.io';
import { type Address, RelaySession } from './RelaySession';

/** A little longer than a page waits, so that the page decides when a session is lost. */
const GRACE_MS = 50_000;

/** These names mean the host's own machine, whichever a page or a game server uses. */
const LOOPBACK = new Set(['127.0.0.1', 'localhost', '0.0.0.0', '::1', '::']);

export interface GameServerAddress extends Address {
  /** Where it really listens, when that is elsewhere than the address that pages ask for. */
  at?: Address;
}

export interface RelayOptions {
  /** The only addresses that are dialled, whatever a page asks for. */
  servers: GameServerAddress[];
  /** How long the connections of a lost page are kept; 0 keeps none. */
  graceMs?: number;
}

/** The host's half of the relay channel: opens, feeds and closes game connections for the pages. */
export class Relay {
  readonly #servers = new Map<string, Address>();
  readonly #graceMs: number;
  readonly #sessions = new Map<string, RelaySession>();

  constructor(io: Server, { servers, graceMs = GRACE_MS }: RelayOptions) {
    for (const { host, port, at } of servers) this.#servers.set(nameOf(host, port), at ?? { host, port });
    this.#graceMs = graceMs;
    io.on('connection', (channel) => this.#welcome(channel));
  }

  close(): void {
    for (const session of this.#sessions.values()) this.#end(session);
  }

  #welcome(channel: Channel): void {
    let session = new RelaySession((host, port) => this.#servers.get(nameOf(host, port)));
    this.#sessions.set(session.key, session);
    session.attach(channel);
    channel.emit('rs', session.key);

    for (const name of ['tc', 'tp', 'tx'] as const) {
      channel.on(name, (index: unknown, ...rest: unknown[]) => {
        if (session.isOn(channel)) session.hear(name, index, rest);
      });
    }
    channel.on('rh', (on: unknown) => {
      session.held = on === 1;
    });
    channel.on('rr', (key: unknown, tellCount: unknown) => {
      const held = this.#sessions.get(String(key));
      if (!held || held === session || !held.resume(channel, tellCount)) {
        channel.emit('rf');
        return;
      }
      this.#end(session);
      session = held;
    });
    channel.on('disconnect', () => {
      if (session.isOn(channel)) session.detach(this.#graceMs, () => this.#end(session));
    });
  }

  #end(session: RelaySession): void {
    session.close();
    this.#sessions.delete(session.key);
  }
}

function nameOf(host: unknown, port: unknown): string {
  const name = String(host).toLowerCase();
  return `${LOOPBACK.has(name) ? 'localhost' : name}:${port}`;
}
