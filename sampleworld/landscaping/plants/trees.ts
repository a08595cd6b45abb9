/*
 * Builds trees, bushes and boulders around a foot at the origin, each from a seed and a few sizes.
 * Crowns are lumps or tiers gathered in one shape for the leaves, while trunks and stones go into
 * the solid layer; the heart tells Greenery around which height to light the leaves. Faces must
 * have corners of their own before they are dappled, and tones that depend on height come last,
 * when the parts are in their places. Draws come from one random source per plant, so their order
 * shapes the result.
 */
import * as THREE from 'three';
import type { Paint } from '../../palette';
import { type Random, randomFrom } from '../../randomFrom';
import { blob } from '../../shapes/blob';
import type { Place } from '../../shapes/Place';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import type { Plant } from './Greenery';

/**
 * Without an index: 60 corners, in which each of the 12 points occurs five times. All crowns read
 * this one copy, so it must not be changed.
 */
const CRYSTAL = new THREE.IcosahedronGeometry(1).getAttribute('position');

/** A lump of leaves: twenty faces, none like the other. */
export function crown(at: Place, size: number, flat: number, paint: Paint, random: Random): Shape {
  const lump = new Shape();
  // One reach for each point, found by its rounded coordinates: if its five copies moved apart,
  // the lump would tear open at the edges.
  const dents = new Map<string, number>();
  for (let i = 0; i < CRYSTAL.count; i++) {
    const corner = [CRYSTAL.getX(i), CRYSTAL.getY(i), CRYSTAL.getZ(i)];
    const name = corner.map((value) => value.toFixed(2)).join();
    const reach = dents.get(name) ?? size * (0.92 + 0.34 * random());
    dents.set(name, reach);
    lump.faces.push(lump.corner(corner[0] * reach, corner[1] * reach, corner[2] * reach, paint));
  }
  // Turned before it is flattened, so that the flattening is upright however the lump lies; moved
  // last, so that its middle ends up at the given place.
  lump.turn(random() * 6, random() * 6, random() * 6).scale(1, 1, flat);
  return dapple(lump, random, 0.16).move(...at);
}

/** Gives each face of its own a tone of its own. */
export function dapple(shape: Shape, random: Random, strength: number): Shape {
  // Takes three corners as one face, so shapes with shared corners need facet() first. A strength
  // of 0.16 shifts a face by up to 0.08 either way.
  for (let i = 0; i < shape.corners.length; i += 3) {
    const tone = (random() - 0.5) * strength;
    for (const corner of shape.corners.slice(i, i + 3)) corner.tone += tone;
  }
  return shape;
}

/**
 * Starts 0.6 metres below the foot to stay rooted on slopes, and leans by up to 0.08 of its height
 * along each axis. Both ends are left open, as ground and crown hide them.
 */
function trunk(height: number, width: number, paint: Paint, random: Random): Shape {
  const [x, y] = [(random() - 0.5) * 0.16 * height, (random() - 0.5) * 0.16 * height];
  const rings = [
    { at: [0, 0, -0.6] as const, width: width * 1.6 },
    { at: [x * 0.3, y * 0.3, height * 0.25] as const, width: width * 0.95 },
    { at: [x, y, height] as const, width: width * 0.6 },
  ];
  return dapple(tube(rings, { sides: 5, paint, start: false, end: false }).facet(), random, 0.2);
}

/** An oak or a linden with a crown of several lumps. */
export function broadleaf(seed: number, { height = 7, leaves = 'leaf' as Paint, bark = 'hide' as Paint } = {}): Plant {
  const random = randomFrom(seed);
  const crowns = new Shape();
  const count = 3 + Math.floor(random() * 2);
  crowns.add(crown([0, 0, height * 0.82], height * 0.29, 0.78, leaves, random));
  for (let i = 0; i < count; i++) {
    const angle = (i / count) * 6.28 + random();
    const reach = height * (0.2 + 0.08 * random());
    const at = [reach * Math.cos(angle), reach * Math.sin(angle), height * (0.6 + 0.14 * random())] as const;
    crowns.add(crown(at, height * (0.21 + 0.06 * random()), 0.78, leaves, random));
  }
  // The value is 0 at 0.7 of the height and grows upwards: at a height of 7, it is -0.1 at 3.5
  // metres and 0.15 at 7.
  crowns.tone(({ z }) => (z / height - 0.7) * 0.5);
  return { leaves: crowns, solid: trunk(height * 0.68, height * 0.04, bark, random), heart: height * 0.6 };
}

