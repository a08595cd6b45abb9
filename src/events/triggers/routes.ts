/**
 * The way into parts of a zone that nobody reaches on foot. A place is all that is joined by walking: the zone's number,
 * or for a sealed part also its name, as in "43:west wing".
 */
import { LOCATION_SCALE } from '../../constants/questCodes';

/** As scripts state it: the middle in centimetres, the radius in metres. Zone 0 is any zone. */
export interface StoredLocation {
  zoneNo: number;
  x: number;
  y: number;
  radius: number;
}

/** Teleports through walls, by their trigger. The talk of the tablet beside them asks for the quest, so they don't. */
export const DIALOG_GATED_ROUTES: ReadonlyMap<string, { quests: readonly number[]; to: string }> = new Map([
  ['42-43-4409', { quests: [4402, 4403, 4404, 4405, 4406, 4407, 4408, 4409], to: '43:west wing' }],
  ['43-43-4409', { quests: [4408, 4409], to: '43:centre' }],
]);

type Box = readonly [west: number, east: number, south: number, north: number];

/** In metres, by zone: only the third level of the Oblivion Temple has any. */
const SEALED_AREAS: Readonly<Record<number, Readonly<Record<string, readonly Box[]>>>> = {
  43: {
    'west wing': [
      [4960, 5460, 5310, 5440],
      [4990, 5205, 5040, 5310],
    ],
    centre: [[5220, 5580, 4840, 5165]],
  },
};

export function _placeOf(zoneNo: number, x: number, y: number): string {
  const isIn = ([west, east, south, north]: Box) => x >= west && x <= east && y >= south && y <= north;
  const part = Object.entries(SEALED_AREAS[zoneNo] ?? {}).find(([, boxes]) => boxes.some(isIn));
  return part ? `${zoneNo}:${part[0]}` : String(zoneNo);
}

export const _placeOfLocation = ({ zoneNo, x, y }: StoredLocation): string =>
  _placeOf(zoneNo, x / LOCATION_SCALE, y / LOCATION_SCALE);

/** The first route of the shortest way from one place to another. */
export function _routeTowards<Route extends { location: StoredLocation; routeTo?: string }>(
  routes: readonly Route[],
  start: string,
  goal: string,
): Route | null {
  // Also the queue: a walk over a map sees what is added meanwhile.
  const reached = new Map<string, Route | null>([[start, null]]);
  for (const [place, first] of reached) {
    for (const route of routes) {
      const { routeTo, location } = route;
      if (!routeTo || reached.has(routeTo) || !canWalk(place, location)) continue;
      if (routeTo === goal) return first ?? route;
      reached.set(routeTo, first ?? route);
    }
  }
  return null;
}

/** Every sealed part has a way back up, so the ordinary part of another zone is always in reach. */
function canWalk(from: string, to: StoredLocation): boolean {
  const place = _placeOfLocation(to);
  return place === from || (to.zoneNo !== Number.parseInt(from, 10) && place === String(to.zoneNo));
}
