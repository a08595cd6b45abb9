/** Lets the game's own clients run inside the host: on plain connections, where a page would go through the relay. */
import { connect, type Socket } from 'node:net';
import '#src/util/debug/logChannels';
import { RSocket } from '#src/net/transport/RSocket';

const lines = new Map<number, Socket>();

netConsole.enabled = false;
RSocket.transport = {
  name: 'direct',
  connect(index, host, port) {
    const line = connect(port, host);
    lines.set(index, line);
    line.on('connect', () => RSocket.deliver(index, 'connect'));
    line.on('data', (bytes) => RSocket.deliver(index, 'data', bytes));
    line.on('error', (error) => lines.delete(index) && RSocket.deliver(index, 'error', error));
    line.on('close', () => lines.delete(index) && RSocket.deliver(index, 'end'));
  },
  send: (index, bytes) => lines.get(index)?.write(bytes),
  end(index) {
    lines.get(index)?.destroy();
    lines.delete(index);
  },
};
