/*
 * Tests the host from outside: first as child processes judged by what they print, then within the
 * test over raw sockets. The sockets write HTTP by hand, because many requests have to be sent
 * down one connection before any answer is read.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { text } from 'node:stream/consumers';
import { expect, it, onTestFinished } from 'vitest';
import { startHost } from './startHost';

/** Starts the host as `npm start` does, and answers what it says first. */
async function start(PORT: string): Promise<{ says: string; stop(): Promise<unknown> }> {
  // `silent` pipes the output to the test, and `fork` opens the channel whose end makes the host
  // exit.
  const child = fork('host/main.ts', { execArgv: ['--import', 'tsx'], env: { ...process.env, PORT }, silent: true });
  const ended = new Promise((done) => child.once('exit', done));
  const says = await new Promise<string>((done) => {
    let text = '';
    for (const stream of [child.stdout!, child.stderr!]) {
      stream.on('data', (piece) => {
        text += piece;
        // Output comes in pieces, so the gathered text is searched. "ready" marks a good start;
        // the messages about a port contain "PORT".
        if (/ready|PORT/.test(text)) done(text);
      });
    }
    // A child that ends without either word still settles the promise, so the test can't hang on
    // it.
    ended.then(() => done(text));
  });
  return {
    says,
    stop() {
      // A child that failed to start has already exited, and disconnecting a closed channel is an
      // error.
      if (child.connected) child.disconnect();
      return ended;
    },
  };
}

it('prints the address to open, or what is wrong with the port, and ends with whoever started it', async () => {
  const other = createServer().listen(0, '127.0.0.1');
  await new Promise((done) => other.once('listening', done));
  const taken = (other.address() as AddressInfo).port;

  // Port 0 lets the system pick a free one, `taken` is held by the server above, and "web" is no
  // number.
  const [good, busy, wrong] = await Promise.all([start('0'), start(`${taken}`), start('web')]);
  try {
    const address = /open (http:\S+)/.exec(good.says)?.[1];
    expect(await (await fetch(`${address}/config.js`)).text()).toContain('"production":true');
    for (const path of ['/', '/data/none', '/none', '/socket.io/?EIO=4&transport=polling']) {
      expect((await fetch(address + path)).headers.get('content-security-policy'), path).toContain("script-src 'self'");
    }
    expect(busy.says).toContain(`Port ${taken} is in use.`);
    expect(wrong.says).toContain('not "web"');
  } finally {
    other.close();
    await Promise.all([good.stop(), busy.stop(), wrong.stop()]);
  }
});

/**
 * Header lines in `more` bring their own line ends; the last one here closes the head.
 */
const get = (path: string, more = '') => `GET ${path} HTTP/1.1\r\nHost: host\r\n${more}\r\n`;

async function openHost() {
  const host = await startHost({ production: true });
  onTestFinished(() => host.close());
  const { port, hostname } = new URL(host.url);
  const call = (requests: string) => {
    // Without a listener, a connection reset by the host would throw and fail the test.
    const caller = connect(Number(port), hostname).on('error', () => {});
    caller.write(requests);
    return caller;
  };
  return { host, call };
}

it('answers one request of a connection at a time, however many it is sent at once', async () => {
  const { host, call } = await openHost();

  // One among them is refused by Node itself.
  const refused = get('/appversion', 'Expect: more\r\n');
  // Asks the host to close after this answer, as `text` waits for the end of the stream.
  const last = get('/appversion', 'Connection: close\r\n');
  const answers = await text(call(get('/appversion') + refused + get('/appversion').repeat(4998) + last));
  // 1 + 4998 + 1 requests are answered with the word, which splits the text into 5001 pieces; the
  // refused one adds none.
  expect(answers.split('minBuildStamp')).toHaveLength(5001);

  const underWay: string[] = [];
  host.faults.take = (path) => {
    underWay.push(path);
    return 'stall';
  };
  await once(call(get(`/data/3DDATA/STB/LIST_ZONE.STB?s=${host.sessions.mint()}`).repeat(50_000)), 'data');
  expect(underWay).toHaveLength(1);
});

it('lets a connection become the relay channel, and closes it when that is not what it asks for', async () => {
  const { call } = await openHost();
  const relay = '/socket.io/?EIO=4&transport=websocket';
  const open = new Set([relay, '/socket.iox', '/other']);
  const key = 'Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n';
  for (const path of open) {
    const caller = call(get('/appversion'));
    // The upgrade is sent after a first answer, so the connection has already served a plain
    // request.
    caller.once('data', () => caller.write(get(path, `Connection: Upgrade\r\nUpgrade: websocket\r\n${key}`)));
    caller.once('close', () => open.delete(path));
    onTestFinished(() => void caller.destroy());
  }
  await expect.poll(() => [...open]).toEqual([relay]);
});
