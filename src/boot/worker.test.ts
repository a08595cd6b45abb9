/*
 * Runs the boot module once per table row, on a stubbed page whose service worker, caches and
 * location log each request into one list. That list must equal the row's third entry, order
 * included; the second entry overrides the page's globals.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.unstubAllGlobals());

const SECOND_SCREEN = { frameElement: { getAttribute: () => '2' } };
const APP = { Plugins: { TorvDataCache: {} } };

test.each([
  ['a browser registers the worker, and looks for a newer one', {}, ['register /sw.js', 'update']],
  [
    'data on another host is named to it',
    { config: { serverBase: 'https://data.example' } },
    ['register /sw.js?base=https%3A%2F%2Fdata.example', 'update'],
  ],
  ['nocache removes it with its caches', { config: { nocache: true } }, ['unregister', 'delete data']],
  ['clearcache does so too', { config: { clearcache: true } }, ['unregister', 'delete data']],
  [
    'a page that it controlled loads anew, once all is gone',
    { config: { nocache: true }, isControlled: true },
    ['unregister', 'delete data', 'reload'],
  ],
  ['so does an app with a cache of its own', { TorvBridge: APP }, ['unregister', 'delete data']],
  ['screen 2 leaves it alone', { config: { clearcache: true }, window: SECOND_SCREEN }, []],
])('%s', async (_name, globals, expected) => {
  const done: string[] = [];
  const serviceWorker = {
    async register(address: string) {
      done.push(`register ${address}`);
      return { update: async () => done.push('update') };
    },
    // `push` returns the new length, so this resolves to true, without which the removal wouldn't
    // reload the page.
    getRegistrations: async () => [{ unregister: async () => done.push('unregister') > 0 }],
    controller: 'isControlled' in globals ? {} : null,
  };
  const page = {
    config: {},
    navigator: { serviceWorker },
    location: { reload: () => done.push('reload') },
    caches: { keys: async () => ['data'], delete: (name: string) => done.push(`delete ${name}`) },
    // Runs the load handler at once; the active state and idle loader below let `update` follow
    // without a pause.
    addEventListener: (_load: string, run: () => void) => run(),
    StateManager: { _activeState: {} },
    TORVLoader: { inflight: 0 },
    ...globals,
  };
  for (const [name, value] of Object.entries(page)) vi.stubGlobal(name, value);
  vi.spyOn(console, 'log').mockReturnValue();
  // The module acts only while it loads, so a cached copy would do nothing in the second row.
  vi.resetModules();
  await import('./worker');
  // The import doesn't wait for the module's promises; one timer turn lets them settle.
  await new Promise((turn) => setTimeout(turn));
  expect(done).toEqual(expected);
});
