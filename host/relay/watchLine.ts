import type { IncomingMessage, ServerResponse } from 'node:http';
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
/** How long all others have the host to themselves, between two that ask for much. */
const REST_MS = 10;
/** A wish for a session, as the relay's library reads it; `0/name` wishes for something else. */
const SESSION_WISH = /^[0\s](?!\/[^,])/;

const carrierOf = ({ transport }: Line) => transport as Carrier;

/** Those that ask for much, in their order. */
const queue = new Set<() => void>();
let isMoving = false;

/** One at a time goes on: if each rested by itself, many would leave the others no gap. */
function awaitTurn(goOn: () => void): void {
  queue.add(goOn);
  if (!isMoving) setTimeout(callNext, REST_MS);
  isMoving = true;
}

function callNext(): void {
  const [goOn] = queue;
  isMoving = queue.delete(goOn);
  if (!isMoving) return;
  goOn();
  // The rest begins when what was read is dealt with
  setImmediate(() => setTimeout(callNext, REST_MS));
}

/** A page that polls can't be told to pause, so its long requests wait before they are read. */
export function watchRequest({ method, headers }: IncomingMessage, answer: ServerResponse, goOn: () => void): void {
  if (method !== 'POST' || Number(headers['content-length']) < LONG_REQUEST_BYTES) return void goOn();
  awaitTurn(goOn);
  answer.once('close', () => queue.delete(goOn));
}

/** Lets no page take the host for itself, be it by asking on and on, or by never reading the answers. */
export function watchLine(line: Line): void {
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
