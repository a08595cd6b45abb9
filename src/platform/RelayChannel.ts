import { io, type Socket } from 'socket.io-client';
import { type Sent, SentLog } from '../net/transport/SentLog';

/** Messages that carry a game connection's events; the others steer the relay itself. */
type GameMessage = 'tc' | 'tp' | 'tx' | 'te';
type Message = [name: GameMessage, index: number, ...rest: unknown[]];

/** A host that never says what has reached it doesn't count: then no more than this is kept for it. */
const KEPT_BYTES = 1 << 20;
/** How soon the page comes back to a host that has sent it away. */
const RETURN_MS = 1000;

/** The channel as the page knows it, with the times of the last answered message: the way to the host and back. */
export type RelaySocket = Socket & { lastPing?: number; lastPong?: number };

/**
 * The one connection to the host, kept up by the relay library. Game messages are counted in both directions, so that
 * after a cut each side can repeat what the other one lacks. The counts travel below the messages, in the library's own
 * handshake and acknowledgements: a host that knows nothing of them takes part all the same.
 */
export class RelayChannel {
  readonly socket: RelaySocket;
  /** Key of the relay session that the page gave up while it couldn't say so; the next handshake does. */
  left = '';
  #sent = new SentLog<Message>();
  #received = 0;
  /** The host's count, once it has answered a resume request. */
  #hostCount: unknown;
  #awaitsCount = false;

  constructor(url: string | undefined) {
    this.socket = io(url as string, {
      // One that fails is left out for as long as the connection lasts. Named again, the faster one gets a second chance.
      transports: ['websocket', 'polling', 'websocket'],
      tryAllTransports: true,
      reconnectionDelay: 300,
      reconnectionDelayMax: 1000,
      timeout: 8000,
      auth: (answer) => answer({ received: this.#received, left: this.left }),
    });
    this.socket.on('disconnect', (reason) => {
      this.#awaitsCount = false;
      // What a waking page sent before it noticed the loss: the library would hand it to the next relay session
      this.socket.sendBuffer = [];
      // The one loss after which the library doesn't come back by itself
      if (reason === 'io server disconnect') setTimeout(() => this.socket.connect(), RETURN_MS);
    });
  }

  get connected(): boolean {
    return this.socket.connected;
  }

  on(name: string, listener: (argument: any) => void): void {
    this.socket.on(name, listener);
  }

  onGame(name: GameMessage, listener: (index: number, argument?: any) => void): void {
    this.socket.on(name, (index: number, ...rest: any[]) => {
      this.#received += 1;
      if (typeof rest.at(-1) === 'function') rest.pop()();
      listener(index, rest[0]);
    });
  }

  tell(name: 'rh', argument: number): void {
    this.socket.emit(name, argument);
  }

  /** The library would keep what is sent on a closed channel, and hand it to the next relay session. */
  send(...message: Message): void {
    if (!this.connected) return;
    const payload = message[2];
    this.#emit(this.#sent.add(message, payload instanceof Uint8Array ? payload.length : 0));
    if (this.#sent.size > KEPT_BYTES) this.#sent.arrived(this.#sent.count);
  }

  /** A new relay session begins: nothing has been sent or received on it. */
  begin(): void {
    this.#sent = new SentLog();
    this.#received = 0;
  }

  resume(key: string): void {
    this.#hostCount = undefined;
    this.socket.emit('rr', key, (count: unknown) => {
      this.#hostCount = count;
    });
  }

  /** Repeats what was lost. False when that is no longer possible. */
  repeatLost(): boolean {
    if (this.#hostCount === undefined) {
      this.begin();
      return true;
    }
    const lost = this.#sent.after(this.#hostCount);
    for (const sent of lost ?? []) this.#emit(sent);
    return lost !== undefined;
  }

  /** Leaves the relay session, and what it may hold, for a new one. */
  renew(): void {
    this.tell('rh', 0);
    this.socket.disconnect().connect();
  }

  /** One message at a time asks to be acknowledged, which also times the way to the host. */
  #emit({ message, number }: Sent<Message>): void {
    if (this.#awaitsCount) {
      this.socket.emit(...message);
      return;
    }
    const log = this.#sent;
    const asked = Date.now();
    this.#awaitsCount = true;
    this.socket.emit(...message, () => {
      this.#awaitsCount = false;
      log.arrived(number);
      this.socket.lastPing = asked;
      this.socket.lastPong = Date.now();
    });
  }
}
