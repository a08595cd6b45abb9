import type { Fighter } from '../types';

export const isDead = ({ hp }: Fighter): boolean => hp <= 0;

/** Whether the fighter is still there to be hit. */
export const isPresent = (fighter: Fighter, zoneNo: number): boolean =>
  fighter.objectIdx !== 0 && fighter.zoneNo === zoneNo && !isDead(fighter);
