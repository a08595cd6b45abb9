import { isHopeless, retryPause } from '../loaders/transfer/retryPause';
import { normalizePath } from '../util/normalizePath';

/** A file that may come later isn't asked for at every footstep. */
const REST_MS = 15_000;

type Waiter = (audio: AudioBuffer | null) => void;

interface Entry {
  audio: AudioBuffer | null;
  /** While it is on its way. */
  waiters: Waiter[] | null;
}

/** Sound files, each fetched and decoded once for the life of the page. */
export class SoundFiles {
  readonly #context: AudioContext;
  readonly #entries = new Map<string, Entry>();
  /** How often each has failed. */
  readonly #failures = new Map<string, number>();

  constructor(context: AudioContext) {
    this.#context = context;
  }

  /** A file of the game's data. The waiter is called once, with nothing if the file can't be had. */
  data(path: string, waiter: Waiter): void {
    const file = normalizePath(path);
    const fetchBytes = () =>
      new Promise<ArrayBuffer>((arrived, failed) => {
        // Decoding takes the bytes away, and a bundle keeps its own.
        TORVLoader.load(file, ({ buffer }) => arrived(buffer.slice().buffer), failed, { priority: true });
      });
    this.#get(`data ${file}`, file, fetchBytes, () => TORVLoader.renew(file), waiter);
  }

  /** A file that comes with the page. */
  client(url: string, waiter: Waiter): void {
    const fetchBytes = async () => {
      const response = await fetch(url).catch(() => Promise.reject(0));
      return response.ok ? response.arrayBuffer().catch(() => Promise.reject(0)) : Promise.reject(response.status);
    };
    this.#get(`client ${url}`, url, fetchBytes, () => void fetch(url, { cache: 'reload' }).catch(() => {}), waiter);
  }

  /** `fetchBytes` fails with a status, which is 0 when nothing answered; `renew` replaces a damaged copy. */
  #get(key: string, name: string, fetchBytes: () => Promise<ArrayBuffer>, renew: () => void, waiter: Waiter): void {
    const known = this.#entries.get(key);
    if (known) {
      if (known.waiters) known.waiters.push(waiter);
      else waiter(known.audio);
      return;
    }
    const entry: Entry = { audio: null, waiters: [waiter] };
    this.#entries.set(key, entry);
    fetchBytes()
      .then(async (bytes) => {
        entry.audio = await this.#context.decodeAudioData(bytes);
      })
      .catch((reason: number | Error) => {
        console.warn(`SoundManager: could not load ${name} (${describe(reason)})`);
        const failures = this.#failures.get(key) ?? 0;
        this.#failures.set(key, failures + 1);
        if (typeof reason !== 'number') renew();
        if (!isHopeless(reason) || retryPause(reason, failures)) {
          setTimeout(() => this.#entries.delete(key), REST_MS);
        }
      })
      .then(() => {
        const waiters = entry.waiters!;
        entry.waiters = null;
        for (const each of waiters) each(entry.audio);
      });
  }
}

function describe(reason: number | Error): string {
  if (typeof reason !== 'number') return 'undecodable audio';
  return reason ? `HTTP ${reason}` : 'network error';
}
