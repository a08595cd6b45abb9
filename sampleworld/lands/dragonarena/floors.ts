/** What one walks on, high over the lava: rounds and the ways between them. Metres from the zone's root. */
import { MAP_ORIGIN } from '#src/maps/const';
import type { Paint } from '../../palette';
import type { Random } from '../../randomFrom';
import { box } from '../../shapes/box';
import type { Point } from '../../shapes/Place';
import { Shape } from '../../shapes/Shape';
import { THRONE_SPOT, TOWER_SPOTS } from './SPOTS';

export interface Round {
  x: number;
  y: number;
  radius: number;
  /** Of its inlay and its banners. */
  colour: Paint;
}

/** It runs from its start along its turn. */
export interface Way {
  x: number;
  y: number;
  turn: number;
  length: number;
  half: number;
}

/**
 * The side of a slab in metres. Radii, lengths and full breadths of ways should be multiples of
 * it, because the paving loops lay whole slabs and would run past the edge otherwise.
 */
const SLAB = 2;
/** Rounds lie over the ends of the ways. */
const ROUND_LIFT = 0.04;
const TOWER_COLOURS: readonly Paint[] = ['ember', 'lake', 'moss', 'dusk'];

export const PLAZA: Round = {
  x: THRONE_SPOT.x - MAP_ORIGIN,
  y: THRONE_SPOT.y - MAP_ORIGIN,
  radius: 22,
  colour: 'ember',
};
/**
 * Colours go by position in the list: ember north-west, lake north-east, moss south-east, dusk
 * south-west.
 */
export const TOWERS = TOWER_SPOTS.map(({ x, y }, i): Round => {
  return { x: x - MAP_ORIGIN, y: y - MAP_ORIGIN, radius: 6, colour: TOWER_COLOURS[i] };
});
/** Where the egg's escort begins, and the platforms of its switches and its fruit. */
const ALTAR: Round = { x: 0, y: -100, radius: 12, colour: 'ember' };
const CORNERS = [-62, -13].flatMap((y) => [-24, 24].map((x): Round => ({ x, y, radius: 8, colour: 'dusk' })));

/**
 * isFloor knows only the rounds and ways in these two lists, and battlements open only where it
 * finds floor.
 */
export const ROUNDS = [PLAZA, ...TOWERS, ALTAR, ...CORNERS];
export const WAYS: readonly Way[] = [
  { x: 0, y: -92, turn: Math.PI / 2, length: 124, half: 7 },
  ...CORNERS.map(({ x, y }) => ({ x: 7 * Math.sign(x), y, turn: x > 0 ? 0 : Math.PI, length: 12, half: 4 })),
  ...TOWERS.map(({ x, y }) => {
    const turn = Math.atan2(y - PLAZA.y, x - PLAZA.x);
    // Starts 2 metres inside the plaza's rim and ends at 28, past the tower round's near edge at
    // about 26.5. The overlap fills the slivers between a straight end and a curved rim.
    return { x: PLAZA.x + 20 * Math.cos(turn), y: PLAZA.y + 20 * Math.sin(turn), turn, length: 8, half: 3 };
  }),
];

/**
 * Turns way measures into the land's: `along` from the start, `aside` positive to the left.
 */
export function onWay({ x, y, turn }: Way, along: number, aside: number): Point {
  return [x + along * Math.cos(turn) - aside * Math.sin(turn), y + along * Math.sin(turn) + aside * Math.cos(turn)];
}

export const onRound = ({ x, y }: Round, angle: number, out: number): Point => [
  x + out * Math.cos(angle),
  y + out * Math.sin(angle),
];

export function isFloor([x, y]: Point): boolean {
  const isOnWay = (way: Way) => {
    // The same rotation run backwards: with no origin and the turn negated, an offset in the land
    // becomes along and aside.
    const [along, aside] = onWay({ ...way, x: 0, y: 0, turn: -way.turn }, x - way.x, y - way.y);
    return along >= 0 && along <= way.length && Math.abs(aside) <= way.half;
  };
  return ROUNDS.some((round) => Math.hypot(x - round.x, y - round.y) <= round.radius) || WAYS.some(isOnWay);
}

