import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { tellDamage } from '#src/loaders/reading/damage';
import { BinaryReader } from '#src/util/BinaryReader';
import { findFile } from '../../http/findFile';

/** A world's folder, read with the client's readers. Files are found as the data route finds them. */
export class WorldFiles {
  /** The paths of files that were asked for and are missing or unreadable. */
  readonly lacking: string[] = [];
  readonly #folder: string;
  readonly #hash = createHash('sha1');

  constructor(folder: string) {
    this.#folder = folder;
  }

  /** The same for two folders whose files, as far as they were read, are the same. */
  get digest(): string {
    return this.#hash.copy().digest('hex');
  }

  async has(path: string): Promise<boolean> {
    return (await findFile(this.#folder, path)) !== undefined;
  }

  async read<T>(path: string, parse: (file: BinaryReader, path: string) => T): Promise<T | undefined> {
    const file = await findFile(this.#folder, path);
    try {
      if (file) {
        const bytes = new Uint8Array(await readFile(file));
        this.#hash.update(path).update(bytes);
        const reader = new BinaryReader(bytes.buffer);
        const value = parse(reader, path);
        tellDamage(reader, path);
        return value;
      }
    } catch {
      // A file that can't be read costs what a missing one does
    }
    this.lacking.push(path);
  }
}
