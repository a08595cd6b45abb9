/*
 * Loads the quest bundle at most once for each instance and keeps callers waiting until the
 * outcome is known. The first `load` starts the request when the session allows it, and later ones
 * join the queue. The parsed files are handed to the loader before any waiter runs. Each failure
 * of fetching or parsing ends in one warning, and the waiters are released all the same.
 */
import { BinaryReader } from '../../util/BinaryReader';
import { fetchBundle } from '../transfer/fetchBundle';
import { whenSession } from '../transfer/whenSession';

const MAGIC = 'TBQB';
const VERSION = 1;
/**
 * Magic, version and index length, 4 bytes each.
 */
const HEADER_SIZE = 12;

type Files = Map<string, ArrayBuffer>;

/**
 * Fetches all quest scripts in one request and lets the loader answer them from memory, so that hundreds of small
 * files don't stand in line before the terrain. Without the bundle they are loaded one by one.
 */
export class _QsdBundle {
  readonly PREFIX = '3DDATA/QUESTDATA/';
  readonly PATH = '_bundle/questdata';
  readonly TIMEOUT_MS = 20_000;

  /**
   * Moves forward only; a failure also ends in `done`, so there is no second attempt.
   */
  state: 'idle' | 'loading' | 'done' = 'idle';
  waiters: (() => void)[] = [];

  /** Calls back once the bundle has arrived or failed: within the call if that is known. */
  load(callback: () => void): void {
    if (this.state === 'done') {
      callback();
      return;
    }
    this.waiters.push(callback);
    if (this.state === 'loading') return;
    this.state = 'loading';
    whenSession(() => this.#start());
  }

  async #start(): Promise<void> {
    try {
      const { ok, status, body } = await fetchBundle(this.PATH, this.TIMEOUT_MS, 'bundle');
      if (!ok) throw new Error(`HTTP ${status}`);
      // Parsing comes first, so an unreadable bundle changes neither the byte count nor the
      // registered files.
      const files = this.#parse(body);
      TORVLoader.bytes += body.byteLength;
      TORVLoader.registerBundle(this.PREFIX, files);
      console.log(`QsdBundle: ${files.size} quest scripts in one request`);
    } catch (error) {
      console.warn(`QsdBundle: ${(error as Error).message} -- falling back to per-file quest loads`);
    }
    // Set before the waiters run, so that one which calls `load` again is answered at once.
    this.state = 'done';
    // Empties the queue while taking it over.
    for (const waiter of this.waiters.splice(0)) waiter();
  }

  #parse(bundle: ArrayBuffer): Files {
    try {
      return readBundle(bundle);
    } catch (error) {
      throw new Error(`unreadable bundle: ${(error as Error).message}`);
    }
  }
}

function readBundle(bundle: ArrayBuffer): Files {
  const size = bundle.byteLength;
  if (size < HEADER_SIZE) throw new Error(`short bundle (${size} bytes)`);
  const reader = new BinaryReader(bundle);
  const magic = String.fromCharCode(...reader.readUint8Array(4));
  if (magic !== MAGIC) throw new Error(`bad magic \`${magic}\``);
  const version = reader.readUint32();
  if (version !== VERSION) throw new Error(`unsupported version ${version}`);
  const indexLength = reader.readUint32();
  // With an index of 2 bytes the payload begins at 14.
  const payload = HEADER_SIZE + indexLength;
  if (payload > size) throw new Error('index overruns the bundle');

  const files: Files = new Map();
  const index: Record<string, [offset: number, length: number]> = JSON.parse(reader.readStrLen(indexLength));
  for (const [path, [offset, length]] of Object.entries(index)) {
    // Offsets count from the payload's start, and an entry may end exactly at the bundle's end. A
    // bad entry costs only itself.
    if (offset >= 0 && length >= 0 && payload + offset + length <= size) {
      // The slice is a copy, so each file has a buffer of its own that begins at 0.
      files.set(path, bundle.slice(payload + offset, payload + offset + length));
    } else {
      console.warn(`QsdBundle: entry out of range, ignoring ${path}`);
    }
  }
  return files;
}

declare global {
  var QsdBundle: _QsdBundle;
}
globalThis.QsdBundle = new _QsdBundle();
