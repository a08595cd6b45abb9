/** The pictures of the throne's ring and of a match's fire, painted white or warm so that a material can tint them. */

import type * as THREE from 'three';
import { plainTexture } from '../../platform/scene/plainTexture';

type Pen = CanvasRenderingContext2D;
type Stops = Readonly<Record<string, string>>;

/** Half the ring's picture, and the radius in it that stands for the throne's; pixels. */
export const SEAL = { half: 256, radius: 236 };

const TONGUES = 9;
const white = (opacity: number) => `rgba(255,255,255,${opacity})`;

function paint(width: number, height: number, draw: (pen: Pen) => void): THREE.Texture {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  draw(canvas.getContext('2d')!);
  return plainTexture(canvas);
}

function withStops(gradient: CanvasGradient, stops: Stops): CanvasGradient {
  for (const [at, colour] of Object.entries(stops)) gradient.addColorStop(Number(at), colour);
  return gradient;
}

function paintGlow(half: number, stops: Stops): THREE.Texture {
  return paint(2 * half, 2 * half, (pen) => {
    pen.fillStyle = withStops(pen.createRadialGradient(half, half, 0, half, half, half), stops);
    pen.fillRect(0, 0, 2 * half, 2 * half);
  });
}

function paintFlame(width: number, height: number): THREE.Texture {
  return paint(width, height, (pen) => {
    const breadth = (1.35 * width) / TONGUES;
    for (let i = 0; i < TONGUES; i++) {
      const x = ((i + 0.5) * width) / TONGUES;
      const tip = height * (0.05 + (0.35 * ((7 * i) % 5)) / 4);
      const belly = tip + 0.4 * (height - tip);
      const stops = { 0: white(0.95), 0.35: 'rgba(255,240,200,0.6)', 1: 'rgba(255,200,120,0)' };
      pen.fillStyle = withStops(pen.createLinearGradient(0, height, 0, tip), stops);
      pen.beginPath();
      pen.moveTo(x - breadth / 2, height);
      pen.quadraticCurveTo(x - 0.45 * breadth, belly, x, tip);
      pen.quadraticCurveTo(x + 0.45 * breadth, belly, x + breadth / 2, height);
      pen.fill();
    }
  });
}

let shared: Record<'flame' | 'spark' | 'ring', THREE.Texture> | undefined;

/** Painted once for the page, and never freed. */
export function fireTextures() {
  shared ??= {
    flame: paintFlame(128, 256),
    spark: paintGlow(32, {
      0: white(1),
      0.2: 'rgba(255,240,190,0.9)',
      0.5: 'rgba(255,190,80,0.3)',
      1: 'rgba(255,140,30,0)',
    }),
    ring: paintGlow(64, { 0: white(0), 0.55: white(0.04), 0.78: white(0.95), 0.9: white(0.35), 1: white(0) }),
  };
  return shared;
}

/** A faint disc, its boundary, a dashed ring and four diamonds: a seal, which nobody takes for a spell's circle. */
export function paintSeal(): THREE.Texture {
  const { half, radius } = SEAL;
  const boundary = radius - 10;
  return paint(2 * half, 2 * half, (pen) => {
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
}