/** Slim and pale, with small leaves high up. */
export function birch(seed: number, { height = 8, leaves = 'willow' as Paint } = {}): Plant {
  const random = randomFrom(seed);
  const crowns = crown([0, 0, height * 0.7], height * 0.17, 1.55, leaves, random);
  for (let i = 0; i < 3; i++) {
    const angle = i * 2.1 + random();
    const at = [0.12 * height * Math.cos(angle), 0.12 * height * Math.sin(angle), height * (0.5 + 0.09 * i)] as const;
    crowns.add(crown(at, height * 0.12, 1.1, leaves, random));
  }
  crowns.tone(({ z }) => (z / height - 0.7) * 0.4);
  const stem = trunk(height * 0.85, height * 0.02, 'snow', random);
  // About one face in five loses the tone that trunk() gave it and gets 0 instead, as a mark in
  // the bark. This relies on the trunk's faces having corners of their own.
  for (let i = 0; i < stem.corners.length; i += 3) {
    if (random() < 0.2) for (const corner of stem.corners.slice(i, i + 3)) corner.tone = 0;
  }
  return { leaves: crowns, solid: stem, heart: height * 0.6 };
}

/** Its twigs hang down to the water. */
export function willow(seed: number, { height = 8, leaves = 'willow' as Paint } = {}): Plant {
  const random = randomFrom(seed);
  const crowns = crown([0, 0, height * 0.78], height * 0.3, 0.62, leaves, random);
  const strands = 24;
  for (let i = 0; i < strands; i++) {
    const angle = (i / strands) * 6.28 + random() * 0.3;
    const reach = height * (0.2 + 0.16 * random());
    const foot = height * (0.1 + 0.26 * random());
    const width = height * (0.05 + 0.035 * random());
    const strand = new Shape();
    // Out over the top, and down in a curtain.
    const path = [
      [0.5, 0.86],
      [0.92, 0.74],
      [1.04, 0.5],
      [1, foot / height],
    ];
    path.forEach(([out, up], k) => {
      const half = width * [0.7, 1, 0.9, 0.12][k];
      const [x, y] = [Math.cos(angle) * reach * out, Math.sin(angle) * reach * out];
      for (const end of [-1, 1]) {
        strand.corner(x - end * half * Math.sin(angle), y + end * half * Math.cos(angle), up * height, leaves);
      }
      if (k > 0) strand.quad(2 * k - 2, 2 * k - 1, 2 * k + 1, 2 * k);
    });
    const tone = (random() - 0.5) * 0.22;
    // Both sides get a copy, since toning changes a shape in place; the flipped one is 0.16 lower
    // in tone.
    crowns.add(
      strand.copy().tone(tone),
      strand
        .copy()
        .flip()
        .tone(tone - 0.16),
    );
  }
  crowns.tone(({ z }) => (z / height - 0.6) * 0.42);
  return { leaves: crowns, solid: trunk(height * 0.72, height * 0.06, 'hide', random), heart: height * 0.45 };
}

