import { isHopeless, retryPause } from '../../loaders/transfer/retryPause';
import type { FailureCallback } from '../../loaders/types';
import { showMissingData } from './showMissingData';

/** Who has waited this long hears of the first failure already. */
const PATIENCE_MS = 10_000;

interface MissingFile {
  owner: object;
  path: string;
  request: () => void;
  running: boolean;
  firstAsked: number;
  failures: number;
  timer?: ReturnType<typeof setTimeout>;
  /** The player has been told. */
  reported: boolean;
  /** The player goes on without it. */
  dismissed: boolean;
}

/**
 * Files that the game can't go on without. One that can't be had is asked for again with growing pauses; when that
 * doesn't help at once, the player reads what is missing and can ask for another try.
 */
export class _NeededLoads {
  readonly #missing = new Set<MissingFile>();
  /** Maps and states that are gone, and want nothing any more. */
  readonly #gone = new WeakSet<object>();
  readonly #show: typeof showMissingData;

  constructor(show: typeof showMissingData) {
    this.#show = show;
  }

  /** Makes the request, again and again, until it is done or its owner goes. */
  load<T>(
    owner: object,
    path: string,
    request: (done: (value: T) => void, failed: FailureCallback) => void,
    callback: (value: T) => void,
  ): void {
    const done = (value: T) => {
      if (this.#missing.delete(file)) this.#report();
      callback(value);
    };
    const failed = (reason: number | Error) => this.#failed(file, reason);
    const file: MissingFile = {
      owner,
      path,
      request: () => request(done, failed),
      running: true,
      firstAsked: performance.now(),
      failures: 0,
      reported: false,
      dismissed: false,
    };
    file.request();
  }

  /** Asks for everything that is missing, now. */
  retry(): void {
    for (const file of this.#missing) {
      if (file.running) continue;
      file.failures = 0;
      this.#start(file);
    }
    this.#report();
  }

  /** Speaks no more of what is missing now. */
  dismiss(): void {
    for (const file of this.#missing) file.dismissed ||= file.reported;
    this.#report();
  }

  /** Forgets what a map or state that is gone still missed. */
  abandon(owner: object): void {
    this.#gone.add(owner);
    for (const file of this.#missing) {
      if (file.owner !== owner) continue;
      clearTimeout(file.timer);
      this.#missing.delete(file);
    }
    this.#report();
  }

  #start(file: MissingFile): void {
    clearTimeout(file.timer);
    file.running = true;
    file.request();
  }

  #failed(file: MissingFile, reason: number | Error): void {
    if (this.#gone.has(file.owner)) return;
    this.#missing.add(file);
    file.running = false;
    const pause = retryPause(reason, file.failures++);
    if (pause) file.timer = setTimeout(() => this.#start(file), pause);
    file.reported ||= isHopeless(reason) || file.failures > 1 || performance.now() - file.firstAsked > PATIENCE_MS;
    this.#report();
  }

  #report(): void {
    const reported = [...this.#missing].filter((file) => file.reported && !file.dismissed);
    this.#show(
      reported.map((file) => file.path),
      reported.every((file) => file.running),
    );
  }
}

declare global {
  var NeededLoads: _NeededLoads;
}
globalThis.NeededLoads = new _NeededLoads(showMissingData);
