/*
 * Builds the arena as a ring of equal bays and then plants the hills around it. For each bay,
 * furnish picks the pieces by the bay's number, models them as if in the north, and turns and
 * moves them into place. One random is passed through the whole loop, so leaving out or adding a
 * piece can alter the look of those made after it. Within a piece, y counts outward from the
 * radius it is put at, and negative y points to the sand.
 */
import * as THREE from 'three';
import { brazier, den, tower } from '../../landscaping/buildings/fortress';
import { arch, wall } from '../../landscaping/buildings/masonry';
import type { LandMaker } from '../../landscaping/LandMaker';
import { broadleaf, farPine, pine } from '../../landscaping/plants/trees';
import { any, kinds, scatter } from '../../landscaping/scatter';
import { beam, post } from '../../landscaping/village/carpentry';
import { MORPH } from '../../landscaping/village/writeFlags';
import { writeLand } from '../../landscaping/writeLand';
import type { Paint } from '../../palette';
import { type Random, randomFrom } from '../../randomFrom';
import { blob } from '../../shapes/blob';
import { box } from '../../shapes/box';
import { Shape } from '../../shapes/Shape';
import { CROWN_RING, RING } from './land';

const BAYS = 32;
const STEP = (2 * Math.PI) / BAYS;
const WALL_HEIGHT = 2.4;
const TIERS = 6;
const TIER = { depth: 1.35, rise: 0.7 };
/**
 * With these numbers 6.6, one rise above the last tier, whose top is at 5.9.
 */
const TOP = WALL_HEIGHT + TIERS * TIER.rise;
const FIRE_HEIGHT = 1.5;
/** The cloths of the ring's four quarters. */
const COLOURS: readonly Paint[] = ['ember', 'lake', 'moss', 'dusk'];

/** Half the breadth of a bay, so far from the middle. */
const halfAt = (radius: number) => radius * Math.tan(STEP / 2);
const around = (angle: number, radius: number) => [radius * Math.cos(angle), radius * Math.sin(angle)] as const;

/** Writes the tournament's arena: sand, seats and an arcade on a hilltop, under a golden crown. */
export const writeCrownRing = (folder: string) => writeLand(folder, CROWN_RING, furnish);

function furnish(maker: LandMaker): void {
  const random = randomFrom(84);
  for (let i = 0; i < BAYS; i++) {
    const angle = Math.PI / 2 + i * STEP;
    // Each piece is made as if it stood in the north, and looked south.
    const put = (solid: Shape, radius: number) => maker.prop(solid, ...around(angle, radius), { turn: i * STEP });
    // Adding 4 centres each colour on a quarter's middle bay: bays 28 to 31 and 0 to 3 give ember,
    // 4 to 11 lake. The corner towers at 4, 12, 20 and 28 thus begin a new colour.
    const colour = COLOURS[Math.floor(((i + 4) % BAYS) / 8)];
    // Bays 8, 16 and 24 hold the west, south and east gates. Bay 0, in the north, is left out
    // because the royal box stands over it.
    const isGate = i > 0 && i % 8 === 0;
    put(isGate ? den(i).move(0, -0.2, 0) : parapet(colour, random), RING.floor);
    put(seats(i % 4 === 2, random), RING.floor);
    if (i === 0) put(royalBox(), RING.floor + 2.4);
    if (i % 8 === 4) put(tower(TOP + 7, 2.6, colour), RING.outer + 1);
    else put(arcade(colour, random), RING.outer);
    if (i % 2) raiseBanner(maker, ...around(angle, RING.floor + 0.8));
    if (i % 4 === 2) lightFire(maker, ...around(angle, RING.floor - 1.3));
  }
  grow(maker);
}

/** The wall around the sand, with a cloth hung over it. */
function parapet(colour: Paint, random: Random): Shape {
  const half = halfAt(RING.floor + 0.35);
  return wall(2 * half, { height: WALL_HEIGHT, stone: [1.4, 0.6] }, random)
    .move(-half, 0, 0)
    .tone(0.15)
    .add(
      box([0, 0, WALL_HEIGHT + 0.1], [half, 0.48, 0.12], { paint: 'linen' }),
      box([0, -0.44, 1.6], [0.6, 0.03, 0.8], { paint: colour }),
      box([0, -0.45, 0.8], [0.62, 0.04, 0.06], { paint: 'gold' }),
      box([0, 0, 0], [0.2, 0.03, 0.2], { paint: 'gold' })
        .turn(0, Math.PI / 4, 0)
        .move(0, -0.48, 1.65),
    );
}

function seats(hasStairs: boolean, random: Random): Shape {
  const shape = new Shape();
  for (let tier = 0; tier < TIERS; tier++) {
    const [y, top] = [0.4 + (tier + 0.5) * TIER.depth, WALL_HEIGHT + tier * TIER.rise];
    // Measured at the tier's back edge, where the bay is broadest. Neighbouring tiers meet there
    // and overlap towards the front, so no wedge stays open between them.
    const half = halfAt(RING.floor + y + TIER.depth / 2);
    // Centre and half height are both top / 2, so each tier is solid from the ground up to its
    // step.
    shape.add(box([0, y, top / 2], [half, TIER.depth / 2, top / 2], { paint: 'stone' }).tone(0.12 + 0.14 * random()));
    if (hasStairs) shape.add(box([0, y + 0.35, top + 0.17], [0.8, 0.35, 0.18], { paint: 'linen' }));
    else shape.add(box([0, y - 0.4, top + 0.05], [half - 0.2, 0.3, 0.06], { paint: 'oak' }).tone(0.2 * random()));
  }
  return shape;
}

