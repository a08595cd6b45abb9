import { MAP_ORIGIN } from '#src/maps/const';
import { bump, distanceTo, smooth } from '../../landscaping/curves';
import { Grid } from '../../landscaping/Grid';
import { GROUND, type Ground, type Land } from '../../landscaping/Land';
import { wash } from '../../landscaping/wash';
import { ease, mix } from '../../maths';
import { cover } from '../../palette';
import { noise, roughness } from '../../pictures/noise';
import { PLACES } from '../../tables/zones/places';
import { LAKE, LAKE_LIGHT } from './lake';

export const BRIDGE = [38, -82] as const;
export const MILL = [62, 96] as const;
export const ABBEY = [50, -168] as const;
/** Half its sides, and its depth. */
export const PIT = { at: [78, -30] as const, half: [5, 5] as const, depth: 2.6 };
export const PASS = [212, 34] as const;

/** What is tilled, from corner to corner. */
export const FIELDS = [
  { from: [30, 34], to: [62, 58], crop: 'wheat' },
  { from: [-48, 46], to: [-20, 70], crop: 'cabbage' },
  { from: [72, 24], to: [100, 50], crop: 'wheat' },
] as const;

const REACH = 260;

export const PATHS = [
  // Down to the jetty
  smooth([
    [-2, 2],
    [-18, -12],
    [-34, -30],
    [-47, -41],
  ]),
  // Over the bridge to the abbey
  smooth([[4, -2], [16, -26], [34, -52], BRIDGE, [40, -104], [36, -136], ABBEY]),
  // Through the wood to the pass
  smooth([[6, 2], [42, 6], [84, 14], [132, 30], [176, 26], PASS]),
  // Up to the mill
  smooth([[0, 6], [8, 34], [20, 62], [44, 76], MILL]),
  // Along the marsh
  smooth([
    [-6, 6],
    [-34, 18],
    [-78, 34],
    [-124, 36],
  ]),
] as const;

/** The plaza is a square of this half side, with round corners beyond it. */
const PLAZA = 10;
const PLAZA_CORNER = 5;

/** Metres from where its corners begin to turn. */
export const plaza = (x: number, y: number) =>
  Math.hypot(Math.max(0, Math.abs(x) - PLAZA), Math.max(0, Math.abs(y) - PLAZA));

/** The lake goes on beyond the zone. */
const OPEN_WATER = [
  { x: -470, y: -160, radius: 270 },
  { x: -250, y: -420, radius: 230 },
  { x: -1500, y: -1250, radius: 1480 },
  { x: -2600, y: -1600, radius: 2800 },
];

const waters = [
  ...PLACES[1].waters.map(({ x, y, radius }) => ({ x: x - MAP_ORIGIN, y: y - MAP_ORIGIN, radius })),
  ...OPEN_WATER,
];

/** Metres to the nearest water; less than nothing in it. */
export const shore = new Grid(REACH, 1.8, (x, y) => {
  let sum = 0;
  for (const water of waters) {
    sum += Math.exp(-(Math.hypot(x - water.x, y - water.y) - water.radius) / 4);
  }
  // Bays and tongues of land, but none where creatures may walk.
  return -4 * Math.log(sum) + 4 * noise(x / 13, y / 13, 5) + 1.5 * noise(x / 4, y / 4, 7);
});

export const path = new Grid(
  REACH,
  1.6,
  (x, y) => Math.min(...PATHS.map((way) => distanceTo(way, x, y))),
  () => 99,
);

/** How thick the woods are, from 0 to 1. */
export const woods = new Grid(REACH, 4, (x, y) => {
  const belt = Math.max(ease(80, 170, x), ease(105, 175, y), ease(60, 120, x - y - 60));
  const clearings = ease(0.36, 0.62, noise(x / 34, y / 34, 9));
  return belt * (0.35 + 0.65 * clearings) * ease(5, 18, path.at(x, y)) * ease(4, 14, shore.at(x, y));
});

const broad = new Grid(REACH, 3, (x, y) => roughness(x / 46, y / 46, 2, 3));

function heightAt(x: number, y: number): number {
  const water = shore.at(x, y);
  if (water < 0) return LAKE - 6.5 * (1 - Math.exp(water / 10));
  const rough = broad.at(x, y);
  const home = bump(x, y, [0, 0], 75);
  let height = LAKE + 2.8 * (1 - Math.exp(-water / 24));
  const inland = ease(8, 60, water);
  height += inland * (1 - home) * 9 * (rough - 0.35);
  // Mountains shut the land off to the north and to the east, but for the pass.
  const pass = ease(8, 34, Math.abs(y - 34 - 0.02 * (x - 212)));
  const rim = Math.max(ease(165, 262, y), ease(165, 262, x) * mix(0.16, 1, x > 120 ? pass : 1));
  height += inland * rim * (24 + 34 * rough);
  height += inland * ease(260, 900, Math.max(Math.abs(x), Math.abs(y))) * 50 * ease(0.3, 0.7, rough);
  height += 16 * ease(0, 1, bump(x, y, MILL, 52) * 1.25) + 6 * ease(0, 1, bump(x, y, ABBEY, 34) * 1.4);
  // Paths are worn in, and level across.
  height -= 0.22 * ease(3.2, 1, path.at(x, y)) * ease(2, 8, water);
  if (Math.max(Math.abs(x), Math.abs(y)) > REACH) return height;
  const [px, py] = [Math.abs(x - PIT.at[0]) - PIT.half[0], y - PIT.at[1]];
  if (px < 0 && Math.abs(py) < PIT.half[1]) return LAKE + 3 - PIT.depth;
  if (px < 0 && py > 0) return Math.min(height, LAKE + 3 - PIT.depth + (py - PIT.half[1]) * 0.42);
  return height;
}

