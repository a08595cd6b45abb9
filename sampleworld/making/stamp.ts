import { createHash } from 'node:crypto';
import { readFile, writeFile } from 'node:fs/promises';
import { join, relative } from 'node:path';
import type { WorldStep } from '../STEPS';

const STAMP = '.stamp';

/** What a world was made from. It lies in the world, and spares a start the bundling while nothing has changed. */
interface Stamp {
  sources: string[];
  digest: string;
}

export async function takeStamp(steps: readonly WorldStep[], files: readonly string[]): Promise<Stamp> {
  const sources = [...new Set(files.map((file) => relative('.', file)))].sort();
  const hash = createHash('sha1').update(JSON.stringify(steps));
  for (const text of await Promise.all(sources.map((file) => readFile(file).catch(() => 'gone')))) hash.update(text);
  return { sources, digest: hash.digest('hex') };
}

export function writeStamp(world: string, stamp: Stamp): Promise<void> {
  return writeFile(join(world, STAMP), JSON.stringify(stamp));
}

/** Another text for each making of the world; none for a world that wasn't made here. */
export async function markOf(world: string): Promise<string | undefined> {
  return (await readStamp(world).catch(() => undefined))?.digest;
}

async function readStamp(world: string): Promise<Stamp> {
  return JSON.parse(await readFile(join(world, STAMP), 'utf8'));
}

export async function isUpToDate(world: string, steps: readonly WorldStep[]): Promise<boolean> {
  try {
    const known = await readStamp(world);
    return known.digest === (await takeStamp(steps, known.sources)).digest;
  } catch {
    // No world, or a stamp that can't be read.
    return false;
  }
}
