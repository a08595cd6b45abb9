import { TILE_ROTATION, type ZoneTile } from '../../loaders/zones/ZoneData';

/** Turns a point of a tile's second texture as the tile says; both coordinates run from 0 to 1. */
export function tileRotateUvs<Pair extends { x: number; y: number }>(tile: Pick<ZoneTile, 'rotation'>, uv: Pair): Pair {
  const { x, y } = uv;
  switch (tile.rotation) {
    case TILE_ROTATION.FLIP_HORIZONTAL:
      uv.x = 1 - x;
      break;
    case TILE_ROTATION.FLIP_VERTICAL:
      uv.y = 1 - y;
      break;
    case TILE_ROTATION.FLIP_BOTH:
      uv.x = 1 - x;
      uv.y = 1 - y;
      break;
    case TILE_ROTATION.CLOCKWISE_90:
      // Whatever its name says, the maps were painted with a mirrored tile.
      uv.x = y;
      uv.y = x;
      break;
    case TILE_ROTATION.COUNTER_CLOCKWISE_90:
      uv.x = y;
      uv.y = 1 - x;
      break;
  }
  return uv;
}
