/*
 * Hashes paths together with contents, so that a renamed file changes the result as an edited one
 * does.
 */
import { createHash } from 'node:crypto';
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';

/** One word for what these files and folders hold, their tests aside. */
export async function digest(sources: readonly string[]): Promise<string> {
  const hash = createHash('sha1');
  for (const source of sources) {
    for (const file of await filesOf(source)) {
      if (!file.endsWith('.test.ts')) hash.update(file).update(await readFile(file));
    }
  }
  return hash.digest('hex');
}

async function filesOf(source: string): Promise<string[]> {
  const entries = await readdir(source, { recursive: true, withFileTypes: true }).catch(() => undefined);
  // What can't be listed is tried as a single file; if that can't be read either, it adds nothing.
  if (!entries)
    return readFile(source).then(
      () => [source],
      () => [],
    );
  // The hash depends on the order of its input, so the order must not be left to the disk.
  return entries
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name))
    .sort();
}
