import { numberAt } from '#host/servers/data/rows';
import { ING_TO_FLAG } from '#src/gamedata/combat/statusFlags';
import { SKILL, STATUS, STATUS_TYPE } from '#src/loaders/columns';
import { statusRefresh } from '#src/net/packets/game/combat/combat';
import { Int64 } from '#src/types/Int64';
import type { Fighter, Status, Zones } from '../../types';
import { isDead } from '../presence';

/** Where each of a skill's three groups begins: a status, a stat, points and percent. */
export const STATUS_GROUPS = [SKILL.BUFF_STATUS1, SKILL.BUFF_STATUS2, SKILL.BUFF_STATUS3];

/** The newer one of two of the same kind counts. */
export function addStatus({ statuses }: Fighter, status: Status): void {
  const same = statuses.findIndex(({ row }) => row === status.row);
  statuses.splice(same < 0 ? statuses.length : same, 1, status);
}

export const isStunned = ({ statuses }: Fighter): boolean =>
  statuses.some(({ row }) => numberAt('list_status', row, STATUS.TYPE) === STATUS_TYPE.FAINTING);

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

/** Those whose time is up; all of them, for the dead. Answers whether any has ended. */
export function endStatuses(zones: Zones, fighter: Fighter): boolean {
  const left = fighter.statuses.filter(({ until }) => until > zones.now && !isDead(fighter));
  if (left.length === fighter.statuses.length) return false;
  fighter.statuses.splice(0, fighter.statuses.length, ...left);
  zones.tell(fighter.zoneNo, statusRefresh, { objectIdx: fighter.objectIdx, statusFlags: flagsOf(fighter) });
  return true;
}
