import { readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';

interface Listing {
  changed: number;
  /** Names on the disk by their lower-case spelling; folders that differ only in case count as one. */
  names: Map<string, string[]>;
}

const listings = new Map<string, Listing>();

async function list(folder: string): Promise<Listing['names'] | undefined> {
  const info = await stat(folder).catch(() => undefined);
  if (!info?.isDirectory()) return undefined;
  const known = listings.get(folder);
  if (known?.changed === info.mtimeMs) return known.names;

  const names: Listing['names'] = new Map();
  for (const name of (await readdir(folder)).sort()) {
    if (name.startsWith('.')) continue;
    const key = name.toLowerCase();
    names.set(key, [...(names.get(key) ?? []), name]);
  }
  listings.set(folder, { changed: info.mtimeMs, names });
  return names;
}

/**
 * What lies at a path below a folder, in any letter case. Each step is looked up in the folder's own listing, so that
 * no path, however it is written, leads out of the folder.
 */
export async function findAll(root: string, path: string): Promise<string[]> {
  let places = [root];
  for (const part of path.split(/[\\/]+/)) {
    if (!part) continue;
    const found: string[] = [];
    for (const place of places) {
      for (const name of (await list(place))?.get(part.toLowerCase()) ?? []) found.push(join(place, name));
    }
    places = found;
  }
  return places;
}

export async function findFile(root: string, path: string): Promise<string | undefined> {
  for (const place of await findAll(root, path)) {
    if ((await stat(place).catch(() => undefined))?.isFile()) return place;
  }
  return undefined;
}
