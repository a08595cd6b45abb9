/*
 * Plants the land, mostly in scattering passes whose functions return early where a plant doesn't
 * belong and otherwise choose its kind, turn and size. The kinds are made once, when the module
 * loads, and used again and again. Most choices rest on the woods' density, the distance to the
 * path, and the distance to the shore, which is positive on land and negative in the water. The
 * order of the random draws matters: one draw more or less changes what comes after it.
 */
import { bump } from '../../landscaping/curves';
import { isGlade } from '../../landscaping/glades';
import type { LandMaker, Stance } from '../../landscaping/LandMaker';
import type { Plant } from '../../landscaping/plants/Greenery';
import { flowers, lilies, reeds, tuft } from '../../landscaping/plants/meadow';
import { birch, boulder, broadleaf, bush, farPine, pine, willow } from '../../landscaping/plants/trees';
import { any, kinds, scatter } from '../../landscaping/scatter';
import { ease } from '../../maths';
import { LAKE } from './lake';
import { FIELDS, PASS, PIT, path, shore, woods } from './land';

const OAKS = kinds(6, (seed) => broadleaf(seed, { height: 6.5 + (seed % 3) }));
const FAR_PINES = kinds(3, (seed) => farPine(seed));
const BIRCHES = kinds(3, (seed) => birch(seed, { height: 7 + seed }));
const PINES = kinds(4, (seed) => pine(seed, { height: 8 + 1.3 * seed }));
const WILLOWS = kinds(3, (seed) => willow(seed, { height: 7.5 + seed }));
const BUSHES = kinds(4, (seed) => bush(seed, { size: 0.7 + 0.15 * seed }));
const BLOSSOMS = kinds(2, (seed) => broadleaf(seed + 7, { height: 4.6, leaves: 'blossom' }));
const TUFTS = kinds(6, (seed) => tuft(seed));
const REEDS = kinds(4, (seed) => reeds(seed));
const LILIES = kinds(3, (seed) => lilies(seed));
const ROCKS = kinds(5, (seed) => boulder(seed, [0.8, 0.65, 0.5]));
const FLOWERS: readonly Plant[] = (['snow', 'gold', 'rose', 'heather', 'ember'] as const).map((paint, i) =>
  flowers(i + 1, paint),
);

const isTilled = (x: number, y: number) =>
  FIELDS.some(({ from, to }) => x > from[0] - 2 && x < to[0] + 2 && y > from[1] - 2 && y < to[1] + 2);
/**
 * Reaches 16 metres to the north but only 9 to the other sides.
 */
const isPit = (x: number, y: number) => Math.abs(x - PIT.at[0]) < 9 && y > PIT.at[1] - 9 && y < PIT.at[1] + 16;

