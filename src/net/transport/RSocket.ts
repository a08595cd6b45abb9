import { config } from '../../config';
import { EventEmitter } from '../../util/EventEmitter';
import { reconnectGrace } from './reconnectGrace';
import type { Deliver, Transport } from './Transport';

/** Every connection made on this page, at the index it was given. */
const sockets: RSocket[] = [];

export type SocketEvents = {
  connect: [];
  /** A piece of the server's byte stream, cut anywhere. */
  data: [Uint8Array];
  end: [];
  error: [{ message: string; code?: string }];
};

/** Once a second while the line is down, with the milliseconds left; then how it ended. */
export type ReconnectEvents = { waiting: [leftMs: number]; resumed: []; failed: [] };

/** One game connection, over whichever transport was chosen at the start. */
export class RSocket<Events extends SocketEvents = SocketEvents> extends EventEmitter<Events> {
  /** Carries them all. A page gets it from `chooseTransport`. */
  static transport: Transport;
  static readonly reconnectEvents = new EventEmitter<ReconnectEvents>();
  static readonly reconnectGraceMs = reconnectGrace(config.reconnectGraceMs);

  static get transportName(): string {
    return RSocket.transport.name;
  }

  /** Whether a lost channel to the host is worth waiting for: on while the player is in the game. */
  static setReconnectHold(on: boolean): void {
    RSocket.transport.setHold?.(on);
  }

  static deliver: Deliver = (index, event, argument) => {
    const socket: (EventEmitter & { _active: boolean }) | undefined = sockets[index];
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
    RSocket.transport.connect(this.index, host, port);
  }

  send(bytes: Uint8Array): void {
    RSocket.transport.send(this.index, bytes);
  }

  end(): void {
    this._active = false;
    RSocket.transport.end(this.index);
  }
}

declare global {
  var RSocket: typeof import('./RSocket').RSocket;
}
globalThis.RSocket = RSocket;
