/*
 * Searches the world folder for height maps, groups them by the folder they lie in, and writes a
 * table with one row for each such folder. The height maps must be there before it runs.
 */
import { mkdir, readdir, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { MAP_BOUNDS_PATH } from '#src/datamanagers/dataPaths';
import { MAP_BOUNDS } from '#src/loaders/columns';
import { encodeDataTable } from '../formats/tables/encodeDataTable';

/**
 * MAPS/A/31_32.HIM gives the zone MAPS/A/, slash included, and the chunk 31_32.
 */
const HEIGHT_MAP = /^(.*\/)(\d+_\d+)\.HIM$/i;

/** Lists the chunks of each zone, as their height maps lie in the zones' folders. */
export async function writeMapBounds(folder: string): Promise<void> {
  const zones = new Map<string, string[]>();
  // Sorted, because the order of readdir isn't fixed; as text, 10_1 comes before 9_1.
  for (const file of (await readdir(folder, { recursive: true })).sort()) {
    const [, zone, chunk] = HEIGHT_MAP.exec(file.replaceAll('\\', '/')) ?? [];
    if (zone) zones.set(zone, [...(zones.get(zone) ?? []), chunk]);
  }
  const rows = [...zones].map(([zone, chunks]) => {
    const row: string[] = [];
    row[MAP_BOUNDS.FOLDER] = zone;
    row[MAP_BOUNDS.CHUNKS] = chunks.join(' ');
    return row;
  });
  const target = join(folder, MAP_BOUNDS_PATH);
  await mkdir(dirname(target), { recursive: true });
  await writeFile(target, encodeDataTable(rows));
}
