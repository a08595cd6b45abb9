import { normalizePath } from '../util/normalizePath';
import { FileTransfer } from './transfer/FileTransfer';
import { moveMatching } from './transfer/moveMatching';
import { Outage } from './transfer/Outage';
import { ParseQueue } from './transfer/ParseQueue';
import { TORV_DATA_PATH } from './transfer/TORV_DATA_PATH';
import { whenSession } from './transfer/whenSession';
import type { FileCallback, LoadOptions, StatusCallback } from './types';

interface QueuedRequest {
  start: () => void;
  effect: boolean;
  npc: boolean;
}

interface Bundle {
  /** Upper case, ending in a slash. */
  prefix: string;
  files: ReadonlyMap<string, ArrayBuffer>;
}

/**
 * The one way to a data file: from a bundle, the device cache or the data host.
 *
 * It holds requests until the data session is open, keeps at most six in flight, serves the player's own doings first
 * and retries what is worth retrying. Readers are called from the frame loop, never within `load`.
 */
export class _TORVLoader {
  readonly MAX_CONCURRENT = 6;
  /** Longest silence of a request before it is given up. */
  readonly STALL_TIMEOUT_MS = 15_000;
  readonly outage = new Outage();

  started = 0;
  completed = 0;
  /** Asked for from the network and not finished, waiting ones included. */
  inflight = 0;
  bytes = 0;
  /** The path asked for last, for the load screen. */
  current: string | undefined;
  currentSource: 'bundle' | 'net' | 'cache' | undefined;

  #priorityRequests: QueuedRequest[] = [];
  #queuedRequests: QueuedRequest[] = [];
  /** Set aside by a zone change; they start when nothing else waits. */
  #deferredRequests: QueuedRequest[] = [];
  #activeRequests = 0;
  readonly #bundles: Bundle[] = [];
  /** Whose copy was damaged. From then on the host's is taken, whatever the device holds. */
  readonly #renewed = new Set<string>();
  readonly #parses = new ParseQueue();

  /** Calls back with a reader over the whole file, or reports the status that the load ended with. */
  load(path: string, callback: FileCallback, errorCallback?: StatusCallback | null, options: LoadOptions = {}): void {
    const file = normalizePath(path);
    const { priority = false, npc = false, effect = false } = options;
    const arrived = (response: ArrayBuffer, onDamaged?: () => void) => {
      this.bytes += response.byteLength;
      this.#parses.push({ callback, response, path: file, npc, onDamaged }, priority);
    };

    this.started++;
    this.current = file;
    const key = file.toUpperCase();
    const bundle = this.#bundles.find(({ prefix }) => key.startsWith(prefix));
    if (bundle) {
      this.completed++;
      this.currentSource = 'bundle';
      const response = bundle.files.get(key);
      if (response) arrived(response);
      else if (errorCallback) setTimeout(errorCallback, 0, 404);
      return;
    }

    this.inflight++;
    this.currentSource = 'net';
    const transfer = new FileTransfer({
      path: file,
      stallTimeoutMs: this.STALL_TIMEOUT_MS,
      outage: this.outage,
      isDistrusted: this.#renewed.has(file),
      networkUrl: () => networkUrl(file),
      onLocal: () => {
        if (this.current === file) this.currentSource = 'cache';
      },
      onDone: (response) => {
        arrived(response, () => this.renew(file));
        this.#settle();
      },
      onFailed: (status) => {
        this.#settle();
        errorCallback?.(status);
      },
    });
    whenSession(() => {
      if (npc) this.#promoteDeferredNpc();
      (priority ? this.#priorityRequests : this.#queuedRequests).push({ start: () => transfer.send(), effect, npc });
      this.#pumpRequests();
    });
  }

  /** From now on the files under the prefix come from the bundle, or not at all. */
  registerBundle(prefix: string, files: ReadonlyMap<string, ArrayBuffer>): void {
    this.#bundles.push({ prefix, files });
  }

  /** A teleport puts what the old zone still waits for behind everything that the new one needs. */
  deferQueuedEffects(): void {
    this.#queuedRequests = moveMatching(this.#queuedRequests, this.#deferredRequests, ({ effect }) => effect);
    if (!AndroidShell.isNativeApp()) return;
    this.#priorityRequests = moveMatching(this.#priorityRequests, this.#deferredRequests, ({ npc }) => npc);
    this.#parses.deferNpc();
  }

  /** Reads files that have arrived; the frame loop calls it on every display refresh. */
  drainParseQueue(budgetMs?: number): void {
    this.#parses.drain(budgetMs);
  }

  /** How many files have arrived and wait for their reader. */
  parseBacklog(): number {
    return this.#parses.backlog;
  }

  /**
   * Replaces the kept copy of a damaged file. It may be a download that was cut on its way, which the browser would keep
   * for a year. Readers that find the damage later than within their call ask for this themselves.
   */
  renew(path: string): void {
    if (this.#renewed.has(path)) return;
    this.#renewed.add(path);
    fetch(networkUrl(path), { cache: 'reload', priority: 'low' })
      .then((response) => response.arrayBuffer())
      .catch(() => {});
  }

  #promoteDeferredNpc(): void {
    this.#deferredRequests = moveMatching(this.#deferredRequests, this.#priorityRequests, ({ npc }) => npc);
    this.#parses.promoteNpc();
  }

  #pumpRequests(): void {
    while (this.#activeRequests < this.MAX_CONCURRENT) {
      const next = this.#priorityRequests.shift() ?? this.#queuedRequests.shift() ?? this.#deferredRequests.shift();
      if (!next) return;
      this.#activeRequests++;
      next.start();
    }
  }

  /** The transfer is over; its parse may still wait. */
  #settle(): void {
    this.completed++;
    this.inflight--;
    this.#activeRequests--;
    this.#pumpRequests();
  }
}

function networkUrl(path: string): string {
  const address = MutableData.bust(TORV_DATA_PATH + path, path);
  return globalThis.__tbDataUrl?.(address) ?? address;
}

declare global {
  var TORVLoader: _TORVLoader;
}
globalThis.TORVLoader = new _TORVLoader();
