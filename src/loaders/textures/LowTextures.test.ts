/*
 * Drives the low texture service through its states with a fake fetch, fake timers and a skip
 * value that stands for the device's tier. Each test gets a new service; prepare or lowPathFor
 * starts the request, the answer function settles it, and settled lets the result reach the
 * service. The profiles array records what watchers were told, which happens only when the profile
 * changes.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { _LowTextures } from './LowTextures';

const INDEX = { root: '_texture-low/v1/', skip: 2, dirs: { '3DDATA/TERRAIN': ['GRASS.DDS'], constructor: ['A.DDS'] } };
/**
 * Its case differs from the index on purpose: the lookup ignores case, but the path that comes
 * back keeps it.
 */
const GRASS = '3Ddata/terrain/grass.dds';

let skip: number;
let textures: _LowTextures;
let profiles: string[];
/**
 * Settles the latest request only, as each fetch replaces it.
 */
let answer: (response: Response | Error) => void;
const log = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  skip = 2;
  profiles = [];
  log.mockClear();
  vi.stubGlobal('renderer', {});
  vi.stubGlobal('DDS', { qualityMipSkip: () => skip });
  vi.stubGlobal('fetch', (_url: string, { signal }: { signal: AbortSignal }) => {
    return new Promise((done, fail) => {
      answer = (response) => (response instanceof Error ? fail(response) : done(response));
      // An aborted request has to fail with the signal's reason, or the timeout case would wait
      // forever.
      signal.onabort = () => fail(signal.reason);
    });
  });
  vi.spyOn(console, 'info').mockImplementation(log);
  vi.spyOn(console, 'warn').mockImplementation(log);
  textures = new _LowTextures();
  // Registered first, so the profiles of the next watcher also prove that an error in one doesn't
  // stop the others.
  textures.watchProfile(() => {
    throw new Error('a watcher that throws');
  });
  textures.watchProfile((profile) => profiles.push(profile));
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/** Lets the fetch's answer reach the service. */
const settled = () => vi.advanceTimersByTimeAsync(0);

/**
 * The answer is given right after prepare, so the request must have been made by then. If one is
 * already under way, prepare starts no other and the answer goes to that one.
 */
async function open(index: unknown = INDEX): Promise<void> {
  textures.prepare();
  answer(new Response(typeof index === 'string' ? index : JSON.stringify(index)));
  await settled();
}

test('an index that was refused is asked for again once the session token is there', async () => {
  const tokenArrives = vi.fn();
  vi.stubGlobal('__tbAwaitFreshToken', (_used: unknown, tell: (arrived: boolean) => void) =>
    tokenArrives.mockImplementation(() => tell(true)),
  );
  textures.prepare();
  answer(new Response('', { status: 403 }));
  await settled();
  tokenArrives();
  await settled();
  // The service is still loading, so this answers the repeated request.
  await open();
  expect([textures.lowPathFor(GRASS), profiles]).toEqual([`_texture-low/v1/${GRASS}`, ['low']]);
});

test('copies serve only while the device is of the tier that they were made for', async () => {
  // Without a renderer the tier is unknown: nothing is fetched or told to watchers, and a later
  // call can still start.
  vi.stubGlobal('renderer', undefined);
  textures.prepare();
  expect(textures.profile()).toBeNull();
  vi.stubGlobal('renderer', {});
  skip = 1;
  expect([textures.lowPathFor(GRASS), textures.profile()]).toEqual([null, 'full']);

  skip = 2;
  // This call itself starts the request, but there is no copy to name until the index has arrived.
  expect(textures.lowPathFor(GRASS)).toBeNull();
  await open();
  expect(textures.lowPathFor(GRASS)).toBe(`_texture-low/v1/${GRASS}`);
  expect(textures.lowPathFor('3DDATA/TERRAIN/ROCK.DDS')).toBeNull();
  // The service notices a new tier only when asked, so the lowPathFor call is what tells the
  // watchers.
  skip = 0;
  expect(textures.lowPathFor(GRASS)).toBeNull();
  skip = 2;
  expect(textures.lowPathFor(GRASS)).not.toBeNull();
  expect(profiles).toEqual(['full', 'low', 'full', 'low']);
  expect(log.mock.calls).toEqual([['[textures] low texture set _texture-low/v1/: 2 textures, for mip skip 2']]);
});

test('a copy that fails is given up, and the set after eight', async () => {
  await open();
  textures.reportFailure(GRASS);
  expect([textures.lowPathFor(GRASS), textures.profile()]).toEqual([null, 'low']);
  // With the grass texture the eighth failure comes at i = 7 and switches the set off; the one
  // after it must not warn again.
  for (let i = 1; i < 9; i++) textures.reportFailure(`${i}`);
  expect([textures.lowPathFor('constructor/a.dds'), textures.profile()]).toEqual([null, 'full']);
  expect(profiles).toEqual(['low', 'full']);
  expect(log).toHaveBeenLastCalledWith(
    '[textures] 8 low texture copies failed to load; using the originals for the rest of this session',
  );
});

test.for<[what: string, response: Response | Error | undefined, reason: string | undefined]>([
  ['no set', new Response('', { status: 404 }), undefined],
  ['a failing host', new Response('', { status: 500 }), 'HTTP 500'],
  ['a lost connection', new TypeError('fetch failed'), 'network error'],
  ['silence', undefined, 'no answer after 20s'],
  ['no object', new Response('null'), 'not a texture-low index'],
  ['a folder too deep', indexWith({ root: '_texture-low/a/b/' }), 'not a texture-low index'],
  ['a folder elsewhere', indexWith({ root: '_texture-low/../' }), 'not a texture-low index'],
  ['an open folder', indexWith({ root: '_texture-low/a' }), 'not a texture-low index'],
  ['no skip', indexWith({ skip: '2' }), 'not a texture-low index'],
  ['no list', indexWith({ dirs: undefined }), 'not a texture-low index'],
])('%s leaves the full textures', async ([, response, reason]) => {
  textures.prepare();
  if (response) answer(response);
  else await vi.advanceTimersByTimeAsync(20_000);
  await settled();
  expect([textures.lowPathFor(GRASS), textures.profile()]).toEqual([null, 'full']);
  // Watchers hear 'low' first, because the profile counts on the set until the request has failed.
  expect(profiles).toEqual(['low', 'full']);
  expect(log.mock.calls).toEqual(reason ? [[`[textures] no low texture set: ${reason}`]] : []);
});

/**
 * Runs while the table above is built, so INDEX must be defined before it. JSON leaves out
 * undefined values, which is how the list goes missing.
 */
function indexWith(change: object): Response {
  return new Response(JSON.stringify({ ...INDEX, ...change }));
}
