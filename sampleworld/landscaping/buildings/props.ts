/*
 * Builds the small things that stand about a village, from posts, beams, boxes, tubes and blobs
 * put together into one Shape. Where a seed is taken, or fixed inside, one random source feeds the
 * whole piece, so the same arguments give the same piece and the order of the draws is part of its
 * look. A new draw in the middle changes what comes after it. Many posts start below z = 0, so
 * that uneven ground leaves no gap under them.
 */
import type { Paint } from '../../palette';
import { randomFrom } from '../../randomFrom';
import { blob } from '../../shapes/blob';
import { box } from '../../shapes/box';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import { beam, boards, lantern, post, shingles } from '../village/carpentry';
import { dryWall } from './masonry';

/** A post with a lantern that hangs out over the way, to +x. */
export function lampPost(): Shape {
  const shape = post([0, 0, -0.4], [0, 0, 3], 'oak', 0.09);
  // The second beam is a brace: it leaves the post at 2.3 and meets the arm from below, half a
  // metre out.
  shape.add(beam([-0.1, 0, 2.82], [0.85, 0, 2.82], 'oak', 0.045), beam([0, 0, 2.3], [0.5, 0, 2.78], 'oak', 0.035));
  return shape.add(lantern(1.35).move(0.72, 0, 2.8), box([0, 0, 0.05], [0.2, 0.2, 0.14], { paint: 'stone' }));
}

/** Posts and two rails along x. */
export function fence(length: number, seed: number): Shape {
  const random = randomFrom(seed);
  const shape = new Shape();
  // Bays are about 2.1 long and stretch to fit: a length of 5 gives two bays of 2.5. At least one
  // bay remains, so the divisions by count hold for short fences too.
  const count = Math.max(1, Math.round(length / 2.1));
  // One offset for each post, up to 0.05 up or down. Rails take the offsets of both their posts,
  // so neighbouring rails meet at the same height.
  const top = Array.from({ length: count + 1 }, () => (random() - 0.5) * 0.1);
  for (let i = 0; i <= count; i++) {
    const x = (i / count) * length;
    shape.add(post([x, 0, -0.4], [x, 0, 1.05 + top[i]], 'oak', 0.07, random));
    // The last post has no bay after it, and next would lie past the end.
    if (i === count) break;
    const next = ((i + 1) / count) * length;
    for (const z of [0.45, 0.85]) {
      // Rails run 0.1 past their posts on both sides, so that they overlap instead of leaving a
      // gap at the joint.
      shape.add(beam([x - 0.1, -0.07, z + top[i]], [next + 0.1, -0.07, z + top[i + 1]], 'ash', 0.04, 0.028));
    }
  }
  return shape;
}

/** Striped cloth over a counter full of goods; one stands before it at -y. */
export function stall(stripe: Paint, seed: number): Shape {
  const random = randomFrom(seed);
  const shape = new Shape();
  for (const x of [-1.5, 1.5]) {
    shape.add(post([x, -0.9, -0.3], [x, -0.9, 2.15], 'oak', 0.06, random));
    shape.add(post([x, 0.9, -0.3], [x, 0.9, 2.75], 'oak', 0.06, random));
  }
  const stripes = 8;
  for (let i = 0; i < stripes; i++) {
    // The cloth is 3.6 wide in eight strips of 0.45: the first runs from -1.8 to -1.35, the last
    // from 1.35 to 1.8.
    const [from, to] = [i, i + 1].map((at) => (at / stripes) * 3.6 - 1.8);
    const cloth = new Shape();
    const paint = i % 2 ? 'linen' : stripe;
    for (const [y, z] of [
      [1.1, 2.85],
      [0, 2.42],
      [-1.25, 2.12],
      [-1.3, 1.82],
    ]) {
      cloth.corner(from, y, z, paint, 0.62);
      cloth.corner(to, y, z, paint, 0.62);
    }
    // Corners were added in pairs, from and to, one pair for each place down the slope. So strip k
    // joins pairs k and k + 1: the first quad is 0, 2, 3, 1.
    for (let k = 0; k < 3; k++) cloth.quad(2 * k, 2 * k + 2, 2 * k + 3, 2 * k + 1);
    // The flipped copy is the underside, a little darker; without it the cloth would have a face
    // to one side only.
    shape.add(cloth, cloth.copy().flip().tone(-0.25));
  }
  // As broad as all that lies on it, and higher than a hip on any ground: else people get in, and are lifted onto it.
  shape.add(box([0, -0.45, 0.51], [1.56, 0.5, 0.51], { paint: 'oak' }));
  // The counter top lies just above the box and stays within its outline, as do the crates on it.
  shape.add(boards([-1.47, 1.47], [-0.95, 0.05], 1.05, 'ash', random, 0.3));
  const goods: Paint[] = ['ember', 'gold', 'leaf', 'rose', 'amber'];
  for (let i = 0; i < 4; i++) {
    const x = -1.2 + 0.8 * i;
    shape.add(box([x, -0.45, 1.15], [0.33, 0.32, 0.09], { paint: 'sand' }));
    for (let k = 0; k < 5; k++) {
      const at = [x + (random() - 0.5) * 0.42, -0.45 + (random() - 0.5) * 0.4, 1.27] as const;
      // The seed shifts which goods come first: with 1 the four crates hold gold, leaf, rose and
      // amber, and ember is left out.
      shape.add(blob(at, [0.1, 0.1, 0.09], { sides: 5, rows: 3, paint: goods[(i + seed) % 5] }).light());
    }
  }
  return shape;
}

