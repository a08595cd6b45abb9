/*
 * Shapes a cave floor around a pool and offers it as one land, with heights, kinds of ground,
 * colours, water and light. The distance from the pool's middle steers most of it, together with
 * two noise grids that the heights and the paints share. The pool, the islet and the wall's
 * outline are exported, so that what is built on the land can follow the same measures.
 */
import * as THREE from 'three';
import { bump, distanceTo, smooth } from '../../landscaping/curves';
import { Grid } from '../../landscaping/Grid';
import { GROUND, type Land } from '../../landscaping/Land';
import { wash } from '../../landscaping/wash';
import { ease, mix } from '../../maths';
import { noise, roughness } from '../../pictures/noise';

export const POOL = { at: [0, 5] as const, radius: 22, height: 0.35 };
export const ISLET = [3, 6] as const;
/** So far the cloister's floor reaches from the pool's middle. */
const CLOISTER = 35;
const REACH = 80;

const WAY = smooth([
  [0, -70],
  [0, -52],
  [-3, -36],
  [0, -26],
]);

const fromPool = (x: number, y: number) => Math.hypot(x - POOL.at[0], y - POOL.at[1]);
const grain = new Grid(REACH, 0.8, (x, y) => noise(x / 2, y / 2, 34) * 0.6 + noise(x / 0.8, y / 0.8, 36) * 0.4);
const broad = new Grid(REACH, 2, (x, y) => roughness(x / 17, y / 17, 32, 3));

/** Metres from the root to the cave's wall, by the way one looks. */
export function wallAt(angle: number): number {
  // Noise is read along a circle and the sine goes round five whole times, so the outline closes
  // without a step where the angle wraps. With noise between 0 and 1, the wall stays 61.5 to 76.5
  // metres out, inside REACH.
  return 69 + 9 * (noise(1.7 * Math.cos(angle) + 5, 1.7 * Math.sin(angle), 31) - 0.5) + 3 * Math.sin(5 * angle);
}

function heightAt(x: number, y: number): number {
  const out = fromPool(x, y);
  const level = ease(CLOISTER + 9, CLOISTER, out);
  // The bound of -0.3 keeps the uneven floor at 0.7 or more, above the water at 0.35. Close to the
  // way and around the pool it is flat at 1.
  const bank = 1 + (1 - level) * Math.max(-0.3, 4.5 * (broad.at(x, y) - 0.42)) * ease(1, 7, distanceTo(WAY, x, y));
  const reach = Math.hypot(x, y) / wallAt(Math.atan2(y, x));
  const rise = 4 * ease(0.84, 1.05, reach) * ease(3, 14, distanceTo(WAY, x, y));
  const bed = mix(-2.4, 1, ease(POOL.radius - 5, POOL.radius + 1, out + 3 * (broad.at(x, y) - 0.5)));
  const islet = bump(x, y, ISLET, 9.5);
  // The bed is back at about 1 where the bank takes over, two metres outside the pool, so no step
  // shows. Taking the larger value lets the islet rise from the bed without ever lowering the
  // floor.
  return Math.max(out < POOL.radius + 2 ? bed : bank + rise, mix(-2.4, 1, ease(0.12, 0.4, islet)));
}

function paintAt(x: number, y: number, z: number, slope: number, colour: number[]): void {
  const fine = grain.at(x, y);
  const wide = broad.at(x, y);
  colour.fill(0);
  wash(colour, 'stone', 0.3 + 0.26 * wide + 0.14 * fine, 1);
  wash(colour, 'lake', 0.4 + 0.2 * fine, 0.35 * ease(0.4, 0.6, wide));
  const damp = ease(CLOISTER + 8, POOL.radius, fromPool(x, y));
  wash(colour, 'moss', 0.5 + 0.4 * fine, 0.75 * damp * ease(0.42, 0.6, fine + 0.3 * (wide - 0.5)));
  wash(colour, 'moss', 0.62 + 0.3 * fine, ease(8, 5, Math.hypot(x - ISLET[0], y - ISLET[1])) * 0.9);
  wash(colour, 'earth', 0.4 + 0.2 * fine, ease(2.4, 1.2, distanceTo(WAY, x, y) + fine) * 0.6);
  wash(colour, 'lake', 0.5, ease(0.4, -2, z) * 0.9);
  wash(colour, 'stone', 0.3, ease(0.3, 0.5, slope));
}

function paintWater(x: number, y: number, colour: number[]): void {
  const out = fromPool(x, y);
  colour.fill(0);
  wash(colour, 'lake', 0.62 + 0.2 * grain.at(x, y), 1);
  const light = ease(17, 3, Math.hypot(x - ISLET[0], y - ISLET[1]));
  wash(colour, 'frost', 0.7, 0.55 * light);
  // Thin at the shore and denser inwards: 0.3 at the edge, 0.64 eight metres in, and about 0.5 in
  // the light on the islet.
  colour[3] = out > POOL.radius + 6 ? 0 : 0.3 + 0.34 * ease(0, -8, out - POOL.radius) * (1 - 0.4 * light);
}

export const UNDERCROFT: Land = {
  folder: 'UNDERCROFT',
  name: 'Divid Uzodu',
  underground: true,
  chunks: { west: 32, north: 32, east: 32, south: 32 },
  water: { height: POOL.height, paintAt: paintWater },
  // The day comes in through one hole in the rock.
  lighting: {
    sun: new THREE.Vector3(0.1, -0.08, 1).normalize(),
    sunlight: [1.5, 1.6, 1.45],
    zenith: [1.1, 1.35, 1.4],
    horizon: [0.9, 1.1, 1.2],
    ground: [0.36, 0.45, 0.56],
    reach: 90,
  },
  heightAt,
  groundAt: (x, y) => (fromPool(x, y) < CLOISTER && fromPool(x, y) > POOL.radius - 6 ? GROUND.STONE : GROUND.SAND),
  paintAt,
};
