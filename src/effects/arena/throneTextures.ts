/** The pictures of the throne's ring and of a match's fire. */

import type * as THREE from 'three';
import { plainTexture } from '../../platform/scene/plainTexture';
import { type Pen, paint, paintDisc, paintEmber, paintFlames, white, withStops } from '../stage/pictures';

/** Half the ring's picture, and the radius in it that stands for the throne's; pixels. */
export const SEAL = { half: 256, radius: 236 };

const RING_SIZE = 128;
const RING = { 0: white(0), 0.55: white(0.04), 0.78: white(0.95), 0.9: white(0.35), 1: white(0) };

let shared: Record<'flame' | 'spark' | 'ring', THREE.Texture> | undefined;

/** Painted once for the page, and never freed. */
export function fireTextures() {
  shared ??= {
    flame: plainTexture(paintFlames()),
    spark: plainTexture(paintEmber()),
    ring: plainTexture(paintDisc(RING_SIZE, RING)),
  };
  return shared;
}

/** A faint disc, its boundary, a dashed ring and four diamonds: a seal, which nobody takes for a spell's circle. */
export function paintSeal(): THREE.Texture {
  const { half, radius } = SEAL;
  const boundary = radius - 10;
  const canvas = paint(2 * half, 2 * half, (pen) => {
    const circle = (size: number, style: Partial<Pen>) => {
      pen.save();
      Object.assign(pen, style).beginPath();
      pen.arc(0, 0, size, 0, 2 * Math.PI);
      pen.stroke();
      pen.restore();
    };
    pen.translate(half, half);
    pen.fillStyle = withStops(pen.createRadialGradient(0, 0, 0.2 * radius, 0, 0, radius), {
      0: white(0.04),
      0.85: white(0.12),
      1: white(0),
    });
    pen.fillRect(-half, -half, 2 * half, 2 * half);
    circle(boundary, { lineWidth: 9, strokeStyle: white(0.95), shadowColor: white(0.9), shadowBlur: 18 });
    pen.setLineDash([14, 12]);
    circle(radius - 34, { lineWidth: 4, strokeStyle: white(0.55) });
    pen.fillStyle = white(0.9);
    pen.rotate(Math.PI / 4);
    const corner = boundary * Math.SQRT1_2;
    for (const x of [-corner, corner]) for (const y of [-corner, corner]) pen.fillRect(x - 11, y - 11, 22, 22);
  });
  return plainTexture(canvas);
}
