import type { ZoneObject } from '#src/objects/ZoneObject';

export type Run = typeof DragonEgg;

export const THEME = 'hell';
/** Metres above its feet at which somebody holds the egg. */
export const OVERHEAD = 1.9;

/** Not one that is only remembered where it was last seen. */
export function drawnObject(objectIdx: number): ZoneObject | null {
  const object = objectIdx ? GZM.findByServerObjectIdx(objectIdx) : null;
  return object?.pawn ? object : null;
}
