/*
 * Checks the limits that watchLine and watchRequest keep, first on made-up lines under a faked
 * clock, then through a real Relay on local ports. The later tests share its servers, and all of
 * them share the queue inside watchLine. Pages speak the polling protocol by hand, so a test
 * decides when answers are fetched and whether they are read. Refused posts and closed connections
 * show the outcome.
 */
import { EventEmitter, once } from 'node:events';
import { createServer, get, type IncomingMessage, ServerResponse } from 'node:http';
import { type AddressInfo, createServer as createGame, type Socket } from 'node:net';
import { buffer, text } from 'node:stream/consumers';
import { Server } from 'socket.io';
import { afterAll, expect, test, vi } from 'vitest';
import { Relay } from './Relay';
import { watchLine, watchRequest } from './watchLine';

const game = createGame().listen(0, '127.0.0.1');
const http = createServer().listen(0, '127.0.0.1');
const io = new Server(http);
await Promise.all([game, http].map((server) => server.listening || once(server, 'listening')));
const portOf = (server: typeof game) => (server.address() as AddressInfo).port;
new Relay(io, {
  servers: [{ host: 'game', port: 1, at: { host: '127.0.0.1', port: portOf(game) } }],
  graceMs: 3_600_000,
});
afterAll(() => {
  game.close();
  return io.close();
});

const LONG_NAME = 'x'.repeat(900_000);
const LONG_ANSWER = `40/${LONG_NAME},`;

/** A page that polls, but asks for answers only when told to. */
async function openPage(hello = '40{}') {
  const address = `http://127.0.0.1:${portOf(http)}/socket.io/?EIO=4&transport=polling`;
  const { sid } = JSON.parse((await (await fetch(address)).text()).slice(1));
  const line = `${address}&sid=${sid}`;
  // False once the line is closed, as Engine.IO answers a post for an unknown sid with status 400.
  const say = async (body: string) => (await fetch(line, { method: 'POST', body })).ok;
  await say(hello);
  return {
    say,
    ask: () => new Promise<IncomingMessage>((done) => get(line, done)),
    /** How often it gets rid of a message. */
    async repeat(message: string, most: number): Promise<number> {
      let heard = 0;
      while (heard < most && (await say(message))) heard++;
      return heard;
    },
  };
}

test('whoever asks for much goes on one by one, unless they hang up, and a player never waits', () => {
  vi.useFakeTimers();
  const events: string[] = [];
  const [player, first, second] = ['player', 'first', 'second'].map((name) => {
    const socket = { pause: () => events.push(`${name} rests`), resume: () => events.push(name), on() {} };
    const line = Object.assign(new EventEmitter(), { id: name, transport: { socket } });
    watchLine(line as never);
    return line;
  });
  const say = (line: EventEmitter, packets: number) => {
    for (let i = 0; i < packets; i++) line.emit('packet', { type: 'message', data: '2["tp"]' });
  };
  const post = (name: string, headers = {}) => {
    const request = { method: 'POST', url: '/socket.io/?sid=player', headers } as IncomingMessage;
    const answer = new ServerResponse(request);
    watchRequest(request, answer, () => events.push(name));
    return answer;
  };

  // A round is 100 × 207 = 20,700 bytes of the 100,000 allowed. The count starts anew after 1001
  // ms, else the fifth round would make the player rest.
  for (let round = 0; round < 100; round++) {
    say(player, 100);
    vi.advanceTimersByTime(1001);
  }
  post('short', { 'content-length': '500' });
  say(first, 5000);
  say(second, 5000);
  // Without a content-length the size is NaN, which is not below the limit for short requests, so
  // this one has to wait.
  const givenUp = post('given up');
  post('long', { 'content-length': '5000' });
  post('endless');
  expect(events.splice(0)).toEqual(['short', 'first rests', 'second rests']);

  second.emit('close');
  givenUp.emit('close');
  events.length = 0;
  const turns: string[][] = [];
  // Runs until the queue is empty and `isMoving` is false again. A timer lost with the faked clock
  // would leave it true, and no long request of the later tests would be read.
  while (vi.getTimerCount() > 0) {
    vi.advanceTimersToNextTimer();
    if (events.length > 0) turns.push(events.splice(0));
  }
  expect(turns).toEqual([['first'], ['long'], ['endless']]);
  vi.useRealTimers();
});

