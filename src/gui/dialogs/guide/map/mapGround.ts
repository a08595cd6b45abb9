import { CHUNK_SIZE, MINIMAP_PX_PER_CHUNK } from '#src/maps/const';
import type { MapManager } from '#src/maps/MapManager';
import type { GroundPoint } from '#src/maps/types';

/** What the marks of a map lie on. */
export interface MapGround {
  picture: HTMLCanvasElement;
  /** Where a place of the world lies on the picture. */
  pixelOf(place: GroundPoint): GroundPoint;
}

const PIXELS_PER_METRE = MINIMAP_PX_PER_CHUNK / CHUNK_SIZE;
/** Pixels around a plain ground, so that no mark lies on its edge. */
const PLAIN_MARGIN = 16;
/** Dull, so that every colour of a mark stands out. */
const PLAIN_COLOUR = '#4a4636';
/** By its lines one sees the ground go by. */
const GRID_COLOUR = '#5a5542';
const GRID_STEP = MINIMAP_PX_PER_CHUNK / 4;

export const drawnGround = (map: MapManager, picture: HTMLCanvasElement): MapGround => ({
  picture,
  pixelOf: (place) => map.worldToMinimap(place)!,
});

/** For a land without a picture: squared paper in the shape of its chunks, north up and at a picture's scale. */
export function plainGround(map: MapManager): MapGround {
  const middles = [...map.chunks.values()].map(({ position }) => position.clone().add(map.rootObj.position));
  const west = Math.min(...middles.map(({ x }) => x)) - CHUNK_SIZE / 2;
  const north = Math.max(...middles.map(({ y }) => y)) + CHUNK_SIZE / 2;
  const pixelOf = ({ x, y }: GroundPoint) => ({
    x: PLAIN_MARGIN + (x - west) * PIXELS_PER_METRE,
    y: PLAIN_MARGIN + (north - y) * PIXELS_PER_METRE,
  });
  const squares = middles.map(pixelOf);
  const half = MINIMAP_PX_PER_CHUNK / 2;

  const picture = document.createElement('canvas');
  picture.width = Math.max(...squares.map(({ x }) => x)) + half + PLAIN_MARGIN;
  picture.height = Math.max(...squares.map(({ y }) => y)) + half + PLAIN_MARGIN;
  const pen = picture.getContext('2d')!;
  for (const { x, y } of squares) {
    pen.fillStyle = PLAIN_COLOUR;
    pen.fillRect(x - half, y - half, 2 * half, 2 * half);
    pen.fillStyle = GRID_COLOUR;
    for (let line = -half; line <= half; line += GRID_STEP) {
      pen.fillRect(x + line, y - half, 1, 2 * half);
      pen.fillRect(x - half, y + line, 2 * half, 1);
    }
  }
  return { picture, pixelOf };
}
