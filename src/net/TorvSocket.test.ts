/*
 * Runs TorvSocket over a transport that is a plain emitter: emitting `data` plays the server, and
 * `sent` holds what would go out. Before each test the socket is new and `lines` is empty; net
 * log, warnings and errors all land there in the order written. Most tests join several frames
 * into one chunk, so that the state left by one packet shows in the next.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { EventEmitter } from '../util/EventEmitter';
import { str, u8 } from './fields';
import { push } from './PacketType';
import { connect } from './packets/connect';
import { login } from './packets/login';
import { SCRAMBLE_BYTE } from './protocol';
import { TorvPacket } from './TorvPacket';
import { TorvSocket } from './TorvSocket';

// Vitest lifts this call above the imports, so TorvSocket already extends this class when its
// module loads.
vi.mock('./transport/RSocket', () => ({
  RSocket: class extends EventEmitter {
    sent: Uint8Array[] = [];
    send = (bytes: Uint8Array) => this.sent.push(bytes);
    end = () => this.emit('end');
  },
}));

let socket: TorvSocket & { sent: Uint8Array[] };
let lines: string[];

beforeEach(() => {
  lines = [];
  const write = (...words: unknown[]) => lines.push(words.join(' '));
  vi.stubGlobal('netConsole', { enabled: true, debug: write, groupCollapsed: write, groupEnd() {} });
  vi.spyOn(console, 'warn').mockImplementation(write);
  vi.spyOn(console, 'error').mockImplementation(write);
  socket = TorvSocket.named('gs', 'GameClient') as typeof socket;
  lines = [];
});

const line = push(0x783, { value: u8, text: str });
const frame = (value: number, text = '') => line.build({ value, text }).toBuffer();
const empty = () => new TorvPacket(0x707).toBuffer();

// A header is 6 bytes, so pieces of 1, 2 and 5 cut through it, 7 takes one data byte along, and
// 1000 holds all 333 bytes at once.
test.each([1, 2, 5, 7, 1000])('packets come out of the stream in order, whole, in pieces of %i bytes', (size) => {
  const stream = Buffer.concat([frame(1, 'one'), empty(), frame(2), frame(3, 'x'.repeat(300))]);
  const heard: string[] = [];
  socket.on('packet', (packet) => {
    heard.push(packet.cmd === 0x707 ? 'empty' : Object.values(line.read(packet)).join(' '));
  });
  for (let at = 0; at < stream.length; at += size) socket.emit('data', new Uint8Array(stream.subarray(at, at + size)));
  expect(heard).toEqual(['1 one', 'empty', '2 ', `3 ${'x'.repeat(300)}`]);
  expect(lines.slice(0, 2)).toEqual(['net:recv<gs> <Packet 783 01 6f 6e 65 00>', 'net:recv <Packet 707 >']);
  // The log stops at 32 bytes: the 03 and 31 of the 300 letters.
  expect(lines.at(-1)).toMatch(/^net:recv<gs> <Packet 783 03( 78){31} \.\.\.>$/);
});

test('a text that is never ended ends with its packet', () => {
  const heard: string[] = [];
  socket.on('packet', (packet) => heard.push(line.read(packet).text));
  const unended = frame(1, 'one').slice(0, -1);
  // The length in the header must shrink with the data, from 11 to 10, or the socket would take
  // the next frame's first byte as the missing one. The text then ends at the zeros read past the
  // capacity.
  unended[0] -= 1;
  socket.emit('data', Buffer.concat([unended, frame(2, 'two')]));
  expect(heard).toEqual(['one', 'two']);
});

test('a handler that throws, or reads too little, costs one packet', () => {
  const heard: number[] = [];
  socket.on('packet', (packet) => {
    heard.push(packet.readUint8());
    if (heard.length === 1) throw new Error('broken');
  });
  // Silences the receive log, which leaves only the error and the warning in `lines`.
  socket.logIgnoreCmds.push(0x783);
  socket.emit('data', Buffer.concat([frame(1), frame(2)]));
  expect(heard).toEqual([1, 2]);
  expect(lines).toEqual([
    'Error handling packet 0x783: Error: broken',
    'Packet not read properly (cmd:783 length:2 read:1).',
  ]);
});

test('a length that no frame has ends the connection, and nothing after it is read', () => {
  const heard: unknown[] = [];
  for (const event of ['packet', 'end', 'error'] as const) socket.on(event, () => heard.push(event));
  // The middle header claims 5 bytes, less than a header itself. The torn state outlasts the
  // chunk, so frame 3 is ignored like frame 2.
  socket.emit('data', Buffer.concat([frame(1), Buffer.from([5, 0, 0, 0, 0, 0]), frame(2)]));
  socket.emit('data', frame(3));
  expect(heard).toEqual(['packet', 'end', 'error']);
});

test.each([0, 1, 2, 9])(
  'a frame with %i bytes of data goes out scrambled but for its length and last two bytes',
  (size) => {
    const packet = new TorvPacket(0x1234);
    for (let i = 0; i < size; i++) packet.addUint8(i);
    socket.sendPacket(packet);
    const plain = packet.toBuffer();
    // With no data, the last two bytes belong to the header, and only the command is scrambled.
    const scrambled = plain.map((byte, i) => (i < 2 || i >= plain.length - 2 ? byte : byte ^ SCRAMBLE_BYTE));
    expect(socket.sent).toEqual([scrambled]);
  },
);

test.each([false, true])('no log shows a password digest or a transfer key (all data: %s)', async (fullPacketData) => {
  const { config } = await import('../config');
  config.fullPacketData = fullPacketData;
  socket.sendPacket(login.build({ digest: 'd'.repeat(32), userName: 'ann' }));
  socket.sendPacket(connect.build({ transferKey: 0x64646464, digest: 'd'.repeat(32) }));
  // Reset before the assertion, since a failed one would leave the shared config changed for later
  // tests.
  config.fullPacketData = undefined;
  expect(lines).toEqual(['net:send<gs> <Packet 708 (36 bytes)>', 'net:send<gs> <Packet 70b (36 bytes)>']);
});

test('each reply goes to one request, in the order asked, even when a callback fails', () => {
  const heard: string[] = [];
  for (const name of ['first', 'second', 'third']) {
    socket.onceReply(line, ({ value }) => {
      heard.push(`${name} ${value}`);
      if (name === 'first') throw new Error('broken');
    });
  }
  // The empty packet has another command, so all three go on waiting. The first takes frame 1
  // although it throws; frame 2 is marked as answered by the second, so the third passes it over
  // and gets frame 3. Nobody is left for frame 4.
  socket.emit('data', Buffer.concat([empty(), frame(1), frame(2), frame(3), frame(4)]));
  expect(heard).toEqual(['first 1', 'second 2', 'third 3']);
});
