/*
 * Runs the cache's page side against a fake plugin, with fake timers in place of the real waits.
 * Each test calls install, which sets up the globals and only then imports the module, whose
 * import creates the NativeDataCache under test. Tests then configure it, ask for files and
 * compare the answers and the plugin's recorded calls.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

vi.mock('../textures/LowTextures', () => ({}));

/**
 * The capitals show that the check for a foreign data host ignores case.
 */
const BASE = 'HTTPS://data.example/data/';
const never = () => new Promise<never>(() => {});
const refuse = () => Promise.reject(new Error('The disk is full.'));

let profile: string | null;
let tellProfile: () => void;

beforeEach(() => {
  vi.useFakeTimers();
  // State such as 'off' lasts as long as the instance, so each test needs the module to be
  // evaluated afresh.
  vi.resetModules();
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockReturnValue();
  profile = null;
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/**
 * With null for operations there is no bridge, as in a browser; otherwise they replace single
 * plugin methods. Passing shared makes the page a guest, whose host global is that object.
 */
async function install(config: object = {}, operations: object | null = {}, shared?: object) {
  const plugin = {
    configure: vi.fn(async (_settings: object) => ({ dir: '/cache' })),
    resolve: vi.fn(async ({ path }: { path: string }): Promise<object> => ({ url: `local/${path}` })),
    clear: vi.fn(async () => ({ files: 0 })),
    ...operations,
  };
  vi.stubGlobal('config', { dataPath: BASE, ...config });
  vi.stubGlobal('TorvBridge', operations && { Plugins: { TorvDataCache: plugin } });
  vi.stubGlobal('DualClient', { isGuest: () => !!shared, hostGlobal: () => shared });
  vi.stubGlobal('LowTextures', {
    profile: () => profile,
    watchProfile: (watcher: () => void) => (tellProfile = watcher),
  });
  // Imported last, because the constructor calls LowTextures.watchProfile at once.
  await import('./NativeDataCache');
  return plugin;
}

/** All answers for one file within that time. */
async function answersFor(path: string, ms = 0): Promise<unknown[]> {
  // Collected in a list, so that a callback that runs twice or not at all fails the test as well.
  const answers: unknown[] = [];
  NativeDataCache.resolve(path, (url) => answers.push(url));
  // Even 0 ms lets the pending promises settle.
  await vi.advanceTimersByTimeAsync(ms);
  return answers;
}

// The columns are the config, the plugin's operations, the time to wait, the expected address and
// whether the cache stays available. A refusal counts as an answer, so a full disk leaves it
// available; 15 s of silence does not.
test.each<[string, object, object | null, number, string | null, boolean]>([
  ['an app', {}, {}, 0, 'local/A.DDS', true],
  ['a browser', {}, null, 0, null, false],
  ["data on the page's own origin", { dataPath: '/data/' }, {}, 0, null, false],
  ['nocache', { nocache: true }, {}, 0, null, false],
  ['an operator who opts out', { nativeDataCache: false }, {}, 0, null, false],
  ['a plugin that refuses its settings', {}, { configure: refuse }, 0, null, false],
  ['a plugin that never gets ready', {}, { configure: never }, 10_000, null, false],
  ['a full disk', {}, { resolve: refuse }, 0, null, true],
  ['an answer without an address', {}, { resolve: async () => ({ url: '' }) }, 0, null, true],
  ['a plugin that never answers', {}, { resolve: never }, 15_000, null, false],
  ['a wipe that fails', { clearcache: true }, { clear: refuse }, 0, 'local/A.DDS', true],
  ['a plugin that cannot wipe', { clearcache: true }, { clear: undefined }, 0, 'local/A.DDS', true],
])('%s', async (_what, config, operations, ms, url, staysAvailable) => {
  await install(config, operations);
  NativeDataCache.configure('token');
  expect([await answersFor('A.DDS', ms), NativeDataCache.isAvailable()]).toEqual([[url], staysAvailable]);
});

test('a late answer is not passed on, but shows that the plugin is alive', async () => {
  const plugin = await install();
  NativeDataCache.configure();
  plugin.resolve.mockImplementationOnce(() => new Promise((answer) => setTimeout(answer, 20_000, { url: 'late' })));
  // A.DDS gets null at 15 s and the plugin falls silent; its answer at 20 s lifts that. Without
  // this, B.DDS would get null without being asked for.
  expect([await answersFor('A.DDS', 20_000), await answersFor('B.DDS')]).toEqual([[null], ['local/B.DDS']]);
});

// Whatever does not parse to a number above 0 falls back to 3072; parsing cuts 1500.7 to 1500.
test.each([
  [undefined, 3072],
  ['0', 3072],
  ['-5', 3072],
  ['abc', 3072],
  ['1500.7', 1500],
])('a limit of %s is %i MB', async (dataCacheLimitMb, limitMb) => {
  const plugin = await install({ dataCacheLimitMb });
  NativeDataCache.configure();
  expect(plugin.configure.mock.calls).toEqual([[{ base: BASE, token: '', limitMb }]]);
});

test('it wipes once, follows token and textures, leaves mutable data alone, and stays off after a failure', async () => {
  const plugin = await install({ clearcache: true });
  NativeDataCache.configure('first');
  // The wipe is still running, so this only replaces the token; the plugin is first configured
  // afterwards, with 'second'.
  NativeDataCache.configure('second');
  expect(await answersFor('3DDATA/STB/LIST_NPC.STB')).toEqual([null]);
  NativeDataCache.configure('third');
  profile = 'low';
  // The plugin is ready and has not been told of 'low', so the watcher sends the last token again
  // with the profile.
  tellProfile();
  await vi.advanceTimersByTimeAsync(0);
  expect([plugin.clear.mock.calls.length, plugin.resolve.mock.calls]).toEqual([1, []]);
  expect(plugin.configure.mock.calls.flat()).toMatchObject([
    { token: 'second' },
    { token: 'third' },
    { token: 'third', textures: 'low' },
  ]);
  plugin.configure.mockImplementationOnce(refuse);
  NativeDataCache.configure('fourth');
  // Sent before the refusal of 'fourth' is known. Its success must not bring the cache back, since
  // 'off' is final.
  NativeDataCache.configure('fifth');
  await vi.advanceTimersByTimeAsync(0);
  expect(NativeDataCache.isAvailable()).toBe(false);
});

test("screen 2 borrows screen 1's cache, and keeps its token to itself", async () => {
  const plugin = await install(
    {},
    {},
    { isAvailable: () => true, resolve: (_: string, answer: (url: string) => void) => answer('shared') },
  );
  // A guest has no plugin, so this turns its own instance off, yet the shared cache still answers.
  NativeDataCache.configure('token');
  expect([NativeDataCache.isAvailable(), await answersFor('A.DDS'), plugin.configure.mock.calls]).toEqual([
    true,
    ['shared'],
    [],
  ]);
});
