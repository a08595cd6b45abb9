import { normalizePath } from './normalizePath';

type Callback<T> = (value: T) => void;

interface Entry<T, Reason> {
  loaded: boolean;
  value?: T;
  waiters: { callback: Callback<T>; onError?: Callback<Reason> | null }[];
}

/** What a reader keeps for `sharedLoad`: loaded values, and who waits for a running load, by normalised path. */
export type SharedCache<T, Reason = number> = Map<string, Entry<T, Reason>>;

/**
 * One download and one parse for everybody who asks for a path. A caller is never answered inside its own call, and
 * a failure is forgotten, so that the next request tries again.
 */
export function sharedLoad<T, Reason = number>(
  cache: SharedCache<T, Reason>,
  path: string,
  callback: Callback<T>,
  onError: Callback<Reason> | null | undefined,
  fetch: (done: Callback<T>, fail: Callback<Reason>) => void,
): void {
  const key = normalizePath(path);
  const known = cache.get(key);
  if (known?.loaded) {
    queueMicrotask(() => callback(known.value as T));
    return;
  }
  if (known) {
    known.waiters.push({ callback, onError });
    return;
  }

  const entry: Entry<T, Reason> = { loaded: false, waiters: [{ callback, onError }] };
  cache.set(key, entry);
  fetch(
    (value) => {
      entry.loaded = true;
      entry.value = value;
      answer((waiter) => waiter.callback(value));
    },
    (reason) => {
      if (cache.get(key) === entry) cache.delete(key);
      answer((waiter) => waiter.onError?.(reason));
    },
  );

  function answer(call: (waiter: Entry<T, Reason>['waiters'][number]) => void): void {
    for (const waiter of entry.waiters.splice(0)) {
      try {
        call(waiter);
      } catch (error) {
        console.error(`sharedLoad: a callback for ${path} threw`, error);
      }
    }
  }
}

/** The same, but a value that is there is handed over within the call. */
export const sharedLoadOrGet: typeof sharedLoad = (cache, path, callback, onError, fetch) => {
  const known = cache.get(normalizePath(path));
  if (known?.loaded) callback(known.value!);
  else sharedLoad(cache, path, callback, onError, fetch);
};
