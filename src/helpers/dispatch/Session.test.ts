/*
 * Drives an opened session with packets, socket events and a fake clock, and compares what the
 * player was told, in order. The ways to end are covered: an exit confirmed by the server, a lost
 * connection and a server that stays mute. Besides these it checks the countdown shown during a
 * reconnect and the whispers that no chat box has heard yet.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { serveTables } from '../../gamedata/testing/serveTables';
import { waits } from '../../states/login/waits';
import { openSession } from './testing/openSession';

let session: ReturnType<typeof openSession>;

beforeEach(() => {
  // The clock is faked before the session opens, so that the tests can move its timers and the age
  // of a notice.
  vi.useFakeTimers();
  for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockReturnValue();
  serveTables({});
  session = openSession();
});
afterEach(() => {
  // Ends a session that a test left open, which also takes its listeners off the shared reconnect
  // events. One that is already over no longer listens.
  session.gn.socket.emit('end');
  vi.useRealTimers();
});

// A notice counts as the reason while it is younger than 5000 ms: at 4999 the box says "Banned.",
// at 5000 the general text. The fourth row also has a stall open, and shows that the reason goes
// before the stall.
test.each<[string, object, number, string[]]>([
  ['as asked', { requested: true }, 0, ['login']],
  ['for another server', { requested: true, switchServer: true }, 0, ['server list', 'login']],
  [
    'behind a stall',
    { requested: true, offlineShop: true },
    0,
    ['login', expect.stringContaining('shop is still open')],
  ],
  ['right behind a notice', { requested: false, offlineShop: true }, 4999, ['login', 'box: Banned.']],
  ['long after one', { requested: false }, 5000, ['login', 'box: You were disconnected from the server.']],
])('an exit %s ends the session once', (_how, exit, noticeAge, expected) => {
  const { gn, wn, tell, told } = session;
  tell('chat_whisper', { senderName: 'Server', message: 'Banned.' });
  // A player's whisper must not replace the server's notice, or the fourth row would read "No
  // reason."
  tell('chat_whisper', { senderName: 'Ann', message: 'No reason.' });
  vi.advanceTimersByTime(noticeAge);
  told.length = 0;
  tell('exit', exit);
  // The session is over by now, so this must add nothing to what was told.
  tell('chat_whisper', { senderName: 'Ann', message: 'In the same read.' });
  for (const { socket } of [gn, wn]) socket.emit('end');
  expect(told).toEqual(expected);
  expect([netGame, netWorld]).toEqual([null, null]);
  for (const end of [gn.socket.end, wn.end]) expect(end).toHaveBeenCalledOnce();
});

test('two lost connections are told once, and what was about to be said is not', () => {
  const { gn, wn, tell, told } = session;
  tell('add_stat_reply', { statId: 0, value: 16 });
  // The first error ends the session and removes its listeners; the three socket events after it
  // must not add a second box.
  for (const { socket } of [wn, gn]) socket.emit('error', { message: 'Lost.' });
  for (const { socket } of [wn, gn]) socket.emit('end');
  vi.runAllTimers();
  expect(told).toEqual(['login', 'box: maintenance']);
});

test('what awaits the chat box ends with the session', () => {
  GCM.clearEventListeners();
  session.tell('chat_whisper', { senderName: 'Ann', message: 'Psst' });
  expect(GCM.unheard).toMatchObject([{ message: 'Psst' }]);
  session.tell('exit', { requested: true });
  expect(GCM.unheard).toEqual([]);
});

// Milliseconds are rounded to whole seconds first: 61.4 becomes 61 and 59.5 becomes 60. A negative
// rest reads as zero.
test.each([
  [61_400, '1:01'],
  [59_500, '1:00'],
  [-700, '0:00'],
])('%i ms left to reconnect read %s', (msLeft, left) => {
  RSocket.reconnectEvents.emit('waiting', msLeft);
  expect(ConnectionOverlay.show).toHaveBeenLastCalledWith(`Connection lost. Reconnecting... (${left} left)`);
});

test('a join is given up when the server is mute, but not while the line is down', () => {
  NetManager.joinZone(() => {});
  RSocket.reconnectEvents.emit('waiting', 45_000);
  vi.advanceTimersByTime(2 * waits.REPLY_MS);
  RSocket.reconnectEvents.emit('resumed');
  // The wait starts afresh when the line is back, so one millisecond short of the full time is
  // still quiet, however long the line was down.
  vi.advanceTimersByTime(waits.REPLY_MS - 1);
  expect(session.told).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(session.told).toEqual(['login', 'box: The server does not answer.']);
});
