/*
 * Checks the conversation reader on files encoded from one sample chat. The tests cover a full
 * round trip with a doubled body, the refusal of a foreign magic through both ways of reporting,
 * and damaged files by way of the shared check.
 */
import { expect, test, vi } from 'vitest';
import { encodeChat } from '#sampleworld/formats/quests/encodeChat';
import { BinaryReader } from '../../util/BinaryReader';
import { checkDamagedFiles } from '../testing/checkDamagedFiles';
import { CXEINSTYPE } from './chatCodes';
import { NpcChatData } from './NpcChatData';

/**
 * Covers instructions with no operand, with one or two numbers, and with a name.
 */
const INSTRUCTIONS = [
  { type: CXEINSTYPE.SETMESSAGE, typeName: 'SETMESSAGE', stringId: 7 },
  { type: CXEINSTYPE.SETOPTION, typeName: 'SETOPTION', optionId: 1, stringId: 8 },
  { type: CXEINSTYPE.OPTCONDITION, typeName: 'OPTCONDITION' },
  { type: CXEINSTYPE.JUMPIF, typeName: 'JUMPIF', condValue: 1, jumpTarget: 6 },
  { type: CXEINSTYPE.LUACONDITION, typeName: 'LUACONDITION', luaFuncName: 'hasRod' },
  { type: CXEINSTYPE.QSDACTION, typeName: 'QSDACTION', qsdTriggerName: 'give-rod' },
  { type: CXEINSTYPE.CLOSE, typeName: 'CLOSE' },
];
const CHAT = {
  instructions: INSTRUCTIONS,
  strings: new Map([
    [
      'en',
      new Map([
        [7, 'Fishing today?'],
        [8, 'Yes.'],
      ]),
    ],
  ]),
  luaData: 'function hasRod() return 1 end',
};
/**
 * The constructor expects a reader that stands behind the magic, so the tests that call it
 * directly skip these bytes.
 */
const MAGIC_SIZE = 8;

test('gives program, strings and script back', () => {
  const file = encodeChat(CHAT);
  const reader = new BinaryReader(file.buffer);
  reader.seek(MAGIC_SIZE);
  expect(new NpcChatData(reader)).toEqual(CHAT);

  // Cutting the last 6 bytes removes the end block, a 2-byte type and a 4-byte length, so reading
  // runs on into a second body. Its instructions are added to those of the first.
  const twice = new Uint8Array([...file.slice(0, -6), ...file.slice(MAGIC_SIZE)]);
  const again = new BinaryReader(twice.buffer);
  again.seek(MAGIC_SIZE);
  expect(new NpcChatData(again).instructions).toEqual([...INSTRUCTIONS, ...INSTRUCTIONS]);
});

test('refuses another format in one message, to whoever listens', () => {
  // Only byte 7 changes, to the letter X, so the magic reads `CXE1000X`.
  const file = encodeChat(CHAT).fill(88, 7, 8);
  // Answers within the call, so the expectations need not wait.
  vi.stubGlobal('TORVLoader', {
    load: (_: string, read: (rh: BinaryReader) => void) => read(new BinaryReader(file.buffer)),
  });
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const [callback, errorCallback] = [vi.fn(), vi.fn()];
  NpcChatData.load('EVENT/A.CON', callback, errorCallback);
  // Without an error callback the same message goes to the console, hence one entry in each list
  // below.
  NpcChatData.load('EVENT/A.CON', callback);
  const message =
    'Unsupported conversation format (got `CXE1000X`, expected CXE1000) in `EVENT/A.CON` -- ' +
    'raw .CON files need a converter the client does not have yet.';
  expect(errorCallback.mock.calls).toEqual([[new Error(message)]]);
  expect(warn.mock.calls).toEqual([[message]]);
  expect(callback).not.toBeCalled();
  vi.unstubAllGlobals();
  warn.mockRestore();
});

test('damage ends in an error or in a conversation', () => {
  checkDamagedFiles<NpcChatData>({
    file: encodeChat(CHAT),
    load: (path, callback, errorCallback) => NpcChatData.load(path, callback, errorCallback),
  });
});
