import type { GroundPoint } from '../../maps/types';
import { distanceBetween } from '../../util/distanceBetween';
import { isPaused } from '../../util/isPaused';

/** What the trail asks of a map. */
export interface TrailGround {
  /** None where the land hasn't come yet. */
  getTerrainHeight(x: number, y: number): number | undefined;
  isMoveBlocked?(fromX: number, fromY: number, footZ: number, toX: number, toY: number): boolean;
}

/** Lengths are metres. */
const PROBE_STEP = 12;
const PROBE_MAX_STEPS = 3;
const SHORTEST_PROBE = 0.5;
const SHORTEST_DETOUR = 1;
/** From the middle of the way; above 0 is to the left. */
const DETOUR_OFFSETS = [10, -10, 20, -20];
/** A corner nearer than 3 m is none any more. */
const WAYPOINT_MIN_SQ = 9;
const CURVE_SAMPLES = 16;
const PATH_MS = 400;

export const isKnown = (height: number | undefined): height is number => Number.isFinite(height);

/** The trail's way over the ground: straight, or bent once around what stands between. It is no pathfinder. */
export class TrailPath {
  /** Pairs of x and y in the world; one more than there are `segments`. */
  readonly points = new Float64Array(2 * (CURVE_SAMPLES + 1));
  readonly lengths = new Float64Array(CURVE_SAMPLES);
  segments = 0;
  length = 0;
  waypoint: GroundPoint | null = null;
  nextPathAt = 0;

  /** The way is laid anew each time, so its near end follows the player; the costly search for its corner is rarer. */
  lay(ground: TrailGround, from: GroundPoint & { z: number }, to: GroundPoint, now: number): void {
    if (!isPaused(PATH_MS, this.nextPathAt)) {
      this.nextPathAt = now + PATH_MS;
      const footZ = isKnown(from.z) ? from.z : ground.getTerrainHeight(from.x, from.y);
      this.waypoint = findWaypoint(ground, from, footZ, to);
    }
    if (this.waypoint && !isAhead(this.waypoint, from, to)) this.reset();

    // The control point of a curve whose middle is the waypoint; a straight way has only its ends.
    const { waypoint, points, lengths } = this;
    const controlX = waypoint ? 2 * waypoint.x - (from.x + to.x) / 2 : 0;
    const controlY = waypoint ? 2 * waypoint.y - (from.y + to.y) / 2 : 0;
    this.segments = waypoint ? CURVE_SAMPLES : 1;
    this.length = 0;
    for (let i = 0; i <= this.segments; i++) {
      points[2 * i] = bezier(from.x, controlX, to.x, i / this.segments);
      points[2 * i + 1] = bezier(from.y, controlY, to.y, i / this.segments);
      if (i === 0) continue;
      lengths[i - 1] = Math.hypot(points[2 * i] - points[2 * i - 2], points[2 * i + 1] - points[2 * i - 1]);
      this.length += lengths[i - 1];
    }
  }

  reset(): void {
    this.waypoint = null;
    this.nextPathAt = this.segments = this.length = 0;
  }
}

const bezier = (start: number, control: number, end: number, t: number): number =>
  (1 - t) ** 2 * start + 2 * (1 - t) * t * control + t ** 2 * end;

function isAhead(waypoint: GroundPoint, from: GroundPoint, to: GroundPoint): boolean {
  const dx = waypoint.x - from.x;
  const dy = waypoint.y - from.y;
  return (to.x - from.x) * dx + (to.y - from.y) * dy > 0 && dx * dx + dy * dy > WAYPOINT_MIN_SQ;
}

/** None where the straight way is clear, and where no single corner helps. */
function findWaypoint(
  ground: TrailGround,
  from: GroundPoint,
  footZ: number | undefined,
  to: GroundPoint,
): GroundPoint | null {
  const dx = to.x - from.x;
  const dy = to.y - from.y;
  const length = Math.hypot(dx, dy);
  if (length < SHORTEST_DETOUR || !isBlocked(ground, from, footZ, to)) return null;
  for (const offset of DETOUR_OFFSETS) {
    const corner = { x: from.x + dx / 2 - (dy / length) * offset, y: from.y + dy / 2 + (dx / length) * offset };
    const height = ground.getTerrainHeight(corner.x, corner.y);
    if (isKnown(height) && !isBlocked(ground, from, footZ, corner) && !isBlocked(ground, corner, height, to))
      return corner;
  }
  return null;
}

/** In a few steps that each begin on the ground, for the test's rays are level. Land that hasn't come is no wall. */
function isBlocked(ground: TrailGround, from: GroundPoint, footZ: number | undefined, to: GroundPoint): boolean {
  const length = distanceBetween(from, to);
  if (!ground.isMoveBlocked || length < SHORTEST_PROBE) return false;
  const steps = Math.min(Math.ceil(length / PROBE_STEP), PROBE_MAX_STEPS);
  const stepX = (to.x - from.x) / steps;
  const stepY = (to.y - from.y) / steps;
  let height = footZ;
  for (let step = 0, { x, y } = from; step < steps && isKnown(height); step++, x += stepX, y += stepY) {
    if (ground.isMoveBlocked(x, y, height, x + stepX, y + stepY)) return true;
    height = ground.getTerrainHeight(x + stepX, y + stepY);
  }
  return false;
}
