import type { Socket as Channel } from 'socket.io';

type Line = Channel['conn'];
/** What carries it; a page that polls has none. */
type Carrier = { pause(): void; resume(): void; terminate(): void } | undefined;

/** Well above what a session keeps for a page that comes back. */
const MOST_UNREAD_BYTES = 32 << 20;
/** What a packet takes besides its data. */
const PACKET_BYTES = 200;
/** After so many packets from one page the others have their turn. A page that comes back may have thousands. */
const PACKETS_A_TURN = 500;
const TURN_MS = 50;

const carrierOf = ({ transport }: Line) => (transport as { socket?: Carrier }).socket;

/** Lets no page take the host for itself, be it by asking on and on, or by never reading the answers. */
export function watchLine(line: Line): void {
  let heard = 0;
  line.on('packet', () => {
    if (++heard % PACKETS_A_TURN > 0) return;
    const carrier = carrierOf(line);
    carrier?.pause();
    setTimeout(() => carrier?.resume(), TURN_MS);
  });

  let unread = 0;
  let hasUnreadPing = false;
  line.on('drain', () => {
    unread = 0;
    hasUnreadPing = false;
  });
  line.on('packetCreate', ({ type, data }: { type: string; data?: string | Buffer }) => {
    hasUnreadPing ||= type === 'ping';
    unread += PACKET_BYTES + (data?.length ?? 0);
    if (unread > MOST_UNREAD_BYTES) giveUp(line);
  });
  // Whoever answers what is still here only pretends to read
  line.on('heartbeat', () => hasUnreadPing && giveUp(line));
}

function giveUp(line: Line): void {
  const carrier = carrierOf(line);
  line.close(true);
  // Else what is on its way would be kept until the page says goodbye
  carrier?.terminate();
}
