/** Opens the page's channel to the host, and chooses what carries its game connections. */
import { config } from '../../config';
import { RelayChannel, type RelaySocket } from '../../platform/RelayChannel';
import './NativeTcp';
import { RelayTransport } from './RelayTransport';
import { RSocket } from './RSocket';

declare global {
  /** The channel to the host. */
  var __tbSocketIo: RelaySocket;
}

// The channel is there with either transport: it also brings the token of the data session.
const channel = new RelayChannel(config.serverBase);
globalThis.__tbSocketIo = channel.socket;
channel.on('sess', (token) => globalThis.__tbSessionArrived?.(token));

const native = NativeTcp.isAvailable() && NativeTcp.bind(RSocket.deliver);
const relay = native ? undefined : new RelayTransport(channel, RSocket);
RSocket.transport = relay ?? NativeTcp;
console.log(`[net] game socket transport: ${RSocket.transportName}`);

globalThis.addEventListener?.('pagehide', () => {
  if (relay) relay.leave();
  else for (const socket of RSocket.active()) socket.end();
});
