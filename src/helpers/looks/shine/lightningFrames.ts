/** The pictures of the highest grades' lightning. They are the same in every run, as long as the draws keep their order. */

import * as THREE from 'three';
import { plainTexture } from '#src/platform/scene/plainTexture';
import { REFINE_LIGHTNING_STYLES } from './refineShineStyle';

type Point = readonly [x: number, y: number];
type Random = () => number;
type Stroke = readonly [width: number, blur: number, opacity: number];

const SIZE = 256;
const MIDDLE = SIZE / 2;
/**
 * The number of a picture goes into its seed, the angle of its bolts and the place of its fork.
 */
const VARIANTS = [0, 1, 2, 3];
/** The haze, the glow, and the white core. */
const BOLT_STROKES: readonly Stroke[] = [
  [12, 19, 0.22],
  [5.4, 9, 0.78],
  [2.05, 3.5, 0.98],
];
const FORK_STROKES: readonly Stroke[] = [
  [8.5, 14, 0.19],
  [3.8, 7, 0.68],
  [1.5, 2.5, 0.91],
];
/** Radians. */
const FORK_TURN = 0.82;

/** By grade: everybody's, for good. */
const REFINE_LIGHTNING_TEXTURES = new Map<number, readonly THREE.Texture[]>();

/**
 * Draws a grade's pictures at the first request and hands out the same array from then on. Every
 * bolt of that grade shares these textures, so the owner of one bolt must not dispose of them. A
 * grade without a lightning style throws.
 */
export function _refineLightningFrames(grade: number): readonly THREE.Texture[] {
  const frames = REFINE_LIGHTNING_TEXTURES.get(grade) ?? VARIANTS.map((n) => _makeRefineLightningTexture(grade, n));
  REFINE_LIGHTNING_TEXTURES.set(grade, frames);
  return frames;
}

function _makeRefineLightningTexture(grade: number, variant: number): THREE.Texture {
  const { color, bolts } = REFINE_LIGHTNING_STYLES[grade]!;
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = SIZE;
  const pen = canvas.getContext('2d')!;
  const blue = new THREE.Color(color).getStyle();
  // The last stroke is white and lies on top of the wider coloured ones, so the order of the
  // stroke lists matters.
  const draw = (points: readonly Point[], strokes: readonly Stroke[]) => {
    strokes.forEach((stroke, i) => {
      _strokeRefineLightning(pen, points, i === strokes.length - 1 ? 'white' : blue, ...stroke);
    });
  };

  // Each picture has its own generator, so it doesn't matter which grade is drawn first. Grade 26
  // with variant 0 starts from 26234 + 0 + 37 = 26271.
  const random = _refineLightningRandom(grade * 1009 + variant * 9176 + 37);
  for (let bolt = 0; bolt < bolts; bolt++) {
    const angle = 1.37 * variant + 2.31 * bolt + 0.42 * random();
    // Between 0.82 and 1.06 of a half turn further on, so the bolt runs roughly through the
    // middle. Its ends lie at most 109 pixels from there, inside the 128 to the border.
    const endAngle = angle + Math.PI * (0.82 + 0.24 * random());
    const start = step([MIDDLE, MIDDLE], angle, 91 + 18 * random());
    const end = step([MIDDLE, MIDDLE], endAngle, 82 + 23 * random());
    const path = _refineLightningPoints(...start, ...end, 8 + bolt, 22 - 3 * bolt, random);
    draw(path, BOLT_STROKES);
    // Only the first bolt forks. It has 9 points, so point 3 or 4 always has the next one that
    // forkOf needs for its heading.
    if (bolt === 0) draw(forkOf(path, 3 + (variant % 2), random), FORK_STROKES);
  }
  return plainTexture(canvas);
}

const step = ([x, y]: Point, angle: number, length: number): Point => [
  x + Math.cos(angle) * length,
  y + Math.sin(angle) * length,
];

function forkOf(path: readonly Point[], at: number, random: Random): Point[] {
  const [from, next] = path.slice(at);
  const heading = Math.atan2(next[1] - from[1], next[0] - from[0]) + (random() > 0.5 ? FORK_TURN : -FORK_TURN);
  return _refineLightningPoints(...from, ...step(from, heading, 29 + 16 * random()), 4, 8, random);
}

/**
 * The unsigned 32-bit state divided by 2 ** 32 gives numbers from 0 up to, but not including, 1.
 */
function _refineLightningRandom(seed: number): Random {
  let state = seed >>> 0 || 1;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / 2 ** 32;
  };
}

/** A jagged path, whose ends stay in place and whose middle swings most. */
function _refineLightningPoints(
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  steps: number,
  jitter: number,
  random: Random,
): Point[] {
  const [dx, dy] = [x1 - x0, y1 - y0];
  // The sideways offset is scaled by the path's own length, so jitter is in pixels: 22 with a draw
  // of 0.75 moves the middle by 11. The floor of 1 avoids dividing by zero when both ends
  // coincide.
  const length = Math.max(1, Math.hypot(dx, dy));
  return Array.from({ length: steps + 1 }, (_, i) => {
    const along = i / steps;
    const aside = ((2 * random() - 1) * jitter * Math.sin(Math.PI * along)) / length;
    return [x0 + along * dx - aside * dy, y0 + along * dy + aside * dx];
  });
}

function _strokeRefineLightning(
  pen: CanvasRenderingContext2D,
  points: readonly Point[],
  color: string,
  width: number,
  blur: number,
  opacity: number,
): void {
  // Keeps the opacity and shadow of one stroke from leaking into the next.
  pen.save();
  pen.strokeStyle = pen.shadowColor = color;
  pen.lineCap = pen.lineJoin = 'round';
  pen.lineWidth = width;
  pen.shadowBlur = blur;
  pen.globalAlpha = opacity;
  pen.beginPath();
  // On an empty path the first lineTo only sets the starting point.
  for (const [x, y] of points) pen.lineTo(x, y);
  pen.stroke();
  pen.restore();
}
