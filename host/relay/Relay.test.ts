/*
 * Runs the page's RSocket, a Relay and a small game server in one process, with a Line between
 * page and relay that can be cut and restored. Both ends keep what they sent and heard in `game`
 * and `page`, so comparing the strings shows whether bytes were lost, repeated or swapped. A test
 * calls `start`, mostly goes on with `play`, then harms the line and waits for the page's events.
 * `start` also sets the shared `close`, which runs after each test.
 */
import { createServer as createHttp } from 'node:http';
import { type AddressInfo, createServer, type Socket } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
import { Server } from 'socket.io';
import { io as openChannel } from 'socket.io-client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Line } from '../../journeys/support/Line';
import { Relay } from './Relay';

/** A game server that talks all the time, and keeps what it hears. */
const game = { heard: '', sent: '', open: 0, socket: undefined as Socket | undefined };
const server = createServer((socket) => {
  game.socket = socket;
  game.open += 1;
  // Each piece is the length of all that was said before it, so the stream runs 0,2,4,6,8,10,13,
  // and a gap, repeat or swap changes the text.
  const talk = setInterval(() => {
    const piece = `${game.sent.length},`;
    game.sent += piece;
    socket.write(piece);
  }, 3);
  socket.on('data', (bytes) => {
    game.heard += bytes;
  });
  socket.on('error', () => {});
  socket.on('close', () => {
    game.open -= 1;
    clearInterval(talk);
  });
});

/** Only how long to wait at most: a busy machine is slow. */
const until = (happened: () => boolean) => vi.waitUntil(happened, 30_000);

type Hold = (on: boolean) => void;

let io: Server;
let relay: Relay;
let line: Line;
let close: () => void;

/** The page's own connection code, against a real relay behind a line that can be cut. */
async function start(graceMs: number, hostGraceMs = 2000, pingTimeout = 200) {
  Object.assign(game, { heard: '', sent: '' });
  await new Promise<void>((done) => server.listen(0, done));
  const { port } = server.address() as AddressInfo;
  const http = createHttp();
  io = new Server(http, { pingInterval: 100, pingTimeout });
  // Pages ask for `game` on port 1; `at` leads that to the port the system picked above.
  relay = new Relay(io, {
    servers: [{ host: 'game', port: 1, at: { host: '127.0.0.1', port } }],
    graceMs: hostGraceMs,
  });
  await new Promise<void>((done) => http.listen(0, done));
  line = await Line.to({ url: `http://127.0.0.1:${(http.address() as AddressInfo).port}` });

  vi.stubGlobal('config', { serverBase: `http://127.0.0.1:${line.port}`, reconnectGraceMs: graceMs });
  // Without this, the imports below would return the modules loaded by the test before, under its
  // config.
  vi.resetModules();
  await import('#src/net/transport/chooseTransport');
  const { RSocket } = await import('#src/net/transport/RSocket');
  await until(() => __tbSocketIo.connected);
  close = () => {
    __tbSocketIo.disconnect();
    relay.close();
    line.close();
    void io.close();
    server.close();
  };
  return RSocket;
}

beforeEach(() => {
  vi.stubGlobal('DualClient', { isGuest: () => false });
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
});

