/*
 * Checks what each chat channel shows, sends and returns. Shown messages and server requests share
 * one log, so their order is tested too, and each test starts with a new manager and fake timers.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { ChatManager, type Message } from './GCM';

let chat: ChatManager;
/** What was shown and sent, in order. */
let log: string[];

beforeEach(() => {
  vi.useFakeTimers();
  log = [];
  chat = new ChatManager();
  // System messages have no sender, hence `error undefined:` in the expected lines. Without these
  // listeners, messages would collect in `unheard` while `netGame` is set.
  const show = ({ type, message, sender }: Message) => log.push(`${chat.types[type].name} ${sender?.name}: ${message}`);
  chat.on('game_message', show).on('system_message', show);
  // Answers any request by logging its name and arguments, such as `chatWhisper|Ann|see you`.
  const server = new Proxy(
    {},
    {
      get:
        (_, request) =>
        (...args: string[]) =>
          log.push([request, ...args].join('|')),
    },
  );
  Object.assign(globalThis, {
    netGame: server,
    netWorld: server,
    MC: { accessLevel: 0, union: 0, clan: { exists: false } },
  });
});

// A true result doesn't mean sent: the clan line is refused but dealt with, while the ally line
// warns and still goes out.
it.each<[channel: string, text: string, result: boolean, log: string[]]>([
  ['say', 'hello', true, ['chatSay|hello']],
  ['say', '', false, []],
  ['whisper', 'Ann see you', true, ['whisper To Ann: see you', 'chatWhisper|Ann|see you']],
  ['whisper', 'Ann', false, []],
  ['clan', 'hello', true, ['error undefined: You are not in a clan.']],
  ['ally', 'hello', true, ['error undefined: You are not in a union.', 'chatUnion|hello']],
  ['server', '   ', false, []],
  ['server', 'ring @ALL!', false, ['error undefined: Only GMs can use @all.']],
  ['server', 'mail me@all or @allan', true, ['chatServer|mail me@all or @allan']],
])('%s "%s"', (channel, text, result, expected) => {
  expect(chat.types.find(({ name }) => name === channel)!.sendFunc(text)).toBe(result);
  expect(log).toEqual(expected);
});

it('lets staff address everyone', () => {
  MC!.accessLevel = 300;
  expect(chat.server('@all: back in five')).toBe(true);
});

it('keeps a gap between server lines, whatever the device clock does', () => {
  expect(chat.server('one')).toBe(true);
  // 1500 ms is within the gap of 2000. The refused line doesn't restart it, so 600 ms later, at
  // 2100, the third passes although the date was set back.
  vi.advanceTimersByTime(1500);
  expect(chat.server('two')).toBe(false);
  vi.setSystemTime(0);
  vi.advanceTimersByTime(600);
  expect(chat.server('three')).toBe(true);
});

it('keeps the typed line while the connection is down', () => {
  globalThis.netGame = null;
  // The connection is checked before the author's own copy is shown, so the log stays empty.
  expect(chat.whisper('Ann hello')).toBe(false);
  expect(log).toEqual([]);
});
