import { DataTable } from '../loaders/DataTable';
import type { FailureCallback } from '../loaders/types';
import { normalizePath } from '../util/normalizePath';

/** Columns of the table: a zone's folder, and the names of its chunks with blanks between. */
export const MAP_BOUNDS = { FOLDER: 0, CHUNKS: 1 } as const;

type ChunkPlace = [x: number, y: number];

/** Which chunks each zone has: zones are not rectangular, and nothing else says where they end. */
export class MapBounds {
  readonly #chunks = new Map<string, ChunkPlace[]>();

  constructor(table?: DataTable) {
    for (let i = 0; i < (table?.rowCount ?? 0); i++) {
      const [folder, chunks] = table!.row(i);
      const places = [...chunks.matchAll(/(\d+)_(\d+)/g)].map(([, x, y]): ChunkPlace => [Number(x), Number(y)]);
      this.#chunks.set(keyOf(folder), places);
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
