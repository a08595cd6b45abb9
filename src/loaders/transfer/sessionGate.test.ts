/*
 * Runs the gate on fake timers and stubbed globals, and reads the outcome from one shared list.
 * The stubs and the waiters note in `seen` what happened to them, so one comparison checks both
 * the events and their order. The module keeps its state in its own variables and starts its timer
 * while it loads, so a test must set up its globals and call `install` before it touches any
 * `__tb` function.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const configure = vi.fn();
const seen: string[] = [];
let page: { cookie: string };

beforeEach(() => {
  vi.useFakeTimers();
  // Without this a second import would answer the module of the test before, with its gate already
  // open and its old token.
  vi.resetModules();
  configure.mockReset();
  seen.length = 0;
  page = { cookie: '' };
  vi.stubGlobal('document', page);
  vi.stubGlobal('NativeDataCache', { configure });
  vi.stubGlobal('NeededLoads', { retry: () => seen.push('what is missing') });
  vi.stubGlobal('reportError', ({ message }: Error) => seen.push(`reported: ${message}`));
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/**
 * The stubs come before the import, because the module asks `isGuest` for the cookie's name while
 * it loads.
 */
async function install({ guest = false, serverBase = '' } = {}) {
  vi.stubGlobal('DualClient', { isGuest: () => guest });
  vi.stubGlobal('config', { serverBase });
  await import('./sessionGate');
}

test('the first token opens the gate, in the order of the waiters, and a later one opens nothing twice', async () => {
  await install();
  configure.mockImplementation((token) => seen.push(`cache ${token}`));
  __tbWhenSession(() => seen.push('first'));
  __tbWhenSession(() => {
    throw new Error('a waiter that fails');
  });
  __tbWhenSession(() => seen.push('second'));
  vi.advanceTimersByTime(2000);
  expect(seen).toEqual([]);

  __tbSessionArrived('t1');
  // `splice(0)` hands over the notes and empties the list, so the next comparison starts afresh.
  expect(seen.splice(0)).toEqual(['cache t1', 'first', 'reported: a waiter that fails', 'second']);
  expect(page.cookie).toBe('tbsess=t1; path=/; SameSite=Strict');
  __tbWhenSession(() => seen.push('late'));
  // This reaches the four seconds of the opening timer. It passes no token, so the cache is set up
  // with t1 once more, but nothing is retried.
  vi.advanceTimersByTime(2000);
  __tbSessionArrived('t2');
  expect(seen).toEqual(['late', 'cache t1', 'cache t2', 'what is missing']);
  expect(page.cookie).toContain('tbsess=t2;');
  expect(__tbDataUrl('/data/a')).toBe('/data/a');
});

test('without a token the gate opens after four seconds, and who was refused hears of the late one', async () => {
  await install({ guest: true });
  __tbWhenSession(() => seen.push('open'));
  vi.advanceTimersByTime(3999);
  expect(seen).toEqual([]);
  vi.advanceTimersByTime(1);
  expect([seen, page.cookie, configure.mock.lastCall]).toEqual([['open'], '', [undefined]]);
  // No cookie was written, so the used token is undefined and the question waits until t1 comes.
  __tbAwaitFreshToken(__tbSessionToken(), (arrived) => seen.push(`again ${arrived}`));
  __tbSessionArrived('t1');
  expect([seen, page.cookie]).toEqual([
    ['open', 'again true', 'what is missing'],
    'tbsess2=t1; path=/; SameSite=Strict',
  ]);
});

test('a browser that keeps no cookies is told so once, and asks for nothing more', async () => {
  await install();
  // A cookie that swallows each write and reads as empty.
  vi.stubGlobal('document', Object.defineProperty({}, 'cookie', { get: () => '', set() {} }));
  vi.stubGlobal('__showFatalError', (text: string) => seen.push(text));
  __tbSessionArrived('t1');
  // The gate holds t1, but the cookie can't be restored: both questions end without an answer and
  // without a timer.
  for (const _file of ['a', 'b']) __tbAwaitFreshToken(__tbSessionToken(), (arrived) => seen.push(`again ${arrived}`));
  vi.advanceTimersByTime(30_000);
  expect(seen).toEqual([expect.stringContaining('blocks cookies')]);
});

test('an app puts the token into each address, and waits for a fresh one when it has lapsed', async () => {
  await install({ serverBase: 'https://data.example' });
  const ask = (used: string | undefined, name: string) =>
    __tbAwaitFreshToken(used, (arrived) => seen.push(`${name} ${arrived}`));

  expect(__tbDataUrl('/data/a')).toBe('/data/a');
  ask(undefined, 'before any');
  __tbSessionArrived('t1');
  expect([__tbDataUrl('/data/a'), __tbDataUrl('/data/a?v=2')]).toEqual(['/data/a?s=t1', '/data/a?v=2&s=t1']);

  // The gate already holds t1, which differs from t0. The answer comes from a timer of zero, so
  // not within the call.
  ask('t0', 'with an older one');
  expect(seen).toEqual(['before any true']);
  vi.advanceTimersByTime(0);
  expect(seen.splice(0)).toEqual(['before any true', 'with an older one true']);

  // Asked at 0 s, it gives up at 30 s. The next one asks at 15 s and would last until 45 s, so t2
  // at 30 s still reaches it.
  ask('t1', 'in vain');
  vi.advanceTimersByTime(15_000);
  ask('t1', 'in time');
  vi.advanceTimersByTime(15_000);
  __tbSessionArrived('t2');
  // Past the second one's own limit: its timer was cleared, and no false follows the true.
  vi.advanceTimersByTime(30_000);
  expect(seen).toEqual(['in vain false', 'in time true', 'what is missing']);
});
