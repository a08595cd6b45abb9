import { passwordDigest } from '../platform/passwordDigest';
import { EventEmitter, type NoEvents } from '../util/EventEmitter';
import type { Request } from './PacketType';
import { connect, connectReply } from './packets/connect';
import type { TorvPacket } from './TorvPacket';
import { TorvSocket, type TorvSocketEvents } from './TorvSocket';

type Handler = (this: ServerClient, packet: TorvPacket, data: Record<string, unknown>) => void;

/** What the clients of the world and the zone server share: one socket, a table of handlers, and named events. */
export class ServerClient extends EventEmitter<NoEvents> {
  /** Command to handler; each client class has a table of its own, which its instances share. */
  static packetHandlers: Map<number, Handler>;

  static _registerHandler(cmd: number, handler: Handler): void {
    this.packetHandlers.set(cmd, handler);
  }

  socket: TorvSocket;

  constructor(socketName: string, title: string) {
    super();
    this.socket = TorvSocket.named(socketName, title);
    this.socket.on('packet', (packet) => this._handlePacket(packet));
  }

  /** Calls the handler each time the event fires, until it returns anything but true. */
  son<Name extends keyof TorvSocketEvents>(event: Name, handler: (...args: TorvSocketEvents[Name]) => unknown): void {
    this.socket.untilDone(event, handler.bind(this));
  }

  /** The handshake of both servers, with the key that the server before them gave. */
  connect(host: string, port: number, transferKey: number, password: string, callback: () => void): void {
    this.socket.connect(host, port);
    this.son('connect', () => {
      this.request(connect, { transferKey, digest: passwordDigest(password) });
      this.socket.onceReply(connectReply, () => callback(), { warning: 'received unexpected preconn packet' });
    });
  }

  end(): void {
    this.socket.end();
  }

  _handlePacket(packet: TorvPacket): void {
    (this.constructor as typeof ServerClient).packetHandlers.get(packet.cmd)?.call(this, packet, {});
  }

  _emitPE(event: string, data: unknown): void {
    if (netConsole.enabled) netConsole.debug(`client:event<${this.socket.name}>`, event, data);
    (this as EventEmitter).emit(event, data);
  }

  /** Sends one request; for the packet families. */
  request<Sent>(kind: Request<unknown, Sent>, record: Sent): void {
    this.socket.sendPacket(kind.build(record));
  }
}
