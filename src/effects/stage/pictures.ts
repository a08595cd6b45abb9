/** The pictures of fire and light, painted white or warm so that a material can tint them. */

export type Pen = CanvasRenderingContext2D;
/** Colours by their place in a gradient, from 0 to 1. */
type Stops = Readonly<Record<number, string>>;

export const white = (opacity: number): string => `rgba(255,255,255,${opacity})`;

const FLAMES = { width: 128, height: 256, tongues: 9 };
const TONGUE: Stops = { 0: white(0.95), 0.35: 'rgba(255,240,200,0.6)', 1: 'rgba(255,200,120,0)' };
const EMBER_SIZE = 64;
const EMBER: Stops = {
  0: white(1),
  0.2: 'rgba(255,240,190,0.9)',
  0.5: 'rgba(255,190,80,0.3)',
  1: 'rgba(255,140,30,0)',
};

export function paint(width: number, height: number, draw: (pen: Pen) => void): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  draw(canvas.getContext('2d')!);
  return canvas;
}

export function withStops(gradient: CanvasGradient, stops: Stops): CanvasGradient {
  for (const [at, colour] of Object.entries(stops)) gradient.addColorStop(Number(at), colour);
  return gradient;
}

/** The stops run from its middle to its rim. */
export function paintDisc(size: number, stops: Stops): HTMLCanvasElement {
  const half = size / 2;
  return paint(size, size, (pen) => {
    pen.fillStyle = withStops(pen.createRadialGradient(half, half, 0, half, half, half), stops);
    pen.fillRect(0, 0, size, size);
  });
}

export const paintEmber = (): HTMLCanvasElement => paintDisc(EMBER_SIZE, EMBER);

/** Evenly spaced tongues, so that no seam shows where the picture wraps around. */
export function paintFlames(): HTMLCanvasElement {
  const { width, height, tongues } = FLAMES;
  const breadth = (1.35 * width) / tongues;
  return paint(width, height, (pen) => {
    for (let i = 0; i < tongues; i++) {
      const x = ((i + 0.5) * width) / tongues;
      const tip = height * (0.05 + (0.35 * ((7 * i) % 5)) / 4);
      const belly = tip + 0.4 * (height - tip);
      pen.fillStyle = withStops(pen.createLinearGradient(0, height, 0, tip), TONGUE);
      pen.beginPath();
      pen.moveTo(x - breadth / 2, height);
      pen.quadraticCurveTo(x - 0.45 * breadth, belly, x, tip);
      pen.quadraticCurveTo(x + 0.45 * breadth, belly, x + breadth / 2, height);
      pen.fill();
    }
  });
}
