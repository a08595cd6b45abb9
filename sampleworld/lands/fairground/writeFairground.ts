/*
 * Sets up the fair on its green: four mirrored quarters of stands, fences, flags and tents, then
 * the gates and the pen of the games, and last the trees around it. Most positions are counted
 * from the middle of the land, but those from the zone tables are map coordinates and must lose
 * MAP_ORIGIN first. Stands and tents look south as built, so the southern quarters turn them half
 * round to look at the track.
 */
import * as THREE from 'three';
import { MAP_ORIGIN } from '#src/maps/const';
import type { LandMaker } from '../../landscaping/LandMaker';
import { broadleaf, farPine, pine } from '../../landscaping/plants/trees';
import { any, kinds, scatter } from '../../landscaping/scatter';
import { goods } from '../../landscaping/village/shore';
import { MORPH } from '../../landscaping/village/writeFlags';
import { writeLand } from '../../landscaping/writeLand';
import type { Paint } from '../../palette';
import { LANE, PEN, TRACK } from '../../tables/zones/fairground';
import { FAIRGROUND, outside, RACE, TUG } from './land';
import { bunting, CLOTHS, fence, stand, tent } from './pieces';

/**
 * A quarter turn, which makes a piece that was built along x run along y.
 */
const ACROSS = Math.PI / 2;
/** In the north-east quarter; the others mirror it. */
const TENTS = [
  [19, 31, 4],
  [34, 38, 7],
  [51, 32, 5],
  [18, 46, 3.5],
] as const;

/** Writes the green of the floor games: a track and a lane that cross, between stands and tents. */
export const writeFairground = (folder: string) => writeLand(folder, FAIRGROUND, furnish);

function furnish(maker: LandMaker): void {
  // The index shifts the colours and the goods of a quarter, so the order of this list shows in
  // the fair.
  for (const [i, [east, north]] of [
    [1, 1],
    [-1, 1],
    [-1, -1],
    [1, -1],
  ].entries())
    furnishQuarter(maker, east, north, i);
  markGames(maker);
  grow(maker);
}

function furnishQuarter(maker: LandMaker, east: number, north: number, quarter: number): void {
  const turn = north > 0 ? 0 : Math.PI;
  const cloth = (i: number) => CLOTHS[(i + quarter) % CLOTHS.length];
  for (const [i, x] of [24, 42].entries()) maker.prop(stand(cloth(i)), east * x, north * 18, { turn });
  // Pieces 16 long at 18, 34, 50 and 66 join up from 10 to 74. The 10 on either side of the middle
  // stay open for the lane, which is 8 to a side.
  for (let x = 18; x < RACE.long - 6; x += 16) {
    maker.prop(fence(16), east * x, north * (RACE.wide + 0.5));
    maker.prop(bunting(16, 4.2, CLOTHS), east * x, north * (RACE.wide + 1));
  }
  // Two lengths of 16 reach from 16 to 48, beside the part of the lane beyond the track.
  for (const y of [24, 40]) {
    const team: Paint[] = [north > 0 ? 'lake' : 'ember', 'linen'];
    maker.prop(bunting(16, 4.2, team), east * (TUG.wide + 2), north * y, { turn: ACROSS });
  }
  for (const [i, [x, y, radius]] of TENTS.entries()) {
    // Colours start two further on than those of the stands: in quarter 0 the stands are ember and
    // gold, and the first tent is lake.
    pitch(maker, east * x, north * y, radius, cloth(i + 2), turn);
    maker.prop(goods(i + quarter), east * (x + radius), north * (y - radius), { turn: i });
  }
}

function pitch(maker: LandMaker, x: number, y: number, radius: number, cloth: Paint, turn: number): void {
  maker.prop(tent(radius, cloth), x, y, { turn });
  // The pennant hangs 0.1 below the top of the tent's pole. Its height is absolute and leaves out
  // the ground, so a tent has to stand on the level green, where the ground is 0.
  maker.put('animations', { objectId: MORPH.PENNANT, position: new THREE.Vector3(x, y, 1.7 * radius + 1.3) });
}

/** Gates of flags over start, finish and both goals; the pen, and the mayor's tent. */
function markGames(maker: LandMaker): void {
  // Takes a place in map coordinates; half is the field's half breadth, so the poles stand on its
  // two edges.
  const gate = ({ x, y }: { x: number; y: number }, half: number, cloths: Paint[], turn: number) =>
    maker.prop(bunting(2 * half, 7.5, cloths), x - MAP_ORIGIN, y - MAP_ORIGIN, { turn });
  // Beside the lines: whoever is put down under a gate would land on top of it.
  gate({ ...TRACK.start, x: TRACK.start.x + 14 }, RACE.wide, ['moss', 'linen'], ACROSS);
  gate({ ...TRACK.finish, x: TRACK.finish.x + 2 }, RACE.wide, ['night', 'linen'], ACROSS);
  gate(LANE.redGoal, TUG.wide, ['ember'], 0);
  gate(LANE.blueGoal, TUG.wide, ['lake'], 0);
  // The fence is first moved out by half the pen and then turned about the pen's middle, so the
  // four sides close a square.
  for (let side = 0; side < 4; side++) {
    maker.prop(fence(2 * PEN.half).move(0, PEN.half, 0), PEN.x - MAP_ORIGIN, PEN.y - MAP_ORIGIN, {
      turn: side * ACROSS,
    });
  }
  // Beyond the east end of the track, turned from south to west to look back along it.
  pitch(maker, RACE.long + 4, 0, 5, 'ember', -ACROSS);
}

function grow(maker: LandMaker): void {
  const near = [
    ...kinds(3, (seed) => broadleaf(seed + 87, { height: 11 })),
    ...kinds(1, (seed) => broadleaf(seed + 91, { height: 9, leaves: 'blossom' })),
    ...kinds(1, (seed) => pine(seed + 93, { height: 14 })),
  ];
  const far = kinds(3, (seed) => farPine(seed));
  // The bound of 2 is where the ground begins to rise, so no tree stands on the level green.
  scatter(maker.terrain, 9, 1, (x, y, pick) => {
    if (outside(x, y) > 2) maker.plant(any(near, pick), x, y, { turn: pick() * 6, scale: 0.9 + 0.5 * pick() });
  });
  scatter({ west: -220, south: -220, east: 220, north: 220 }, 16, 2, (x, y, pick) => {
    // Distance beyond a square of 80 to each side. Between 10 and 40 the detailed trees are used,
    // farther out the far pines.
    const out = Math.max(Math.abs(x), Math.abs(y)) - 80;
    if (out > 10) maker.plant(any(out < 40 ? near : far, pick), x, y, { turn: pick() * 6, scale: 1.3 + pick() });
  });
}
