import { MAP_ORIGIN } from '#src/maps/const';
import { PLACES } from '../tables/zones/places';

/** Metres beyond a herd's meadow. */
const MARGIN = 3;
/** Metres around whoever arrives, or looks for a gate. */
const ARRIVAL = 14;

const GATES = Object.values(PLACES).flatMap(({ gates }) => gates);

/** No tree grows where creatures are fought or people arrive: the camera flies at the height of the crowns. */
export function isGlade(zoneNo: number, x: number, y: number): boolean {
  const { start, gates, herds } = PLACES[zoneNo];
  const arrivals = GATES.flatMap(({ to }) => (to.zoneNo === zoneNo ? [to] : []));
  const isNear = (place: { x: number; y: number }, radius: number) =>
    Math.hypot(MAP_ORIGIN + x - place.x, MAP_ORIGIN + y - place.y) < radius;
  return (
    herds.some((herd) => isNear(herd, herd.radius + MARGIN)) ||
    [start, ...gates, ...arrivals].some((place) => isNear(place, ARRIVAL))
  );
}
