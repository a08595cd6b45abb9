import type { GroundPoint } from '../../maps/types';

/** How far a point has come on the way from one place to another, from 0 to 100. Null for a way without length. */
export function percentAlong(from: GroundPoint, to: GroundPoint, point: GroundPoint): number | null {
  const [x, y] = [to.x - from.x, to.y - from.y];
  const squared = x * x + y * y;
  if (squared === 0) return null;
  return 100 * Math.min(1, Math.max(0, ((point.x - from.x) * x + (point.y - from.y) * y) / squared));
}
