/*
 * Shapes and paints the ground of the arena from the distance to its middle. The writer of the
 * arena places its walls and seats by the same `RING`, so paint and buildings move together when a
 * radius changes. Colours are laid in order, each wash over the ones before it.
 */
import * as THREE from 'three';
import { GROUND, type Land } from '../../landscaping/Land';
import { wash } from '../../landscaping/wash';
import { ease } from '../../maths';
import { cover } from '../../palette';
import { noise, roughness } from '../../pictures/noise';

/** Metres from the middle: to the wall around the sand, and to the arcade behind the seats. */
export const RING = { floor: 21, outer: 30 };

const HAZE = [0.8, 0.68, 0.62];
const RAYS = 8;

/** A level hilltop, with mountains all around. */
function heightAt(x: number, y: number): number {
  // Both eases stay at zero until 6 metres beyond the arcade, so the ground is exactly 0 within 36
  // metres of the middle. The fires and pennants of the arena are set at plain heights and rely on
  // that.
  const out = Math.hypot(x, y) - RING.outer;
  const rough = roughness(x / 60, y / 60, 84, 3);
  return ease(6, 50, out) * (3 + 16 * rough) + ease(40, 240, out) * 130 * rough;
}

function paintAt(x: number, y: number, _z: number, slope: number, colour: number[]): void {
  const fine = noise(x / 1.5, y / 1.5, 85);
  const wide = roughness(x / 14, y / 14, 86, 2);
  const radius = Math.hypot(x, y);
  colour.fill(0);
  wash(colour, 'meadow', 0.36 + 0.3 * wide + 0.12 * fine, 1);
  wash(colour, 'heather', 0.45 + 0.2 * fine, 0.6 * ease(0.5, 0.68, wide));
  wash(colour, 'stone', 0.35 + 0.3 * fine, 0.7 * ease(0.22, 0.4, slope));
  wash(colour, 'pine', 0.4 + 0.3 * wide, 0.6 * ease(70, 150, radius));
  cover(colour, HAZE, ease(90, 1000, radius) ** 0.7);

  // Raked sand, with a sun laid into it.
  const raked = 0.5 + 0.12 * fine + 0.1 * wide + 0.03 * Math.sin(5 * radius);
  wash(colour, 'beach', raked, ease(RING.outer + 2, RING.outer, radius));
  // Goes from 0 between two rays to 1 along a ray. Due east the sum is 8, whose fraction 0 gives
  // 1, so the ray reaches 4.2 + 4.6 = 8.8 metres; 22.5 degrees on it gives 0, and the sun ends at
  // 4.2. Adding 1 first keeps the remainder from going negative.
  const toRay = Math.abs((((Math.atan2(y, x) / (2 * Math.PI) + 1) * RAYS) % 1) - 0.5) * 2;
  wash(colour, 'ember', 0.5 + 0.1 * fine, 0.7 * ease(0.25, -0.25, radius - 4.2 - 4.6 * toRay));
  wash(colour, 'gold', 0.6 + 0.1 * fine, 0.9 * ease(3.2, 2.8, radius));
  for (const band of [3.4, 13.5]) wash(colour, 'linen', 0.75, 0.7 * ease(0.45, 0.15, Math.abs(radius - band)));
  // Stone takes over from the sand 2 metres before the wall and runs on under the seats, to just
  // past the arcade.
  wash(colour, 'stone', 0.55 + 0.2 * fine, ease(RING.floor - 2.4, RING.floor - 2, radius) * ease(33, 32, radius));
}

export const CROWN_RING: Land = {
  folder: 'CROWNRING',
  name: 'The Ring of Crowns',
  chunks: { west: 32, north: 32, east: 32, south: 32 },
  // Late in the afternoon: the arcade's shadow has reached the sand.
  lighting: {
    sun: new THREE.Vector3(-0.66, -0.45, 0.6).normalize(),
    sunlight: [1.04, 0.82, 0.54],
    zenith: [0.6, 0.62, 0.8],
    horizon: [0.84, 0.74, 0.7],
    ground: [0.54, 0.46, 0.38],
  },
  heightAt,
  groundAt: (x, y) => (Math.hypot(x, y) < RING.outer ? GROUND.SAND : GROUND.GRASS),
  paintAt,
};
