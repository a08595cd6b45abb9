/*
 * Measures the distance from each pixel's middle to the nearest edge of a shape, with a sign for
 * inside or outside. Easel turns these depths into cover, rims and relief.
 */
import { clamp } from '../../maths';
import type { Point } from '../../shapes/Place';

/** Distances beyond this, in pixels outside a shape, matter to nobody. */
export const REACH = 10;

/** How far each pixel of a square lies inside a shape, or with a width inside a line; negative outside. */
export function depthField(points: readonly Point[], width: number, size: number): Float32Array {
  const depths = new Float32Array(size * size).fill(-REACH);
  const edges = points.slice(width ? 1 : 0).map((to, i) => {
    // Filled shapes close themselves, as at(-1) gives the last point to the first edge; a line
    // stays open, so three points make two edges.
    const [x, y] = points.at(width ? i : i - 1)!;
    const [dx, dy] = [to[0] - x, to[1] - y];
    // Two equal points in a row have length 0, and the 1 keeps that from an infinite factor.
    return { x, y, dx, dy, perSquare: 1 / (dx * dx + dy * dy || 1), endY: to[1] };
  });
  const span = (axis: 0 | 1) => {
    const all = points.map((point) => point[axis]);
    const margin = REACH + width / 2;
    return [Math.max(0, Math.floor(Math.min(...all) - margin)), Math.min(size, Math.max(...all) + margin)];
  };
  const [[left, right], [top, bottom]] = [span(0), span(1)];

  for (let row = top; row < bottom; row++) {
    for (let column = left; column < right; column++) {
      let nearest = Number.POSITIVE_INFINITY;
      let inside = false;
      for (const { x, y, dx, dy, perSquare, endY } of edges) {
        const px = column + 0.5 - x;
        const py = row + 0.5 - y;
        const part = clamp((px * dx + py * dy) * perSquare);
        const offX = px - dx * part;
        const offY = py - dy * part;
        nearest = Math.min(nearest, offX * offX + offY * offY);
        // Each edge crossed to the right of the pixel flips the answer, so an odd number means
        // inside. dy can't be 0 once the ends lie on different sides of the row.
        if (y > row + 0.5 !== endY > row + 0.5 && px < (dx * py) / dy) inside = !inside;
      }
      const distance = Math.sqrt(nearest);
      depths[row * size + column] = Math.max(-REACH, width ? width / 2 - distance : inside ? distance : -distance);
    }
  }
  return depths;
}
