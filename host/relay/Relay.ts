import type { Socket as Channel, Server } from 'socket.io';
import { isLoopback } from '#src/net/transport/isLoopback';
import { type Address, RelaySession } from './RelaySession';
import type { Lag } from './SlowLine';
import { watchLine, watchRequest } from './watchLine';

export interface GameServerAddress extends Address {
  /** Where it really listens, when that is elsewhere than the address that pages ask for. */
  at?: Address;
}

interface RelayOptions {
  /** The only addresses that are dialled, whatever a page asks for. */
  servers: GameServerAddress[];
  /** How long the connections of a lost page are kept, if it wants that; 0 keeps none. */
  graceMs: number;
  /** Holds back what the game servers say, to try the game on a bad line. */
  lag?: Lag;
}

/** The host's half of the relay channel: opens, feeds and closes game connections for the pages. */
export class Relay {
  readonly lag: Lag;
  readonly #servers = new Map<string, Address>();
  readonly #graceMs: number;
  readonly #sessions = new Map<string, RelaySession>();

  constructor(io: Server, { servers, graceMs, lag = { delayMs: 0, jitterMs: 0 } }: RelayOptions) {
    this.lag = lag;
    for (const { host, port, at } of servers) this.#servers.set(nameOf(host, port), at ?? { host, port });
    this.#graceMs = graceMs;
    io.engine.use(watchRequest);
    io.engine.on('connection', watchLine);
    io.on('connection', (channel) => this.#welcome(channel));
  }

  close(): void {
    for (const session of this.#sessions.values()) this.#end(session);
  }

  #welcome(channel: Channel): void {
    const find = (host: string, port: number) => this.#servers.get(nameOf(host, port));
    let session = new RelaySession(find, this.lag);
    this.#sessions.set(session.key, session);
    session.attach(channel);
    // A page that counts also says which session it has left. Till then it may want it: `rh` can be lost with the channel
    if (session.pageCounts) session.patienceMs = this.#graceMs;
    const left = this.#sessions.get(channel.handshake.auth.left);
    if (left) this.#end(left);
    channel.emit('rs', session.key);

    // What arrives late on a channel that the page has left counts no more
    for (const name of ['tc', 'tp', 'tx'] as const) {
      channel.on(name, (index: unknown, ...rest: unknown[]) => {
        if (session.isOn(channel)) session.hear(name, index, rest);
      });
    }
    channel.on('rh', (on: unknown) => {
      if (session.isOn(channel)) session.patienceMs = on === 1 ? this.#graceMs : 0;
    });
    channel.on('rr', (key: unknown, tellCount: unknown) => {
      const held = typeof key === 'string' ? this.#sessions.get(key) : undefined;
      if (!held || held === session || !held.resume(channel, tellCount)) {
        channel.emit('rf');
        return;
      }
      this.#end(session);
      held.patienceMs = this.#graceMs;
      session = held;
    });
    channel.on('disconnect', (reason) => {
      if (session.isOn(channel)) {
        // The host has given the page up, and waits for none such
        if (reason === 'forced close') session.patienceMs = 0;
        session.detach(() => this.#end(session));
      }
      // One line has one session: it could leave another behind with every few bytes
      channel.conn.close();
    });
  }

  #end(session: RelaySession): void {
    session.close();
    this.#sessions.delete(session.key);
  }
}

/** One name for the host's own machine, whichever a page or a game server uses. */
function nameOf(host: string, port: number): string {
  return `${isLoopback(host) ? 'localhost' : host.toLowerCase()}:${port}`;
}
