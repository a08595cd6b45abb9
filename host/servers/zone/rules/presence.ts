import type { Fighter, Player } from '../types';

export const isPlayer = (fighter: Fighter): fighter is Player => fighter.characterId !== 0;

export const isDead = ({ hp }: Fighter): boolean => hp <= 0;

/** Whether the fighter is still there to be hit. */
export const isPresent = (fighter: Fighter, zoneNo: number): boolean =>
  fighter.objectIdx !== 0 && fighter.zoneNo === zoneNo && !isDead(fighter);
