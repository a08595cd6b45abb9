import type { RelayChannel } from '../../platform/RelayChannel';
import type { EventEmitter } from '../../util/EventEmitter';
import type { ReconnectEvents } from './RSocket';
import type { Deliver, Transport } from './Transport';

/** The most sends that a hold keeps for later. */
const SEND_QUEUE_MAX = 2048;
/** How long the host may take to answer a resume request. */
const RESUME_ANSWER_MS = 20_000;
const RELAY_DOWN = { code: 'ERELAYDOWN', message: 'The connection to the host is lost.' } as const;

/** The game connections that the channel carries. */
interface Connections {
  deliver: Deliver;
  active(): { index: number; _active: boolean }[];
  reconnectEvents: EventEmitter<ReconnectEvents>;
  reconnectGraceMs: number;
}

interface Hold {
  deadline: number;
  /** Names the relay session that holds our connections, whatever keys the host sends meanwhile. */
  key: string;
  /** When the resume request went out; 0 before. */
  askedAt: number;
  timer: ReturnType<typeof setInterval>;
  queue: Parameters<RelayChannel['send']>[];
}

/**
 * Game connections over the relay channel. Once the game session has armed the hold, a lost channel ends nothing: the
 * host keeps the connections open, sends wait here, and when the channel is back both sides go on where they were.
 */
export class RelayTransport implements Transport {
  readonly name = 'relay';

  readonly #channel: RelayChannel;
  readonly #connections: Connections;
  #armed = false;
  #key = '';
  #hold: Hold | undefined;
  /** Connections that their owners closed: what is still on the way from them is dropped. */
  readonly #closed = new Set<number>();

  constructor(channel: RelayChannel, connections: Connections) {
    this.#channel = channel;
    this.#connections = connections;

    channel.onGame('tc', (index) => this.#receive(index, 'connect'));
    channel.onGame('tp', (index, bytes) => this.#receive(index, 'data', new Uint8Array(bytes)));
    channel.onGame('tx', (index) => this.#receive(index, 'end'));
    channel.onGame('te', (index, error) => this.#receive(index, 'error', error));
    channel.on('rs', (key) => {
      this.#key = key || '';
    });
    channel.on('ro', () => this.#finishResume());
    channel.on('rf', () => {
      console.warn('[net] relay refused the resume; the session is gone');
      this.#failResume(true);
    });
    channel.on('connect', () => this.#onConnect());
    channel.on('disconnect', () => this.#onDisconnect());
  }

  connect(index: number, host: string, port: number): void {
    this.#closed.delete(index);
    if (!this.#channel.connected || this.#hold) this.#connections.deliver(index, 'error', RELAY_DOWN);
    else this.#channel.send('tc', index, host, port);
  }

  send(index: number, bytes: Uint8Array): void {
    if (!this.#hold) this.#channel.send('tp', index, bytes);
    else if (this.#hold.queue.length < SEND_QUEUE_MAX) this.#hold.queue.push(['tp', index, bytes]);
  }

  end(index: number): void {
    this.#closed.add(index);
    if (this.#hold) this.#hold.queue.push(['tx', index]);
    else this.#channel.send('tx', index);
  }

  /** The page goes away: a closed tab mustn't leave the character standing in the world. */
  leave(): void {
    if (this.#channel.connected) this.#channel.tell('rh', 0);
  }

  setHold(on: boolean): void {
    const armed = on && this.#connections.reconnectGraceMs > 0;
    if (armed === this.#armed) return;
    this.#armed = armed;
    if (!armed) this.#failResume();
    if (this.#channel.connected) this.#channel.tell('rh', armed ? 1 : 0);
  }

  #receive(index: number, event: 'connect' | 'data' | 'end' | 'error', argument?: unknown): void {
    if (!this.#closed.has(index)) this.#connections.deliver(index, event, argument);
  }

  #onConnect(): void {
    if (this.#armed) this.#channel.tell('rh', 1);
    if (!this.#hold) {
      this.#channel.begin();
      return;
    }
    // The first game message of the new channel: the host takes it back into the held session before any traffic
    this.#hold.askedAt = Date.now();
    this.#channel.resume(this.#hold.key);
  }

  #onDisconnect(): void {
    // A second drop keeps the first deadline
    if (this.#hold) this.#hold.askedAt = 0;
    else if (this.#armed && this.#key && this.#connections.active().length > 0) this.#beginHold();
    else {
      this.#channel.left = this.#key;
      this.#dropAll();
    }
  }

  #beginHold(): void {
    this.#hold = {
      deadline: Date.now() + this.#connections.reconnectGraceMs,
      key: this.#key,
      askedAt: 0,
      timer: setInterval(() => this.#tick(), 1000),
      queue: [],
    };
    console.warn(
      `[net] relay lost; holding the game session for up to ${Math.round(this.#connections.reconnectGraceMs / 1000)}s`,
    );
    this.#connections.reconnectEvents.emit('waiting', this.#connections.reconnectGraceMs);
  }

  #tick(): void {
    const { deadline, askedAt } = this.#hold!;
    const left = deadline - Date.now();
    if (left <= 0) {
      console.warn('[net] reconnect window expired; giving up on the session');
      this.#failResume();
    } else if (askedAt && Date.now() - askedAt > RESUME_ANSWER_MS) {
      console.warn('[net] relay never answered the resume request');
      this.#failResume();
    } else {
      this.#connections.reconnectEvents.emit('waiting', left);
    }
  }

  #finishResume(): void {
    const hold = this.#endHold();
    if (!hold) return;
    if (!this.#channel.repeatLost()) {
      console.warn('[net] too much was lost on the way; the session can not go on');
      this.#fail(true);
      return;
    }
    console.log(`[net] session resumed (${hold.queue.length} queued packets)`);
    for (const message of hold.queue) this.#channel.send(...message);
    this.#connections.reconnectEvents.emit('resumed');
  }

  #failResume(refused = false): void {
    const hold = this.#endHold();
    if (!hold) return;
    if (refused) this.#channel.begin();
    // A late answer would leave the character standing in the world, on connections that nobody owns any more
    this.#fail(!refused && hold.askedAt > 0);
    this.#channel.left = hold.key;
  }

  #endHold(): Hold | undefined {
    const hold = this.#hold;
    clearInterval(hold?.timer);
    this.#hold = undefined;
    return hold;
  }

  /** What a listener opens at once belongs to the next session: `leaves` ends this one before anybody can. */
  #fail(leaves: boolean): void {
    this.#connections.reconnectEvents.emit('failed');
    if (leaves) {
      this.#key = '';
      this.#channel.renew();
    }
    this.#dropAll();
  }

  #dropAll(): void {
    for (const connection of this.#connections.active()) {
      // The owner of one may have closed the others
      if (connection._active) this.#connections.deliver(connection.index, 'error', RELAY_DOWN);
    }
  }
}
