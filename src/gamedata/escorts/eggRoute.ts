/** The geometry of the escort's route, in metres. Client and server reckon alike, or the carrier would be pulled back. */
import type { GroundPoint } from '../../maps/types';
import { BRIDGE, type eggLayout, GUARD } from '../../net/packets/game/escorts/dragonEgg';
import { distanceBetween } from '../../util/distanceBetween';
import type { Told } from '../events/EventModel';

export type ToldLayout = Told<typeof eggLayout>;
/** `cum` is how far along the route each of its points lies. */
export type Layout = ToldLayout & { cum: number[]; length: number };

/** The route's point nearest to another: how far along it is, how far from that other, and on which segment. */
export interface Projection extends GroundPoint {
  s: number;
  d: number;
  seg: number;
}

export interface Gates {
  bridgeState: number;
  guardState: number;
}

export interface AllowedMove extends GroundPoint {
  clamped: boolean;
  gate: 'bridge' | 'guardian' | null;
}

const MILLIMETRE = 0.001;
const PAST_FIRST_WARD = 1;
const BEFORE_LAST_WARD = 4;
/** How far beyond a closed gate a destination is still recognised as lying beyond it. */
const LOOK_AHEAD = 30;
/** A walk keeps so far from the gates and the corridor's edges, and from the ring of the seal. */
const MARGIN = 0.5;
const SEAL_MARGIN = 0.4;

export const between = (from: GroundPoint, to: GroundPoint, share: number): GroundPoint => ({
  x: from.x + (to.x - from.x) * share,
  y: from.y + (to.y - from.y) * share,
});

export function measure(layout: ToldLayout): Layout {
  let length = 0;
  const cum = layout.route.map((point, i) => (length += i && distanceBetween(layout.route[i - 1], point)));
  return { ...layout, cum, length };
}

/** Within the first `limit` metres. Of two segments that are as near to a millimetre, the earlier one counts. */
export function project({ route, cum, length }: Layout, point: GroundPoint, limit = length): Projection {
  let best: Projection = { s: 0, d: Number.POSITIVE_INFINITY, seg: 0, x: route[0]?.x ?? 0, y: route[0]?.y ?? 0 };
  for (let seg = 0; seg < route.length - 1 && cum[seg] <= limit; seg++) {
    const [from, to] = [route[seg], route[seg + 1]];
    const span = distanceBetween(from, to);
    if (span < MILLIMETRE) continue;
    const along = ((point.x - from.x) * (to.x - from.x) + (point.y - from.y) * (to.y - from.y)) / span;
    const s = Math.min(limit, cum[seg] + Math.min(span, Math.max(0, along)));
    const foot = between(from, to, (s - cum[seg]) / span);
    const d = distanceBetween(point, foot);
    if (d < best.d - MILLIMETRE) best = { s, d, seg, ...foot };
  }
  return best;
}

export function pointAt({ route, cum }: Layout, distance: number): GroundPoint {
  const s = Math.max(0, distance);
  const end = cum.findIndex((reached, i) => i > 0 && reached >= s);
  if (end < 0) return { x: route.at(-1)?.x ?? 0, y: route.at(-1)?.y ?? 0 };
  const span = cum[end] - cum[end - 1];
  return between(route[end - 1], route[end], span > MILLIMETRE ? (s - cum[end - 1]) / span : 0);
}

export const halfWidth = (layout: Layout, seg: number): number =>
  seg === layout.bridgeSegment ? layout.bridgeHalfWidth : layout.landHalfWidth;

/** How far the carrier may go. */
export function progressLimit({ checkpoints, length }: Layout, { bridgeState, guardState }: Gates): number {
  if (bridgeState !== BRIDGE.BUILT) return (checkpoints[0]?.s ?? length) + PAST_FIRST_WARD;
  return guardState === GUARD.BLOCKING ? (checkpoints[2]?.s ?? length) - BEFORE_LAST_WARD : length;
}

/** Where a carrier who wants to go to a point may go. */
export function clampMove(layout: Layout, gates: Gates, point: GroundPoint): AllowedMove {
  const limit = progressLimit(layout, gates);
  const foot = project(layout, point, limit + LOOK_AHEAD);
  if (foot.s > limit) {
    const gate = gates.bridgeState === BRIDGE.BUILT ? 'guardian' : 'bridge';
    return { ...pointAt(layout, limit - MARGIN), clamped: true, gate };
  }
  const inSeal = foot.seg === layout.bridgeSegment ? layout.bridgeWidth / 2 - SEAL_MARGIN : Number.POSITIVE_INFINITY;
  const room = Math.max(0, Math.min(halfWidth(layout, foot.seg) - MARGIN, inSeal));
  if (foot.d <= room) return { x: point.x, y: point.y, clamped: false, gate: null };
  return { ...between(foot, point, room / foot.d), clamped: true, gate: null };
}

/** Where a lost egg comes back: 0 is the altar, the others are the wards. */
export const recoveryPoint = ({ checkpoints, altar }: Layout, index: number): GroundPoint =>
  checkpoints[index - 1]?.ward ?? altar;
