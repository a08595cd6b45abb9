import * as THREE from 'three';
import type { Pixels } from '../formats/encodeTexture';
import { PALETTE, rampColour } from '../palette';
import type { Shape } from '../shapes/Shape';

const SIZE = 256;
/** Samples along each side of a pixel. */
const FINE = 2;
const SIDE = SIZE * FINE;
/** Metres: what the picture spans, and how far above the head's joint its middle lies. */
const SPAN = 0.56;
const LIFT = 0.145;
/** Radians. The sitter looks towards the words beside the picture. */
const TURN = 0.38;

/** Head and shoulders of somebody who faces south, on a clear ground. */
export function portrait(body: Shape, head: THREE.Vector3): Pixels {
  const { corners, faces } = body
    .copy()
    .move(-head.x, -head.y, -head.z - LIFT)
    .turn(0, 0, TURN);
  const points = corners.map(
    ({ place }) => new THREE.Vector3((0.5 + place.x / SPAN) * SIDE, (0.5 - place.z / SPAN) * SIDE, place.y),
  );
  const depths = new Float32Array(SIDE * SIDE).fill(Infinity);
  const samples = new Uint8ClampedArray(SIDE * SIDE * 3);

  for (let face = 0; face < faces.length; face += 3) {
    const own = faces.slice(face, face + 3);
    const [a, b, c] = own.map((index) => points[index]);
    const tones = own.map((index) => corners[index].tone);
    cover(a, b, c, (at, u, v, w) => {
      const depth = u * a.z + v * b.z + w * c.z;
      if (depth >= depths[at]) return;
      depths[at] = depth;
      const tone = THREE.MathUtils.clamp(u * tones[0] + v * tones[1] + w * tones[2], 0, 1);
      samples.set(rampColour(PALETTE[corners[own[0]].paint], tone).slice(0, 3), 3 * at);
    });
  }
  return shrink(samples, depths);
}

/** Calls back for each sample inside a triangle, with the share of each corner. */
function cover(
  a: THREE.Vector3,
  b: THREE.Vector3,
  c: THREE.Vector3,
  hit: (at: number, u: number, v: number, w: number) => void,
): void {
  const area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
  const range = (...values: number[]) => [
    Math.max(0, Math.ceil(Math.min(...values))),
    Math.min(SIDE - 1, Math.max(...values)),
  ];
  const [left, right] = range(a.x, b.x, c.x);
  const [top, bottom] = range(a.y, b.y, c.y);
  for (let y = top; y <= bottom; y++) {
    for (let x = left; x <= right; x++) {
      const v = ((x - a.x) * (c.y - a.y) - (c.x - a.x) * (y - a.y)) / area;
      const w = ((b.x - a.x) * (y - a.y) - (x - a.x) * (b.y - a.y)) / area;
      if (v >= 0 && w >= 0 && v + w <= 1) hit(y * SIDE + x, 1 - v - w, v, w);
    }
  }
}

/** A pixel has the mean colour of its samples that were hit, and is as solid as they are many. */
function shrink(samples: Uint8ClampedArray, depths: Float32Array): Pixels {
  const data = new Uint8ClampedArray(SIZE * SIZE * 4);
  for (let pixel = 0; pixel < SIZE * SIZE; pixel++) {
    const first = FINE * (Math.floor(pixel / SIZE) * SIDE + (pixel % SIZE));
    const all = Array.from({ length: FINE ** 2 }, (_, i) => first + Math.floor(i / FINE) * SIDE + (i % FINE));
    const hits = all.filter((at) => depths[at] < Infinity);
    const mean = (channel: number) => hits.reduce((sum, at) => sum + samples[3 * at + channel], 0) / hits.length;
    if (hits.length > 0) data.set([mean(0), mean(1), mean(2), (255 * hits.length) / all.length], 4 * pixel);
  }
  return { width: SIZE, height: SIZE, data };
}
