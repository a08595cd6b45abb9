/*
 * Runs the quest bundle against a stubbed `fetch` and a stubbed loader. The tests follow the order
 * of registration and callbacks, every way in which a bundle is turned down, and the timeout.
 * Console lines from both levels are collected in one list, which shows the outcome, and the hooks
 * reset all shared state between tests.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ByteWriter } from '#sampleworld/formats/ByteWriter';
import { _QsdBundle } from './QsdBundle';

const PATH = '3DDATA/QUESTDATA/A.QSD';

/**
 * Builds the layout that the reader expects: magic, version, the index as JSON behind its length,
 * then the payload.
 */
function encodeBundle(index: object, payload: string, version = 1): Uint8Array<ArrayBuffer> {
  return new ByteWriter().text('TBQB').u32(version).u32Str(JSON.stringify(index)).text(payload).toBytes();
}

const registerBundle = vi.fn();
const lines: string[] = [];

beforeEach(() => {
  // The count starts at 0 for each test, so it can be compared with the size of one file.
  vi.stubGlobal('TORVLoader', { bytes: 0, registerBundle });
  for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockImplementation((line) => lines.push(line));
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  // Only the timeout test fakes the timers, but restoring them here also covers its failure.
  vi.useRealTimers();
  registerBundle.mockClear();
  lines.length = 0;
});

/**
 * Resolves as soon as the bundle calls back, whether it arrived or failed.
 */
const settled = (bundle: _QsdBundle) => new Promise<void>((resolve) => bundle.load(resolve));

test('registers the scripts in one request before it answers anybody, and answers later ones at once', async () => {
  // The payload has 4 bytes. The first entry covers bytes 1 to 3, `abc`; the second would end at 5
  // and is left out.
  const file = encodeBundle({ [PATH]: [1, 3], LOST: [2, 3] }, 'xabc');
  const fetch = vi.fn(async () => new Response(file));
  vi.stubGlobal('fetch', fetch);
  const bundle = new _QsdBundle();
  const order: string[] = [];
  bundle.load(() => order.push(`first, ${registerBundle.mock.calls.length} registered`));
  bundle.load(() => order.push('second'));
  await settled(bundle);
  bundle.load(() => order.push('at once'));
  // The first callback already sees the registration, and the last runs without any waiting.
  expect(order).toEqual(['first, 1 registered', 'second', 'at once']);

  const [prefix, files] = registerBundle.mock.calls[0];
  expect([prefix, [...files]]).toEqual([bundle.PREFIX, [[PATH, new TextEncoder().encode('abc').buffer]]]);
  expect([fetch.mock.calls.length, TORVLoader.bytes]).toEqual([1, file.length]);
  expect(lines).toEqual(['QsdBundle: entry out of range, ignoring LOST', 'QsdBundle: 1 quest scripts in one request']);
});

// The short bundle has 11 bytes, one less than the header. The last case has an index of 2 bytes
// and loses one, so 14 bytes are needed and 13 are there.
test.each<[reason: string, answer: () => Promise<Response>]>([
  ['HTTP 404', async () => new Response('', { status: 404 })],
  ['network error', async () => Promise.reject(new TypeError('Failed to fetch'))],
  ['unreadable bundle: short bundle (11 bytes)', async () => new Response('TBQB1234567')],
  ['unreadable bundle: bad magic `ABCD`', async () => new Response('ABCD12345678')],
  ['unreadable bundle: unsupported version 2', async () => new Response(encodeBundle({}, '', 2))],
  ['unreadable bundle: index overruns the bundle', async () => new Response(encodeBundle({}, '').slice(0, -1))],
])('releases its callers after: %s', async (reason, answer) => {
  vi.stubGlobal('fetch', answer);
  await settled(new _QsdBundle());
  expect(lines).toEqual([`QsdBundle: ${reason} -- falling back to per-file quest loads`]);
  expect(registerBundle).not.toBeCalled();
});

test('gives up after 20 seconds', async () => {
  vi.useFakeTimers();
  // Never answers by itself: it settles only when its signal is aborted, with the reason given
  // there.
  const silent = (_: string, { signal }: RequestInit) =>
    new Promise((_, reject) => signal!.addEventListener('abort', () => reject(signal!.reason)));
  vi.stubGlobal('fetch', silent);
  const released = settled(new _QsdBundle());
  await vi.advanceTimersByTimeAsync(20_000);
  await released;
  expect(lines).toEqual(['QsdBundle: no bundle after 20s -- falling back to per-file quest loads']);
});
