import { readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';

interface Listing {
  changed: number;
  /** Name on the disk by its lower-case spelling. */
  names: Map<string, string>;
}

const listings = new Map<string, Listing>();

async function list(folder: string): Promise<Listing['names'] | undefined> {
  const info = await stat(folder).catch(() => undefined);
  if (!info?.isDirectory()) return undefined;
  const known = listings.get(folder);
  if (known?.changed === info.mtimeMs) return known.names;

  const names = new Map<string, string>();
  for (const name of (await readdir(folder)).sort()) {
    if (!name.startsWith('.')) names.set(name.toLowerCase(), name);
  }
  listings.set(folder, { changed: info.mtimeMs, names });
  return names;
}

/**
 * The file at a path below a folder, in any letter case. Each step is looked up in the folder's own listing, so that
 * no path, however it is written, leads out of the folder.
 */
export async function findFile(root: string, path: string): Promise<string | undefined> {
  let place = root;
  for (const part of path.split(/[\\/]+/)) {
    if (!part) continue;
    const name = (await list(place))?.get(part.toLowerCase());
    if (!name) return undefined;
    place = join(place, name);
  }
  return (await stat(place).catch(() => undefined))?.isFile() ? place : undefined;
}
