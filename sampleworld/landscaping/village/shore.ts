/*
 * Makes the separate things that stand or float along a shore, each as a Shape around its own
 * origin, for the caller to place. They share no state: those that vary start their own random
 * source from a seed, so the same arguments give the same thing. Within one, the order of the
 * draws matters, since each takes the next number. Most are put together from tubes, boxes and
 * beams, while the spruce's tiers and the boat's hull are built corner by corner, with faces that
 * rely on the order in which corners were added.
 */
import * as THREE from 'three';
import { randomFrom } from '../../randomFrom';
import { blob } from '../../shapes/blob';
import { box } from '../../shapes/box';
import type { Place } from '../../shapes/Place';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import { beam, boards, lantern, post } from './carpentry';

/** A boardwalk that runs along x from 0, its top at z = 0; posts carry it, and every so often one carries a lantern. */
export function boardwalk(length: number, { seed = 1, drop = 1.15, lanterns = [] as readonly number[] } = {}): Shape {
  const random = randomFrom(seed);
  const walk = new Shape();
  // The boards lie across.
  const deck = boards([-1.1, 1.1], [0, length], 0, 'ash', random, 0.3).turn(0, 0, -Math.PI / 2);
  // boards() steps along y, so the quarter turn back lays that stretch along x, from 0 to the
  // length.
  walk.add(deck);
  for (const side of [-0.95, 0.95]) walk.add(beam([0, side, -0.15], [length, side, -0.15], 'oak', 0.07));
  // Counts the gaps, not the posts: a length of 16 gives 5 gaps and 6 pairs, 3.08 apart. Even a
  // short walk gets three pairs.
  const posts = Math.max(2, Math.round(length / 3.2));
  for (let i = 0; i <= posts; i++) {
    const x = 0.3 + (i / posts) * (length - 0.6);
    for (const side of [-1.12, 1.12]) {
      const top = 0.12 + random() * 0.35;
      walk.add(post([x, side, -drop], [x, side, top], 'hide', 0.1, random));
    }
  }
  for (const x of lanterns) {
    walk.add(post([x, 1.12, -drop], [x, 1.12, 2.45], 'oak', 0.08, random));
    walk.add(beam([x, 1.15, 2.35], [x, 0.6, 2.35], 'oak', 0.035)).add(beam([x, 1.12, 2], [x, 0.8, 2.33], 'oak', 0.025));
    // The light sits 0.32 * 1.15 below the hook, at about 1.96; walkLamp() repeats this place and
    // has to follow if it moves.
    walk.add(lantern(1.15).move(x, 0.65, 2.33));
  }
  return walk;
}

/** Where a boardwalk's lantern shines, by its place along the walk. */
export const walkLamp = (x: number): Place => [x, 0.65, 1.95];

/** A spruce of a height in metres. */
export function spruce(height: number, seed: number): Shape {
  const random = randomFrom(seed);
  const tree = tube(
    [
      { at: [0, 0, -0.3], width: height * 0.022 },
      { at: [0, 0, height * 0.9], width: 0.02 },
    ],
    { sides: 6, paint: 'hide' },
  );
  // The 3 added keeps the division by tiers - 1 from being one by zero, even for a tiny tree.
  const tiers = Math.round(height * 1.1) + 3;
  for (let i = 0; i < tiers; i++) {
    const part = i / (tiers - 1);
    // The last tier starts at 0.92 of the height and its tip adds 0.078, so the tree ends almost
    // exactly at the height asked for.
    const z = height * (0.12 + 0.8 * part);
    const radius = height * 0.21 * (1 - part * 0.93) * (0.9 + random() * 0.25);
    const points = 14;
    const turn = random() * 6;
    const tier = new Shape();
    const top = tier.corner(0, 0, z + height * 0.13 * (1.1 - 0.5 * part));
    for (let k = 0; k < points; k++) {
      const angle = (k / points) * 2 * Math.PI + turn;
      // Even points reach out and droop, odd ones draw in, which makes the ragged edge. The number
      // of points must stay even, or two alike would meet where the ring closes.
      const reach = radius * (k % 2 ? 0.55 : 0.85 + random() * 0.3);
      tier.corner(reach * Math.cos(angle), reach * Math.sin(angle), z - (k % 2 ? 0 : radius * 0.28));
      tier.faces.push(top, 1 + k, 1 + ((k + 1) % points));
    }
    tier.paint('moss').tone(-0.26 + 0.2 * part + (random() - 0.5) * 0.1);
    tier.corners[top].tone -= 0.14;
    // A tier is a single sheet, so a flipped, darker copy serves as its underside.
    tree.add(tier, tier.copy().flip().tone(-0.12));
  }
  return tree;
}

/** A rock that the lake has left, with moss on it; half its breadth, depth and height. */
export function rock(size: Place, seed: number): Shape {
  const random = randomFrom(seed);
  const stone = blob([0, 0, 0], size, { sides: 11, rows: 8, paint: 'iron' });
  // Each is a flat cut through a ball of radius 1: the way it faces, and how far from the middle
  // it lies. They lean upwards, as z runs from -0.3 to 0.7 before scaling.
  const bumps = Array.from({ length: 7 }, () => ({
    way: new THREE.Vector3(random() - 0.5, random() - 0.5, random() - 0.3).normalize(),
    size: 0.75 + random() * 0.2,
  }));
  const [width, depth, height] = size;
  stone.bend((place) => {
    // Measured as if the rock were a ball of radius 1, so the cuts suit any proportions. No half
    // size may be zero.
    const way = new THREE.Vector3(place.x / width, place.y / depth, place.z / height);
    // Cut flat on some sides.
    for (const bump of bumps) {
      // A point 1 out along a cut at 0.8 is 0.2 over and is pushed back by that much, onto the
      // plane. Later cuts work on the points already moved.
      const over = way.dot(bump.way) - bump.size;
      if (over > 0) way.addScaledVector(bump.way, -over);
    }
    place.set(way.x * width, way.y * depth, way.z * height);
  });
  stone.facet();
  // The moss line is half the full height, even where a cut has lowered the top.
  return stone
    .paint(({ z }) => (z > height * 0.5 ? 'moss' : 'iron'))
    .tone(({ z }) => (z > height * 0.5 ? -0.08 : (random() - 0.5) * 0.1));
}

