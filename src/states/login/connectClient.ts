import type { SocketEvents } from '../../net/transport/RSocket';
import type { EventEmitter } from '../../util/EventEmitter';
import { waits } from './waits';

/** What the clients of all three servers have in common. */
export interface Connectable {
  socket: EventEmitter<SocketEvents>;
  end(): void;
}

/**
 * One handshake on a fresh client. Only the first outcome counts, and no listener stays on the socket: whoever watches
 * the connection from then on hears of its loss first. The failure tells whether the server hung up on the client, as
 * opposed to being out of reach.
 */
export function connectClient<Reply extends unknown[]>(
  client: Connectable,
  onSuccess: (...reply: Reply) => void,
  onError: (wasRefused: boolean) => void,
  connect: (done: (...reply: Reply) => void) => void,
): void {
  const { socket } = client;
  let settled = false;
  let reached = false;
  const settle = () => {
    if (settled) return false;
    settled = true;
    clearTimeout(timer);
    socket.removeEventListener('connect', reach);
    socket.removeEventListener('error', fail);
    socket.removeEventListener('end', fail);
    return true;
  };
  const reach = () => {
    reached = true;
  };
  const fail = () => {
    if (settle()) onError(reached);
  };
  const timer = setTimeout(() => {
    if (!settle()) return;
    client.end();
    onError(false);
  }, waits.HANDSHAKE_MS);

  socket.on('connect', reach);
  socket.on('error', fail);
  socket.on('end', fail);
  connect((...reply) => {
    if (settle()) onSuccess(...reply);
  });
}
