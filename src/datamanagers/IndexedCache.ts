import type { LoadOptions } from '../loaders/types';

type Callback<T> = (value: T) => void;
/** `isLate` says that another value may follow. */
type GetFunc<T> = (key: string, done: (value: T, isLate?: boolean) => void, options?: LoadOptions) => void;

interface Entry<T> {
  /** Empty until there is an answer. */
  data: T | undefined;
  /** None once the answer is the last. */
  waiters: Callback<T>[] | null;
}

/**
 * Loads each key once, for everybody who asks, and keeps it. Whoever was told that something can't be had now is called
 * again should it come after all.
 */
export class IndexedCache<T> {
  readonly #getFunc: GetFunc<T>;
  readonly #items = new Map<string, Entry<T>>();

  constructor(getFunc: GetFunc<T>) {
    this.#getFunc = getFunc;
  }

  getNow(key: string): T {
    const data = this.getIfLoaded(key);
    if (data === null) throw new Error(`Attempted to getNow an unloaded data resource (${key}).`);
    return data;
  }

  getIfLoaded(key: string): T | null {
    return this.#items.get(key)?.data ?? null;
  }

  /** Keeps a value that needs no loading. */
  put(key: string, data: T): void {
    this.#items.set(key, { data, waiters: null });
  }

  /** Calls back within the call when the value is there. The options of the first call are the load's. */
  get(key: string, callback?: Callback<T>, options?: LoadOptions): void {
    const known = this.#items.get(key);
    if (known) {
      if (callback) known.waiters?.push(callback);
      if (known.data !== undefined) callback?.(known.data);
      return;
    }

    const entry: Entry<T> = { data: undefined, waiters: callback ? [callback] : [] };
    this.#items.set(key, entry);
    this.#getFunc(
      key,
      (value, isLate) => {
        const waiters = entry.waiters ?? [];
        entry.data = value;
        entry.waiters = isLate ? waiters.slice() : null;
        for (const waiter of waiters) {
          try {
            waiter(value);
          } catch (error) {
            console.error(`IndexedCache: a callback for ${key} threw`, error);
          }
        }
      },
      options,
    );
  }
}

declare global {
  var IndexedCache: typeof import('./IndexedCache').IndexedCache;
}
globalThis.IndexedCache = IndexedCache;
