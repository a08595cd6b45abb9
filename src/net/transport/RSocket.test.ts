/*
 * Tests how game connections live through a lost relay channel, with `RSocket`, `RelayTransport`
 * and `chooseTransport` real and only the channel mocked. What the transport sends gathers in
 * `channel.sent`, and what the page hears gathers in `events` as short strings. `open` must run
 * first in a test, as it loads the modules afresh; `drop` and `comeBack` then play the channel's
 * loss and return.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { EventEmitter } from '../../util/EventEmitter';

/** A channel whose host knows the plain messages and nothing else. */
const channel = vi.hoisted(() => ({ connected: true, sent: [] as unknown[][], host: {} as EventEmitter }));
vi.mock('../../platform/RelayChannel', () => ({
  RelayChannel: class {
    socket = {};
    /**
     * Bound when the channel is constructed, so `open` has to put its new emitter in place before
     * it imports `chooseTransport`.
     */
    on = channel.host.on.bind(channel.host);
    onGame = this.on;
    get connected() {
      return channel.connected;
    }
    /**
     * `tell` and `send` share one list, which lets a test check the order between control messages
     * and game traffic.
     */
    tell = (...message: unknown[]) => channel.sent.push(message);
    send = this.tell;
    resume = (key: string) => channel.sent.push(['rr', key]);
    begin() {}
    repeatLost = () => true;
    renew = () => channel.sent.push(['renew']);
  },
}));

let events: string[];

/** The page's connection module anew, with one open connection. */
async function open(reconnectGraceMs?: unknown) {
  channel.host = new EventEmitter();
  vi.stubGlobal('config', { reconnectGraceMs });
  // The grace period is a static field, read once when `RSocket` loads; without fresh modules the
  // first setting would stay for all tests.
  vi.resetModules();
  await import('./chooseTransport');
  const { RSocket } = await import('./RSocket');
  const socket = new RSocket();
  for (const name of ['connect', 'end', 'error'] as const) {
    socket.on(name, (error?: { code?: string }) => events.push(error ? `${name} ${error.code}` : name));
  }
  for (const name of ['waiting', 'resumed', 'failed'] as const) {
    RSocket.reconnectEvents.on(name, (left?: number) => events.push(left ? `${name} ${left}` : name));
  }
  socket.connect('game', 1);
  // A hold needs a session key: with an empty one, a drop would fail the connections even when
  // armed.
  channel.host.emit('rs', 'old');
  channel.sent.length = events.length = 0;
  return { RSocket, socket };
}

function drop(): void {
  channel.connected = false;
  channel.host.emit('disconnect');
}

/** The host greets every channel with a new, empty session. */
function comeBack(): void {
  channel.connected = true;
  channel.host.emit('connect');
  channel.host.emit('rs', 'new');
}

const bytes = (value: number) => new Uint8Array([value]);

beforeEach(() => {
  events = [];
  channel.connected = true;
  // The clock mustn't start at 0, because a hold's `askedAt` of 0 means that no resume request is
  // out.
  vi.useFakeTimers({ now: 1000 });
  vi.stubGlobal('DualClient', { isGuest: () => false });
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  return () => vi.useRealTimers();
});

// Missing, negative and non-numeric settings fall back to 45 seconds, while numeric text counts.
// With 0 the hold is never armed, so the host is told nothing.
test.each([
  [undefined, 45_000],
  [-1, 45_000],
  ['soon', 45_000],
  ['3000', 3000],
  [0, 0],
])('a grace period of %s counts as %s', async (setting, graceMs) => {
  const { RSocket } = await open(setting);
  expect(RSocket.reconnectGraceMs).toBe(graceMs);
  RSocket.setReconnectHold(true);
  expect(channel.sent).toEqual(graceMs ? [['rh', 1]] : []);
});

test('without a hold, a lost channel fails every connection at once, and new ones too', async () => {
  const { socket } = await open();
  drop();
  socket.connect('game', 1);
  expect(events).toEqual(['error ERELAYDOWN', 'error ERELAYDOWN']);
});

test('a held session asks with its own key until it is answered, then sends what waited', async () => {
  const { RSocket, socket } = await open();
  const closed = new RSocket();
  closed.connect('game', 2);
  RSocket.setReconnectHold(true);
  channel.sent.length = 0;

  drop();
  vi.advanceTimersByTime(2000);
  // The queue keeps the first 2048 sends and drops the last two. The `end` after them is queued
  // regardless of the limit, so that the host still learns of it.
  for (let i = 0; i < 2050; i++) socket.send(bytes(i));
  closed.end();
  socket.connect('elsewhere', 1);
  expect(events).toEqual(['waiting 45000', 'waiting 44000', 'waiting 43000', 'error ERELAYDOWN']);
  // The refused `connect` delivered an error, which marked the socket as inactive.
  socket._active = true;

  comeBack();
  drop();
  comeBack();
  // The second drop keeps the running hold, and the hold keeps its own key: both requests name
  // 'old', although the host has sent 'new' in between.
  expect(channel.sent).toEqual([
    ['rh', 1],
    ['rr', 'old'],
    ['rh', 1],
    ['rr', 'old'],
  ]);

  channel.sent.length = events.length = 0;
  // This listener sends while 'resumed' is being emitted. Its packet must come after the whole
  // queue, or the stream would be out of order: 2048 sends, one end, then byte 99.
  RSocket.reconnectEvents.on('resumed', () => socket.send(bytes(99)));
  channel.host.emit('ro');
  expect(channel.sent).toHaveLength(2048 + 2);
  expect(channel.sent[0]).toEqual(['tp', 0, bytes(0)]);
  expect(channel.sent.slice(-2)).toEqual([
    ['tx', 1],
    ['tp', 0, bytes(99)],
  ]);
  expect(events).toEqual(['resumed']);
});

// Only the unanswered request leads to `renew`, since a late answer could still revive the
// session. The check runs once a second and wants more than 20 seconds, so it strikes at 21.
test.each([
  ['the grace period passes', () => vi.advanceTimersByTime(45_000), []],
  ['the host refuses', () => channel.host.emit('rf'), []],
  ['the host never answers', () => vi.advanceTimersByTime(21_000), [['renew']]],
])('a hold fails when %s', async (when, happens, lastSent) => {
  const { RSocket } = await open();
  RSocket.setReconnectHold(true);
  drop();
  if (when.startsWith('the host')) comeBack();
  happens();
  expect(events.slice(-2)).toEqual(['failed', 'error ERELAYDOWN']);
  // The first three messages are the arming and, after a return, the repeated arming and the
  // resume request.
  expect(channel.sent.slice(3)).toEqual(lastSent);
  const told = events.length;
  // The hold and its timer are gone, so neither a late answer nor more time may report anything
  // again.
  channel.host.emit('ro');
  vi.advanceTimersByTime(60_000);
  expect(events).toHaveLength(told);
});

test('giving up the hold fails it at once', async () => {
  const { RSocket } = await open();
  RSocket.setReconnectHold(true);
  drop();
  RSocket.setReconnectHold(false);
  expect(events.slice(-2)).toEqual(['failed', 'error ERELAYDOWN']);
  // The channel is down, so the host isn't told that the hold was given up.
  expect(channel.sent).toEqual([['rh', 1]]);
});
