/*
 * Checks the lands against the tables of the zone server and against the far country drawn around
 * them. The first test gathers the spots where someone may stand and wants each one dry and on the
 * server's ground, then checks that the terrain covers the server's map. The second walks around
 * the outer edge and looks for a jump in height. A land is tested only if it is listed in LANDS.
 */
import { expect, test } from 'vitest';
import { MAP_ORIGIN } from '#src/maps/const';
import type { Land } from '../landscaping/Land';
import { OUTSKIRTS_END, Outland } from '../landscaping/Outland';
import { Terrain } from '../landscaping/Terrain';
import { isGround, PLACES } from '../tables/zones/places';
import { residentsOf } from '../tables/zones/residents';
import { AMBERHOLT } from './amberholt/land';
import { CLAN_HOUSE } from './clanhouse/land';
import { CROWN_RING } from './crownring/land';
import { DESERT } from './desert/land';
import { FAIRGROUND } from './fairground/land';
import { GULL_STEPS } from './gullsteps/land';
import { STEPPE } from './steppe/land';
import { UNDERCROFT } from './undercroft/land';
import { WILLOWMERE } from './willowmere/land';

/**
 * The number is the key into PLACES and the residents, so a wrong one would test a land against
 * another zone's places.
 */
const LANDS: [zoneNo: number, land: Land][] = [
  [1, WILLOWMERE],
  [2, UNDERCROFT],
  [5, AMBERHOLT],
  [7, GULL_STEPS],
  [24, DESERT],
  [25, STEPPE],
  [40, CLAN_HOUSE],
  [84, CROWN_RING],
  [87, FAIRGROUND],
];

test.each(LANDS)('zone %i is dry where the zone server lets people and creatures stand', (zoneNo, land) => {
  const terrain = new Terrain(land);
  const { start, gates, herds, ...map } = PLACES[zoneNo];
  // Gates in other zones put people down here too, so their targets count as places to stand.
  const arrivals = Object.values(PLACES).flatMap((zone) => zone.gates.filter(({ to }) => to.zoneNo === zoneNo));
  // A land without water compares with minus infinity, which leaves only isGround to decide. Table
  // places are map coordinates, hence the origin.
  const isDry = ({ x, y }: { x: number; y: number }) =>
    terrain.heightAt(x - MAP_ORIGIN, y - MAP_ORIGIN) > (land.water?.height ?? Number.NEGATIVE_INFINITY);
  const stands = [start, ...gates, ...residentsOf(zoneNo), ...arrivals.map(({ to }) => to)];
  for (const { x, y, radius } of herds) {
    for (let i = 0; i < 40; i++) {
      // Forty points in a spiral over the herd's circle. The square root spreads them evenly by
      // area: i 0 is the middle, i 10 half the radius, i 39 nearly the rim.
      const [reach, angle] = [radius * Math.sqrt(i / 40), i * 2.4];
      stands.push({ x: x + reach * Math.cos(angle), y: y + reach * Math.sin(angle) });
    }
  }
  // Comparing the list with an empty one makes a failure print the places that are wrong.
  expect(stands.filter((place) => !isDry(place) || !isGround(zoneNo, place))).toEqual([]);

  // The server's map lies on the chunks that there are.
  expect([terrain.west, terrain.south].map((edge) => edge + MAP_ORIGIN)).toEqual([
    expect.toSatisfy((west) => west <= map.west),
    expect.toSatisfy((south) => south <= map.south),
  ]);
  expect(terrain.east + MAP_ORIGIN).toBeGreaterThanOrEqual(map.east);
  expect(terrain.north + MAP_ORIGIN).toBeGreaterThanOrEqual(map.north);
});

test.each(LANDS.filter(([, land]) => !land.underground))(
  'the hills close around zone %i pass into the far ones without a step',
  (_zoneNo, land) => {
    const outland = new Outland(land, new Terrain(land));
    // Between the far country's corners, which lie on the ground.
    const edge = outland.edge();
    // The remainder joins the last corner to the first, so the edge is tested all the way round.
    const steps = edge.map((from, i) => {
      const to = edge[(i + 1) % edge.length];
      // Height midway between two corners, moved out by reach along the mean of their outward
      // directions. Corners at x 0 and 10 that both point to -y give (5, -5) for a reach of 5.
      const heightAt = (reach: number) =>
        outland.groundAt(
          (from.x + to.x + (from.outX + to.outX) * reach) / 2,
          (from.y + to.y + (from.outY + to.outY) * reach) / 2,
        );
      return Math.abs(heightAt(OUTSKIRTS_END - 0.1) - heightAt(OUTSKIRTS_END + 0.1));
    });
    // The two samples lie 0.2 of reach apart, so the bound leaves room for an ordinary slope as
    // well.
    expect(Math.max(...steps)).toBeLessThan(0.4);
  },
);
