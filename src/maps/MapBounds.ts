import { MAP_BOUNDS } from '../loaders/columns';
import { DataTable } from '../loaders/tables/DataTable';
import type { FailureCallback } from '../loaders/types';
import { normalizePath } from '../util/normalizePath';

type ChunkPlace = [x: number, y: number];

/** Which chunks each zone has: zones are not rectangular, and nothing else says where they end. */
export class MapBounds {
  readonly #chunks = new Map<string, ChunkPlace[]>();

  constructor(table?: DataTable) {
    for (let i = 0; i < (table?.rowCount ?? 0); i++) {
      const row = table!.row(i);
      const places = [...row[MAP_BOUNDS.CHUNKS].matchAll(/(\d+)_(\d+)/g)].map(
        ([, x, y]): ChunkPlace => [Number(x), Number(y)],
      );
      this.#chunks.set(keyOf(row[MAP_BOUNDS.FOLDER]), places);
    }
  }

  /** A host without the table knows of no zone's chunks. */
  static load(path: string, callback: (bounds: MapBounds) => void, errorCallback?: FailureCallback): void {
    DataTable.load(
      path,
      (table) => callback(new MapBounds(table)),
      (reason) => {
        if (reason === 404) callback(new MapBounds());
        else errorCallback?.(reason);
      },
    );
  }

  /** Nothing for a folder that isn't listed. */
  getMapBounds(folder: string): readonly ChunkPlace[] {
    return this.#chunks.get(keyOf(folder)) ?? [];
  }
}

const keyOf = (folder: string) => normalizePath(folder).toUpperCase();
