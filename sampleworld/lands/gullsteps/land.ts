/*
 * Shapes and paints a terraced rock in a lake, with a way winding up to the light. The grids,
 * outward and isWild count from the rock's middle, while the functions of the Land get coordinates
 * from the zone's root and subtract ROCK before they ask them. Two measures steer nearly
 * everything: how far out a point lies, and how far it is from the way. A change to either moves
 * height, paint, ground and planting together.
 */
import { bump, distanceTo, smooth } from '../../landscaping/curves';
import { Grid } from '../../landscaping/Grid';
import { GROUND, type Land } from '../../landscaping/Land';
import { wash } from '../../landscaping/wash';
import { ease, mix } from '../../maths';
import { noise, roughness } from '../../pictures/noise';
import { LAKE, LAKE_LIGHT } from '../willowmere/lake';

/** The rock's middle, from the zone's root. */
export const ROCK = [480, -80] as const;
/**
 * It is also the last point of WAY, so moving it moves the end of the steps.
 */
export const LIGHT = [6, 34] as const;
/** Steps lead from the landing up to the light. */
export const WAY = smooth([[-4, -118], [-6, -96], [16, -70], [30, -40], [10, -14], [-14, 4], [-8, 22], LIGHT]);

/** Height over the lake of each terrace, and how far it reaches from 1 at the shore to 0 in the middle. */
const TERRACES = [
  [2.4, 0.9],
  [3.6, 0.7],
  [3.9, 0.5],
  [4, 0.3],
] as const;

// All of them around the rock's middle.
const REACH = 175;
/**
 * Taking 0.5 from the noise lets the shore bulge both outwards and inwards; the fallback of 0
 * leaves the plain ellipse.
 */
const shape = new Grid(
  REACH,
  1.6,
  (x, y) => 0.14 * (noise(x / 24, y / 24, 51) - 0.5) + 0.05 * (noise(x / 7, y / 7, 52) - 0.5),
  () => 0,
);
const even = () => 0.5;
const rough = new Grid(REACH, 2.5, (x, y) => roughness(x / 18, y / 18, 53, 2), even);
const drift = new Grid(REACH, 3, (x, y) => roughness(x / 20, y / 20, 56, 2), even);
const grain = new Grid(
  REACH,
  0.8,
  (x, y) => 0.6 * noise(x / 2.4, y / 2.4, 54) + 0.4 * noise(x / 0.9, y / 0.9, 55),
  even,
);
/**
 * The fallback of 99 counts as far from the way: its last effect on the height ends at 10.
 */
const path = new Grid(
  REACH,
  1.6,
  (x, y) => distanceTo(WAY, x, y),
  () => 99,
);

/** 0 in the rock's middle, 1 on its shore. */
export function outward(x: number, y: number): number {
  // An ellipse with half axes 62 and 128, centred 4 to the south: x 62, y -4 gives exactly 1
  // before the bulges are added.
  return Math.hypot(x / 62, (y + 4) / 128) + shape.at(x, y);
}

function rockAt(x: number, y: number): number {
  const out = outward(x, y);
  const way = path.at(x, y);
  // Where the way goes up, the edges are gentle.
  const soft = mix(0.012, 0.075, ease(10, 3, way));
  // The bed sinks to 7 below the lake by 1.22, and the shore stands 0.7 above it inside 0.93.
  let height = LAKE - 7 * ease(0.96, 1.22, out) + 0.7 * ease(1.02, 0.93, out);
  // The rises add up: at 0.6 the shore and the first two terraces give 0.7 + 2.4 + 3.6, so 6.7
  // over the lake. The step spreads over soft to either side of its edge, six times wider on the
  // way than far from it.
  for (const [rise, edge] of TERRACES) height += rise * ease(edge + soft, edge - soft, out);
  // The unevenness fades out at the shore and on the way, so that both stay smooth.
  return height + 0.9 * (rough.at(x, y) - 0.5) * ease(1, 0.8, out) * ease(1, 6, way);
}

function paintAt(x: number, y: number, z: number, slope: number, colour: number[]): void {
  const [left, low] = [x - ROCK[0], y - ROCK[1]];
  const fine = grain.at(left, low);
  const wide = drift.at(left, low);
  colour.fill(0);
  wash(colour, 'meadow', 0.4 + 0.36 * wide + 0.12 * fine, 1);
  wash(colour, 'heather', 0.5 + 0.3 * fine, 0.5 * ease(0.55, 0.7, wide) * ease(0.45, 0.65, fine));
  wash(colour, 'stone', 0.5 + 0.3 * fine, ease(0.08, 0.2, slope + 0.06 * (fine - 0.5)));
  // The grain shifts the distance, which frays the edge of the trodden earth.
  wash(colour, 'earth', 0.6 + 0.2 * fine, ease(2.2, 1.3, path.at(left, low) + 1.4 * (fine - 0.5)));
  wash(colour, 'beach', 0.55 + 0.2 * fine, ease(LAKE + 1.1, LAKE + 0.4, z + 0.6 * (fine - 0.5)));
  wash(colour, 'lake', 0.62, ease(LAKE, LAKE - 1.6, z) * 0.9);
  wash(colour, 'lake', 0.36, ease(LAKE - 1.4, LAKE - 6, z));
}

export function paintWater(x: number, y: number, colour: number[]): void {
  const [left, low] = [x - ROCK[0], y - ROCK[1]];
  const out = outward(left, low);
  const fine = grain.at(left, low);
  colour.fill(0);
  wash(colour, 'lake', 0.72, 1);
  wash(colour, 'frost', 0.5, 0.6 * ease(1.04, 1.18, out));
  // The fourth value is set after the first washes, and grows from 0.14 at the shore to 0.74 by
  // 1.18, so the water covers more where it is deep.
  colour[3] = 0.14 + 0.3 * ease(1, 1.1, out) + 0.3 * ease(1.04, 1.18, out);
  const foam = 0.85 * ease(0.022, 0.006, Math.abs(out - 1.005 - 0.03 * (fine - 0.5)));
  wash(colour, 'snow', 0.8, foam);
  // Foam pulls this value towards 0.9 by its own strength: at the full 0.85, 0.14 becomes about
  // 0.79.
  colour[3] += (0.9 - colour[3]) * foam;
}

export const GULL_STEPS: Land = {
  folder: 'GULLSTEPS',
  name: 'The Gull Steps',
  chunks: { west: 35, north: 32, east: 35, south: 33 },
  water: { height: LAKE, paintAt: paintWater },
  lighting: LAKE_LIGHT,
  heightAt: (x, y) => rockAt(x - ROCK[0], y - ROCK[1]),
  groundAt: (x, y) => {
    const [left, low] = [x - ROCK[0], y - ROCK[1]];
    // The sand reaches 4.5 from the way, farther than the painted earth, and takes in the shore
    // beyond 0.9.
    return path.at(left, low) < 4.5 || outward(left, low) > 0.9 ? GROUND.SAND : GROUND.GRASS;
  },
  paintAt,
};

/**
 * Whether something that needs this much room may grow here. With room 3 it must be more than 4.8
 * from the way and outside a circle of 17 around the light.
 */
export const isWild = (x: number, y: number, room: number) =>
  path.at(x, y) > 1.8 + room && bump(x, y, LIGHT, 14 + room) === 0;
