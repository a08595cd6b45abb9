import { type IncomingMessage, ServerResponse } from 'node:http';
import type { Socket as Channel } from 'socket.io';

type Line = Channel['conn'];
/** What carries it: a WebSocket, or for a page that polls the answer to its present request. */
type Carrier = { socket?: Socket; res?: ServerResponse | null };
type Socket = { pause(): void; resume(): void; terminate(): void; on(event: 'message', listener: () => void): void };
type Packet = { type: string; data?: string | Buffer };

/** Well above what a session keeps for a page that comes back. */
const MOST_UNREAD_BYTES = 32 << 20;
/** What a packet takes besides its data. */
const PACKET_BYTES = 200;
/** Within a second: 500 short packets, far more than in ordinary play. A page that comes back may have thousands. */
const MANY_BYTES = 500 * PACKET_BYTES;
/** A page that polls sends a few packets at a time; this holds dozens. */
const LONG_REQUEST_BYTES = 1 << 10;
/** A wish for a session, as the relay's library reads it; `0/name` wishes for something else. */
const SESSION_WISH = /^[0\s](?!\/[^,])/;

const carrierOf = ({ transport }: Line) => transport as Carrier;

/** The ids of all that are open. */
const lines = new Set<string | null>();
/** Those that ask for much, in their order. */
const queue = new Set<() => void>();
let isMoving = false;

/** One at a time goes on: if each rested by itself, many would leave the others no gap. */
function awaitTurn(goOn: () => void): void {
  queue.add(goOn);
  if (!isMoving) setTimeout(callNext);
  isMoving = true;
}

function callNext(): void {
  const [goOn] = queue;
  isMoving = queue.delete(goOn);
  if (!isMoving) return;
  const began = performance.now();
  goOn();
  // By then what was read is dealt with, and all others have the host for as long
  setImmediate(() => setTimeout(callNext, performance.now() - began));
}

/** A page that polls can't be told to pause, so its long requests wait before they are read. */
export function watchRequest({ url, method, headers }: IncomingMessage, answer: object, goOn: () => void): void {
  const isShort = method !== 'POST' || Number(headers['content-length']) < LONG_REQUEST_BYTES;
  // What belongs to no line is refused unread, and a wish for a WebSocket comes with another kind of answer
  const isRead = answer instanceof ServerResponse && lines.has(new URLSearchParams(url?.split('?')[1]).get('sid'));
  if (isShort || !isRead) return void goOn();
  awaitTurn(goOn);
  answer.once('close', () => queue.delete(goOn));
}

/** Lets no page take the host for itself, be it by asking on and on, or by never reading the answers. */
export function watchLine(line: Line): void {
  // The library keeps it to itself in its types
  const { id } = line as unknown as { id: string };
  lines.add(id);
  let heard = 0;
  let heardSince = 0;
  const goOn = () => {
    heard = 0;
    carrierOf(line).socket?.resume();
  };
  let hasWished = false;
  line.on('packet', ({ type, data }: Packet) => {
    if (type === 'message' && typeof data === 'string' && SESSION_WISH.test(data)) {
      // One line has one session: the library would grant all wishes that come at once
      if (hasWished) return giveUp(line);
      hasWished = true;
    }
    const now = performance.now();
    if (now > heardSince + 1000) {
      heardSince = now;
      heard = 0;
    }
    heard += PACKET_BYTES + (data?.length ?? 0);
    const { socket } = carrierOf(line);
    if (heard < MANY_BYTES || !socket || queue.has(goOn)) return;
    socket.pause();
    awaitTurn(goOn);
  });

  let waiting = 0;
  let hasUnreadPing = false;
  /** Polled, and on their way. */
  const answers = new Set<ServerResponse>();
  line.on('flush', () => {
    const { res: answer } = carrierOf(line);
    if (answer) answers.add(answer.once('close', () => answers.delete(answer)));
  });
  line.on('drain', () => {
    waiting = 0;
    hasUnreadPing = false;
  });
  line.on('packetCreate', ({ type, data }: Packet) => {
    hasUnreadPing ||= type === 'ping';
    waiting += PACKET_BYTES + (data?.length ?? 0);
    let unread = waiting;
    for (const { writableLength } of answers) unread += writableLength;
    if (unread > MOST_UNREAD_BYTES) giveUp(line);
  });
  // Whoever answers what is still here only pretends to read
  line.on('heartbeat', () => hasUnreadPing && giveUp(line));
  line.on('close', () => {
    lines.delete(id);
    if (queue.delete(goOn)) goOn();
    const { socket } = carrierOf(line);
    // Whoever talks on would be read for another half a minute
    socket?.on('message', () => socket.terminate());
    for (const answer of answers) answer.destroy();
  });
}

function giveUp(line: Line): void {
  const { socket } = carrierOf(line);
  line.close(true);
  // Else what is on its way would be kept until the page says goodbye
  socket?.terminate();
}
