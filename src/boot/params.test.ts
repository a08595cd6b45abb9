/*
 * Runs the address parser once for each hash and compares the whole `config` that it leaves.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.unstubAllGlobals());

test.each([
  ['', {}, { debug: true }],
  ['#', {}, { debug: true }],
  ['#nocache,state=empty,note=a=b', {}, { nocache: true, state: 'empty', note: 'a=b', debug: true }],
  [
    '#lowspec,debug,state=empty,textureQuality=low',
    { production: true },
    { production: true, lowspec: true, textureQuality: 'low' },
  ],
])('an address ending in "%s"', async (hash, config, expected) => {
  // The parsing happens on import, so a module still cached would do nothing for the next row.
  vi.resetModules();
  vi.stubGlobal('location', { hash });
  vi.stubGlobal('config', config);
  await import('./params');
  expect(config).toEqual(expected);
});
