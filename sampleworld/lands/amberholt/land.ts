import * as THREE from 'three';
import { MAP_ORIGIN } from '#src/maps/const';
import { bump, distanceTo, smooth } from '../../landscaping/curves';
import { Grid } from '../../landscaping/Grid';
import { GROUND, type Land } from '../../landscaping/Land';
import { wash } from '../../landscaping/wash';
import { ease, mix } from '../../maths';
import { cover } from '../../palette';
import { noise, roughness } from '../../pictures/noise';
import { PLACES } from '../../tables/zones/places';

/** Height of the clearing, and of the stream that has cut the wood in two. */
export const FLOOR = -5;
const STREAM = -17.2;
export const CLEARING = [0, 80] as const;
export const ELDER = [64, 130] as const;
export const BRIDGE = { from: [98, 99], to: [139, 103] } as const;
export const STONES = [178, 148] as const;
export const CAMP = [-32, 96] as const;

const [WEST, SOUTH, EAST, NORTH] = [-80, -80, 240, 240];
const REACH = 260;

const PATHS = [
  smooth([[-120, 60], [-66, 62], [-24, 70], [26, 84], [70, 98], BRIDGE.from]),
  smooth([BRIDGE.to, [160, 112], [196, 126], [224, 130], [290, 132]]),
  smooth([[160, 112], [170, 126], STONES]),
  smooth([
    [26, 84],
    [44, 108],
    [56, 122],
  ]),
  smooth([
    [0, 76],
    [6, 30],
    [30, -6],
    [40, -60],
  ]),
];

const ravines = PLACES[5].waters.map(({ x, y }) => ({ x: x - MAP_ORIGIN, y: y - MAP_ORIGIN }));

/** Metres to the ravine's middle. */
export const ravine = new Grid(REACH, 2, (x, y) => {
  const nearest = Math.min(...ravines.map((place) => Math.hypot(x - place.x, y - place.y)));
  return nearest + 4 * (noise(x / 11, y / 11, 3) - 0.5);
});

export const path = new Grid(
  REACH,
  1.6,
  (x, y) => Math.min(...PATHS.map((way) => distanceTo(way, x, y))),
  () => 99,
);

const broad = new Grid(REACH, 3, (x, y) => roughness(x / 44, y / 44, 12, 3));
const drift = new Grid(REACH, 3, (x, y) => roughness(x / 19, y / 19, 18, 3));
const grain = new Grid(
  REACH,
  0.9,
  (x, y) => noise(x / 2.2, y / 2.2, 14) * 0.55 + noise(x / 0.8, y / 0.8, 16) * 0.45,
  () => 0.5,
);

/** How thick the wood is, from 0 to 1. */
export const woods = new Grid(REACH, 4, (x, y) => {
  const open = Math.max(bump(x, y, CLEARING, 66), bump(x, y, STONES, 34), bump(x, y, ELDER, 34));
  return (
    ease(0.5, 0.15, open) *
    ease(0.26, 0.5, broad.at(x, y) + 0.1) *
    ease(3, 9, path.at(x, y)) *
    ease(13, 20, ravine.at(x, y))
  );
});

function heightAt(x: number, y: number): number {
  const rough = broad.at(x, y);
  const level = Math.max(bump(x, y, CLEARING, 95), bump(x, y, ELDER, 48), 0.8 * ease(14, 3, path.at(x, y)));
  let height = FLOOR + (1 - Math.min(1, level * 1.5)) * 13 * (rough - 0.3);
  const edge = Math.min(x - WEST, EAST - x, y - SOUTH, NORTH - y);
  const pass = Math.min(
    ease(9, 30, Math.abs(y - 62) + Math.max(0, x)),
    ease(9, 30, Math.abs(y - 131) + Math.max(0, 160 - x)),
  );
  height += ease(42, -24, edge) * mix(0.1, 1, pass) * (16 + 36 * rough);
  height += 7 * ease(0, 1, bump(x, y, STONES, 40) * 1.4) + 3 * ease(0, 1, bump(x, y, ELDER, 34));
  height -= 0.2 * ease(3, 1, path.at(x, y));
  return mix(height, STREAM - 1.6, ease(20, 6, ravine.at(x, y)));
}

function paintAt(x: number, y: number, _z: number, slope: number, colour: number[]): void {
  const fine = grain.at(x, y);
  const wide = drift.at(x, y);
  colour.fill(0);
  // Grass that has seen the summer, under more and more leaves.
  wash(colour, 'thatch', 0.36 + 0.24 * wide + 0.14 * fine, 1);
  wash(colour, 'moss', 0.5 + 0.3 * fine, 0.62 * ease(0.56, 0.4, wide));
  const litter = ease(0.1, 0.7, woods.at(x, y)) * ease(0.35, 0.6, fine + 0.2);
  wash(colour, 'russet', 0.5 + 0.24 * fine, 0.62 * litter);
  wash(colour, 'amber', 0.42 + 0.3 * fine, 0.6 * ease(0.5, 0.66, wide) * ease(0.42, 0.62, fine));
  wash(colour, 'heather', 0.42 + 0.3 * fine, 0.5 * ease(0.62, 0.72, broad.at(x, y)) * ease(0.4, 0.6, fine));
  wash(colour, 'stone', 0.34 + 0.3 * fine, ease(0.13, 0.28, slope + 0.08 * (fine - 0.5)));
  const far = -Math.min(x - WEST, EAST - x, y - SOUTH, NORTH - y);
  if (far > 0) {
    wash(colour, 'russet', 0.42 + 0.3 * wide, 0.8 * ease(0, 40, far));
    cover(colour, HAZE, ease(40, 1500, far + 220) ** 0.7);
    return;
  }
  const worn = path.at(x, y) + 1.7 * (fine - 0.5) + 1.2 * (wide - 0.5);
  wash(colour, 'earth', 0.5 + 0.24 * fine, ease(2.4, 1.4, worn));
  wash(colour, 'stone', 0.2 + 0.14 * fine, ease(9.5, 6.5, ravine.at(x, y)));
}

function paintWater(x: number, y: number, colour: number[]): void {
  const deep = ease(8, 4, ravine.at(x, y));
  colour.fill(0);
  wash(colour, 'lake', 0.5, 1);
  wash(colour, 'lamp', 0.4, 0.35 * drift.at(x, y));
  colour[3] = 0.35 + 0.3 * deep;
  const foam = ease(0.62, 0.75, grain.at(x, y)) * 0.5;
  wash(colour, 'snow', 0.7, foam);
}

const HAZE = [0.6, 0.47, 0.42];

export const AMBERHOLT: Land = {
  folder: 'AMBERHOLT',
  name: 'Amberholt',
  chunks: { west: 32, north: 31, east: 33, south: 32 },
  water: { height: STREAM, paintAt: paintWater },
  // From the north-west, so low that every trunk throws a shadow as long as itself.
  lighting: {
    sun: new THREE.Vector3(Math.cos(2.36), Math.sin(2.36), 0.42).normalize(),
    sunlight: [1.36, 0.94, 0.54],
    zenith: [0.7, 0.66, 0.74],
    horizon: [0.92, 0.76, 0.62],
    ground: [0.46, 0.39, 0.42],
  },
  heightAt,
  groundAt: (x, y) => (path.at(x, y) < 4.5 || ravine.at(x, y) < 20 ? GROUND.SAND : GROUND.GRASS),
  paintAt,
};
