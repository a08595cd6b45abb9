/*
 * Shapes and paints the dunes around one track that ends at a round plaza. Height, paint and, in
 * the writer of this land, the planting all ask `toTrack` how far a point is from the way. It is
 * negative inside the plaza, down to -12 in its middle, so tests for being near the track hold
 * there too.
 */
import * as THREE from 'three';
import { MAP_ORIGIN } from '#src/maps/const';
import { distanceTo, smooth } from '../../landscaping/curves';
import { Grid } from '../../landscaping/Grid';
import { GROUND, type Land } from '../../landscaping/Land';
import { wash } from '../../landscaping/wash';
import { ease } from '../../maths';
import { cover } from '../../palette';
import { noise, roughness } from '../../pictures/noise';
import { DRAGON_NEST } from '../../tables/zones/places';

export const PLAZA = [DRAGON_NEST.x - MAP_ORIGIN, DRAGON_NEST.y - MAP_ORIGIN] as const;
const TRACK = smooth([[70, -20], [44, -20], [22, -4], [4, 20], PLAZA]);

const HAZE = [0.9, 0.74, 0.6];

/** Metres to the track, or to the plaza at its end. */
export const toTrack = new Grid(
  100,
  1.2,
  (x, y) => Math.min(distanceTo(TRACK, x, y), Math.hypot(x - PLAZA[0], y - PLAZA[1]) - 12),
  () => 99,
);

/** Dunes with a sharp crest, and table mountains behind them. */
function heightAt(x: number, y: number): number {
  // The absolute sine folds each wave to a point where it crosses zero, which gives the crest its
  // edge; the noise bends the lines.
  const crest = 1 - Math.abs(Math.sin((x + 0.5 * y) / 15 + 4 * noise(x / 45, y / 45, 24)));
  // The narrow span from 0.5 to 0.58 makes steep sides and flat tops, and none rises within 95
  // metres of the middle.
  const mesa = ease(0.5, 0.58, roughness(x / 110, y / 110, 28, 3)) * ease(95, 150, Math.hypot(x, y));
  // Up to 3 metres from the track the dunes vanish and the ground is level at 2.
  return 2 + ease(3, 26, toTrack.at(x, y)) * (0.5 + 4.5 * crest) + 42 * mesa;
}

function paintAt(x: number, y: number, z: number, slope: number, colour: number[]): void {
  const [fine, wide] = [noise(x / 1.4, y / 1.4, 29), roughness(x / 18, y / 18, 30, 2)];
  const ripple = Math.sin(2.6 * (x + 0.5 * y) + 14 * wide);
  colour.fill(0);
  wash(colour, 'beach', 0.42 + 0.24 * wide + 0.05 * fine + 0.04 * ripple, 1);
  wash(colour, 'amber', 0.6, 0.28 * ease(2.5, 7, z));
  // Dunes reach 7 at most, so from 9 upwards this colours only the table mountains, in bands that
  // follow the height.
  wash(colour, 'russet', 0.66 + 0.16 * Math.sin(z / 1.5), ease(9, 14, z) * (0.5 + slope));
  wash(colour, 'sand', 0.45 + 0.2 * fine, 0.8 * ease(2.8, 1.4, toTrack.at(x, y) + 1.6 * (fine - 0.5)));
  cover(colour, HAZE, ease(90, 1000, Math.hypot(x, y)) ** 0.7);
}

export const DESERT: Land = {
  folder: 'DESERT',
  name: 'El Ridodur Desert',
  chunks: { west: 32, north: 32, east: 32, south: 32 },
  // A low sun, for the dunes' sake.
  lighting: {
    sun: new THREE.Vector3(0.35, -0.76, 0.55).normalize(),
    sunlight: [0.98, 0.78, 0.52],
    zenith: [0.54, 0.54, 0.72],
    horizon: [0.8, 0.68, 0.62],
    ground: [0.62, 0.5, 0.38],
  },
  heightAt,
  groundAt: () => GROUND.SAND,
  paintAt,
};