afterEach(() => {
  close();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * Talks every 3 ms until `stop`. It returns after the first event, so `page.events` normally holds
 * 'connect' by then.
 */
async function play(RSocket: Awaited<ReturnType<typeof start>>) {
  const socket = new RSocket();
  const page = { heard: '', sent: '', events: [] as string[] };
  for (const event of ['connect', 'end', 'error'] as const) socket.on(event, () => page.events.push(event));
  socket.on('data', (bytes) => {
    page.heard += Buffer.from(bytes);
  });
  for (const event of ['resumed', 'failed'] as const) RSocket.reconnectEvents.on(event, () => page.events.push(event));
  socket.connect('game', 1);
  await until(() => page.events.length > 0);
  const talk = setInterval(() => {
    const piece = `${page.sent.length};`;
    page.sent += piece;
    socket.send(Buffer.from(piece));
  }, 3);
  return { socket, page, stop: () => clearInterval(talk) };
}

/** Cuts the line once more, the moment the page or the host says this word of the resume. */
async function cutAgainAt(word: 'rr' | 'ro'): Promise<void> {
  line.cut();
  await wait(50);
  line.restore();
  await new Promise<void>((done) => {
    // The page sends `rr` and receives `ro`, so the listener sits on both directions. It takes
    // itself off before the cut, or the next attempt to resume would be cut as well.
    const listener = (name: string) => {
      if (name !== word) return;
      __tbSocketIo.offAny(listener).offAnyOutgoing(listener);
      line.cut();
      done();
    };
    __tbSocketIo.onAny(listener).onAnyOutgoing(listener);
  });
}

/** Longer than the heartbeat allows: on waking, the page sends before it notices that the line is lost. */
function sleep(): void {
  // The empty loop blocks the whole process: 400 ms is more than the ping interval of 100 ms and
  // the timeout of 200 ms together.
  const end = Date.now() + 400;
  while (Date.now() < end);
  line.cut();
}

/** Cuts the line. When it is back, the faster channel needs another moment. */
function refuseFastChannel(): void {
  // Polling requests pass. The first websocket request is refused and removes the check, so a
  // later one gets through.
  io.engine.opts.allowRequest = ({ url }, answer) => {
    const isFast = url!.includes('transport=websocket');
    if (isFast) delete io.engine.opts.allowRequest;
    answer(null, !isFast);
  };
  line.cut();
}

test.each([
  ['is cut', () => line.cut()],
  ['goes dead silently', () => line.silence()],
  ['is cut while the page sleeps', sleep],
  ['is closed by the host', () => io.disconnectSockets(true)],
  ['is cut, and refuses the faster channel once', refuseFastChannel],
  ['is cut again as the page asks to resume', () => cutAgainAt('rr')],
  ['is cut again as the host resumes', () => cutAgainAt('ro')],
])('every byte arrives once and in order when the line %s', async (_how, harm) => {
  const RSocket = await start(5000);
  const { page, socket, stop } = await play(RSocket);
  RSocket.setReconnectHold(true);
  for (let round = 0; round < 3; round++) {
    await wait(100);
    await harm();
    await until(() => !__tbSocketIo.connected);
    // Cleared once the loss is noticed, so what follows is this round's outcome alone: one
    // 'resumed', with no error or second 'connect'.
    page.events.length = 0;
    line.restore();
    await until(() => page.events.length > 0);
    expect(page.events).toEqual(['resumed']);
  }
  stop();
  // The page has stopped talking but the game server hasn't. The page's words can be compared
  // whole, while what it heard is only a beginning of `game.sent`.
  const said = game.sent.length;
  await until(() => page.heard.length >= said && game.heard.length >= page.sent.length);
  expect(game.heard).toBe(page.sent);
  expect(game.sent.startsWith(page.heard)).toBe(true);
  await until(() => __tbSocketIo.io.engine.transport.name === 'websocket');
  socket.end();
  await until(() => game.open === 0);
});

test('what a server says meanwhile is held back, however much, and none of it is lost', async () => {
  const RSocket = await start(5000, 5000, 10_000);
  const { page, stop } = await play(RSocket);
  RSocket.setReconnectHold(true);
  line.cut();
  await until(() => !__tbSocketIo.connected);
  // 12 MiB is three times the 4 MiB past which the relay pauses its game connections, and below
  // the 32 MiB at which it gives the page up.
  const speech = 'x'.repeat(12 << 20);
  game.sent += speech;
  game.socket!.write(speech);
  await wait(300);
  expect(game.socket!.writableLength).toBeGreaterThan(0);
  line.restore();
  await until(() => page.heard.length > speech.length);
  expect(game.sent.startsWith(page.heard)).toBe(true);
  stop();
});

test('a session is kept although the line was cut before the page could ask for it', async () => {
  const RSocket = await start(5000);
  const { page, stop } = await play(RSocket);
  RSocket.setReconnectHold(true);
  // Nothing waits between the hold and the cut, so the page's `rh` may be lost. The host must keep
  // the session anyway, because the page counts what it gets.
  line.cut();
  await until(() => !__tbSocketIo.connected);
  line.restore();
  await until(() => page.events.length > 1);
  expect(page.events.slice(0, 2)).toEqual(['connect', 'resumed']);
  stop();
});

test.each([
  ['without a hold', () => {}, () => {}],
  ['and gives up waiting', (hold: Hold) => hold(true), (hold: Hold) => hold(false)],
])('a page that loses its line %s ends its game connections as soon as it is back', async (_how, before, after) => {
  // The host keeps a lost page's connections for 60 s, twice what `until` waits, so their end
  // below can't come from that time running out.
  const RSocket = await start(5000, 60_000);
  const { page, stop } = await play(RSocket);
  before(RSocket.setReconnectHold);
  line.cut();
  await until(() => !__tbSocketIo.connected);
  after(RSocket.setReconnectHold);
  expect(page.events.at(-1)).toBe('error');
  expect(game.open).toBe(1);
  line.restore();
  await until(() => game.open === 0);
  stop();
});

test('a page that hangs up on a busy server is heard to its last word, and hears no more itself', async () => {
  const RSocket = await start(5000);
  const { page, socket, stop } = await play(RSocket);
  RSocket.setReconnectHold(true);
  line.cut();
  await until(() => !__tbSocketIo.connected);
  await wait(50);
  stop();
  socket.end();
  const heard = page.heard.length;
  // Paused, the server leaves the page's last words unread. The relay gives it 5 s after the
  // hang-up before destroying the connection.
  game.socket!.pause();
  line.restore();
  await until(() => page.events.includes('resumed'));
  await wait(100);
  game.socket!.resume();
  await until(() => game.open === 0);
  expect(game.heard).toBe(page.sent);
  expect(page.heard).toHaveLength(heard);
});

test('a player who connects anew the moment the session is lost is held like before', async () => {
  const RSocket = await start(5000);
  const { page, socket, stop } = await play(RSocket);
  RSocket.setReconnectHold(true);
  socket.once('error', () => socket.connect('game', 1));
  // In the first round the host drops its sessions during the cut, so resuming fails and the error
  // handler connects anew. The second is a plain cut, which the new connection must outlive
  // without another `setReconnectHold`.
  for (const happens of [() => relay.close(), () => {}]) {
    await wait(100);
    line.cut();
    await until(() => !__tbSocketIo.connected);
    happens();
    page.events.length = 0;
    line.restore();
    await until(() => ['connect', 'resumed'].includes(page.events.at(-1)!));
  }
  expect(page.events).toEqual(['resumed']);
  stop();
});

// As text, '1' would give the same key `game:1` as the real port in the relay's map; its check of
// the type keeps the two apart.
test.each([Number.NaN, '1', undefined])('a request for the port %s is refused, not left waiting', async (port) => {
  const RSocket = await start(5000);
  const socket = new RSocket();
  const refusal = new Promise((done) => socket.on('error', done));
  socket.connect('game', port as number);
  expect(await refusal).toMatchObject({ code: 'ECONNREFUSED' });
});

test('a page that sends nonsense disturbs nobody, and reaches nothing but the game servers', async () => {
  const RSocket = await start(5000);
  const { page, stop } = await play(RSocket);
  RSocket.setReconnectHold(true);
  // Turning this into a string or number throws, as neither member is a function.
  const odd = { toString: 1, valueOf: 1 };
  const heard: unknown[] = [];
  // The relay takes an object for a page that doesn't count and 0 for one that does, so both ways
  // of sending are tried.
  for (const received of [odd, 0]) {
    const hostile = openChannel(`http://127.0.0.1:${line.port}`, { forceNew: true, auth: { received } });
    hostile.onAny((name, ...rest) => name === 'te' && rest[0] === 1 && heard.push(rest[1].code));
    for (const name of ['tc', 'tp', 'tx', 'rh', 'rr']) {
      for (const rest of [[], [odd, odd], [0, odd, odd], [0, 'game', odd], ['__proto__']]) hostile.emit(name, ...rest);
    }
    // Anew, should a busy machine lose the channel
    hostile.on('connect', () => hostile.emit('tc', 1, '127.0.0.1', line.port));
    // Something does listen on the line's port, but it isn't among the relay's servers, so a
    // refusal must come back.
    await until(() => heard.length > 0);
    heard.length = 0;
    hostile.disconnect();
  }
  const before = page.heard.length;
  await until(() => page.heard.length > before);
  // A busy machine may well lose the channel meanwhile
  expect(page.events.filter((event) => event !== 'resumed')).toEqual(['connect']);
  stop();
});