/** Tiers of dark boughs. */
export function pine(seed: number, { height = 9, leaves = 'pine' as Paint } = {}): Plant {
  const random = randomFrom(seed);
  const boughs = new Shape();
  const tiers = 4;
  for (let i = 0; i < tiers; i++) {
    // Runs from 0 at the lowest tier to 1 at the highest, whose tip is at 0.78 + 0.22 = 1 times
    // the height. The lowest tip, at 0.5, reaches past the second foot at about 0.37, so no trunk
    // shows between them.
    const part = i / (tiers - 1);
    const radius = height * (0.26 - 0.18 * part) * (0.92 + random() * 0.16);
    const foot = height * (0.16 + 0.62 * part);
    const tier = new Shape();
    const points = 7;
    // The first corner of a fresh shape, so the rim has the numbers 1 to 7 that the faces below
    // count on.
    const top = tier.corner(0, 0, foot + height * (0.34 - 0.12 * part));
    const turn = random() * 6;
    for (let k = 0; k < points; k++) {
      const angle = (k / points) * 6.28318 + turn;
      const reach = radius * (0.86 + 0.24 * random());
      tier.corner(reach * Math.cos(angle), reach * Math.sin(angle), foot - radius * 0.2 * random());
      tier.faces.push(top, 1 + k, 1 + ((k + 1) % points));
    }
    const middle = tier.corner(0, 0, foot + radius * 0.25);
    // The other way round than above, so that these faces look down; their middle is raised, which
    // leaves the tier hollow underneath.
    for (let k = 0; k < points; k++) tier.faces.push(middle, 1 + ((k + 1) % points), 1 + k);
    tier.paint(leaves).facet();
    // Rim corners lie at the foot or below it and get 0.1, tip and middle -0.08: in the lowest
    // tier that makes 0 and -0.18 after the rest of the sum.
    dapple(tier, random, 0.14).tone(({ z }) => (z - foot < 0.1 * radius ? 0.1 : -0.08) + 0.16 * part - 0.1);
    boughs.add(tier);
  }
  return { leaves: boughs, solid: trunk(height * 0.3, height * 0.03, 'hide', random), heart: height * 0.35 };
}

/** For woods that nobody gets near. */
export function farPine(seed: number, paint: Paint = 'pine'): Plant {
  const random = randomFrom(seed);
  const leaves = new Shape();
  for (const [foot, top, radius] of [
    [-1, 8, 3],
    [5, 12, 1.8],
  ]) {
    const cone = tube(
      [
        { at: [0, 0, foot], width: radius },
        { at: [0, 0, top], width: 0.05 },
      ],
      { sides: 5, paint, start: false, end: false },
    );
    leaves.add(dapple(cone.turn(0, 0, random() * 6).facet(), random, 0.14));
  }
  // No trunk, as the lower cone begins a metre below the ground; the breadth is that cone's
  // radius.
  return { leaves, heart: 3, breadth: 3 };
}

/**
 * One lump in the middle and a smaller one beside it. Their middles lie at only 0.42 of their
 * width, so the undersides sink into the ground.
 */
export function bush(seed: number, { size = 0.9, leaves = 'leaf' as Paint } = {}): Plant {
  const random = randomFrom(seed);
  const shape = new Shape();
  for (let i = 0; i < 2; i++) {
    const angle = i * 2.2 + random();
    const reach = i === 0 ? 0 : size * 0.7;
    const width = size * (i === 0 ? 1 : 0.55 + 0.3 * random());
    shape.add(crown([reach * Math.cos(angle), reach * Math.sin(angle), width * 0.42], width, 0.78, leaves, random));
  }
  return { leaves: shape.tone(({ z }) => (z / size - 0.7) * 0.3), heart: 0 };
}

/** Cut by the ice, and half in the ground; half its breadth, depth and height. */
export function boulder(seed: number, size: Place, paint: Paint = 'stone'): Plant {
  const random = randomFrom(seed);
  const [width, depth, height] = size;
  const stone = blob([0, 0, 0], [1, 1, 1], { sides: 7, rows: 4, paint });
  const cuts = Array.from({ length: 9 }, () => {
    const way = new THREE.Vector3(random() - 0.5, random() - 0.5, (random() - 0.3) * 0.9).normalize();
    return { way, size: 0.62 + random() * 0.25 };
  });
  // Whatever lies beyond a cut is pushed back onto its plane: 1 along the way with a cut at 0.7
  // moves by 0.3. Stretching has to wait until after the cuts, which are measured on a ball of
  // radius 1.
  stone.bend((place) => {
    for (const cut of cuts) {
      const over = place.dot(cut.way) - cut.size;
      if (over > 0) place.addScaledVector(cut.way, -over);
    }
    place.set(place.x * width, place.y * depth, place.z * height);
  });
  dapple(stone.facet(), random, 0.16).tone(({ z }) => (z / height) * 0.12);
  return { solid: stone };
}
