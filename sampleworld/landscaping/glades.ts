import { MAP_ORIGIN } from '#src/maps/const';
import { PLACES } from '../tables/zones/places';

/** Metres beyond a herd's meadow. */
const MARGIN = 3;

/** No tree grows where creatures are fought: the camera flies at the height of the crowns. */
export function isGlade(zoneNo: number, x: number, y: number): boolean {
  return PLACES[zoneNo].herds.some(
    (herd) => Math.hypot(MAP_ORIGIN + x - herd.x, MAP_ORIGIN + y - herd.y) < herd.radius + MARGIN,
  );
}
