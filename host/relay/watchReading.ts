import type { Socket as Channel } from 'socket.io';

type Line = Channel['conn'];

/** Well above what a session keeps for a page that comes back. */
const MOST_UNREAD_BYTES = 32 << 20;
/** What a packet takes besides its data. */
const PACKET_BYTES = 200;

/** Gives up a page that goes on asking and doesn't read, whatever the answers are. */
export function watchReading(line: Line): void {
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
  const { socket } = line.transport as { socket?: { terminate(): void } };
  line.close(true);
  // Else what is on its way would be kept until the page says goodbye
  socket?.terminate();
}
