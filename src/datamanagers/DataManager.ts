import type { FailingReader } from '../loaders/types';
import { MultiWait } from '../util/MultiWait';
import { IndexedCache } from './IndexedCache';

/** A reader to register: the third argument of its `load` is an error callback, if it needs one. */
export interface RegisteredReader<T> {
  load(path: string, callback: (value: T) => void, errorCallback?: never): void;
}

interface Registration {
  loader: FailingReader<unknown>;
  path: string;
}

type Values<Data, Names extends (keyof Data)[]> = { [Index in keyof Names]: Data[Names[Index]] };

/**
 * Data by key: each key is registered with its reader and path, loaded when somebody first asks, and kept as long as
 * the manager. `Data` names what each key holds.
 *
 * A file that can't be had is asked for again, in the end by the player (`NeededLoads`), so nobody waits without a word.
 */
export class DataManager<Data extends object = Record<string, unknown>> {
  readonly #items = new Map<string, Registration>();
  readonly #cache = new IndexedCache<unknown>((key, done) => {
    const { loader, path } = this.#items.get(key)!;
    NeededLoads.load(this, path || key, (loaded, failed) => loader.load(path, loaded, failed), done);
  });

  register<Key extends keyof Data & string>(name: Key, loader: RegisteredReader<Data[Key]>, path = ''): void {
    if (this.#items.has(name)) {
      console.warn('Attempted to register alread registered data resource.');
      return;
    }
    this.#items.set(name, { loader: loader as object as FailingReader<unknown>, path });
  }

  /** Registers a key with its value, for an owner who reads the files itself. */
  provide<Key extends keyof Data & string>(name: Key, value: Data[Key]): void {
    this.register(name, { load: (_path, done) => done(value) });
    this.#cache.put(name, value);
  }

  /** Loads the keys; the callback, if there is one, gets their values in this order as soon as all are there. */
  get<Names extends (keyof Data & string)[]>(
    ...args: [...names: Names, callback: (...values: Values<Data, Names>) => void]
  ): void;
  get(...names: (keyof Data & string)[]): void;
  get(...args: unknown[]): void {
    const callback = typeof args.at(-1) === 'function' ? (args.pop() as (...values: unknown[]) => void) : undefined;
    const names = args as string[];
    if (!callback) {
      for (const name of names) this.#getOne(name);
      return;
    }

    const values: unknown[] = new Array(names.length);
    const join = new MultiWait();
    names.forEach((name, index) => {
      const done = join.one();
      this.#getOne(name, (value) => {
        values[index] = value;
        done();
      });
    });
    join.wait(() => callback(...values));
  }

  getNow<Key extends keyof Data & string>(name: Key): Data[Key] {
    this.#demandRegistered(name);
    return this.#cache.getNow(name) as Data[Key];
  }

  /** The value if it happens to be there. */
  getIfLoaded<Key extends keyof Data & string>(name: Key): Data[Key] | null {
    return this.#cache.getIfLoaded(name) as Data[Key] | null;
  }

  /** For the owner's end: what is still missing is asked for no more. */
  dispose(): void {
    NeededLoads.abandon(this);
  }

  #getOne(name: string, callback?: (value: unknown) => void): void {
    this.#demandRegistered(name);
    this.#cache.get(name, callback);
  }

  #demandRegistered(name: string): void {
    if (!this.#items.has(name)) throw new Error(`Attempted to retrieve unregistered data resource (${name}).`);
  }
}

declare global {
  var DataManager: typeof import('./DataManager').DataManager;
}
globalThis.DataManager = DataManager;
