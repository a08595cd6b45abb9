/*
 * Draws the map of a whole zone from above. The land is painted pixel by pixel with its light and
 * water, then the faces of standing things are stamped over it, and at last everything beyond the
 * border fades into paper. Colours are kept as parts of 1 until the end, and a second array holds
 * the height of what is drawn at each pixel, which lets the stamps cover one another rightly.
 */
import * as THREE from 'three';
import { MINIMAP_CHUNK_SIZE, MINIMAP_MARGIN_CHUNKS, MINIMAP_PX_PER_CHUNK } from '#src/maps/const';
import type { Pixels } from '../../formats/textures/encodeTexture';
import { clamp } from '../../maths';
import { cover, PALETTE, rampColour } from '../../palette';
import type { Shape } from '../../shapes/Shape';
import type { Land } from '../Land';
import type { Daylight } from '../light/Daylight';
import type { Terrain } from '../Terrain';

/** Something that stands on the land, as a bird sees it. */
export interface Standing {
  shape: Shape;
  matrix: THREE.Matrix4;
}

const STEP = MINIMAP_CHUNK_SIZE / MINIMAP_PX_PER_CHUNK;
/** What lies outside fades into paper. */
const PAPER = [0.86, 0.79, 0.64];

/** Draws the zone's map: the land with its light, and on it all that is large enough to be seen. */
export function paintMap(
  { land, terrain, daylight }: { land: Land; terrain: Terrain; daylight: Daylight },
  standing: Iterable<Standing>,
): Pixels {
  const margin = MINIMAP_MARGIN_CHUNKS * MINIMAP_CHUNK_SIZE;
  const [west, north] = [terrain.west - margin, terrain.north + margin];
  // The margin is added on both sides, and the picture's first pixel lies in its north-west
  // corner.
  const width = (terrain.east - terrain.west + 2 * margin) / STEP;
  const height = (terrain.north - terrain.south + 2 * margin) / STEP;
  const colours = new Float32Array(3 * width * height);
  const heights = new Float32Array(width * height);
  const colour = [0, 0, 0];
  const light = [0, 0, 0];
  const water = [0, 0, 0, 0];
  const normal = new THREE.Vector3();
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [west + ((i % width) + 0.5) * STEP, north - (Math.floor(i / width) + 0.5) * STEP];
    const isInside = x > terrain.west && x < terrain.east && y > terrain.south && y < terrain.north;
    // The terrain is asked within its borders; outside them the land itself gives the height, and
    // the ground counts as level.
    const z = isInside ? terrain.heightAt(x, y) : land.heightAt(x, y);
    if (isInside) terrain.normalAt(x, y, normal);
    else normal.set(0, 0, 1);
    land.paintAt(x, y, z, 1 - normal.z, colour);
    if (land.water && z < land.water.height) {
      land.water.paintAt(x, y, water);
      // The fourth number says how much the water hides of the ground below it.
      cover(colour, water, water[3]);
    }
    // Full sky and no cast shadows: on a map, slopes should show but the shade of a tree would not
    // help.
    daylight.mix(Math.max(0, normal.dot(land.lighting.sun)), 1, light);
    for (let k = 0; k < 3; k++) colours[3 * i + k] = colour[k] * (land.underground ? 0.9 : light[k]);
    // Things must rise at least 1.2 above the ground to be drawn, which keeps low clutter off the
    // map.
    heights[i] = z + 1.2;
  }
  // Comes before the fade, so that what stands outside the border turns to paper along with its
  // ground.
  for (const { shape, matrix } of standing) stamp(shape, matrix, { west, north, width, height, colours, heights });

  const data = new Uint8ClampedArray(4 * width * height).fill(255);
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [west + ((i % width) + 0.5) * STEP, north - (Math.floor(i / width) + 0.5) * STEP];
    const out = Math.max(terrain.west - x, x - terrain.east, terrain.south - y, y - terrain.north);
    // Inside the border out is negative and the paper has no share. It grows outside and is
    // complete at 60 percent of the margin, so the outer rim is plain paper.
    const paper = clamp(out / (0.6 * margin));
    for (let k = 0; k < 3; k++) data[4 * i + k] = 255 * (colours[3 * i + k] + (PAPER[k] - colours[3 * i + k]) * paper);
  }
  return { width, height, data };
}

interface Sheet {
  west: number;
  north: number;
  width: number;
  height: number;
  colours: Float32Array;
  heights: Float32Array;
}

/**
 * Shared by all calls of stamp to spare a new vector for each corner; its value holds no longer
 * than one corner.
 */
const place = new THREE.Vector3();

/** Puts a dot under each face that lies above what is drawn there. */
function stamp({ corners, faces }: Shape, matrix: THREE.Matrix4, sheet: Sheet): void {
  const { west, north, width, height, colours, heights } = sheet;
  for (let i = 0; i < faces.length; i += 3) {
    let [x, y, z] = [0, 0, 0];
    for (let k = 0; k < 3; k++) {
      // Works on a copy, as the shape may stand in many places and its corners must stay as they
      // are.
      place.copy(corners[faces[i + k]].place).applyMatrix4(matrix);
      x += place.x / 3;
      y += place.y / 3;
      z += place.z / 3;
    }
    const column = Math.floor((x - west) / STEP);
    const row = Math.floor((north - y) / STEP);
    const at = row * width + column;
    // Skips faces off the sheet, and those below what is already there. The highest face wins,
    // whatever the order in which things come.
    if (column < 0 || column >= width || row < 0 || row >= height || heights[at] > z) continue;
    heights[at] = z;
    const { paint, tone } = corners[faces[i]];
    // Slightly lighter than the corner's own tone and held between 0.3 and 0.85: a tone of 0.6
    // becomes 0.75, one of 0.8 stays at 0.85. Daylight is not applied to stamps.
    const colour = rampColour(PALETTE[paint], Math.min(0.85, Math.max(0.3, tone + 0.15)));
    // The ramp gives 0 to 255, the sheet holds parts of 1.
    for (let k = 0; k < 3; k++) colours[3 * at + k] = colour[k] / 255;
  }
}
