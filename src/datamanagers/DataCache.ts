/*
 * Puts an IndexedCache in front of a reader, so that a path is loaded on its first request and
 * later callers share the value.
 */
import type { LoadOptions } from '../loaders/types';
import { normalizePath } from '../util/normalizePath';
import { IndexedCache } from './IndexedCache';

interface CacheableReader<T> {
  load(path: string, callback: (value: T) => void, options?: LoadOptions): void;
}

/** Keeps the files of one reader by their path. */
export class DataCache<T> {
  readonly #cache: IndexedCache<T>;

  constructor(loader: CacheableReader<T>) {
    this.#cache = new IndexedCache((path, done, options) => loader.load(path, done, options));
  }

  get(path: string, callback?: (value: T) => void, options?: LoadOptions): void {
    // Normalized first, so that `A\B.QMO` and `A/B.QMO` meet in one entry.
    this.#cache.get(normalizePath(path), callback, options);
  }
}

declare global {
  var DataCache: typeof import('./DataCache').DataCache;
}
globalThis.DataCache = DataCache;
