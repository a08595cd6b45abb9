/*
 * Feeds hand-made packets to a WorldClient through its own socket and compares what comes out.
 * Input enters as a raw `data` chunk, so framing and handler lookup take part as well. Events and
 * warnings gather in `told`, outgoing frames in `sent`; `_emitPE` is replaced on the instance, so
 * events are recorded and not emitted.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { TorvPacket } from './TorvPacket';
import { WorldClient } from './WorldClient';

const sent: Uint8Array[] = [];
let client: WorldClient;
let told: unknown[];

beforeEach(() => {
  sent.length = 0;
  told = [];
  vi.stubGlobal('netConsole', { enabled: false, debug: () => {} });
  // Warnings share the list with events, so a case can expect either, in order.
  vi.spyOn(console, 'warn').mockImplementation((...words) => told.push(words.join(' ')));
  client = new WorldClient();
  client.socket.send = (bytes) => void sent.push(bytes);
  client._emitPE = (event, data) => told.push({ [event]: data });
});

/** The data of a packet: numbers are bytes, texts end with a zero. */
function receive(cmd: number, ...data: (number | string)[]): void {
  const packet = new TorvPacket(cmd);
  for (const part of data) {
    if (typeof part === 'string') packet.addString(part);
    else packet.addUint8(part);
  }
  client.socket.emit('data', packet.toBuffer());
}

const zeros = (count: number): number[] => Array(count).fill(0);
/**
 * What a 7 and 159 zero bytes read as. `toEqual` treats an undefined key like a missing one, so
 * texts that didn't come may be either.
 */
const info = {
  clanId: 7,
  back: 0,
  logo: 0,
  grade: 0,
  rank: 0,
  cp: 0,
  memberCount: 0,
  rankingPoints: 0,
  rewardPoints: 0,
};

// Each row gives a title, the command, the data and all that `told` must hold. The friend list
// announces 3 rows but carries 2, and just those come out; a 7 after the id means online, an 8
// doesn't. In the private message, 'Bo' with its zero and 28 more fill 31 bytes before the text.
test.each([
  ['a name alone', 0x7e1, [4, 'Bo'], [{ friend_not_found: { action: 4, name: 'Bo' } }]],
  ['a name behind a zero word', 0x7e1, [4, 0, 0, 'Bo'], [{ friend_not_found: { action: 4, name: 'Bo' } }]],
  [
    'a friend list that ends early',
    0x7e1,
    [6, 3, 1, 0, 0, 0, 7, 'Bo', 2, 0, 0, 0, 8, 'Cy'],
    [
      {
        friend_list: {
          action: 6,
          friends: [
            { id: 1, online: true, name: 'Bo' },
            { id: 2, online: false, name: 'Cy' },
          ],
        },
      },
    ],
  ],
  ['a member list without a clan', 0x7e0, [0x0f, 1, 0, 0, 0], [{ clan_members: { action: 0x0f, members: [] } }]],
  [
    'a member list',
    0x7e0,
    [0x72, 3, 0xff, ...zeros(4), 20, 0, 5, 0, 'Bo'],
    [
      {
        clan_members: {
          action: 0x72,
          members: [{ rank: 3, channel: 255, level: 20, job: 5, name: 'Bo', online: false }],
        },
      },
    ],
  ],
  [
    'clan skills of a server without the switch',
    0x7e0,
    [0x36, 0],
    [{ clan_skills: { action: 0x36, skills: [], enabled: true } }],
  ],
  ['a clan without texts', 0x7e0, [0x33, 7, ...zeros(159)], [{ clan_info: { action: 0x33, ...info } }]],
  [
    'a clan with name and slogan, but no news',
    0x7e0,
    [0x33, 7, ...zeros(159), 'Lake', 'Row!'],
    [{ clan_info: { action: 0x33, ...info, name: 'Lake', slogan: 'Row!' } }],
  ],
  ['the same without texts, which nobody needs', 0x7e0, [0x71, 7, ...zeros(159)], []],
  ['an action nobody knows', 0x7e0, [0xee], ['Unhandled clan packet (0x7e0) action: 238']],
  [
    'a private message behind a short name',
    0x7e2,
    [9, 0, 0, 0, 'Bo', ...zeros(28), 'Hi'],
    [{ messenger_chat: { senderId: 9, senderName: 'Bo', message: 'Hi' } }],
  ],
])('%s becomes its event', (_what, cmd, data, expected) => {
  receive(cmd, ...data);
  expect(told).toEqual(expected);
});

test('the friend list stays current for a listener that comes later', () => {
  receive(0x7e1, 6, 1, 5, 0, 0, 0, 8, 'Bo');
  receive(0x7e1, 8, 5, 0, 0, 0, 7);
  // Id 6 isn't in the list: it still causes an event, but no entry is added.
  receive(0x7e1, 8, 6, 0, 0, 0, 7);
  expect(client.lastFriendList).toEqual([{ id: 5, online: true, name: 'Bo' }]);
  expect(told).toHaveLength(3);
});

test('requests have their fixed layouts', () => {
  // The 40 letters are cut to 30, and a zero follows.
  client.messengerChat(1, 'x'.repeat(40), 'Hi');
  client.createCharacter('A', 1, 2, 3, 9, () => {});
  client.selectCharacter('A', () => {});
  client.clanLeave();
  client.friendRefuse('Bo');
  const plain = sent.map((frame) => {
    // XOR undoes itself, so applying the scramble again, with the same bytes left out, gives the
    // plain frame.
    const data = frame.map((byte, i) => (i < 2 || i >= frame.length - 2 ? byte : byte ^ 0x5d));
    // Drops the 6 header bytes; latin1 turns each byte into one character, so none is lost in the
    // comparison.
    return Buffer.from(data.subarray(6)).toString('latin1');
  });
  expect(plain).toEqual([
    `\x01\0\0\0${'x'.repeat(30)}\0Hi\0`,
    '\x01\0\x03\x02\0\0\0A\0',
    '\0\x6d\x16A\0',
    '\x07',
    '\x03\0\0Bo\0',
  ]);
});
