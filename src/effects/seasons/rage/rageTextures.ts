import * as THREE from 'three';

type Pen = CanvasRenderingContext2D;
type Stops = readonly (readonly [at: number, rgba: string])[];

const TONGUES = 9;
const TONGUE: Stops = [
  [0, '255, 255, 255, 0.95'],
  [0.35, '255, 240, 200, 0.6'],
  [1, '255, 200, 120, 0'],
];
const EMBER: Stops = [
  [0, '255, 255, 255, 1'],
  [0.2, '255, 240, 190, 0.9'],
  [0.5, '255, 190, 80, 0.3'],
  [1, '255, 140, 30, 0'],
];
const RING: Stops = [
  [0, '255, 200, 90, 0'],
  [0.55, '255, 200, 90, 0.05'],
  [0.78, '255, 245, 210, 0.95'],
  [0.9, '255, 170, 60, 0.35'],
  [1, '255, 140, 30, 0'],
];

let textures: Record<'flame' | 'ember' | 'ring', THREE.Texture> | undefined;

/** Painted for the first aura, and kept for all. */
export function rageTextures() {
  textures ??= {
    flame: paint(128, 256, drawTongues),
    ember: paint(64, 64, (pen) => drawDisc(pen, EMBER)),
    ring: paint(128, 128, (pen) => drawDisc(pen, RING)),
  };
  return textures;
}

function paint(width: number, height: number, draw: (pen: Pen) => void): THREE.Texture {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  draw(canvas.getContext('2d')!);
  return new THREE.CanvasTexture(canvas);
}

function fillWith(pen: Pen, gradient: CanvasGradient, stops: Stops): void {
  for (const [at, rgba] of stops) gradient.addColorStop(at, `rgba(${rgba})`);
  pen.fillStyle = gradient;
}

function drawDisc(pen: Pen, stops: Stops): void {
  const radius = pen.canvas.width / 2;
  fillWith(pen, pen.createRadialGradient(radius, radius, 0, radius, radius, radius), stops);
  pen.fillRect(0, 0, 2 * radius, 2 * radius);
}

/** Evenly spaced, so that no seam shows where the picture wraps around. */
function drawTongues(pen: Pen): void {
  const { width, height } = pen.canvas;
  const step = width / TONGUES;
  const base = 1.35 * step;
  for (let i = 0; i < TONGUES; i++) {
    const x = (i + 0.5) * step;
    const tip = height * (0.05 + (0.35 * ((7 * i) % 5)) / 4);
    const belly = tip + 0.4 * (height - tip);
    fillWith(pen, pen.createLinearGradient(0, height, 0, tip), TONGUE);
    pen.beginPath();
    pen.moveTo(x - base / 2, height);
    pen.quadraticCurveTo(x - 0.45 * base, belly, x, tip);
    pen.quadraticCurveTo(x + 0.45 * base, belly, x + base / 2, height);
    pen.fill();
  }
}