test.each([
  ['short answers', Array(20_000).fill('42["tc",1,"x",1]').join('\x1e')],
  ['long ones', LONG_ANSWER],
])('a page that leaves too many %s unread is given up', async (_what, message) => {
  const page = await openPage();
  // The limit is 33,554,432 bytes. Long answers of some 900,200 each pass it at about the 38th;
  // for short ones, 20,000 answers a post count 4,000,000 even without their data.
  expect(await page.repeat(message, 60)).toBeLessThan(60);
});

test('so is one that asks for them and reads nothing, with all that was kept for it', async () => {
  const page = await openPage();
  const dialled = once(game, 'connection') as Promise<[Socket]>;
  await page.say('42["rh",1]\x1e42["tc",1,"game",1]');
  const [connection] = await dialled;
  const hungUp = once(connection.resume(), 'close');

  expect(await page.repeat(LONG_ANSWER, 30)).toBe(30);
  const answer = await page.ask();
  // Thirty answers are some 27 million bytes, so this batch alone would pass as the first did. The
  // unread rest of the polled answer takes the sum over the limit.
  expect(await page.repeat(LONG_ANSWER, 30)).toBeLessThan(30);
  await expect(buffer(answer)).rejects.toThrow('aborted');
  await hungUp;
});

test('a refusal repeats nothing of what was asked, and so costs little', async () => {
  const page = await openPage();
  expect(await page.repeat(`42["tc",1,"${LONG_NAME}",1]`, 60)).toBe(60);
});

// All five ask for the main namespace: after the leading 4 a blank counts as 0, since Number(' ')
// is 0, and `/,` names no other.
test.each(['40', '40{}', '400', '40/,', '4 '])(
  'a line that asks for two sessions at once, with %j, gets none',
  async (wish) => {
    const granted = vi.fn();
    io.on('connection', granted);
    const page = await openPage(`${wish}\x1e${wish}`);
    expect(await page.say('42["rh",1]')).toBe(false);
    expect(granted).not.toHaveBeenCalled();
  },
);

test('of connections that no game server answers, the oldest makes room', async () => {
  const dialled = once(game, 'connection') as Promise<[Socket]>;
  await (await openPage()).say('42["tc",1,"game",1]');
  const [oldest] = await dialled;
  const hungUp = once(oldest.resume(), 'close');
  const dials = Array.from({ length: 12 }, (_, i) => `42["tc",${i},"game",1]`).join('\x1e');
  // 1000 / 12 is 83.3, so 84 pages dial 12 times each, 1008 in all.
  for (let i = 0; i < 1000 / 12; i++) await (await openPage()).say(dials);
  await hungUp;
});

test('connections count until they have closed, however soon the page hangs up', async () => {
  const page = await openPage();
  await page.say(Array(100).fill('42["tc",1,"game",1]\x1e42["tx",1]').join('\x1e'));
  const refusals = (await text(await page.ask())).match(/"te"/g);
  // A hang-up takes effect later than the next request in the same payload, so 12 get through and
  // 88 are refused.
  expect(100 - refusals!.length).toBe(12);
});

test('long requests are read one by one, with time for others in between', async () => {
  let round = 0;
  const count = () => {
    round++;
    rounds = setImmediate(count);
  };
  let rounds = setImmediate(count);
  const heardIn: number[] = [];
  io.engine.on('connection', (line: EventEmitter) =>
    line.once('data', () => line.once('data', () => heardIn.push(round))),
  );
  const pages = await Promise.all(Array.from({ length: 20 }, () => openPage()));
  // 100 × 10 characters and 99 separators make 1099 bytes, just over the 1024 from which a request
  // waits its turn.
  const long = Array(100).fill('42["rh",1]').join('\x1e');
  expect(await Promise.all(pages.map(({ say }) => say(long)))).not.toContain(false);
  clearImmediate(rounds);
  expect(new Set(heardIn).size).toBe(pages.length);
});
