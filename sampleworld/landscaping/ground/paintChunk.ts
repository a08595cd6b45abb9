/*
 * Bakes the ground of one chunk into a picture, with colour and light multiplied together. Height,
 * slope and light from the sky are first sampled on a grid of nodes two texels apart, then blended
 * for each texel, while shadows, lamps and colours are worked out texel by texel. The rows run
 * from north to south, so y falls as the row grows.
 */
import * as THREE from 'three';
import { CHUNK_SIZE } from '#src/maps/const';
import type { Pixels } from '../../formats/textures/encodeTexture';
import type { Land } from '../Land';
import type { Daylight } from '../light/Daylight';
import type { Lamp, Lighting } from '../light/LightBaker';
import type { Terrain } from '../Terrain';
import { GROUND_BRIGHTNESS } from './writeGround';

const SIZE = 512;
/** The slow things are worked out for every second texel. */
const STEP = 2;
/**
 * One node more than there are steps, as both edges need one: 257 along each side.
 */
const NODES = SIZE / STEP + 1;

/** What is known of the ground at each node. */
interface Nodes {
  z: Float32Array;
  slope: Float32Array;
  facing: Float32Array;
  sky: Float32Array;
}

/** Paints a chunk's ground with its colours and its light. The first texel lies in the north-west. */
export function paintChunk(
  { land, lighting, terrain, daylight }: { land: Land; lighting: Lighting; terrain: Terrain; daylight: Daylight },
  west: number,
  north: number,
): Pixels {
  const data = new Uint8ClampedArray(4 * SIZE * SIZE).fill(255);
  const nodes = lookAround(terrain, daylight, lighting.sun, west, north);
  // Drops lamps whose reach can't touch this chunk, measured from its middle, so that the inner
  // loop has few to go through.
  const lamps = lighting.lamps.filter(({ at, reach }) => {
    const [x, y] = [at.x - west - CHUNK_SIZE / 2, north - CHUNK_SIZE / 2 - at.y];
    return Math.max(Math.abs(x), Math.abs(y)) < CHUNK_SIZE / 2 + reach;
  });
  const colour = [0, 0, 0];
  const light = [0, 0, 0];
  for (let row = 0; row < SIZE; row++) {
    // The outermost texels show the very edge, as the neighbour's do.
    const down = row === 0 ? 0 : row === SIZE - 1 ? SIZE : row + 0.5;
    const y = north - (down / SIZE) * CHUNK_SIZE;
    // On the last row down / STEP is 256; held at 255, with t = 1, the blend ends on the last node
    // and doesn't read past the grid.
    const j = Math.min(NODES - 2, Math.floor(down / STEP));
    const t = down / STEP - j;
    for (let column = 0; column < SIZE; column++) {
      const along = column === 0 ? 0 : column === SIZE - 1 ? SIZE : column + 0.5;
      const x = west + (along / SIZE) * CHUNK_SIZE;
      const i = Math.min(NODES - 2, Math.floor(along / STEP));
      const s = along / STEP - i;
      const at = j * NODES + i;
      const z = between(nodes.z, at, s, t);
      const facing = between(nodes.facing, at, s, t);
      // Ground turned away from the sun is dark anyway, which saves the costly question about
      // shadows.
      const sun = facing > 0 ? facing * daylight.sunReaches(x, y, z) : 0;
      // Sets the light anew for this texel; the lamps add to it, so they must come after.
      daylight.mix(sun, between(nodes.sky, at, s, t), light);
      for (const lamp of lamps) addLamp(lamp, x, y, z, light);
      land.paintAt(x, y, z, between(nodes.slope, at, s, t), colour);
      const texel = 4 * (row * SIZE + column);
      // Values above 255 are cut off by the clamped array. The fourth byte keeps the 255 it was
      // filled with.
      for (let k = 0; k < 3; k++) data[texel + k] = (colour[k] * light[k] * 127.5) / GROUND_BRIGHTNESS;
    }
  }
  return { width: SIZE, height: SIZE, data };
}

/**
 * Blends the four nodes around a texel, first along the row by s, then down by t; the row below
 * starts NODES further on.
 */
function between(values: Float32Array, at: number, s: number, t: number): number {
  const first = values[at] + (values[at + 1] - values[at]) * s;
  const second = values[at + NODES] + (values[at + NODES + 1] - values[at + NODES]) * s;
  return first + (second - first) * t;
}

function lookAround(terrain: Terrain, daylight: Daylight, sun: THREE.Vector3, west: number, north: number): Nodes {
  const room = () => new Float32Array(NODES * NODES);
  const nodes = { z: room(), slope: room(), facing: room(), sky: room() };
  const normal = new THREE.Vector3();
  for (let at = 0; at < NODES * NODES; at++) {
    const x = west + ((at % NODES) / (NODES - 1)) * CHUNK_SIZE;
    const y = north - (Math.floor(at / NODES) / (NODES - 1)) * CHUNK_SIZE;
    const z = terrain.heightAt(x, y);
    terrain.normalAt(x, y, normal);
    nodes.z[at] = z;
    // 0 on level ground, nearing 1 on a cliff.
    nodes.slope[at] = 1 - normal.z;
    nodes.facing[at] = normal.dot(sun);
    nodes.sky[at] = daylight.skyOn(x, y, z, normal);
  }
  return nodes;
}

function addLamp({ at, light: lamplight, reach }: Lamp, x: number, y: number, z: number, light: number[]): void {
  const distance = Math.hypot(at.x - x, at.y - y, at.z - z);
  if (distance > reach) return;
  // Fades with the square of the distance and with the angle. Straight below a lamp at half its
  // reach the share is 0.25; level with the lamp the angle leaves about 0.23 of that. A lamp well
  // below the ground gives less than nothing, which the next line leaves out.
  const share = (1 - distance / reach) ** 2 * Math.min(1, (0.3 + (at.z - z) / distance) / 1.3);
  if (share > 0) for (let k = 0; k < 3; k++) light[k] += lamplight[k] * share;
}