/** The village's well under a small roof. */
export function well(): Shape {
  const random = randomFrom(8);
  const shape = new Shape();
  // The kerb is the broadest course, and higher than a hip on any ground: else people are lifted onto the stones.
  const courses = [
    { z: 0.14, size: [0.32, 0.17, 0.2] },
    { z: 0.53, size: [0.32, 0.17, 0.2] },
    { z: 0.93, size: [0.35, 0.25, 0.17] },
  ] as const;
  for (let i = 0; i < 11; i++) {
    for (const [row, { z, size }] of courses.entries()) {
      // The tone is drawn stone by stone, up to 0.14 lighter or darker, so that the courses don't
      // look like one ring.
      const stone = box([0, 0, 0], size, { paint: 'stone' }).tone((random() - 0.5) * 0.28);
      // Moved out first and then turned about the middle, which sets the stones in a circle. Half
      // a row's number shifts the second course by half a stone, so its joints lie over the stones
      // below; the third is shifted by a whole one and lines up with the first.
      shape.add(stone.move(0, -0.95, z).turn(0, 0, ((i + row / 2) / 11) * 6.28318));
    }
  }
  // Two rings 0.02 apart make a thin disc of water, well below the kerb.
  const water = tube(
    [
      { at: [0, 0, 0.6], width: 0.85 },
      { at: [0, 0, 0.62], width: 0.85 },
    ],
    { sides: 11, paint: 'lake' },
  );
  shape.add(water.tone(0.1));
  for (const x of [-0.95, 0.95]) shape.add(post([x, 0, 0], [x, 0, 2.7], 'oak', 0.09, random));
  shape.add(beam([-1.05, 0, 2.15], [1.05, 0, 2.15], 'oak', 0.06));
  for (const side of [-1, 1]) shape.add(shingles([1.6, 1.6], [side * 1.05, 2.4], [0, 3.25], 'ember', random));
  // The rope ends at 1.55, just inside the bucket, whose rim is at 1.57.
  shape.add(beam([0, 0, 2.1], [0, 0, 1.55], 'linen', 0.015));
  return shape.add(
    tube(
      [
        { at: [0, 0, 1.3], width: 0.14 },
        { at: [0, 0, 1.57], width: 0.18 },
      ],
      { sides: 8, paint: 'oak' },
    ),
  );
}

/** Arms that point towards the given ways; radians to the left of the east. */
export function signpost(ways: readonly number[]): Shape {
  const shape = post([0, 0, -0.4], [0, 0, 2.5], 'oak', 0.08);
  ways.forEach((way, i) => {
    const arm = new Shape();
    const outline = [
      [0.05, -0.13],
      [1, -0.13],
      [1.2, 0],
      [1, 0.13],
      [0.05, 0.13],
    ];
    for (const y of [-0.03, 0.03]) {
      // 0 for the front outline and 5 for the back one; the quads further down count on this
      // numbering.
      const first = arm.corners.length;
      for (const [x, z] of outline) arm.corner(x, y, z, 'ash', 0.6);
      // A fan of three triangles from the first corner. The back swaps the last two corners, 5, 7,
      // 6 against 0, 1, 2 in front, so that the two faces look away from each other.
      for (let k = 1; k < 4; k++) arm.faces.push(first, first + k + (y > 0 ? 1 : 0), first + k + (y > 0 ? 0 : 1));
    }
    outline.forEach((_, k) => {
      // Wraps from the last corner to the first, which closes the rim between the two outlines.
      const next = (k + 1) % 5;
      arm.quad(k, 5 + k, 5 + next, next);
    });
    // Arms hang 0.32 below one another in the order of the ways: 2.25, 1.93, 1.61 and so on.
    shape.add(arm.turn(0, 0, way).move(0, 0, 2.25 - 0.32 * i));
  });
  return shape;
}