function groundAt(x: number, y: number): Ground {
  if (plaza(x, y) === 0) return GROUND.STONE;
  // Three grounds don't fit onto one block.
  if (plaza(x, y) < 15) return GROUND.GRASS;
  return shore.at(x, y) < 4 || path.at(x, y) < 4.5 ? GROUND.SAND : GROUND.GRASS;
}

const grain = new Grid(
  REACH,
  0.9,
  (x, y) => noise(x / 2.6, y / 2.6, 4) * 0.6 + noise(x / 0.9, y / 0.9, 6) * 0.4,
  () => 0.5,
);
const drift = new Grid(REACH, 3, (x, y) => roughness(x / 24, y / 24, 8, 3));

function paintAt(x: number, y: number, z: number, slope: number, colour: number[]): void {
  const water = shore.at(x, y);
  const fine = grain.at(x, y);
  const wide = drift.at(x, y);
  // Lush in the hollows, dry on the heights.
  colour.fill(0);
  wash(colour, 'meadow', 0.36 + 0.34 * wide + 0.12 * fine, 1);
  wash(colour, 'willow', 0.46 + 0.2 * fine, ease(0.5, 0.75, wide + 0.004 * (z - LAKE)) * 0.45);
  const wood = woods.at(x, y);
  wash(colour, 'moss', 0.45 + 0.2 * fine, 0.7 * ease(0.15, 0.6, wood));
  wash(colour, 'earth', 0.45 + 0.3 * fine, 0.5 * ease(0.55, 0.75, wide) * ease(0.3, 0.8, wood));

  for (const { from, to } of FIELDS) {
    const inside = Math.min(x - from[0], to[0] - x, y - from[1], to[1] - y);
    wash(colour, 'earth', 0.42 + 0.1 * Math.sin(y * 4.5) + 0.2 * fine, ease(-0.8, 0.5, inside + fine));
  }
  wash(colour, 'stone', 0.42 + 0.3 * fine, ease(0.16, 0.3, slope + 0.08 * (fine - 0.5)));
  const far = Math.max(Math.abs(x), Math.abs(y)) - 240;
  if (far > 0) {
    // Farther out it stands for the woods themselves, and then there is haze.
    wash(colour, 'pine', 0.5 + 0.3 * wide, ease(30, 70, far) * ease(2, 30, water));
    if (water < 4) wash(colour, 'lake', 0.5, ease(4, -8, water));
    cover(colour, HAZE, ease(60, 1900, far + 300) ** 0.8);
    return;
  }

  const worn = path.at(x, y) + 1.8 * (fine - 0.5) + 1.2 * (wide - 0.5);
  wash(colour, 'earth', 0.58 + 0.22 * fine - 0.12 * ease(0.9, 0.2, Math.abs(worn - 0.9)), ease(2.5, 1.6, worn));
  const square = plaza(x, y) + 1.6 * (fine - 0.5);
  wash(colour, 'stone', 0.56 + 0.16 * fine + 0.12 * wide, ease(PLAZA_CORNER + 1.3, PLAZA_CORNER - 0.4, square));

  wash(colour, 'beach', 0.56 + 0.22 * fine, ease(4.4, 2.2, water + 2.2 * (fine - 0.5)));
  // Wet where the waves reach, and then deeper and deeper.
  wash(colour, 'beach', 0.3, 0.55 * ease(0.9, 0.2, water));
  wash(colour, 'lake', 0.62 + 0.14 * fine, ease(0, -5, water) * 0.9);
  wash(colour, 'lake', 0.36 + 0.06 * fine, ease(-3, -17, water));
}

/** Clear at the shore; the farther out, the more of the sky it shows. */
function paintWater(x: number, y: number, colour: number[]): void {
  const water = shore.at(x, y);
  const fine = grain.at(x, y);
  const drifting = drift.at(x, y);
  colour.fill(0);
  wash(colour, 'lake', 0.72, 1);
  wash(colour, 'frost', 0.42 + 0.3 * drifting, ease(-4, -21, water) * 0.56);
  colour[3] = 0.12 + 0.3 * ease(0, -9, water) + 0.28 * ease(-6, -22, water);
  // Two lines of foam, the outer one thin and torn.
  const edge = water + 0.8 * (fine - 0.5) + 0.35;
  const foam = Math.max(
    0.85 * ease(0.42, 0.1, Math.abs(edge)),
    0.4 * ease(0.3, 0.05, Math.abs(edge + 1.7)) * ease(0.4, 0.6, fine),
  );
  wash(colour, 'snow', 0.8, foam);
  colour[3] += (0.9 - colour[3]) * foam;
}

/** The sky's colour over the horizon. */
const HAZE = [0.47, 0.55, 0.62];

export const WILLOWMERE: Land = {
  folder: 'WILLOWMERE',
  name: 'Willowmere',
  chunks: { west: 31, north: 31, east: 33, south: 33 },
  water: { height: LAKE, paintAt: paintWater },
  lighting: LAKE_LIGHT,
  heightAt,
  groundAt,
  paintAt,
};
