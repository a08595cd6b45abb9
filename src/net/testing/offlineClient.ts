import '../../util/debug/logChannels';
import { config } from '../../config';
import { HEADER_SIZE, SCRAMBLE_BYTE } from '../protocol';
import { TorvPacket } from '../TorvPacket';

config.serverBase = 'http://127.0.0.1:9';
netConsole.enabled = false;
const services = { DualClient: { isGuest: () => false }, MC: null, PartyData: { Member: class {} } };
Object.assign(globalThis, { ClanPhoto: globalThis.ClanPhoto ?? { setOwner() {} } }, services);
const { log } = console;
console.log = () => {};
const { GameClient } = await import('../GameClient');
console.log = log;
__tbSocketIo.disconnect();

type Client = InstanceType<typeof GameClient>;

/** A zone client that is connected to nobody: it takes packets as if they had arrived, and shows what it would send. */
export function offlineClient() {
  const client = new GameClient();
  let events: [name: string, data: unknown][] = [];
  let sent: TorvPacket[] = [];
  client._emitPE = (name, data) => {
    events.push([name, data]);
    client.emit(name, data);
  };
  client.socket.send = (frame) => void sent.push(received(frame));

  function send(ask: (client: Client) => void): TorvPacket[] {
    sent = [];
    ask(client);
    return sent;
  }

  return {
    client,
    /** Takes packets in one piece of the stream; gives back the events that they lead to. */
    hear(...packets: TorvPacket[]): typeof events {
      events = [];
      for (const packet of packets) client.socket.emit('data', packet.toBuffer());
      return events;
    },
    /** Runs a request; gives back the packets as their server gets them. */
    send,
    /** The same as command and data bytes. */
    asked: (ask: (client: Client) => void): number[][] =>
      send(ask).map(({ cmd, data, dataLength }) => [cmd, ...data.subarray(0, dataLength)]),
  };
}

function received(frame: Uint8Array): TorvPacket {
  const plain = frame.map((byte, i) => (i < 2 || i >= frame.length - 2 ? byte : byte ^ SCRAMBLE_BYTE));
  const packet = new TorvPacket(plain[2] | (plain[3] << 8), plain.length);
  packet.data.set(plain.subarray(HEADER_SIZE));
  packet.dataLength = plain.length - HEADER_SIZE;
  return packet;
}
