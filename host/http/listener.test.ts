/*
 * Sends thirty failing requests through a real server and checks what reaches the console.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test, vi } from 'vitest';
import { listener } from './listener';

test('a failure is written out once and without secrets, however often it is met', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const server = createServer(
    listener([
      async (_request, _response, { pathname }) => {
        // The message differs each time, so the failures count as one kind only if it is left out
        // of the comparison.
        throw new Error(`no room for ${pathname}`);
      },
    ]),
  ).listen(0, '127.0.0.1');
  onTestFinished(() => void server.close());
  await new Promise((done) => server.once('listening', done));

  for (let i = 1; i <= 30; i++) {
    const { status } = await fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}/data/${i}?s=secret`);
    expect(status).toBe(500);
  }
  // Of 30 failures the 1st and the 10th are written; the next would be the 100th.
  expect(log.mock.calls).toEqual([
    ['host: GET /data/1 failed', new Error('no room for /data/1')],
    ['host: GET /data/10 failed, the 10th time like this: Error: no room for /data/10'],
  ]);
});
