import { type AddressInfo, createServer, type Server, type Socket } from 'node:net';
import type { Push, Request } from '#src/net/PacketType';
import { FIXED_WORD, HEADER_SIZE, scramble } from '#src/net/protocol';
import { TorvPacket } from '#src/net/TorvPacket';
import { contain } from './contain';

/** Whoever hasn't shown who they are by then is a stranger. */
const HANDSHAKE_MS = 30_000;
/** Far more than log in at a time; each takes two of the files that the host may have open. */
const MOST_STRANGERS = 1000;
/** A client that reads so slowly is given up. */
const MOST_UNREAD_BYTES = 8 << 20;
const LONGEST_FRAME = 65_535;
const LONGEST_REQUEST = HEADER_SIZE + TorvPacket.MAX_SIZE;
/** A client rests so many times as long as its requests took, once it is so far ahead of the others. */
const REST_FACTOR = 2;
const MOST_AHEAD_MS = 100;

/** One client on a server's line. */
export class Peer {
  readonly #socket: Socket;
  #received: Buffer = Buffer.alloc(0);
  /** The handshake is done: the server answers every request now, and not only the first ones. */
  isKnown = false;
  /** What the client still sends is no longer heard. */
  hasEnded = false;
  /** When the client will have rested for all that it asked. */
  restsUntil = 0;
  /** How many of its packets could not be handled. */
  faults = 0;

  constructor(socket: Socket) {
    this.#socket = socket;
  }

  /** Sends one packet; fields left out go as zeros. */
  push<Sent>(kind: Push<unknown, Sent>, record: Sent): void {
    const frame = kind.build(record, LONGEST_FRAME - HEADER_SIZE).toBuffer();
    // What is told in one breath leaves in one write.
    this.#socket.cork();
    process.nextTick(() => this.#socket.uncork());
    this.#socket.write(frame);
    if (this.#socket.writableLength <= MOST_UNREAD_BYTES) return;
    this.hasEnded = true;
    this.#socket.destroy();
  }

  /** Ends the connection once everything sent so far is on its way. */
  end(): void {
    this.hasEnded = true;
    this.#socket.destroySoon();
  }

  /** The packets that these bytes complete; nothing where the stream can't be cut into packets. */
  receive(bytes: Buffer): TorvPacket[] | undefined {
    let stream = this.#received.length > 0 ? Buffer.concat([this.#received, bytes]) : bytes;
    const packets: TorvPacket[] = [];
    while (stream.length >= HEADER_SIZE) {
      const length = stream.readUInt16LE(0);
      if (length < HEADER_SIZE || length > LONGEST_REQUEST) return undefined;
      if (stream.length < length) break;
      const packet = unpack(stream.subarray(0, length));
      if (!packet) return undefined;
      packets.push(packet);
      stream = stream.subarray(length);
    }
    this.#received = stream;
    return packets;
  }
}

/** Without the fixed word it is no client's frame. */
function unpack(frame: Buffer): TorvPacket | undefined {
  const plain = scramble(frame);
  if ((plain[4] | (plain[5] << 8)) !== FIXED_WORD) return undefined;
  const packet = new TorvPacket(plain[2] | (plain[3] << 8), plain.length - HEADER_SIZE + TorvPacket.RECV_SLACK);
  packet.data.set(plain.subarray(HEADER_SIZE));
  packet.dataLength = plain.length - HEADER_SIZE;
  return packet;
}

/** One request and what the server does about it. */
export interface Answer<P extends Peer> {
  kind: Request<unknown, never>;
  run(peer: P, request: never): void;
  /** Part of the handshake: answered to strangers too. */
  toStrangers?: boolean;
}

export function serve<P extends Peer, T>(kind: Request<T, never>, run: (peer: P, request: T) => void): Answer<P> {
  return { kind, run };
}

export function welcome<P extends Peer, T>(kind: Request<T, never>, run: (peer: P, request: T) => void): Answer<P> {
  return { kind, run, toStrangers: true };
}

/** A game server on a TCP port, made of its answers to each kind of request. */
export class PacketServer<P extends Peer> {
  readonly peers = new Set<P>();
  /** Lets a test meet the packets of a command in its own way: late, with another answer, or not at all. */
  readonly faults = new Map<number, (peer: P, answer: () => void) => void>();
  readonly #server: Server;
  readonly #answers = new Map<number, Answer<P>[]>();

  constructor(answers: Answer<P>[], makePeer: (socket: Socket) => P, onLeave: (peer: P) => void = () => {}) {
    for (const answer of answers) {
      const { cmd } = answer.kind;
      this.#answers.set(cmd, [...(this.#answers.get(cmd) ?? []), answer]);
    }
    this.#server = createServer({ noDelay: true }, (socket) => {
      const peer = makePeer(socket);
      this.peers.add(peer);
      const strangers = [...this.peers].filter(({ isKnown, hasEnded }) => !isKnown && !hasEnded);
      if (strangers.length > MOST_STRANGERS) strangers[0].end();
      const patience = setTimeout(() => peer.isKnown || socket.destroy(), HANDSHAKE_MS);
      socket.on('data', (bytes) => {
        const packets = peer.receive(bytes);
        if (packets) this.#hear(peer, socket, packets);
        else socket.destroy();
      });
      socket.on('error', () => {});
      socket.on('close', () => {
        clearTimeout(patience);
        this.peers.delete(peer);
        peer.hasEnded = true;
        if (peer.faults > 1) console.warn(`That client sent ${peer.faults} such packets.`);
        contain(() => onLeave(peer));
      });
    });
  }

