/*
 * Runs the script loader in a fake page on a fake clock, against a host that misbehaves for 110
 * seconds and then sends the script whole. `walls` is how many messages the player should have had
 * by then; the reload must follow in every case, without a further message.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const wait = (seconds: number) => new Promise((done) => setTimeout(done, 1000 * seconds));
const sendWhole = async () => new Response('the script');

/** Sends a piece of the script every 20 seconds, until it is whole or cut. */
async function sendSlowly(pieces: number, isCut = false): Promise<Response> {
  const start = async (body: ReadableStreamDefaultController) => {
    for (let i = 0; i < pieces; i++) {
      await wait(20);
      body.enqueue(new Uint8Array(1000));
    }
    if (isCut) body.error(new Error('cut'));
    else body.close();
  };
  return new Response(new ReadableStream({ start }));
}

// Six pieces take 120 seconds, but each arrives within the 30 of patience, so there is no wall. A
// cut at 1000 bytes is news only the first time, after 20 seconds, so the wall comes at about 50.
test.each([
  ['is slow', () => sendSlowly(6), 0],
  ['is silent', () => wait(120).then(sendWhole), 1],
  ['refuses', async () => new Response('Bad gateway', { status: 502 }), 1],
  ['always cuts it at the same place', () => sendSlowly(1, true), 1],
])('a lost script is waited for, from a host that %s', async (_what, answer, walls) => {
  vi.useFakeTimers();
  const page = {
    config: {},
    document: { scripts: [{ src: 'https://torv.example/main.js' }], getElementById: () => ({ hidden: true }) },
    location: { origin: 'https://torv.example', reload: vi.fn() },
    sessionStorage: { getItem: () => null, setItem() {} },
    // Runs the listener at once, as if the page had just been parsed.
    addEventListener: (_loaded: string, run: () => void) => run(),
    fetch: vi.fn(answer),
    __showFatalError: vi.fn(),
  };
  for (const [name, value] of Object.entries(page)) vi.stubGlobal(name, value);
  vi.resetModules();
  await import('./scripts');
  const seen = () => [page.__showFatalError.mock.calls.length, page.location.reload.mock.calls.length];

  await vi.advanceTimersByTimeAsync(110_000);
  expect(seen()).toEqual([walls, 0]);
  page.fetch.mockImplementation(sendWhole);
  await vi.advanceTimersByTimeAsync(30_000);
  expect(seen()).toEqual([walls, 1]);
});