/** An arch on the top of the seats, and a striped awning before it. */
function arcade(colour: Paint, random: Random): Shape {
  const half = halfAt(RING.outer);
  // The extra 0.1 lets neighbouring blocks overlap. The block reaches in to 28.5 metres, and so
  // closes over the back of the last tier, which ends at 29.5.
  const shape = box([0, 0, TOP / 2], [half + 0.1, 1.5, TOP / 2], { paint: 'stone' }).tone(0.1);
  shape.add(
    arch(2 * half - 1.9, 4.2, random)
      .tone(0.2)
      .move(0, 0, TOP),
  );
  shape.add(box([0, 0, TOP + 4.9], [half + 0.1, 0.7, 0.25], { paint: 'linen' }));
  for (let stripe = 0; stripe < 6; stripe++) {
    // The stripes touch, since their spacing of half / 3.3 is twice their half breadth. The cloth
    // is modelled with its back edge on the axis, so the turn below tips only the front, and it
    // has to come before the move.
    const cloth = box([((stripe - 2.5) * half) / 3.3, -1.5, 0], [half / 6.6, 1.5, 0.03], {
      paint: stripe % 2 ? 'linen' : colour,
    });
    shape.add(cloth.turn(0.3, 0, 0).move(0, -0.6, TOP + 5));
  }
  return shape;
}

/** A canopy over the best seats, and on it the crown that all fight for. */
function royalBox(): Shape {
  // The floor is at 4, just above the three lowest tiers with tops at 2.4, 3.1 and 3.8, which the
  // box covers. Lowering it would let benches poke through.
  const [floor, roof] = [WALL_HEIGHT + 1.6, WALL_HEIGHT + 5];
  const shape = box([0, 0, floor - 0.9], [3.2, 2, 0.9], { paint: 'linen' }).add(
    box([0, -2.03, floor - 0.7], [2.6, 0.04, 0.6], { paint: 'ember' }),
    box([0, 0.8, floor + 1], [0.6, 0.12, 1], { paint: 'gold', taper: 0.8 }),
    box([0, 0.3, floor + 0.3], [0.6, 0.45, 0.3], { paint: 'ember' }),
    box([0, 0, roof], [3.5, 2.3, 0.18], { paint: 'gold' }),
    box([0, 0, roof + 0.7], [3.4, 2.2, 0.55], { paint: 'ember', taper: 0.55 }),
  );
  for (const x of [-3, 3]) for (const y of [-1.8, 1.8]) shape.add(beam([x, y, floor], [x, y, roof], 'gold', 0.1));
  for (let point = 0; point < 8; point++) {
    // Each prong is a side of an octagon 1.2 from the axis. Such a side is 0.497 in half breadth,
    // so 0.52 makes the band close with a slight overlap. The turn swings it round the axis and
    // must precede the lift onto the canopy's top, at roof + 1.25.
    const prong = box([0, 1.2, 0.25], [0.52, 0.08, 0.25], { paint: 'gold' }).add(
      box([0, 1.2, 1], [0.5, 0.08, 0.5], { paint: 'gold', taper: 0.1 }),
      blob([0, 1.2, 1.6], [0.16, 0.16, 0.16], { paint: 'lamp' }),
      blob([0, 1.3, 0.25], [0.14, 0.08, 0.14], { paint: point % 2 ? 'frost' : 'rose' }),
    );
    shape.add(
      prong
        .tone(0.25)
        .turn(0, 0, (point * Math.PI) / 4)
        .move(0, 0, roof + 1.25),
    );
  }
  return shape;
}

function raiseBanner(maker: LandMaker, x: number, y: number): void {
  // The pole starts at 2, inside the lowest tier, whose top is at 2.4.
  maker.prop(post([0, 0, 2], [0, 0, 8], 'ash', 0.08), x, y);
  maker.put('animations', { objectId: MORPH.PENNANT, position: new THREE.Vector3(x, y, 7.8) });
}

function lightFire(maker: LandMaker, x: number, y: number): void {
  maker.prop(brazier(FIRE_HEIGHT), x, y);
  // Heights here count from zero and not from the ground, which works because the land is level at
  // 0 under the whole arena.
  maker.effect('CAMPFIRE', x, y, FIRE_HEIGHT).lamp([x, y, FIRE_HEIGHT + 0.6], 6);
}

function grow(maker: LandMaker): void {
  const near = [
    ...kinds(3, (seed) => pine(seed + 84, { height: 14 })),
    ...kinds(2, (seed) => broadleaf(seed + 88, { height: 10, leaves: 'amber' })),
  ];
  const far = kinds(3, (seed) => farPine(seed));
  scatter(maker.terrain, 11, 1, (x, y, pick) => {
    if (Math.hypot(x, y) > RING.outer + 10)
      maker.plant(any(near, pick), x, y, { turn: pick() * 6, scale: 0.9 + 0.5 * pick() });
  });
  scatter({ west: -220, south: -220, east: 220, north: 220 }, 18, 2, (x, y, pick) => {
    if (Math.max(Math.abs(x), Math.abs(y)) > 84)
      maker.plant(any(far, pick), x, y, { turn: pick() * 6, scale: 1.3 + pick() });
  });
}
