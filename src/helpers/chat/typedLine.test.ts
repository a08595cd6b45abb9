/*
 * Follows a typed line through encoding, the choice of a channel and the request that leaves, and
 * checks the helpers for mentions and replies on the way. The server is a recorder: requests and
 * chat notices land in one `log`, so a case can also show that nothing was sent.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { EMOJI_GROUPS } from './EMOJI_GROUPS';
import { emojiDecode, emojiEncode } from './emoji';
import { ChatManager } from './GCM';
import { findMentions } from './mentions';
import { asBroadcastReply, asServerReply, type ChatTab, sendTypedLine } from './typedLine';

/** What was sent and what the player was told. */
let log: string[];

beforeEach(() => {
  log = [];
  const request =
    (name: string | symbol) =>
    (...args: string[]) =>
      log.push([name, ...args].join('|'));
  // Any method name answers with a recorder, and `push` returns the new length, so each request
  // counts as sent.
  const server = new Proxy({}, { get: (_, name) => request(name) });
  Object.assign(globalThis, { GCM: new ChatManager(), netGame: server, netWorld: server });
  vi.stubGlobal('MC', { accessLevel: 0, union: 1, clan: { exists: true } });
  vi.stubGlobal('GZM', { map: { recallToSafeGround: () => true } });
  GCM.on('system_message', ({ message }) => log.push(message));
});

// What is left in the field; null where the line stays as it was typed.
test.each<[ChatTab, string, string[], string | null]>([
  ['all', 'hi 😄', ['chatSay|hi :smile:'], ''],
  ['world', 'hi', ['chatShout|hi'], ''],
  ['party', 'hi', ['chatParty|hi'], ''],
  ['clan', 'hi', ['chatClan|hi'], ''],
  ['server', 'hi', ['chatServer|hi'], ''],
  ['server', '@Bobby hi', ['chatServer|@Bobby hi'], ''],
  ['server', '/mute x', ['chatSay|/mute x'], ''],
  ['server', '$flasks', ['chatTrade|flasks'], '$'],
  ['world', '@raid in 5', ['chatClan|raid in 5'], '@'],
  ['party', '~hi', ['chatUnion|hi'], '~'],
  ['all', '"Bob hi you', ['chatWhisper|Bob|hi you'], '"Bob '],
  ['all', '"Bob hił', ['chatWhisper|Bob|hi'], '"Bob '],
  ['all', '"Bobł hi', ['Names cannot contain "ł".'], null],
  ['all', '"Bob ', [], null],
  ['all', '!', [], null],
  ['all', 'Привет', [], null],
  ['clan', '/b @allison', ['chatSay|/b @allison'], ''],
  ['all', '/B @ALL', ['Only GMs can use @all.'], null],
  ['world', '/UNSTUCK now', ['Moved you back to the last solid ground you stood on.'], ''],
  ['world', '/unstucker', ['chatShout|/unstucker'], ''],
  ['all', '🤞'.repeat(300), ['That line is too long to send.'], null],
])('typed on the tab %s: case %#', (tab, typed, expected, left) => {
  // The 300 glyphs are only 600 characters as typed, so their refusal shows that the limit of 1000
  // applies to the encoded line. A whisper's name is checked before encoding: `ł` is dropped
  // there, and `"Bobł` would otherwise reach Bob.
  expect([sendTypedLine(typed, tab), log]).toEqual([left, expected]);
});

test.each([
  ['Hi @bob1, and @ALL', ['bob1', 'all']],
  ['mail@bob1 @bob @', []],
  [`@${'a'.repeat(20)} @${'b'.repeat(21)}`, ['a'.repeat(20)]],
  ['@anna@bella @@carl', ['anna', 'carl']],
])('%s mentions %j', (text, names) => {
  expect(findMentions(text).map(({ name }) => name)).toEqual(names);
});

test.each([
  ['hello', '/b @Anna hello', '@Anna hello'],
  ['/B   hello', '/b @Anna hello', '@Anna hello'],
  ['/b yes @anna', '/b yes @anna', 'yes @anna'],
  ['/bow @annabel', '/b @Anna /bow @annabel', '@Anna /bow @annabel'],
])('a reply to Anna keeps what was typed: %s', (typed, broadcast, server) => {
  expect([asBroadcastReply(typed, 'Anna'), asServerReply(typed, 'Anna')]).toEqual([broadcast, server]);
});

test('every emoji survives the wire', () => {
  const glyphs = EMOJI_GROUPS.flatMap(({ items }) => items.map(([glyph]) => glyph));
  expect(new Set(glyphs).size).toBe(92);
  // `latin1` keeps one byte a character, so anything above 255 left in the encoded text would come
  // back changed.
  const bytes = Buffer.from(emojiEncode(glyphs.join('')), 'latin1');
  expect(emojiDecode(bytes.toString('latin1'))).toBe(glyphs.join(''));
});

test.each([
  ['👍🏽 café’s \u2764', '👍 cafés '],
  [':SMILE: :smiley: :constructor:', '😄 😃 :constructor:'],
  ['a:30:smile:', 'a:30:smile:'],
])('%s arrives as %s', (typed, shown) => {
  // In `a:30:smile:` the match `:30:` uses up the colon before `smile`, so no code is left to
  // decode.
  expect(emojiDecode(emojiEncode(typed))).toBe(shown);
});
