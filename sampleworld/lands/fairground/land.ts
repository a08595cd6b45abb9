/*
 * Describes a level green with two crossing fields of sand, and hills that rise around it. Height,
 * ground and paint are worked out from the position alone, measured from the middle. The distance
 * beyond the green drives the hills, the flowers and the haze, while the distance to the sand
 * decides both the kind of ground and its paint, so the two share one edge.
 */
import * as THREE from 'three';
import { GROUND, type Land } from '../../landscaping/Land';
import { wash } from '../../landscaping/wash';
import { ease } from '../../maths';
import { cover } from '../../palette';
import { noise, roughness } from '../../pictures/noise';

/** Half the length and breadth of the two sanded fields, which cross in the middle. */
export const RACE = { long: 73, wide: 12.5 };
/**
 * Here long runs along y, whereas that of RACE runs along x.
 */
export const TUG = { long: 51, wide: 8 };

const HAZE = [0.7, 0.8, 0.86];
const MOWN = 4;

/** Metres beyond the level green. */
export const outside = (x: number, y: number): number =>
  Math.hypot(Math.max(0, Math.abs(x) - 50), Math.max(0, Math.abs(y) - 28)) - 28;

/** Metres to the sand; below zero on it. */
const toSand = (x: number, y: number): number =>
  Math.min(
    Math.max(Math.abs(x) - RACE.long, Math.abs(y) - RACE.wide),
    Math.max(Math.abs(y) - TUG.long, Math.abs(x) - TUG.wide),
  );

function heightAt(x: number, y: number): number {
  const rough = roughness(x / 70, y / 70, 87, 3);
  // Flat until 2 m beyond the green, which keeps both fields level. With a roughness of 0.5 the
  // near hills add 10 m by 45 m out, and the far ones another 55 m by 240 m.
  return ease(2, 45, outside(x, y)) * (3 + 14 * rough) + ease(40, 240, outside(x, y)) * 110 * rough;
}

function paintAt(x: number, y: number, _z: number, slope: number, colour: number[]): void {
  const fine = noise(x / 1.5, y / 1.5, 88);
  const wide = roughness(x / 14, y / 14, 89, 2);
  const out = outside(x, y);
  // The sine changes sign every MOWN metres, which makes light and dark stripes 4 m wide; they
  // fade out over the last 4 m of the green.
  const stripe = 0.06 * ease(-0.4, 0.4, Math.sin((Math.PI * x) / MOWN)) * ease(0, -4, out);
  colour.fill(0);
  wash(colour, 'meadow', 0.38 + 0.2 * wide + 0.1 * fine + stripe, 1);
  wash(colour, 'blossom', 0.6 + 0.2 * fine, 0.35 * ease(0.55, 0.7, wide) * ease(-2, 4, out));
  wash(colour, 'stone', 0.35 + 0.3 * fine, 0.7 * ease(0.22, 0.4, slope));
  wash(colour, 'pine', 0.4 + 0.3 * wide, 0.6 * ease(20, 100, out));
  cover(colour, HAZE, ease(30, 1000, out) ** 0.7);

  // The sand comes after the grass and the haze because later washes cover earlier ones.
  wash(colour, 'beach', 0.27 + 0.12 * fine + 0.1 * wide, ease(0.6, -0.2, toSand(x, y)));
  // A chalk line, strongest 0.8 m inside the edge of the sand.
  wash(colour, 'linen', 0.75, 0.6 * ease(0.5, 0.15, Math.abs(toSand(x, y) + 0.8)));
}

export const FAIRGROUND: Land = {
  folder: 'FAIRGROUND',
  name: 'The Fairground',
  chunks: { west: 32, north: 32, east: 32, south: 32 },
  // A holiday's clear morning.
  lighting: {
    sun: new THREE.Vector3(-0.35, -0.55, 0.76).normalize(),
    sunlight: [0.8, 0.73, 0.56],
    zenith: [0.56, 0.64, 0.8],
    horizon: [0.74, 0.76, 0.76],
    ground: [0.44, 0.48, 0.36],
  },
  heightAt,
  groundAt: (x, y) => (toSand(x, y) < 0 ? GROUND.SAND : GROUND.GRASS),
  paintAt,
};
