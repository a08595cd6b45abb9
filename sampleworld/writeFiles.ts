/*
 * Writes a map of bytes to disk, folders first.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';

/** Writes files by their path below the folder. */
export async function writeFiles(folder: string, files: ReadonlyMap<string, Uint8Array>): Promise<void> {
  const folders = new Set([...files.keys()].map((path) => dirname(join(folder, path))));
  // The files are written in parallel, so their folders must exist by then; the set names each
  // folder once.
  for (const each of folders) await mkdir(each, { recursive: true });
  await Promise.all([...files].map(([path, bytes]) => writeFile(join(folder, path), bytes)));
}
