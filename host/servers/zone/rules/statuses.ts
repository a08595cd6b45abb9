import { ING_TO_FLAG } from '#src/gamedata/combat/statusFlags';
import { STATUS } from '#src/loaders/columns';
import { statusRefresh } from '#src/net/packets/game/combat/combat';
import { Int64 } from '#src/util/Int64';
import { numberAt } from '../../data/rows';
import type { Fighter, Status, Zones } from '../types';

/** The newer one of two of the same kind counts. */
export function addStatus({ statuses }: Fighter, status: Status): void {
  const same = statuses.findIndex(({ row }) => row === status.row);
  statuses.splice(same < 0 ? statuses.length : same, 1, status);
}

/** The bit field that tells others of them. */
export const flagsOf = ({ statuses }: Fighter): Int64 =>
  new Int64(
    statuses.reduce((bits, { row }) => bits | (ING_TO_FLAG[numberAt('list_status', row, STATUS.TYPE)]?.lo ?? 0), 0),
  );

/** What statuses and the like add to a figure that some stats stand for. */
export function raise(
  base: number,
  effects: readonly { stat: number; value: number; percent: number }[],
  ...stats: number[]
): number {
  let raised = base;
  for (const { stat, value, percent } of effects) {
    if (stats.includes(stat)) raised += value + Math.floor((base * percent) / 100);
  }
  return raised;
}

export function endStatuses(zones: Zones, fighter: Fighter): void {
  const left = fighter.statuses.filter(({ until }) => until > zones.now);
  if (left.length === fighter.statuses.length) return;
  fighter.statuses.splice(0, fighter.statuses.length, ...left);
  zones.tell(fighter.zoneNo, statusRefresh, { objectIdx: fighter.objectIdx, statusFlags: flagsOf(fighter) });
}
