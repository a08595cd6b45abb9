import { passwordDigest } from '../platform/passwordDigest';
import type { Read, Request } from './PacketType';
import * as packets from './packets/login';
import { TorvSocket, type TorvSocketEvents } from './TorvSocket';

/** The client of the login server; each attempt to log in takes a fresh one. Every answer comes through a callback. */
export class LoginClient {
  socket = TorvSocket.named('ls', 'LoginClient');

  /** Calls the handler each time the socket's event fires, until it returns anything but true. */
  son<Name extends keyof TorvSocketEvents>(event: Name, handler: (...args: TorvSocketEvents[Name]) => unknown): void {
    this.socket.untilDone(event, handler.bind(this));
  }

  connect(host: string, port: number, callback: () => void): void {
    this.socket.connect(host, port);
    this.son('connect', () => {
      this.#send(packets.hello, {});
      this.socket.onceReply(packets.helloReply, () => callback(), { warning: 'received unexpected preconn packet' });
    });
  }

  login(userName: string, password: string, callback: (reply: Read<typeof packets.loginReply>) => void): void {
    this.#send(packets.login, { digest: passwordDigest(password), userName });
    this.socket.onceReply(packets.loginReply, callback, { warning: 'received unexpected prelog packet' });
  }

  /** Lists of several servers may be asked for together: each reply names its server. */
  channelList(serverId: number, callback: (reply: Read<typeof packets.channelListReply>) => void): void {
    this.#send(packets.channelList, { serverId });
    this.socket.onceReply(packets.channelListReply, callback, { mine: (packet) => packet.getUint32(0) === serverId });
  }

  selectServer(
    serverId: number,
    channelId: number,
    callback: (reply: Read<typeof packets.selectServerReply>) => void,
  ): void {
    this.#send(packets.selectServer, { serverId, channelId });
    this.socket.onceReply(packets.selectServerReply, callback);
  }

  end(): void {
    this.socket.end();
  }

  #send<Sent>(kind: Request<unknown, Sent>, record: Sent): void {
    this.socket.sendPacket(kind.build(record));
  }
}

declare global {
  var LoginClient: typeof import('./LoginClient').LoginClient;
}
globalThis.LoginClient = LoginClient;
