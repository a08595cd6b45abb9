import { randomBytes } from 'node:crypto';
import { type Socket as Connection, connect } from 'node:net';
import type { Socket as Channel } from 'socket.io';
import { type Sent, SentLog } from '#src/net/transport/SentLog';
import { type Lag, SlowLine } from './SlowLine';

/** Past this, nothing more is read from the game servers until the page has caught up. */
const MOST_KEPT_BYTES = 4 << 20;
/** What a message takes besides its payload. */
const MESSAGE_BYTES = 200;
/** Well above that: so much is owed only to a page that asks and asks, and never says what has reached it. */
const MOST_OWED_BYTES = 32 << 20;
/** A page that asks for more than the game servers get done is given up, too. */
const MOST_UNHEARD_BYTES = 4 << 20;
/** A page has three open at a time, and a few more while it retries. */
const MOST_CONNECTIONS = 12;
/** While strangers use up all that may be unanswered, nobody's retries push others out. */
const CONNECTIONS_NEEDED = 3;
/** Of all pages together. A flooded game server takes them in late, and till then can't send the oldest away itself. */
const MOST_UNANSWERED = 1000;
/** How long a game server may take to hear a page out that has hung up. */
const FAREWELL_MS = 5000;

type Message = [name: 'tc' | 'tp' | 'tx' | 'te', index: number, ...rest: unknown[]];
export type Address = { host: string; port: number };
type FindServer = (host: string, port: number) => Address | undefined;

/** Those that no game server has said a word to, the oldest first. */
const unanswered = new Set<Connection>();

/**
 * One page's game connections. They belong to the session and not to the channel, so that a page which comes back with
 * the session's key finds them as it left them, and every byte since on the way to it.
 */
export class RelaySession {
  /** Whoever knows it takes the session over. */
  readonly key = randomBytes(24).toString('base64url');
  /** How long the connections are kept when the page's channel drops. */
  patienceMs = 0;
  /** Whether the page counts what it gets; else all that was sent on an open channel is taken as arrived. */
  pageCounts = false;

  readonly #findServer: FindServer;
  readonly #connections = new Map<number, Connection>();
  /** Also those that the page has hung up, until they have closed. */
  #openCount = 0;
  readonly #log = new SentLog<Message>();
  readonly #line: SlowLine;
  #received = 0;
  #channel: Channel | undefined;
  #awaitsCount = false;
  #timer: NodeJS.Timeout | undefined;

  constructor(findServer: FindServer, lag: Lag) {
    this.#findServer = findServer;
    this.#line = new SlowLine(lag);
  }

  isOn(channel: Channel): boolean {
    return this.#channel === channel;
  }

