/**
 * See-through things are drawn from far to near by their middles, which says nothing for what is as wide as a lake.
 * These go ahead of all others, the lowest first.
 */
export const DRAW_ORDER = {
  /** The shine of solid gear is part of its surface. Kept together, each kind needs its program set up once. */
  SKINNED_SHINE: -4,
  RIGID_SHINE: -3,
  /** A level model that hides nothing, as the colour of a water is. */
  SHEET: -2,
  GLINTS: -1,
} as const;
