/*
 * Furnishes the steppe in a fixed order: gates, the old tree, things along the road, the camp, and
 * last the plants. The plants are scattered over the dale first, then over a belt of hills around
 * it, then far out as distant pines. What is built by hand is not looked up when planting; the
 * clear space comes from the road grid and from bumps around the camp and the knoll.
 */
import { gatehouse } from '../../landscaping/buildings/gatehouse';
import { haystack, lampPost, signpost, stall, well } from '../../landscaping/buildings/props';
import { campfire, elderTree, menhir, tent } from '../../landscaping/buildings/wilds';
import { bump } from '../../landscaping/curves';
import type { LandMaker } from '../../landscaping/LandMaker';
import { flowers, tuft } from '../../landscaping/plants/meadow';
import { birch, boulder, broadleaf, bush, farPine, pine } from '../../landscaping/plants/trees';
import { any, kinds, scatter } from '../../landscaping/scatter';
import { writeLand } from '../../landscaping/writeLand';
import type { Shape } from '../../shapes/Shape';
import { PLACES } from '../../tables/zones/places';
import { CAMP, KNOLL, ROAD, STEPPE, toRoad } from './land';

/** Writes the dale in blossom that the couriers cross, with a camp halfway. */
export const writeSteppe = (folder: string) => writeLand(folder, STEPPE, furnish);

function furnish(maker: LandMaker): void {
  const [east, west] = PLACES[25].gates;
  gatehouse(maker, east, -Math.PI / 2);
  gatehouse(maker, west, Math.PI / 2);
  maker.plant(elderTree('blossom'), ...KNOLL);
  // Lamps take points 2, 6, 10 and menhirs 0, 4, 8, on opposite sides, so the two never share a
  // point. The limit on x keeps menhirs away from the road's ends at ±70.
  ROAD.forEach(([x, y], i) => {
    if (i % 4 === 2) maker.prop(lampPost(), x, y + 4, { turn: -Math.PI / 2 });
    if (i % 4 === 0 && Math.abs(x) < 60) maker.prop(menhir(i, 2.4), x, y - 4.5, { turn: i });
  });
  pitchCamp(maker);
  grow(maker);
}

function pitchCamp(maker: LandMaker): void {
  const put = (solid: Shape, x: number, y: number, turn = 0) => maker.prop(solid, CAMP[0] + x, CAMP[1] + y, { turn });
  put(campfire(), 0, 0);
  put(tent('ember'), -5, 5, 0.7);
  put(tent('lake'), 1, 7);
  put(stall('moss', 25), 7, 3, -0.8);
  put(well(), -8, -1);
  put(haystack(25), -11, 8);
  put(signpost([0.3, Math.PI]), 3, -8);
  const ground = maker.terrain.heightAt(...CAMP);
  maker.effect('CAMPFIRE', ...CAMP, ground + 0.2).lamp([...CAMP, ground + 1], 8);
}

function grow(maker: LandMaker): void {
  // The seeds count from 1, and the flowers use seed - 1 to choose among three paints, so a fourth
  // kind of flower needs a fourth paint.
  const low = [
    ...kinds(4, (seed) => tuft(seed + 25, { paint: seed % 2 ? 'meadow' : 'thatch', height: 0.6 })),
    ...kinds(3, (seed) => flowers(seed + 25, (['heather', 'snow', 'ember'] as const)[seed - 1])),
  ];
  const tall = [
    ...kinds(3, (seed) => broadleaf(seed + 25, { leaves: seed % 3 ? 'blossom' : 'leaf' })),
    ...kinds(2, (seed) => birch(seed + 25)),
    bush(25),
    boulder(25, [1.5, 1.2, 1]),
  ];
  const pines = kinds(3, (seed) => pine(seed + 25, { height: 8 + 1.5 * seed }));
  const far = kinds(3, (seed) => farPine(seed));
  // The test for exactly 0 relies on a bump being nothing at all beyond its radius. With a room of
  // 3, a spot must lie more than 3 from the road and outside radius 10 at the camp and 3 at the
  // knoll; with 12 these become 12, 19 and 12.
  const isFree = (x: number, y: number, room: number) =>
    toRoad.at(x, y) > room && bump(x, y, CAMP, 7 + room) + bump(x, y, KNOLL, room) === 0;
  scatter(maker.terrain, 3.6, 1, (x, y, pick) => {
    if (isFree(x, y, 3) && toRoad.at(x, y) < 40) maker.plant(any(low, pick), x, y, { turn: pick() * 6 });
  });
  scatter(maker.terrain, 13, 2, (x, y, pick) => {
    if (isFree(x, y, 12)) maker.plant(any(tall, pick), x, y, { turn: pick() * 6, scale: 0.9 + 0.5 * pick() });
  });
  // The hills around begin close behind the gates: there the same things grow as in the dale, and pines among them.
  const out = (x: number, y: number) => Math.max(Math.abs(x), Math.abs(y)) - 80;
  const near = { west: -130, south: -130, east: 130, north: 130 };
  scatter(near, 5, 4, (x, y, pick) => {
    // Here out is 1 to 16, so low plants fill a square ring between 81 and 96 from the middle.
    if (out(x, y) > 1 && out(x, y) < 16) maker.plant(any(low, pick), x, y, { turn: pick() * 6 });
  });
  scatter(near, 15, 5, (x, y, pick) => {
    const kind = pick() < 0.5 ? pines : tall;
    if (out(x, y) > 5) maker.plant(any(kind, pick), x, y, { turn: pick() * 6, scale: 0.9 + 0.5 * pick() });
  });
  // An out above 50 means beyond 130, just where the near belt ends, so the distant pines do not
  // mix with it.
  scatter({ west: -220, south: -220, east: 220, north: 220 }, 20, 3, (x, y, pick) => {
    if (out(x, y) > 50) maker.plant(any(far, pick), x, y, { scale: 1.2 + pick() });
  });
}
