/*
 * Builds an open eight-sided pavilion over water as one Shape, in metres around a floor at z = 0.
 * lanternRoom() lays the floor, then goes once round the sides for posts, rafters, rails, lamps
 * and roof, and ends with rug, stools and stairs. The helpers either add to the room they are
 * handed or return a small Shape for it to place. One random source passes through it all, so the
 * order of calls decides how each part turns out.
 */
import { type Random, randomFrom } from '../../randomFrom';
import { box } from '../../shapes/box';
import type { Place } from '../../shapes/Place';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import { beam, boards, lantern, post, shingles } from './carpentry';

const SIDES = 8;
/**
 * Measured to the corners; the middles of the sides lie nearer, at 6.8 * cos(22.5°), about 6.28.
 */
const RADIUS = 6.8;
/** Down to the water. */
const POSTS = 3.05;
const HEIGHT = 2.9;
const PEAK = 6.4;
const EAVES = RADIUS + 0.9;

/** Where a stool stands, and how high its seat is. */
type Seat = Place;

/**
 * Corner 0 lies at 22.5 degrees and corner -1 at -22.5, so side 0 between them faces +x. A half
 * index gives the middle of a side: -0.5 is due east.
 */
const corner = (i: number, radius: number, z: number): Place => {
  const angle = ((i + 0.5) / SIDES) * 2 * Math.PI;
  return [radius * Math.cos(angle), radius * Math.sin(angle), z];
};

/** Lanterns hang from the roof's ring and, larger, from its middle. */
export const ROOM_LAMPS: readonly Place[] = [
  [0, 0, 3.9],
  ...Array.from({ length: SIDES }, (_, i) => corner(i + 0.5, RADIUS - 0.7, 2.35)),
];

/** An open room with eight sides on posts over the water; its floor lies at z = 0. Stairs lead down on side 0, the east. */
export function lanternRoom(seats: readonly Seat[], drop: number): Shape {
  // The seed is fixed, so the same seats and drop give the same room. An extra draw early on
  // changes whatever is drawn after it.
  const random = randomFrom(5);
  const room = new Shape();
  const apothem = RADIUS * Math.cos(Math.PI / SIDES);
  const rows = 34;
  for (let i = 0; i < rows; i++) {
    // Strips from south to north, about 0.37 deep. The slanting sides shorten them: the outermost
    // is cut to a half length of 2.6, plus 0.12.
    const [front, back] = [i, i + 1].map((k) => (k / rows) * 2 * apothem - apothem);
    // As long as the room is wide here.
    const half = Math.min(apothem, RADIUS * Math.SQRT2 * Math.cos(Math.PI / SIDES) - Math.max(-front, back)) + 0.12;
    // With a width of 1 the strip's depth rounds to no boards, which boards() raises to one, so
    // each strip is a single board.
    room.add(boards([-half, half], [front, back], 0, 'ash', random, 1));
  }
  for (let i = 0; i < SIDES; i++) {
    const [from, to] = [corner(i - 1, RADIUS, 0), corner(i, RADIUS, 0)];
    const at = ([x, y]: Place, z: number): Place => [x, y, z];
    // Only the far corner gets a post; the near one had its own from the side before, or gets it
    // from the last.
    room.add(post(at(to, -POSTS), at(to, HEIGHT), 'oak', 0.16, random));
    room.add(beam(at(from, -0.2), at(to, -0.2), 'saddle', 0.1, 0.12));
    room.add(beam(at(from, HEIGHT), at(to, HEIGHT), 'saddle', 0.11, 0.12));
    const inward = (place: Place, part: number, z: number): Place => [place[0] * part, place[1] * part, z];
    room.add(beam(inward(to, 0.99, HEIGHT + 0.05), [0, 0, PEAK - 0.25], 'saddle', 0.07));
    // A brace from the post up to the rafter, which at 0.86 of the way out is about 3.37 high; the
    // brace ends at 3.32.
    room.add(beam(inward(to, 0.99, HEIGHT - 0.75), inward(to, 0.86, HEIGHT + 0.42), 'oak', 0.05));
    // Side 0 stays open for the stairs, and so does side 7, to the south-east.
    if (i !== 0 && i !== SIDES - 1) railing(room, from, to);
    // The hook is at 2.62 and the light hangs 0.29 below it, close to the 2.35 in ROOM_LAMPS. Move
    // both together.
    room.add(lantern(0.9).move(...corner(i + 0.5 - 1, RADIUS - 0.7, 2.62)));

    const half = EAVES * Math.sin(Math.PI / SIDES);
    const reach = EAVES * Math.cos(Math.PI / SIDES);
    // Built facing -y and nearly pointed at the top, then turned a quarter further than its side's
    // angle, so that side 0 looks east.
    const roof = shingles([half, 0.05], [-reach, HEIGHT - 0.25], [-0.05, PEAK], 'night', random);
    room.add(roof.turn(0, 0, (i / SIDES) * 2 * Math.PI + Math.PI / 2));
    room.add(beam(corner(i, EAVES + 0.05, HEIGHT - 0.22), [0, 0, PEAK + 0.05], 'oak', 0.06));
  }
  room.add(
    tube(
      [
        { at: [0, 0, PEAK - 0.1], width: 0.22 },
        { at: [0, 0, PEAK + 0.5], width: 0.1 },
        { at: [0, 0, PEAK + 1.3], width: 0.02 },
      ],
      { sides: 8, paint: 'gold' },
    ),
  );
  room.add(lantern(1.6).move(0, 0, 5)).add(beam([0, 0, 5], [0, 0, PEAK - 0.2], 'iron', 0.015));

  // Each disc lies 6 mm above the last, so they don't flicker through each other. The lowest
  // clears the boards, which rise up to 6 mm.
  rug(room, 2.7, 'ember', 0.012).add(
    disc(2.3, 'gold', 0.018),
    disc(2.2, 'rose', 0.024),
    disc(0.9, 'gold', 0.03),
    disc(0.8, 'dusk', 0.036),
  );
  for (const [x, y, z] of seats)
    room.add(
      stool(z)
        .turn(0, 0, random() * 3)
        .move(x, y, 0),
    );
  stairs(room, apothem, drop, random);
  return room;
}

