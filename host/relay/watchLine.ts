import type { ServerResponse } from 'node:http';
import type { Socket as Channel } from 'socket.io';

type Line = Channel['conn'];
/** What carries it: a WebSocket, or for a page that polls the answer to its present request. */
type Carrier = { socket?: { pause(): void; resume(): void; terminate(): void }; res?: ServerResponse | null };
type Packet = { type: string; data?: string | Buffer };

/** Well above what a session keeps for a page that comes back. */
const MOST_UNREAD_BYTES = 32 << 20;
/** What a packet takes besides its data. */
const PACKET_BYTES = 200;
/** After so many packets from one page the others have their turn. A page that comes back may have thousands. */
const PACKETS_A_TURN = 500;
const TURN_MS = 50;
/** A wish for a session, as the relay's library reads it; `0/name` wishes for something else. */
const SESSION_WISH = /^[0\s](?!\/[^,])/;

const carrierOf = ({ transport }: Line) => transport as Carrier;

/** Lets no page take the host for itself, be it by asking on and on, or by never reading the answers. */
export function watchLine(line: Line): void {
  let heard = 0;
  let hasWished = false;
  line.on('packet', ({ type, data }: Packet) => {
    if (type === 'message' && typeof data === 'string' && SESSION_WISH.test(data)) {
      // One line has one session: the library would grant all wishes that come at once
      if (hasWished) return giveUp(line);
      hasWished = true;
    }
    if (++heard % PACKETS_A_TURN > 0) return;
    const { socket } = carrierOf(line);
    socket?.pause();
    setTimeout(() => socket?.resume(), TURN_MS);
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
    for (const answer of answers) answer.destroy();
  });
}

function giveUp(line: Line): void {
  const { socket } = carrierOf(line);
  line.close(true);
  // Else what is on its way would be kept until the page says goodbye
  socket?.terminate();
}