  get port(): number {
    return (this.#server.address() as AddressInfo).port;
  }

  listen(port: number): Promise<void> {
    return new Promise((done, fail) => {
      this.#server.once('error', fail);
      this.#server.listen(port, '127.0.0.1', done);
    });
  }

  close(): Promise<void> {
    for (const peer of this.peers) peer.end();
    return new Promise((done) => this.#server.close(() => done()));
  }

  /** Some requests cost far more than their bytes. Whoever sends too many waits, and nobody else does. */
  #hear(peer: P, socket: Socket, packets: TorvPacket[]): void {
    let now = performance.now();
    // All that these packets lead to goes out in one write
    socket.cork();
    while (packets.length > 0 && peer.restsUntil < now + MOST_AHEAD_MS) {
      const since = now;
      this.#meet(peer, packets.shift()!);
      now = performance.now();
      peer.restsUntil = Math.max(peer.restsUntil, since) + REST_FACTOR * (now - since);
    }
    socket.uncork();
    if (packets.length === 0) return void socket.resume();
    socket.pause();
    setTimeout(() => this.#hear(peer, socket, packets), peer.restsUntil - now);
  }

  #meet(peer: P, packet: TorvPacket): void {
    const answer = () => this.#answer(peer, packet);
    const fault = this.faults.get(packet.cmd);
    if (fault) fault(peer, answer);
    else answer();
  }

  /** What a client sends is input from a stranger: at worst the packet it is in is lost. */
  #answer(peer: P, packet: TorvPacket): void {
    const kinds = this.#answers.get(packet.cmd) ?? [];
    const action = packet.getUint8(0);
    const answer =
      kinds.find(({ kind }) => kind.action === action) ?? kinds.find(({ kind }) => kind.action === undefined);
    if (!answer || peer.hasEnded || !(peer.isKnown || answer.toStrangers)) return;
    try {
      answer.run(peer, answer.kind.read(packet) as never);
    } catch (error) {
      const [what, where = ''] = String((error as Error).stack).split('\n');
      if (++peer.faults === 1) console.warn(`A client's packet 0x${packet.cmd.toString(16)} failed: ${what}${where}`);
    }
  }
}
