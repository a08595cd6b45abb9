/**
 * See-through things are drawn from far to near by their middles, which says nothing for what is as wide as a lake.
 * These go ahead of all others, the lowest first.
 */
export const DRAW_ORDER = {
  /** A level model that hides nothing, as the colour of a water is. */
  SHEET: -2,
  GLINTS: -1,
} as const;
