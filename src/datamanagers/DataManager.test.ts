/*
 * Checks how keyed data is loaded once, shared, and asked for again after a failure. The reader
 * loads nothing: it records each request in `loads`, and the test answers through `done` or
 * `failed` whenever it likes. A retry appends a new entry, so `loads.at(-1)` is the latest
 * request. What the player would be told collects in `shown`, and fake timers stand in for the
 * pauses.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { FailureCallback } from '../loaders/types';
import { DataCache } from './DataCache';
import { DataManager } from './DataManager';
import { _NeededLoads } from './missing/NeededLoads';

interface Load {
  path: string;
  done: (value: string) => void;
  failed: FailureCallback;
}

let loads: Load[];
let shown: string[];
/**
 * The cast hides the third parameter, which `register` doesn't accept by type; DataManager passes
 * the failure callback all the same.
 */
const reader = {
  load: (path: string, done: (value: string) => void, failed: FailureCallback) =>
    void loads.push({ path, done, failed }),
} as { load(path: string, done: (value: string) => void): void };

beforeEach(() => {
  vi.useFakeTimers();
  loads = [];
  shown = [];
  const show = (paths: readonly string[], retrying: boolean) =>
    shown.push(paths.join() + (retrying && paths.length ? ' …' : ''));
  // DataManager looks up the global `NeededLoads` when it loads, so a new one for each test
  // carries no failures over.
  vi.stubGlobal('NeededLoads', new _NeededLoads(show));
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

function managerOf(...keys: string[]): DataManager<Record<string, string>> {
  const manager = new DataManager<Record<string, string>>();
  for (const key of keys) manager.register(key, reader, `${key}.STB`);
  return manager;
}

test('loads each key once and answers in the order of the names', () => {
  const manager = managerOf('a', 'b');
  const answered = vi.fn();
  manager.get('a');
  // A name may be repeated: `values` is filled by position, so B arrives both first and last
  // although it was loaded once.
  manager.get('b', 'a', 'b', answered);
  expect(loads.map((load) => load.path)).toEqual(['a.STB', 'b.STB']);
  expect([manager.getIfLoaded('a'), manager.getIfLoaded('no such key')]).toEqual([null, null]);
  expect(() => manager.getNow('a')).toThrow('Attempted to getNow an unloaded data resource (a).');

  loads[0].done('A');
  expect(answered).not.toHaveBeenCalled();
  loads[1].done('B');
  expect(answered).toHaveBeenCalledExactlyOnceWith('B', 'A', 'B');
  manager.get('a', answered);
  expect(answered).toHaveBeenLastCalledWith('A');
  expect(manager.getNow('b')).toBe('B');
});

test('an unknown key is refused, a known one is never replaced', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const manager = managerOf('a', 'a');
  expect(warn).toHaveBeenCalledExactlyOnceWith('Attempted to register alread registered data resource.');
  // The names are taken in order, so the load of `a` has begun by the time `b` throws; hence the
  // one load below.
  expect(() => manager.get('a', 'b', () => {})).toThrow('Attempted to retrieve unregistered data resource (b).');
  expect(loads).toHaveLength(1);
});

test('a waiter that throws keeps nobody else waiting', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const manager = managerOf('a');
  const answered = vi.fn();
  manager.get('a', () => {
    throw new Error('broken');
  });
  manager.get('a', answered);
  loads[0].done('A');
  expect(answered).toHaveBeenCalledWith('A');
});

test('a cache of files knows a path by either slash, and keeps the lane of the first request', () => {
  const load = vi.fn();
  const cache = new DataCache({ load });
  // The second request finds the entry of the first, so its `priority` is dropped. The third
  // differs in case and is loaded separately.
  cache.get('A\\B.QMO');
  cache.get('A/B.QMO', () => {}, { priority: true });
  cache.get('a/b.qmo');
  expect(load.mock.calls.map(([path, , options]) => [path, options])).toEqual([
    ['A/B.QMO', undefined],
    ['a/b.qmo', undefined],
  ]);
});

test('a file that can not be had is asked for with growing pauses, then by the player', () => {
  const manager = managerOf('a', 'b');
  const answered = vi.fn();
  manager.get('a', 'b', answered);
  loads[1].failed(404);
  expect(shown.at(-1)).toBe('b.STB');

  // Puts the request for `a` last, where each retry will be appended too; `b` got a 404 and isn't
  // retried by the clock.
  loads.reverse();
  for (const pause of [2, 5, 15, 30, 60]) {
    loads.at(-1)!.failed(503);
    const asked = loads.length;
    vi.advanceTimersByTime(pause * 1000 - 1);
    expect(loads).toHaveLength(asked);
    vi.advanceTimersByTime(1);
    expect(loads).toHaveLength(asked + 1);
  }
  // The sixth failure ends the automatic tries: 2 first requests and 5 retries make 7, however
  // much time passes.
  loads.at(-1)!.failed(0);
  vi.advanceTimersByTime(1e9);
  expect(loads).toHaveLength(7);
  expect(shown.at(-1)).toBe('b.STB,a.STB');

  NeededLoads.retry();
  expect(shown.at(-1)).toBe('b.STB,a.STB …');
  // The retry asked for both files in the order shown, `b` and then `a`, so the last request
  // belongs to `a`.
  loads.at(-1)!.done('A');
  loads.at(-2)!.done('B');
  expect(answered).toHaveBeenCalledExactlyOnceWith('A', 'B');
  expect(shown.at(-1)).toBe('');
});

test('who has waited long hears of the first failure, and of none that was waved away', () => {
  const manager = managerOf('quick', 'slow', 'last');
  manager.get('quick', 'slow', 'last');
  loads[0].failed(0);
  expect(shown.at(-1)).toBe('');
  // `quick` failed at once and stayed unmentioned; `slow` fails for the first time after 30
  // seconds and is shown without any retry.
  vi.advanceTimersByTime(30_000);
  loads[1].failed(0);
  expect(shown.at(-1)).toBe('slow.STB');

  NeededLoads.dismiss();
  vi.advanceTimersByTime(2_000);
  loads.at(-1)!.failed(0);
  expect(shown.at(-1)).toBe('');
  loads[2].failed(404);
  expect(shown.at(-1)).toBe('last.STB');
});

test('a zone that was left asks for nothing more', () => {
  const manager = managerOf('a', 'b');
  manager.get('a', 'b');
  loads[0].failed(404);
  manager.dispose();
  // A failure that arrives after `dispose` must neither schedule a retry nor show up.
  loads[1].failed(0);
  vi.advanceTimersByTime(1e9);
  NeededLoads.retry();
  expect(loads).toHaveLength(2);
  expect(shown.at(-1)).toBe('');
});
