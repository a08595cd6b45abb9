import * as THREE from 'three';
import { GROUND, type Land } from '../../landscaping/Land';
import { wash } from '../../landscaping/wash';
import { ease } from '../../maths';
import { cover } from '../../palette';
import { noise, roughness } from '../../pictures/noise';
import { SPOTS } from './SPOTS';

const { court, hall } = SPOTS;
const HAZE = [0.62, 0.68, 0.76];

const fromHall = (x: number, y: number) => Math.hypot(x - hall.at[0], y - hall.at[1]);

/** Metres to the nearest wall of court, house or hall; negative within them. */
export function outside(x: number, y: number): number {
  return Math.min(
    Math.max(Math.abs(x) - court.half, court.south - y, y - court.north - 16),
    fromHall(x, y) - hall.radius,
  );
}

/** Metres to the paving, which is a cross with a round place before the house; negative on it. */
export function fromPaving(x: number, y: number): number {
  const along = Math.max(Math.abs(x) - 3.2, court.south - y, y - court.north);
  const across = Math.max(Math.abs(y - hall.at[1]) - 2.6, -court.half - x, x - hall.at[0]);
  return Math.min(along, across, Math.hypot(x, y - hall.at[1]) - 6.5, Math.hypot(x, y - 7) - 9);
}

/** A level terrace in a dale. */
function heightAt(x: number, y: number): number {
  const out = outside(x, y);
  const rough = roughness(x / 48, y / 48, 41, 3);
  return ease(6, 60, out) * (2 + 20 * rough) + ease(50, 260, out) * 70 * rough;
}

function paintAt(x: number, y: number, _z: number, slope: number, colour: number[]): void {
  const fine = noise(x / 1.7, y / 1.7, 42);
  const wide = roughness(x / 15, y / 15, 43, 2);
  const out = outside(x, y);
  colour.fill(0);
  wash(colour, 'meadow', 0.36 + 0.3 * wide + 0.12 * fine, 1);
  wash(colour, 'blossom', 0.7, 0.22 * ease(0.55, 0.7, wide) * ease(0.5, 0.7, fine));
  wash(colour, 'stone', 0.35 + 0.3 * fine, 0.7 * ease(0.2, 0.36, slope));
  wash(colour, 'pine', 0.4 + 0.3 * wide, 0.7 * ease(40, 120, out));
  cover(colour, HAZE, ease(60, 1100, out) ** 0.7);
  wash(colour, 'stone', 0.62 + 0.2 * fine, ease(0.5, -0.3, fromPaving(x, y)));

  const ring = fromHall(x, y);
  wash(colour, 'beach', 0.42 + 0.2 * fine, ease(hall.radius + 0.5, hall.radius - 0.5, ring));
  for (const radius of [3, 11]) wash(colour, 'ember', 0.55, 0.55 * ease(0.7, 0.3, Math.abs(ring - radius)));
}

export const CLAN_HOUSE: Land = {
  folder: 'CLANHOUSE',
  name: 'The Clan House',
  chunks: { west: 32, north: 32, east: 32, south: 32 },
  // A morning in spring; the sun looks into the court, and at the picture.
  lighting: {
    sun: new THREE.Vector3(-0.55, -0.6, 0.62).normalize(),
    sunlight: [0.98, 0.84, 0.6],
    zenith: [0.62, 0.68, 0.82],
    horizon: [0.78, 0.76, 0.76],
    ground: [0.42, 0.44, 0.4],
  },
  heightAt,
  groundAt: (x, y) => (fromHall(x, y) < hall.radius ? GROUND.SAND : fromPaving(x, y) < 1 ? GROUND.STONE : GROUND.GRASS),
  paintAt,
};
