import * as THREE from 'three';
import { GROUND, type Land } from '../../landscaping/Land';
import { wash } from '../../landscaping/wash';
import { ease } from '../../maths';
import { cover } from '../../palette';
import { noise, roughness } from '../../pictures/noise';

/** Heights. */
export const LAVA = 10;
export const FLOOR = 40;

const HAZE = [0.62, 0.4, 0.42];

/** Metres beyond the shore of the lava, which is longer than it is wide. */
export const ashore = (x: number, y: number) => Math.hypot(x * 1.25, y + 12) - 128 + 24 * noise(x / 30, y / 30, 100);

function heightAt(x: number, y: number): number {
  const out = ashore(x, y);
  const rough = roughness(x / 45, y / 45, 101, 3);
  return LAVA + ease(0, 60, out) * (22 + 70 * rough) + ease(60, 260, out) * 110 * rough;
}

function paintAt(x: number, y: number, z: number, slope: number, colour: number[]): void {
  const wide = roughness(x / 22, y / 22, 102, 3);
  const crack = Math.abs(roughness(x / 13, y / 13, 103, 2) - 0.5);
  const out = ashore(x, y);
  colour.fill(0);
  wash(colour, 'night', 0.3 + 0.5 * wide, 1);
  wash(colour, 'stone', 0.1 + 0.3 * wide, 0.5 * ease(0.2, 0.45, slope));
  wash(colour, 'ember', 0.7, 0.8 * ease(LAVA + 26, LAVA, z));
  // Floes of crust drift on the melt, which is brightest between them.
  const melt = ease(3, -2, out);
  wash(colour, 'ember', 0.75 + 0.4 * wide, melt);
  wash(colour, 'amber', 0.55, melt * ease(0.1, 0.03, crack));
  wash(colour, 'lamp', 0.6, melt * ease(0.035, 0, crack));
  wash(colour, 'ember', 0.08, melt * 0.85 * ease(0.11, 0.2, crack));
  cover(colour, HAZE, ease(20, 700, out) ** 0.7);
}

export const DRAGON_ARENA: Land = {
  folder: 'DRAGONARENA',
  name: 'The Dragon Arena',
  chunks: { west: 32, north: 32, east: 32, south: 33 },
  // The sun is low, and the lava lights everything from below.
  lighting: {
    sun: new THREE.Vector3(-0.6, 0.45, 0.66).normalize(),
    sunlight: [0.74, 0.54, 0.38],
    zenith: [0.74, 0.68, 0.8],
    horizon: [0.96, 0.72, 0.66],
    ground: [1.3, 0.6, 0.3],
  },
  heightAt,
  groundAt: () => GROUND.SAND,
  paintAt,
};
