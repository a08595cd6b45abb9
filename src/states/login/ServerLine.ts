import type { Connectable } from './connectClient';
import { waits } from './waits';

const SOCKET_ENDS = ['error', 'end'] as const;

/**
 * The connection that the login stands on at the moment. Its loss, or an answer that never comes, is told once; then,
 * as after `drop` and `release`, nothing that still arrives on it counts.
 */
export class ServerLine {
  #client: Connectable | null = null;
  #stopWatching = () => {};
  readonly #onLost: (message: string) => void;
  readonly #lossMessage: string;

  constructor(onLost: (message: string) => void, lossMessage = 'The connection to the server was lost.') {
    this.#onLost = onLost;
    this.#lossMessage = lossMessage;
  }

  get isOpen(): boolean {
    return this.#client !== null;
  }

  /** Takes over a connection that has just been made. */
  take(client: Connectable): void {
    this.release();
    const lose = () => this.#lose(this.#lossMessage);
    for (const event of SOCKET_ENDS) client.socket.on(event, lose);
    this.#client = client;
    this.#stopWatching = () => {
      for (const event of SOCKET_ENDS) client.socket.removeEventListener(event, lose);
    };
  }

  /** Sends a request, and waits a bounded time for its answer. */
  ask<Reply>(request: (answer: (reply: Reply) => void) => void, callback: (reply: Reply) => void): void {
    const client = this.#client;
    const timer = setTimeout(() => {
      if (this.#client === client) this.#lose('The server does not answer.');
    }, waits.REPLY_MS);
    request((reply) => {
      clearTimeout(timer);
      if (this.#client === client) callback(reply);
    });
  }

  /** Leaves the connection to somebody else. */
  release(): void {
    this.#stopWatching();
    this.#stopWatching = () => {};
    this.#client = null;
  }

  /** Ends the connection. */
  drop(): void {
    const client = this.#client;
    this.release();
    client?.end();
  }

  #lose(message: string): void {
    this.drop();
    this.#onLost(message);
  }
}