/** A heap of hay around its pole. */
export function haystack(seed: number): Shape {
  const random = randomFrom(seed);
  const rings = [
    [0, 1.5],
    [0.5, 1.62],
    [1.3, 1.25],
    [2.1, 0.62],
    [2.6, 0.12],
  ].map(([z, width]) => ({ at: [(random() - 0.5) * 0.1, (random() - 0.5) * 0.1, z] as const, width }));
  const hay = tube(rings, { sides: 10, paint: 'thatch' }).facet();
  // After facet() the corners come in threes, one three for each face, so a whole face gets one
  // tone. The pole is added later and keeps its own.
  for (let i = 0; i < hay.corners.length; i += 3) {
    const tone = (random() - 0.3) * 0.3;
    for (const corner of hay.corners.slice(i, i + 3)) corner.tone += tone;
  }
  return hay.add(post([0, 0, 2], [0, 0, 3.1], 'oak', 0.05));
}

/** Split logs for the winter, along x. */
export function woodpile(seed: number): Shape {
  const random = randomFrom(seed);
  const shape = new Shape();
  for (let row = 0; row < 4; row++) {
    for (let i = 0; i < 9 - row; i++) {
      // Centres each row, which has one log fewer than the row below: the lowest runs from -1.16
      // to 1.16, the next from -1.015 to 1.015, so its logs rest in the hollows.
      const [x, z] = [(i - (8 - row) / 2) * 0.29, 0.13 + row * 0.24];
      const log = tube(
        [
          { at: [x, -0.5, z], width: 0.14 },
          { at: [x, 0.5, z], width: 0.14 },
        ],
        { sides: 6, paint: 'hide', front: [0, 0, 1] },
      );
      // Paints the two corners that the tube added last, as cut wood. It has to come before
      // facet(), while they are still the last two of the list.
      for (const corner of log.corners.slice(-2)) Object.assign(corner, { paint: 'ash', tone: 0.6 + random() * 0.3 });
      shape.add(log.facet());
    }
  }
  return shape;
}

/**
 * The legs reach slightly into the seat, so no gap shows between them.
 */
export function bench(): Shape {
  const shape = box([0, 0, 0.45], [0.95, 0.2, 0.04], { paint: 'ash' });
  for (const x of [-0.7, 0.7]) shape.add(box([x, 0, 0.2], [0.07, 0.17, 0.22], { paint: 'oak' }));
  return shape;
}

/** Somebody's old coat keeps the birds away. */
export function scarecrow(): Shape {
  const shape = post([0, 0, -0.4], [0, 0, 1.9], 'oak', 0.05);
  shape.add(beam([-0.8, 0, 1.5], [0.8, 0, 1.5], 'oak', 0.04));
  shape.add(
    tube(
      [
        { at: [0, 0, 0.7], width: 0.42, depth: 0.3 },
        { at: [0, 0, 1.6], width: 0.2, depth: 0.15 },
      ],
      { sides: 7, paint: 'ember' },
    ).facet(),
  );
  for (const side of [-1, 1]) {
    shape.add(
      tube(
        [
          { at: [side * 0.1, 0, 1.5], width: 0.13 },
          { at: [side * 0.72, 0, 1.46], width: 0.17 },
        ],
        { sides: 6, paint: 'ember', front: [0, 0, 1] },
      ).facet(),
    );
  }
  // The head is centred on the top of the pole and hides its end; the brim of the hat then cuts
  // through it at 1.98.
  shape.add(blob([0, 0, 1.9], [0.2, 0.2, 0.23], { sides: 8, rows: 4, paint: 'linen' }).light());
  shape.add(
    tube(
      [
        { at: [0, 0, 1.98], width: 0.42 },
        { at: [0, 0, 2.03], width: 0.4 },
      ],
      { sides: 9, paint: 'thatch' },
    ),
  );
  return shape.add(
    tube(
      [
        { at: [0, 0, 2.03], width: 0.2 },
        { at: [0.05, 0, 2.42], width: 0.03 },
      ],
      { sides: 7, paint: 'thatch' },
    ),
  );
}

/**
 * Starts a random source of its own, so that a piece depends on its length and seed alone.
 */
export function dryWallPiece(length: number, seed: number): Shape {
  return dryWall(length, randomFrom(seed));
}