/** Trees, bushes, grass and flowers, each where it likes to grow. */
export function growWillowmere(maker: LandMaker, isBuilt: (x: number, y: number, room: number) => boolean): void {
  const land = maker.terrain;
  // The room widens the distance to paths and buildings only; fields and the pit have fixed
  // margins. Grass asks with -0.5 and so comes as near as 1.3 metres to a path.
  const free = (x: number, y: number, room: number) =>
    path.at(x, y) > 1.8 + room && !isBuilt(x, y, room) && !isTilled(x, y) && !isPit(x, y);
  const plantTree = (tree: Plant, x: number, y: number, stance: Stance) => {
    // Asked last, so that the other trees stay as they are.
    if (!isGlade(1, x, y) && path.at(x, y) > 7) maker.plant(tree, x, y, stance);
  };

  scatter(land, 7.8, 1, (x, y, random) => {
    const wood = woods.at(x, y);
    if (random() > wood * 1.15 || !free(x, y, 2)) return;
    const high = maker.terrain.heightAt(x, y) > LAKE + 17;
    // The second draw is made only if the first doesn't choose pines. On low ground this gives 30
    // percent pines, 21 percent birches and 49 percent oaks; above 27 metres, 85 percent are
    // pines.
    const kind = random() < (high ? 0.85 : 0.3) ? PINES : random() < 0.3 ? BIRCHES : OAKS;
    plantTree(any(kind, random), x, y, {
      turn: random() * 6.28,
      scale: 0.95 + 0.55 * random(),
      tone: (random() - 0.5) * 0.18,
    });
  });
  // They go on beyond the zone.
  const around = { west: -470, south: -470, east: 470, north: 470 };
  scatter(around, 18, 9, (x, y, random) => {
    // Metres beyond a square that reaches 240 to each side. Further out, trees become fewer but
    // larger: at 120, about a third of the places stay empty, and the others get trees half as
    // large again.
    const out = Math.max(Math.abs(x), Math.abs(y)) - 240;
    if (out < 3 || shore.at(x, y) < 8 || random() < 0.1 + out / 500) return;
    const scale = (1.25 + 0.5 * random()) * (1 + out / 240);
    const kind = out < 60 ? PINES : FAR_PINES;
    maker.plant(any(kind, random), x, y, { turn: random() * 6.28, scale, tone: 0.05 + out / 1600 });
  });
  // Behind the pass one sees them from close by, with all that grows below them.
  scatter({ west: 241, south: PASS[1] - 56, east: 286, north: PASS[1] + 56 }, 4.6, 10, (x, y, random) => {
    const pick = random();
    // One draw is cut into ranges: a tenth pines, a tenth bushes, 7 in 100 rocks, and tufts for
    // the rest.
    const kind = pick < 0.1 ? PINES : pick < 0.2 ? BUSHES : pick < 0.27 ? ROCKS : TUFTS;
    maker.plant(any(kind, random), x, y, {
      turn: random() * 6.28,
      scale: 0.8 + 0.6 * random(),
      tone: (random() - 0.5) * 0.15,
    });
  });
  // Here and there one stands alone.
  scatter(land, 21, 2, (x, y, random) => {
    if (woods.at(x, y) > 0.2 || shore.at(x, y) < 7 || bump(x, y, [0, 0], 40) > 0.1 || !free(x, y, 2.5)) return;
    if (random() < 0.5) return;
    const kind = random() < 0.6 ? OAKS : BIRCHES;
    plantTree(any(kind, random), x, y, { turn: random() * 6.28, scale: 0.9 + 0.5 * random(), tone: random() * 0.1 });
  });
  // Willows along the water gave the place its name.
  scatter(land, 13, 3, (x, y, random) => {
    const water = shore.at(x, y);
    if (water < 1.2 || water > 7 || !free(x, y, 3) || random() < 0.5) return;
    maker.plant(any(WILLOWS, random), x, y, { turn: random() * 6.28, scale: 0.8 + 0.4 * random() });
  });
  scatter(land, 7, 4, (x, y, random) => {
    const wood = woods.at(x, y);
    // Highest at the edge of a wood: a density of 0.4 gives 1 and so a chance of 0.47, while open
    // land and deep wood are left with 0.07.
    const edge = ease(0.05, 0.3, wood) * ease(0.9, 0.5, wood);
    if (shore.at(x, y) < 3 || random() > 0.07 + 0.4 * edge || !free(x, y, 1)) return;
    maker.plant(any(BUSHES, random), x, y, {
      turn: random() * 6.28,
      scale: 0.7 + 0.6 * random(),
      tone: random() * 0.1,
    });
  });
  scatter(land, 11, 5, (x, y, random) => {
    const water = shore.at(x, y);
    if (random() > (Math.abs(water) < 3 ? 0.55 : 0.16) || water < -3 || !free(x, y, 1)) return;
    // Squaring favours small rocks: a draw of 0.5 gives 0.825 instead of 1.15.
    const scale = 0.5 + 1.3 * random() ** 2;
    maker.plant(any(ROCKS, random), x, y, { turn: random() * 6.28, scale });
  });
  scatter(land, 3.1, 6, (x, y, random) => {
    const water = shore.at(x, y);
    if (water > 0.6 || water < -3.2 || random() < 0.35) return;
    // Reeds leave the beach before the village free.
    if (bump(x, y, [-40, -40], 34) > 0.1 || path.at(x, y) < 5) return;
    maker.plant(any(REEDS, random), x, y, { turn: random() * 6.28, scale: 0.75 + 0.5 * random() });
  });
  scatter(land, 9, 7, (x, y, random) => {
    const water = shore.at(x, y);
    if (water > -3 || water < -11 || random() < 0.6 || bump(x, y, [-60, -55], 26) > 0.1) return;
    // Makes up for the depth of the lake, so that the leaves lie 2 centimetres above the water.
    const lift = LAKE - maker.terrain.heightAt(x, y) + 0.02;
    maker.plant(any(LILIES, random), x, y, { turn: random() * 6.28, lift });
  });
  scatter(land, 2.9, 8, (x, y, random) => {
    // Grass is thickest beside the path: from 2.4 to 3 metres away both factors are 1 and the
    // chance is 0.9, while far off it is 0.2.
    const near = ease(0.2, 2.4, path.at(x, y)) * ease(9, 3, path.at(x, y));
    if (shore.at(x, y) < 2.6 || random() > 0.2 + 0.7 * near || !free(x, y, -0.5)) return;
    const flower = random() < 0.2;
    maker.plant(flower ? any(FLOWERS, random) : any(TUFTS, random), x, y, {
      turn: random() * 6.28,
      scale: 0.8 + 0.6 * random(),
      tone: (random() - 0.5) * 0.15,
    });
  });
  for (const [x, y, i] of [
    [-17, 14, 0],
    [26, 25, 1],
    [24, -18, 0],
    [-22, -4, 1],
  ]) {
    // These four places are fixed and aren't checked with free, so a new path or house has to mind
    // them. The last number chooses between the two kinds, and x serves as the angle too.
    maker.plant(BLOSSOMS[i], x, y, { turn: x });
  }
}
