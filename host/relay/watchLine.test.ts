import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Server } from 'socket.io';
import { afterAll, expect, test } from 'vitest';
import { Relay } from './Relay';

const http = createServer().listen(0, '127.0.0.1');
const io = new Server(http);
new Relay(io, { servers: [], graceMs: 0 });
afterAll(() => io.close());

const LONG_NAME = 'x'.repeat(900_000);

/** How many messages a page gets rid of that never asks for the answers. */
async function countHeard(message: string, most: number): Promise<number> {
  const address = `http://127.0.0.1:${(http.address() as AddressInfo).port}/socket.io/?EIO=4&transport=polling`;
  const { sid } = JSON.parse((await (await fetch(address)).text()).slice(1));
  const say = (body: string) => fetch(`${address}&sid=${sid}`, { method: 'POST', body });
  await say('40{}');
  let heard = 0;
  while (heard < most && (await say(message)).ok) heard++;
  return heard;
}

test.each([
  ['short answers', Array(20_000).fill('42["tc",1,"x",1]').join('\x1e')],
  ['long ones', `40/${LONG_NAME},`],
])('a page that leaves too many %s unread is given up', async (_what, message) => {
  expect(await countHeard(message, 60)).toBeLessThan(60);
});

test('a refusal repeats nothing of what was asked, and so costs little', async () => {
  expect(await countHeard(`42["tc",1,"${LONG_NAME}",1]`, 60)).toBe(60);
});
