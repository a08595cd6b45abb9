import { config } from '../../config';
import { RelayChannel, type RelaySocket } from '../../platform/RelayChannel';
import { EventEmitter } from '../../util/EventEmitter';
import './NativeTcp';
import { RelayTransport } from './RelayTransport';
import { reconnectGrace } from './reconnectGrace';
import type { Deliver, Transport } from './Transport';

/** Every connection made on this page, at the index it was given. */
const sockets: RSocket[] = [];

/**
 * One game connection, over whichever transport was chosen when the page started. It reports `connect`, `data` (a piece
 * of the server's byte stream, cut anywhere), `end` and `error`.
 */
export class RSocket extends EventEmitter {
  /** `waiting` with the milliseconds left, once a second; then `resumed` or `failed`. */
  static readonly reconnectEvents = new EventEmitter();
  static readonly reconnectGraceMs = reconnectGrace(config.reconnectGraceMs);

  static get transportName(): string {
    return transport.name;
  }

  /** Whether a lost channel to the host is worth waiting for: on while the player is in the game. */
  static setReconnectHold(on: boolean): void {
    relay?.setHold(on);
  }

  static deliver: Deliver = (index, event, argument) => {
    const socket = sockets[index];
    if (!socket) return;
    if (event !== 'data') socket._active = event === 'connect';
    if (argument === undefined) socket.emit(event);
    else socket.emit(event, argument);
  };

  static active(): RSocket[] {
    return sockets.filter((socket) => socket._active);
  }

  readonly index = sockets.length;
  /** The connection is wanted. */
  _active = false;

  constructor() {
    super();
    sockets.push(this);
  }

  connect(host: string, port: number): void {
    this._active = true;
    transport.connect(this.index, host, port);
  }

  send(bytes: Uint8Array): void {
    transport.send(this.index, bytes);
  }

  end(): void {
    this._active = false;
    transport.end(this.index);
  }
}

declare global {
  var RSocket: typeof import('./RSocket').RSocket;
  /** The channel to the host. */
  var __tbSocketIo: RelaySocket;
}
globalThis.RSocket = RSocket;

// The channel is there with either transport: it also brings the token of the data session.
const channel = new RelayChannel(config.serverBase);
globalThis.__tbSocketIo = channel.socket;
channel.on('sess', (token) => globalThis.__tbSessionArrived?.(token));

const native = NativeTcp.isAvailable() && NativeTcp.bind(RSocket.deliver);
const relay = native ? undefined : new RelayTransport(channel, RSocket);
const transport: Transport = relay ?? NativeTcp;
console.log(`[net] game socket transport: ${transport.name}`);

globalThis.addEventListener?.('pagehide', () => {
  if (relay) relay.leave();
  else for (const socket of RSocket.active()) socket.end();
});