/** Where the stairs end. */
export function stairsFoot(drop: number): number {
  // Must agree with the foot worked out in stairs(): a drop of 2.1 ends about 8.7 from the middle.
  return RADIUS * Math.cos(Math.PI / SIDES) + drop * 1.15;
}

function stairs(room: Shape, start: number, drop: number, random: Random): void {
  const steps = Math.round(drop / 0.21);
  const run = (drop * 1.15) / steps;
  // The floor is the top step and the ground the last, so a drop of 2.1 makes ten rises but nine
  // treads.
  for (let i = 1; i < steps; i++) {
    const step = box([start + i * run, 0, (-i * drop) / steps - 0.03], [run / 2 + 0.04, 1, 0.03], { paint: 'ash' });
    room.add(step.tone((random() - 0.5) * 0.2));
  }
  for (const side of [-1.05, 1.05]) {
    const foot = start + drop * 1.15;
    room.add(beam([start, side, -0.12], [foot, side, -drop - 0.05], 'saddle', 0.06, 0.13));
    room.add(beam([start, side, 0.95], [foot, side, 0.95 - drop], 'oak', 0.045));
    for (const part of [0, 0.5, 1]) {
      const x = start + part * (foot - start);
      room.add(post([x, side, -part * drop], [x, side, 0.98 - part * drop], 'oak', 0.06, random));
    }
  }
}

function railing(room: Shape, from: Place, to: Place): void {
  const at = (part: number, z: number): Place => [
    from[0] + (to[0] - from[0]) * part,
    from[1] + (to[1] - from[1]) * part,
    z,
  ];
  room.add(beam(at(0, 0.88), at(1, 0.88), 'oak', 0.055));
  room.add(beam(at(0, 0.2), at(1, 0.2), 'oak', 0.04));
  // Eleven bars; the posts stand at both ends.
  for (let i = 1; i < 12; i++) room.add(beam(at(i / 12, 0.2), at(i / 12, 0.85), 'ash', 0.022));
}

function disc(radius: number, paint: Parameters<Shape['paint']>[0], z: number): Shape {
  const shape = new Shape();
  const middle = shape.corner(0, 0, z);
  for (let i = 0; i < 24; i++) {
    const angle = (i / 24) * 2 * Math.PI;
    shape.corner(radius * Math.cos(angle), radius * Math.sin(angle), z);
    // The middle is corner 0 and the rim 1 to 24; the remainder joins the last wedge to corner 1.
    // Counterclockwise from above, so it faces up.
    shape.faces.push(middle, 1 + i, 1 + ((i + 1) % 24));
  }
  return shape.paint(paint);
}

function rug(room: Shape, radius: number, paint: 'ember', z: number): Shape {
  return room.add(disc(radius, paint, z));
}

/** Wide enough to sit on cross-legged. The hips lie a little above its cushion. */
function stool(hips: number): Shape {
  const height = hips - 0.08;
  const shape = tube(
    [
      { at: [0, 0, height - 0.06], width: 0.38 },
      { at: [0, 0, height - 0.02], width: 0.39 },
    ],
    { sides: 16, paint: 'ember', end: 0.02 },
  );
  shape.add(
    tube(
      [
        { at: [0, 0, height - 0.11], width: 0.38 },
        { at: [0, 0, height - 0.06], width: 0.38 },
      ],
      { sides: 16, paint: 'saddle' },
    ),
  );
  for (let i = 0; i < 4; i++) {
    const [x, y] = [Math.cos((i * Math.PI) / 2), Math.sin((i * Math.PI) / 2)];
    // The legs spread towards the floor, and their tops end inside the wooden band.
    shape.add(beam([x * 0.33, y * 0.33, 0], [x * 0.26, y * 0.26, height - 0.08], 'oak', 0.032));
  }
  return shape;
}
