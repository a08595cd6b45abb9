import { connect } from 'node:net';
import type { TorvSocket } from '#src/net/TorvSocket';

/** Puts a client's socket on a plain connection to a server of this machine, where the page would go through the relay. */
export function plugIn(socket: TorvSocket, port: number): void {
  const line = connect(port, '127.0.0.1');
  socket.connect = () => void line.on('connect', () => socket.emit('connect'));
  socket.send = (bytes) => void line.write(bytes);
  socket.end = () => void line.destroy();
  line.on('data', (bytes) => socket.emit('data', bytes));
}
