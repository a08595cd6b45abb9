import type { GroundPoint } from '../types';
import { TELE_GATES, type TeleGate } from './TELE_GATES';

/** How far two points may lie apart on each axis and be the same: the wire's small floats lose a little. */
const GATE_MOVE_EPSILON = 0.01;

/** A gate of the server's table, as it arrives. */
export interface ServerGate extends GroundPoint {
  id: number;
  srcmap: number;
  hasZ: boolean;
  z: number;
}

const isSame = (a: GroundPoint, b: GroundPoint) =>
  Math.abs(a.x - b.x) <= GATE_MOVE_EPSILON && Math.abs(a.y - b.y) <= GATE_MOVE_EPSILON;

function nearest<T extends GroundPoint>(rows: readonly T[], { x, y }: GroundPoint): T | undefined {
  let found: T | undefined;
  let least = Number.POSITIVE_INFINITY;
  for (const row of rows) {
    const distance = (row.x - x) ** 2 + (row.y - y) ** 2;
    if (distance >= least) continue;
    found = row;
    least = distance;
  }
  return found;
}

/** Which of the gates with one id a point means: all that stand there, being one gate; else the nearest one. */
export function __pickGateRows<T extends GroundPoint>(candidates: readonly T[], point: GroundPoint): T[] {
  const exact = candidates.filter((row) => isSame(row, point));
  if (exact.length > 0) return exact;
  const next = nearest(candidates, point);
  return next ? [next] : [];
}

/** The numbers of the table's rows that an id, a zone and a point name. */
export function __matchTeleGateRows(id: number, zone: number, x: number, y: number): number[] {
  const candidates = TELE_GATES.flatMap(({ id: rowId, srcmap, srcx, srcy }, row) =>
    rowId === id && srcmap === zone ? [{ row, x: srcx, y: srcy }] : [],
  );
  return __pickGateRows(candidates, { x, y }).map(({ row }) => row);
}

/**
 * Finds the server's row for each of our gates with one id on one zone. Those that stand where the server says go
 * first, so that a gate that was moved can't take the place of one that wasn't.
 */
export function __matchSyncGroup(
  ours: readonly TeleGate[],
  theirs: readonly ServerGate[],
): [ours: TeleGate, theirs: ServerGate][] {
  const pairs: [TeleGate, ServerGate][] = [];
  const free = new Set(theirs);
  const waiting: TeleGate[] = [];
  for (const gate of ours) {
    const same = theirs.find((row) => isSame(row, { x: gate.srcx, y: gate.srcy }));
    if (!same) {
      waiting.push(gate);
      continue;
    }
    pairs.push([gate, same]);
    free.delete(same);
  }
  for (const gate of waiting) {
    const next = nearest([...free], { x: gate.srcx, y: gate.srcy });
    if (!next) continue;
    pairs.push([gate, next]);
    free.delete(next);
  }
  return pairs;
}
