/** The small lights that crests are adorned with. Each is a function of the crests' clock, in seconds. */
import { withStops } from '../drawing/gradients';
import type { Pen } from '../Sketch';

/** Where a crest lies on its plate. */
export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

export const TURN = 2 * Math.PI;
/** A twinkle is dark for the rest of its cycle, and only then changes its place. */
const TWINKLE_DUTY = 0.45;

/** From 0 to 1, always the same for a number. */
function hash(value: number): number {
  const mixed = Math.sin(value * 127.1 + 311.7) * 43758.5453;
  return mixed - Math.floor(mixed);
}

export function drawDisc(pen: Pen, x: number, y: number, radius: number, fill: string | CanvasGradient): void {
  pen.fillStyle = fill;
  pen.beginPath();
  pen.arc(x, y, radius, 0, TURN);
  pen.fill();
}

/** A star of four points. */
export function drawSparkle(pen: Pen, x: number, y: number, size: number, opacity: number, glow: string): void {
  const waist = 0.11 * size;
  pen.save();
  pen.translate(x, y);
  Object.assign(pen, { globalAlpha: opacity, fillStyle: '#ffffff', shadowColor: glow, shadowBlur: size });
  pen.beginPath();
  pen.moveTo(0, -size);
  pen.quadraticCurveTo(waist, -waist, size, 0);
  pen.quadraticCurveTo(waist, waist, 0, size);
  pen.quadraticCurveTo(-waist, waist, -size, 0);
  pen.quadraticCurveTo(-waist, -waist, 0, -size);
  pen.fill();
  pen.restore();
}

/** An oval of light without a rim, behind the crest's lower half. */
export function drawGlowPool(pen: Pen, { x, y, width, height }: Box, rgb: string, opacity: number): void {
  pen.save();
  pen.translate(x + width / 2, y + 0.6 * height);
  pen.scale(0.6 * width, 0.4 * height);
  const light = withStops(pen.createRadialGradient(0, 0, 0, 0, 0, 1), [
    [0, `rgba(${rgb}, ${opacity})`],
    [1, `rgba(${rgb}, 0)`],
  ]);
  drawDisc(pen, 0, 0, 1, light);
  pen.restore();
}

interface Swarm {
  count: number;
  /** Seconds. */
  period: number;
  seed: number;
  /** Pixels. */
  size: number;
  glow: string;
}

/** Its colours are "r, g, b"; heights and spread are shares of the crest's box, from its top. */
interface Motes extends Swarm {
  core: string;
  spread: number;
  sway: number;
  from: number;
  to: number;
}

/** Each takes a new lane every time. A faint wide disc is much cheaper than a blur. */
export function drawMotes(pen: Pen, box: Box, now: number, motes: Motes): void {
  const { count, period, seed, size, glow, core, spread, sway, from, to } = motes;
  for (let i = 0; i < count; i++) {
    const time = now / period + hash(i + seed);
    const [cycle, part] = [Math.floor(time), time % 1];
    const lane = -spread + (1 + 2 * spread) * hash(7.3 * i + 3.1 * cycle + seed);
    const x = box.x + box.width * lane + Math.sin(3 * Math.PI * part + i) * sway;
    const y = box.y + box.height * (from + (to - from) * part);
    const fade = Math.sin(Math.PI * part);
    const radius = size * (1 - 0.45 * part);
    drawDisc(pen, x, y, 2.6 * radius, `rgba(${glow}, ${0.22 * fade})`);
    drawDisc(pen, x, y, radius, `rgba(${core}, ${0.95 * fade})`);
  }
}

export function drawTwinkles(pen: Pen, box: Box, now: number, { count, period, seed, size, glow }: Swarm): void {
  for (let i = 0; i < count; i++) {
    const time = now / period + hash(i + seed);
    const [cycle, part] = [Math.floor(time), time % 1];
    if (part > TWINKLE_DUTY) continue;
    const lit = Math.sin((Math.PI * part) / TWINKLE_DUTY);
    const x = box.x + box.width * (0.05 + 0.9 * hash(5.7 * i + 2.3 * cycle + seed));
    const y = box.y + box.height * (0.1 + 0.8 * hash(3.1 * i + 4.9 * cycle + seed + 17));
    drawSparkle(pen, x, y, size * (0.4 + 0.6 * lit), 0.9 * lit, glow);
  }
}