function slab(shape: Shape, corners: Point[], z: number, paint: Paint, tone: number): void {
  // Corners 0 and 3 get a slightly lower tone than 1 and 2, so each slab shades from its inner or
  // nearer edge to the opposite one.
  const [a, b, c, d] = corners.map(([x, y], i) => shape.corner(x, y, z, paint, tone + (i % 3 ? 0.03 : -0.03)));
  shape.quad(a, b, c, d);
}

/** Rings of slabs, with rays of its colour. */
export function paveRound(round: Round, random: Random): Shape {
  const shape = new Shape();
  const rings = round.radius / SLAB;
  const sectors = round === PLAZA ? 32 : 16;
  for (let ring = 0; ring < rings; ring++) {
    for (let sector = 0; sector < sectors; sector++) {
      const at = (out: number, on: number) =>
        onRound(round, (2 * Math.PI * (sector + on)) / sectors, (ring + out) * SLAB);
      // The innermost and outermost rings stay plain. The plaza, with 11 rings, has four rays from
      // ring 4 outward, each two sectors wide, and ring 4 is coloured all round. Smaller rounds
      // have two rays that start at ring 1.
      const isRay = ring > 0 && ring < rings - 1 && (ring === 4 || (sector + 1) % 8 < 2) && (ring > 3 || rings < 8);
      const paint = isRay ? round.colour : round === PLAZA && ring < 4 ? 'night' : 'stone';
      const tone = (paint === 'night' ? 0.6 : 0.34) + 0.1 * ((ring + sector) % 2) + 0.12 * random();
      slab(shape, [at(0, 0), at(1, 0), at(1, 1), at(0, 1)], ROUND_LIFT, paint, tone);
    }
  }
  return shape;
}

export function paveWay(way: Way, random: Random): Shape {
  const shape = new Shape();
  for (let along = 0; along < way.length; along += SLAB) {
    for (let aside = -way.half; aside < way.half; aside += SLAB) {
      const at = (on: number, left: number) => onWay(way, along + on * SLAB, aside + left * SLAB);
      // True only for the slab astride the middle line. With a half breadth of 7 or 3 the steps
      // hit -1, but with 4 they are even, so those ways have no stripe.
      const paint = aside === -SLAB / 2 ? 'ember' : 'stone';
      slab(shape, [at(0, 0), at(1, 0), at(1, 1), at(0, 1)], 0, paint, 0.3 + 0.2 * random());
    }
  }
  return shape;
}

/** A metre of battlement, where nothing but lava lies beyond; `outward` is radians. */
function battlement([x, y]: Point, outward: number, isHigh: boolean, random: Random): Shape[] {
  // Looks 0.2 metres outward and leaves a gap where floor goes on. The points from a round lie 0.1
  // inside its rim, so the look clears its own floor; a shorter one would drop every stone.
  if (isFloor([x + 0.2 * Math.cos(outward), y + 0.2 * Math.sin(outward)])) return [];
  const height = isHigh ? 1.5 : 1.05;
  // Reaches 1.2 below the floor, and is 1.12 broad so that stones a metre apart overlap.
  const stone = box([0.1, 0, height / 2 - 0.6], [0.35, 0.56, height / 2 + 0.6], { paint: 'stone' });
  return [
    stone
      .tone(-0.2 + 0.16 * random())
      .turn(0, 0, outward)
      .move(x, y, 0),
  ];
}

export function battlementsOfRound(round: Round, random: Random): Shape[] {
  // Doubling keeps the count even, so high and low stones still alternate where the ring closes. A
  // radius of 22 gives 138, about one a metre.
  const count = 2 * Math.round(Math.PI * round.radius);
  return Array.from({ length: count }, (_, i) => {
    const angle = (2 * Math.PI * i) / count;
    return battlement(onRound(round, angle, round.radius - 0.1), angle, i % 2 === 0, random);
  }).flat();
}

export function battlementsOfWay(way: Way, random: Random): Shape[] {
  return [-1, 1].flatMap((side) => {
    const outward = way.turn + (side * Math.PI) / 2;
    // One stone for each metre, set at the middle of it, so the length has to be a whole number.
    return Array.from({ length: way.length }, (_, i) => {
      return battlement(onWay(way, i + 0.5, side * way.half), outward, i % 2 === 0, random);
    }).flat();
  });
}
