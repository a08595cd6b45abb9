import type { MapManager } from '../../maps/MapManager';

const CELL = 10;
/** From the cell's middle, on both axes. */
const OFFSETS = [-5, -3, -1, 1, 3, 5];
/** How far any spot may lie above or below the middle height of the cell. */
const MOST_SLOPE = 5;

export interface Cell {
  x: number;
  y: number;
  /** The average height of its ground. */
  z: number;
}

/** Those cells of a patch of ground that are even enough to walk on; metres. */
export function findWalkableCells(
  map: Pick<MapManager, 'findHighPoint'>,
  [west, east]: readonly [number, number],
  [south, north]: readonly [number, number],
): Cell[] {
  const cells: Cell[] = [];
  for (let x = west + CELL / 2; x < east; x += CELL) {
    for (let y = south + CELL / 2; y < north; y += CELL) {
      const heights = OFFSETS.flatMap((dx) => OFFSETS.map((dy) => map.findHighPoint(x + dx, y + dy) ?? Number.NaN));
      const z = heights.reduce((sum, height) => sum + height, 0) / heights.length;
      // Where there is no ground the average is no number, and nothing is near it.
      if (heights.every((height) => Math.abs(height - z) <= MOST_SLOPE)) cells.push({ x, y, z });
    }
  }
  return cells;
}
