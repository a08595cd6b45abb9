import './withoutPage';
import type { EventEmitter } from '../../util/EventEmitter';
import { GameClient } from '../GameClient';
import { HEADER_SIZE, scramble } from '../protocol';
import { TorvPacket } from '../TorvPacket';

/** A zone client that is connected to nobody: it takes packets as if they had arrived, and shows what it would send. */
export function offlineClient() {
  const client = new GameClient();
  let events: [name: string, data: unknown][] = [];
  let sent: TorvPacket[] = [];
  client._emitPE = (name, data) => {
    events.push([name, data]);
    (client as EventEmitter).emit(name, data);
  };
  client.socket.send = (frame) => void sent.push(received(frame));

  function send(ask: (client: GameClient) => void): TorvPacket[] {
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
    asked: (ask: (client: GameClient) => void): number[][] =>
      send(ask).map(({ cmd, data, dataLength }) => [cmd, ...data.subarray(0, dataLength)]),
  };
}

function received(frame: Uint8Array): TorvPacket {
  const plain = scramble(frame);
  const packet = new TorvPacket(plain[2] | (plain[3] << 8), plain.length);
  packet.data.set(plain.subarray(HEADER_SIZE));
  packet.dataLength = plain.length - HEADER_SIZE;
  return packet;
}
