import type { Place } from '../../tables/zones/places';

const TOWER_REACH = 23;

/** The middle of the plaza. World metres, as the zone server counts them. */
export const THRONE_SPOT: Place = { x: 5200, y: 5250 };

/** North-west, north-east, south-east and south-west; a straight way leads from each to the throne. */
export const TOWER_SPOTS: readonly Place[] = [
  [-1, 1],
  [1, 1],
  [1, -1],
  [-1, -1],
].map(([east, north]) => ({ x: THRONE_SPOT.x + east * TOWER_REACH, y: THRONE_SPOT.y + north * TOWER_REACH }));
