import { TILE_ROTATION, type ZoneTile } from '#src/loaders/zones/ZoneData';
import { GROUND, type Ground } from '../Land';

/** A ground that ends somewhere on its block: where it lies on the picture, before it is turned. */
export const BORDERS = ['SIDE', 'CORNER', 'INNER', 'ACROSS'] as const;

/** Pictures of the ground, by their numbers. Plain ones come first, then the borders over whatever lies below. */
export const GROUND_PICTURES = [
  'GRASS',
  'SAND',
  'STONE',
  'PLANKS',
  ...BORDERS.map((border) => `GRASS_${border}`),
  ...BORDERS.map((border) => `SAND_${border}`),
] as const;

export const groundPath = (picture: string) => `3DDATA/GROUND/${picture}.DDS`;

const { NONE, FLIP_HORIZONTAL, FLIP_VERTICAL, FLIP_BOTH, CLOCKWISE_90, COUNTER_CLOCKWISE_90 } = TILE_ROTATION;
const [SIDE, CORNER, INNER, ACROSS] = [0, 1, 2, 3];

/** By the corners that a ground covers: south-west 1, south-east 2, north-west 4, north-east 8. */
const SHAPES: Readonly<Record<number, [border: number, rotation: number]>> = {
  1: [CORNER, NONE],
  2: [CORNER, FLIP_HORIZONTAL],
  4: [CORNER, FLIP_VERTICAL],
  8: [CORNER, FLIP_BOTH],
  3: [SIDE, NONE],
  12: [SIDE, FLIP_VERTICAL],
  5: [SIDE, CLOCKWISE_90],
  10: [SIDE, COUNTER_CLOCKWISE_90],
  7: [INNER, NONE],
  11: [INNER, FLIP_HORIZONTAL],
  13: [INNER, FLIP_VERTICAL],
  14: [INNER, FLIP_BOTH],
  9: [ACROSS, NONE],
  6: [ACROSS, FLIP_HORIZONTAL],
};

/** The tile of a block by the grounds at its corners: south-west, south-east, north-west, north-east. */
export function tileFor(corners: readonly Ground[]): ZoneTile {
  // Grass grows over sand, and both over stones: those must not be turned, or one would see it.
  const top = Math.min(...corners);
  const below = Math.max(...corners);
  const plain = { layer1: below, layer2: top, offset1: 0, offset2: 0, blend: false, rotation: NONE, type: 0 };
  if (top === below || below === GROUND.PLANKS) return { ...plain, layer1: top };
  const covered = corners.reduce((sum: number, ground, i) => sum + (ground === top ? 2 ** i : 0), 0);
  const [border, rotation] = SHAPES[covered];
  const first = GROUND_PICTURES.indexOf(top === GROUND.GRASS ? 'GRASS_SIDE' : 'SAND_SIDE');
  return { ...plain, layer2: first, offset2: border, blend: true, rotation };
}
