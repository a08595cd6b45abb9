/*
 * Drives `sharedLoad` by hand: the fetch function only stores its `done` and `fail`, so the test
 * decides when and how each load ends. `heard` records the order of the answers.
 */
import { expect, test, vi } from 'vitest';
import { type SharedCache, sharedLoad } from './sharedLoad';

test('one load serves everybody, a failure is forgotten, and a callback that throws costs nobody else', async () => {
  const cache: SharedCache<string> = new Map();
  const loads: { done(value: string): void; fail(status: number): void }[] = [];
  const heard: string[] = [];
  const ask = (name: string, path = 'FX/SPARK.EFT', onError?: (status: number) => void) => {
    const callback = (value: string) => {
      heard.push(`${name} ${value}`);
      if (name === 'thrower') throw new Error('no');
    };
    sharedLoad(cache, path, callback, onError, (done, fail) => loads.push({ done, fail }));
  };
  const logged = vi.spyOn(console, 'error').mockReturnValue();

  ask('a');
  // Backslash and slash give the same key, so this caller joins the first load.
  ask('b', 'FX\\SPARK.EFT', (status) => heard.push(`b failed ${status}`));
  loads[0].fail(404);
  // The failure removed the entry, so this starts a second load, `loads[1]`.
  ask('thrower', 'FX//SPARK.EFT');
  ask('c');
  loads[1].done('spark');
  expect(heard.splice(0)).toEqual(['b failed 404', 'thrower spark', 'c spark']);
  expect(logged.mock.calls).toEqual([['sharedLoad: a callback for FX//SPARK.EFT threw', new Error('no')]]);
  logged.mockRestore();

  ask('d');
  expect(heard).toEqual([]);
  // The answer was queued as a microtask before this await, so it runs first.
  await Promise.resolve();
  expect([heard, loads.length]).toEqual([['d spark'], 2]);
});
