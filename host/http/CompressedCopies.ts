import { readFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

const MOST_KEPT_BYTES = 256 << 20;
/** The first player waits for the copy: higher grades take many times as long for a few hundredths. */
const BROTLI = { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } };

/** The better one first. Browsers take it only over HTTPS, or from their own machine. */
const ENCODERS = {
  br: (bytes: Buffer) => promisify(brotliCompress)(bytes, BROTLI),
  gzip: (bytes: Buffer) => promisify(gzip)(bytes),
};

export type Encoding = keyof typeof ENCODERS;

/** The best encoding among those of an `Accept-Encoding` header. */
export function bestEncoding(accepted = ''): Encoding | undefined {
  const names = accepted
    .split(',')
    .filter((each) => !/;\s*q=0(\.0*)?\s*$/.test(each))
    .map((each) => each.split(';')[0].trim());
  return (Object.keys(ENCODERS) as Encoding[]).find((name) => names.includes(name));
}

/** Files, compressed when first asked for and then kept; what was not asked for longest makes room. */
export class CompressedCopies {
  readonly #copies = new Map<string, { bytes: Promise<Buffer>; size: number }>();
  readonly #mostBytes: number;
  #keptBytes = 0;

  constructor(mostBytes = MOST_KEPT_BYTES) {
    this.#mostBytes = mostBytes;
  }

  /** `version` changes whenever the file does. */
  get(file: string, version: string, encoding: Encoding): Promise<Buffer> {
    const key = `${encoding} ${version} ${file}`;
    const copy = this.#copies.get(key) ?? { bytes: this.#make(key, file, encoding), size: 0 };
    // To the end of the line.
    this.#copies.delete(key);
    this.#copies.set(key, copy);
    return copy.bytes;
  }

  async #make(key: string, file: string, encoding: Encoding): Promise<Buffer> {
    try {
      const bytes = await ENCODERS[encoding](await readFile(file));
      this.#count(key, bytes.length);
      return bytes;
    } catch (error) {
      this.#copies.delete(key);
      throw error;
    }
  }

  #count(key: string, size: number): void {
    const copy = this.#copies.get(key);
    if (!copy) return;
    this.#keptBytes += size - copy.size;
    copy.size = size;
    for (const [oldKey, old] of this.#copies) {
      if (this.#keptBytes <= this.#mostBytes) break;
      this.#copies.delete(oldKey);
      this.#keptBytes -= old.size;
    }
  }
}