/** A rowing boat, its bow to the east, afloat at z = 0. */
export function boat(seed: number): Shape {
  const random = randomFrom(seed);
  const hull = new Shape();
  const ribs = 9;
  const across = 6;
  // A point on the hull: i runs from stern to bow, k from one rim under the keel to the other.
  // Amidships the rim is 0.34 high and the keel -0.3; at the ends they rise to 0.64 and 0.14 while
  // the breadth shrinks to 0.03. The inner skin is drawn in and raised by up to 0.3, so its floor
  // amidships lies at 0.
  const place = (i: number, k: number, inner: boolean): Place => {
    const part = (i / (ribs - 1)) * 2 - 1;
    const width = 0.72 * (1 - Math.abs(part) ** 2.6) + 0.03;
    const keel = -0.3 + 0.44 * part ** 4;
    const edge = 0.34 + 0.3 * part ** 2;
    const angle = (k / across) * Math.PI;
    const z = keel + (edge - keel) * (1 - Math.sin(angle) ** 0.8) + (inner ? 0.3 * Math.sin(angle) : 0);
    return [part * 2.1 * (inner ? 0.97 : 1), -Math.cos(angle) * width * (inner ? 0.9 : 1), z];
  };
  for (const inner of [false, true]) {
    const side = new Shape();
    for (let i = 0; i < ribs; i++) {
      for (let k = 0; k <= across; k++) {
        side.corner(...place(i, k, inner), 'oak', 0.45);
        // The first rib and the first corner of each rib have nothing behind them to join.
        if (i === 0 || k === 0) continue;
        // Seven corners to a rib: for i = 1 and k = 1 this is 8, and the quad joins 0, 1, 8 and 7.
        const at = i * (across + 1) + k;
        side.quad(at - across - 2, at - across - 1, at, at - 1);
      }
    }
    side.facet();
    // Six corners, as many as two triangles have, share one shade, so the hull looks patched from
    // planks. This has to follow facet(), which changes the corners.
    for (let at = 0; at < side.corners.length; at += 6) {
      const tone = (random() - 0.5) * 0.2;
      for (const corner of side.corners.slice(at, at + 6)) corner.tone += tone;
    }
    hull.add(inner ? side.flip() : side);
  }
  // The rim, and a post at each end, where the planks meet.
  for (const k of [0, across]) {
    for (let i = 1; i < ribs; i++) hull.add(beam(place(i - 1, k, false), place(i, k, false), 'saddle', 0.04));
  }
  for (const end of [-1, 1]) hull.add(beam([end * 2.08, 0, 0.1], [end * 2.1, 0, 0.7], 'saddle', 0.05));
  for (const x of [-0.9, 0.1, 1.05])
    hull.add(box([x, 0, 0.24], [0.13, 0.6 - 0.12 * Math.abs(x), 0.025], { paint: 'ash' }));
  return hull.add(beam([-1, -0.1, 0.32], [1.3, 0.25, 0.4], 'ash', 0.025));
}

/** A pole for a flag, from so deep to so many metres above the deck. */
export function flagpole(height: number, depth = 1.15): Shape {
  const pole = tube(
    [
      { at: [0, 0, -depth], width: 0.09 },
      { at: [0, 0, height], width: 0.045 },
    ],
    { sides: 8, paint: 'ash' },
  );
  // The ball reaches 0.02 below the pole's tip, so no gap shows.
  return pole.add(blob([0, 0, height + 0.07], [0.09, 0.09, 0.09], { paint: 'gold' }));
}

/** Barrels and a crate, as they stand about on every landing. */
export function goods(seed: number): Shape {
  const random = randomFrom(seed);
  const heap = new Shape();
  // The middles are 0.645 apart, just more than two hoops' radii of 0.315, so the barrels don't
  // cut into each other.
  for (const [x, y] of [
    [0, 0],
    [0.62, 0.18],
  ]) {
    const bulge = [0.24, 0.3, 0.31, 0.3, 0.24].map((width, i) => ({ at: [x, y, i * 0.2] as const, width }));
    heap.add(tube(bulge, { sides: 12, paint: 'oak' }).tone((random() - 0.5) * 0.2));
    // Slightly wider than the barrel's 0.3 at these heights, or the wood would hide them. The ends
    // stay open, as the barrel fills them.
    for (const z of [0.2, 0.6])
      heap.add(
        tube(
          [
            { at: [x, y, z - 0.03], width: 0.315 },
            { at: [x, y, z + 0.03], width: 0.315 },
          ],
          { sides: 12, paint: 'iron', start: false, end: false },
        ),
      );
  }
  heap.add(box([0.2, -0.68, 0.24], [0.32, 0.24, 0.24], { paint: 'sand' }));
  // The bands stand out 0.02 from the crate's sides, at its foot and its top.
  for (const z of [0.04, 0.44]) heap.add(box([0.2, -0.68, z], [0.34, 0.26, 0.03], { paint: 'saddle' }));
  return heap;
}
