import { config } from '../config';
import type { Push } from './PacketType';
import { HEADER_SIZE, SECRET_COMMANDS, scramble } from './protocol';
import { TorvPacket } from './TorvPacket';
import { RSocket, type SocketEvents } from './transport/RSocket';

const LOGGED_BYTES = 32;

interface ReplyOptions {
  mine?(packet: TorvPacket): boolean;
  /** Written for each other packet that arrives meanwhile. */
  warning?: string;
}

export type TorvSocketEvents = SocketEvents & { packet: [TorvPacket] };

/** The packet layer of one server connection: cuts the byte stream into `packet` events, and sends scrambled frames. */
export class TorvSocket extends RSocket<TorvSocketEvents> {
  /** Tags the connection's log lines. */
  name = '';
  /** Commands that the packet log leaves out, in both directions. */
  logIgnoreCmds: number[] = [];

  private header = new Uint8Array(HEADER_SIZE);
  private headerLength = 0;
  private bodyLength = 0;
  private packet: TorvPacket | null = null;
  /** Past a header that can't be, the stream can't be cut into packets any more. */
  private isTorn = false;
  /** The packet that a waiting request took as its reply: it isn't offered to the next one. */
  private answered: TorvPacket | null = null;

  /** A client's socket; the client is told apart in the log by its title. */
  static named(name: string, title: string): TorvSocket {
    const socket = new TorvSocket();
    socket.name = name;
    socket.on('connect', () => netConsole.debug(`${title} connected`));
    socket.on('end', () => netConsole.debug(`${title} ended`));
    return socket;
  }

  constructor() {
    super();
    this.on('data', (chunk) => this.receive(chunk));
  }

  sendPacket(packet: TorvPacket): void {
    if (netConsole.enabled) this.logPacket(`net:send<${this.name}>`, packet);
    this.send(scramble(packet.toBuffer()));
  }

  _dispatch(packet: TorvPacket): void {
    try {
      this.emit('packet', packet);
      if (packet.readPos > 0 && packet.readPos !== packet.dataLength) {
        const cmd = packet.cmd.toString(16);
        console.warn(`Packet not read properly (cmd:${cmd} length:${packet.dataLength} read:${packet.readPos}).`);
      }
    } catch (error) {
      console.error(`Error handling packet 0x${packet.cmd.toString(16)}:`, error);
    }
  }

  /**
   * Calls the handler each time the event fires, until it returns anything but true. A handler that throws is done
   * as well, or it would take the next request's reply.
   */
  untilDone<Name extends keyof TorvSocketEvents>(
    event: Name,
    handler: (...args: TorvSocketEvents[Name]) => unknown,
  ): void {
    const listener = (...args: TorvSocketEvents[Name]) => {
      const packet = event === 'packet' ? (args[0] as TorvPacket) : null;
      if (packet && packet === this.answered) return;
      let waits = false;
      try {
        waits = handler(...args) === true;
      } finally {
        if (!waits) {
          this.removeEventListener(event, listener);
          if (packet) this.answered = packet;
        }
      }
    };
    this.on(event, listener);
  }

  /** Waits for one packet of a kind; `mine` looks at it in place where one kind answers several open requests. */
  onceReply<T>(kind: Push<T, never>, callback: (reply: T) => void, options: ReplyOptions = {}): void {
    this.untilDone('packet', (packet) => {
      if (packet.cmd !== kind.cmd || options.mine?.(packet) === false) {
        if (options.warning) console.warn(options.warning);
        return true;
      }
      callback(kind.read(packet));
    });
  }

  private receive(chunk: Uint8Array): void {
    for (let at = 0; at < chunk.length && !this.isTorn; ) {
      if (this.packet) {
        const end = Math.min(chunk.length, at + this.bodyLength - this.packet.dataLength);
        this.packet.addBytes(chunk, at, end);
        at = end;
      } else {
        this.header[this.headerLength++] = chunk[at++];
        if (this.headerLength < HEADER_SIZE) continue;
        this.begin();
      }
      if (this.packet?.dataLength === this.bodyLength) this.complete(this.packet);
    }
  }

  private begin(): void {
    const length = this.header[0] | (this.header[1] << 8);
    if (length < HEADER_SIZE) {
      this.isTorn = true;
      this.end();
      this.emit('error', new Error(`The server sent a frame of ${length} bytes; the stream can't be read on.`));
      return;
    }
    this.bodyLength = length - HEADER_SIZE;
    const cmd = this.header[2] | (this.header[3] << 8);
    this.packet = new TorvPacket(cmd, this.bodyLength, TorvPacket.RECV_SLACK);
  }

  /** The framing state is cleared first: whatever a listener does, the next byte begins a new header. */
  private complete(packet: TorvPacket): void {
    if (netConsole.enabled) this.logPacket(packet.dataLength === 0 ? 'net:recv' : `net:recv<${this.name}>`, packet);
    this.headerLength = 0;
    this.bodyLength = 0;
    this.packet = null;
    this._dispatch(packet);
  }

  private logPacket(label: string, packet: TorvPacket): void {
    if (this.logIgnoreCmds.includes(packet.cmd)) return;
    const title = `${label} <Packet ${packet.cmd.toString(16)}`;
    if (SECRET_COMMANDS.has(packet.cmd)) {
      netConsole.debug(`${title} (${packet.dataLength} bytes)>`);
    } else if (config.fullPacketData) {
      netConsole.groupCollapsed(`${title}>`);
      netConsole.debug(packet.toString());
      netConsole.groupEnd();
    } else {
      const more = packet.dataLength > LOGGED_BYTES ? ' ...' : '';
      netConsole.debug(`${title} ${packet.toString(Math.min(packet.dataLength, LOGGED_BYTES))}${more}>`);
    }
  }
}

declare global {
  var TorvSocket: typeof import('./TorvSocket').TorvSocket;
}
globalThis.TorvSocket = TorvSocket;
