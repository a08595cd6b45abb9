import * as THREE from 'three';
import type { Pixels } from '../formats/textures/encodeTexture';
import { PALETTE, type Paint, rampColour } from '../palette';
import type { Shape } from '../shapes/Shape';

/** Samples along each side of a pixel. */
const FINE = 2;

export interface Shot {
  /** Pixels along a side. */
  size: number;
  /** Brings the shape before the camera, which looks north at the origin. */
  view: THREE.Matrix4;
  /** Metres that the picture spans. Without it, the shape fills the picture. */
  span?: number;
  /** For what a texture paints: the paint at a place of the shape, given its corners' own. */
  paintAt?(place: THREE.Vector3, own: Paint): Paint;
}

/** So much wider than its shape is a picture that the shape fills. */
const MARGIN = 1.16;

/** A square picture of a shape, on a clear ground. */
export function photograph({ corners, faces }: Shape, { size, view, span, paintAt }: Shot): Pixels {
  const side = size * FINE;
  const seen = corners.map(({ place }) => place.clone().applyMatrix4(view));
  const bounds = new THREE.Box3().setFromPoints(seen);
  const middle = span ? new THREE.Vector3() : bounds.getCenter(new THREE.Vector3());
  const metres = span ?? MARGIN * Math.max(bounds.max.x - bounds.min.x, bounds.max.z - bounds.min.z);
  const points = seen
    .map((place) => place.sub(middle))
    .map(({ x, y, z }) => new THREE.Vector3((0.5 + x / metres) * side, (0.5 - z / metres) * side, y));
  const depths = new Float32Array(side * side).fill(Infinity);
  const samples = new Uint8ClampedArray(side * side * 3);
  const place = new THREE.Vector3();

  for (let face = 0; face < faces.length; face += 3) {
    const own = faces.slice(face, face + 3);
    const [a, b, c] = own.map((index) => points[index]);
    const [A, B, C] = own.map((index) => corners[index]);
    cover(side, a, b, c, (at, u, v, w) => {
      const depth = u * a.z + v * b.z + w * c.z;
      if (depth >= depths[at]) return;
      depths[at] = depth;
      const tone = THREE.MathUtils.clamp(u * A.tone + v * B.tone + w * C.tone, 0, 1);
      place.copy(A.place).multiplyScalar(u).addScaledVector(B.place, v).addScaledVector(C.place, w);
      samples.set(rampColour(PALETTE[paintAt?.(place, A.paint) ?? A.paint], tone), 3 * at);
    });
  }
  return shrink(size, samples, depths);
}

/** Calls back for each sample inside a triangle, with the share of each corner. */
function cover(
  side: number,
  a: THREE.Vector3,
  b: THREE.Vector3,
  c: THREE.Vector3,
  hit: (at: number, u: number, v: number, w: number) => void,
): void {
  const area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
  const range = (...values: number[]) => [
    Math.max(0, Math.ceil(Math.min(...values))),
    Math.min(side - 1, Math.max(...values)),
  ];
  const [left, right] = range(a.x, b.x, c.x);
  const [top, bottom] = range(a.y, b.y, c.y);
  for (let y = top; y <= bottom; y++) {
    for (let x = left; x <= right; x++) {
      const v = ((x - a.x) * (c.y - a.y) - (c.x - a.x) * (y - a.y)) / area;
      const w = ((b.x - a.x) * (y - a.y) - (x - a.x) * (b.y - a.y)) / area;
      if (v >= 0 && w >= 0 && v + w <= 1) hit(y * side + x, 1 - v - w, v, w);
    }
  }
}

/** A pixel has the mean colour of its samples that were hit, and is as solid as they are many. */
function shrink(size: number, samples: Uint8ClampedArray, depths: Float32Array): Pixels {
  const side = size * FINE;
  const data = new Uint8ClampedArray(size * size * 4);
  for (let pixel = 0; pixel < size * size; pixel++) {
    const first = FINE * (Math.floor(pixel / size) * side + (pixel % size));
    const all = Array.from({ length: FINE ** 2 }, (_, i) => first + Math.floor(i / FINE) * side + (i % FINE));
    const hits = all.filter((at) => depths[at] < Infinity);
    const mean = (channel: number) => hits.reduce((sum, at) => sum + samples[3 * at + channel], 0) / hits.length;
    if (hits.length > 0) data.set([mean(0), mean(1), mean(2), (255 * hits.length) / all.length], 4 * pixel);
  }
  return { width: size, height: size, data };
}
