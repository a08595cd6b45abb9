/*
 * Describes one landscape as functions of position: how high the ground lies, what it consists of
 * and how it is coloured. The distance to the road has a part in each, so it is kept in a shared
 * grid. The furnishing script reads that grid too, as well as the camp and the knoll, so shifting
 * a road point moves the dale floor, the sand, the worn earth and the planting together.
 */
import { bump, distanceTo, smooth } from '../../landscaping/curves';
import { Grid } from '../../landscaping/Grid';
import { GROUND, type Land } from '../../landscaping/Land';
import { wash } from '../../landscaping/wash';
import { ease } from '../../maths';
import { cover } from '../../palette';
import { noise, roughness } from '../../pictures/noise';
import { LAKE_LIGHT } from '../willowmere/lake';

/** The couriers' road, from the eastern gate to the western one. */
export const ROAD = smooth([
  [70, 15],
  [44, 15],
  [20, 2],
  [-8, 8],
  [-36, -10],
  [-70, -10],
]);
export const CAMP = [14, 17] as const;
/** The old tree stands on it. */
export const KNOLL = [-14, -14] as const;

const HAZE = [0.74, 0.8, 0.86];
const REACH = 148;

export const toRoad = new Grid(
  REACH,
  1.2,
  (x, y) => distanceTo(ROAD, x, y),
  (x, y) => Math.max(Math.abs(y), Math.abs(x) - 70),
);

/** A long dale between rolling downs. */
function heightAt(x: number, y: number): number {
  const [aside, rough] = [toRoad.at(x, y), roughness(x / 55, y / 55, 25, 3)];
  // The second term goes by the distance from the origin, not from the road, so from 90 on the
  // hills also rise across the line of the road, whose ends lie at x = ±70.
  const downs = ease(14, 70, aside) * (4 + 18 * rough) + ease(90, 330, Math.hypot(x, y)) * 110 * rough;
  return 2 + downs + 2.2 * bump(x, y, KNOLL, 15);
}

function paintAt(x: number, y: number, _z: number, slope: number, colour: number[]): void {
  const [fine, wide] = [noise(x / 1.6, y / 1.6, 26), roughness(x / 16, y / 16, 27, 2)];
  colour.fill(0);
  wash(colour, 'meadow', 0.5 + 0.3 * wide + 0.1 * fine, 1);
  // Thatch sets in above 0.46 and heather below 0.4, which leaves plain meadow between them.
  wash(colour, 'thatch', 0.62 + 0.2 * fine, 0.65 * ease(0.46, 0.66, wide));
  wash(colour, 'heather', 0.55 + 0.2 * fine, 0.55 * ease(0.4, 0.28, wide));
  wash(colour, 'stone', 0.5 + 0.3 * fine, 0.7 * ease(0.24, 0.42, slope));
  const trodden = Math.max(ease(3, 1.8, toRoad.at(x, y) + 1.4 * (fine - 0.5)), 1.4 * bump(x, y, CAMP, 9));
  wash(colour, 'earth', 0.62 + 0.2 * fine, trodden);
  cover(colour, HAZE, ease(90, 1000, Math.hypot(x, y)) ** 0.7);
}

export const STEPPE: Land = {
  folder: 'STEPPE',
  name: 'Dozad Eviv',
  chunks: { west: 32, north: 32, east: 32, south: 32 },
  lighting: LAKE_LIGHT,
  heightAt,
  groundAt: (x, y) => (toRoad.at(x, y) < 4.5 ? GROUND.SAND : GROUND.GRASS),
  paintAt,
};