  attach(channel: Channel): void {
    clearTimeout(this.#timer);
    this.#channel = channel;
    this.pageCounts = countOf(channel) !== undefined;
    this.#awaitsCount = false;
  }

  /** The channel is lost; unless the page comes back in time, the session is given up. */
  detach(giveUp: () => void): void {
    this.#channel = undefined;
    this.#timer = setTimeout(giveUp, this.patienceMs).unref();
  }

  /** Goes on over a new channel. False when the page lacks bytes that are gone. */
  resume(channel: Channel, tellCount: unknown): boolean {
    const previous = this.#channel;
    const received = this.pageCounts ? countOf(channel) : this.#log.arrivedCount;
    const missing = this.#log.after(received);
    if (!missing) return false;
    this.attach(channel);
    // Its end may not have been noticed yet
    previous?.disconnect(true);

    if (typeof tellCount === 'function') tellCount(this.#received);
    channel.emit('rs', this.key);
    channel.emit('ro');
    this.#arrived(Number(received));
    for (const sent of missing) this.#emit(channel, sent);
    return true;
  }

  /** A page's game message; nothing in it can be trusted. */
  hear(name: 'tc' | 'tp' | 'tx', index: unknown, rest: unknown[]): void {
    this.#received += 1;
    if (typeof rest.at(-1) === 'function') (rest.pop() as () => void)();
    if (typeof index !== 'number') return;
    const [first, second] = rest;
    const connection = this.#connections.get(index);
    if (name === 'tx') this.#hangUp(index);
    else if (name === 'tc') this.#open(index, first, second);
    else if (connection?.writable && first instanceof Uint8Array) {
      connection.write(first);
      if (connection.writableLength > MOST_UNHEARD_BYTES) this.#giveUp();
    }
  }

  close(): void {
    clearTimeout(this.#timer);
    for (const index of this.#connections.keys()) this.#hangUp(index);
  }

  #open(index: number, host: unknown, port: unknown): void {
    this.#hangUp(index);
    if (typeof host !== 'string' || typeof port !== 'number') {
      this.#refuse(index, "A game server's address is a name and a port number.");
      return;
    }
    const address = this.#findServer(host, port);
    const most = unanswered.size < MOST_UNANSWERED ? MOST_CONNECTIONS : CONNECTIONS_NEEDED;
    if (!address || this.#openCount >= most) {
      this.#refuse(index, 'No game server is reached there.');
      return;
    }
    const connection = connect({ ...address, noDelay: true });
    this.#connections.set(index, connection);
    this.#openCount++;
    const [oldest] = unanswered.add(connection);
    if (unanswered.size > MOST_UNANSWERED) {
      unanswered.delete(oldest);
      oldest.destroy();
    }
    connection.once('data', () => unanswered.delete(connection));
    const isOpen = () => this.#connections.get(index) === connection;
    connection.on('connect', () => isOpen() && this.#send(['tc', index]));
    connection.on('data', (bytes) => isOpen() && this.#send(['tp', index, bytes]));
    connection.on('error', (error: NodeJS.ErrnoException) => {
      if (!isOpen()) return;
      this.#connections.delete(index);
      this.#send(['te', index, { code: error.code, message: error.message }]);
    });
    connection.on('close', () => {
      unanswered.delete(connection);
      this.#openCount--;
      if (!isOpen()) return;
      this.#connections.delete(index);
      this.#send(['tx', index]);
    });
  }

  #refuse(index: number, message: string): void {
    this.#send(['te', index, { code: 'ECONNREFUSED', message }]);
  }

  /** Goes on reading, unheard, until the server hangs up too: closed at once, the page's last words could be lost. */
  #hangUp(index: number): void {
    const connection = this.#connections.get(index);
    if (!connection) return;
    this.#connections.delete(index);
    connection.resume().end();
    setTimeout(() => connection.destroy(), FAREWELL_MS).unref();
  }

  #send(message: Message): void {
    this.#line.carry(() => this.#sendNow(message));
  }

  #sendNow(message: Message): void {
    const payload = message[2];
    const sent = this.#log.add(message, MESSAGE_BYTES + (payload instanceof Uint8Array ? payload.length : 0));
    if (this.#channel) this.#emit(this.#channel, sent);
    if (this.#log.size > MOST_KEPT_BYTES) for (const connection of this.#connections.values()) connection.pause();
    if (this.#log.size > MOST_OWED_BYTES) this.#giveUp();
  }

  #giveUp(): void {
    this.#channel?.conn.close(true);
  }

  /** One message at a time asks to be acknowledged. */
  #emit(channel: Channel, { message, number }: Sent<Message>): void {
    const [name, ...rest] = message;
    if (!this.pageCounts) {
      channel.emit(name, ...rest);
      this.#arrived(number);
    } else if (this.#awaitsCount) {
      channel.emit(name, ...rest);
    } else {
      this.#awaitsCount = true;
      channel.emit(name, ...rest, () => {
        this.#awaitsCount = false;
        this.#arrived(number);
      });
    }
  }

  #arrived(count: number): void {
    this.#log.arrived(count);
    for (const connection of this.#connections.values()) connection.resume();
  }
}

/** How many game messages the page has received so far, when it counts them. */
function countOf(channel: Channel): number | undefined {
  const { received } = channel.handshake.auth;
  return typeof received === 'number' ? received : undefined;
}
