/*
 * Encodes a sample conversation under both key rules and expects the reader to give it back, then
 * tries damaged copies.
 */
import { expect, test } from 'vitest';
import { encodeConversation, type KeyRule } from '#sampleworld/formats/quests/encodeConversation';
import { BinaryReader } from '../../util/BinaryReader';
import { checkDamagedFiles } from '../testing/checkDamagedFiles';
import { MESSAGE_TYPE, NpcConData } from './NpcConData';

/**
 * Text numbers start at 100 to differ from the ids.
 */
const message = (id: number, type: number, value: number, condition = '', action = '') => {
  return { id, type, value, condition, action, stringId: 100 + id };
};

/**
 * Holds the edge cases: 16 events with only the first and last named, a name that fills all 32
 * bytes, values of -1, an empty menu, and a script that begins with the Lua signature by which its
 * key is recognised.
 */
const CONVERSATION = {
  eventFunctions: ['onTalk', ...new Array(14).fill(null), 'onLeave'],
  initialMessages: [message(0, MESSAGE_TYPE.NEXT_MESSAGE, 0, 'f'.repeat(32)), message(1, MESSAGE_TYPE.CLOSE, -1)],
  menus: [
    { messages: [message(2, MESSAGE_TYPE.SHOW_MESSAGE, 1), message(3, MESSAGE_TYPE.PLAYER_SELECT, -1, '', 'sell')] },
    { messages: [] },
    { messages: Array.from({ length: 9 }, (_, id) => message(id, MESSAGE_TYPE.JUMP_SELECT, 0, `is${id}`)) },
  ],
  scriptBinary: Uint8Array.from('\x1bLua\x40 compiled', (character) => character.charCodeAt(0)),
};

test.each<[string, KeyRule]>([
  ['message count', (count) => count],
  ['size', (_, size) => size],
])('unscrambles menus and script whose key is the %s', (_, rule) => {
  const file = encodeConversation(CONVERSATION, rule);
  expect(new NpcConData(new BinaryReader(file.buffer))).toEqual(CONVERSATION);
});

test('damage ends in an error or in a conversation', () => {
  checkDamagedFiles<NpcConData>({
    file: encodeConversation(CONVERSATION),
    // `NpcConData.load` takes an opened reader, so the file is opened here.
    load: (path, callback) => TORVLoader.load(path, (rh) => NpcConData.load(rh, callback)),
  });
});
