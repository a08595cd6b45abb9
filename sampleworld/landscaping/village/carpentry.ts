import { clamp } from '../../maths';
import type { Paint } from '../../palette';
import type { Random } from '../../randomFrom';
import { box } from '../../shapes/box';
import type { Place } from '../../shapes/Place';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';

/** A squared timber from one place to another; half its width and depth. */
export function beam(from: Place, to: Place, paint: Paint, width = 0.08, depth = width): Shape {
  const along = [0, 1, 2].map((i) => Math.abs(to[i] - from[i]));
  const front: Place = along[1] > Math.max(along[0], along[2]) ? [0, 0, 1] : [0, -1, 0];
  const ring = (at: Place) => ({ at, width: width * Math.SQRT2, depth: depth * Math.SQRT2 });
  return tube([ring(from), ring(to)], { sides: 4, paint, front }).facet();
}

/** A trunk or a post, a little crooked. */
export function post(from: Place, to: Place, paint: Paint, width = 0.11, random?: Random): Shape {
  const bend = random ? (random() - 0.5) * width : 0;
  const middle = [0, 1, 2].map((i) => (from[i] + to[i]) / 2 + (i < 2 ? bend : 0)) as unknown as Place;
  const rings = [from, middle, to].map((at, i) => ({ at, width: width * (1.08 - 0.08 * i) }));
  return tube(rings, { sides: 7, paint, end: 0.02 });
}

/** A floor of boards that run along x, each worn in its own way. Its top lies at the height. */
export function boards(
  [left, right]: readonly [number, number],
  [front, back]: readonly [number, number],
  top: number,
  paint: Paint,
  random: Random,
  width = 0.34,
): Shape {
  const floor = new Shape();
  const count = Math.max(1, Math.round((back - front) / width));
  const step = (back - front) / count;
  for (let i = 0; i < count; i++) {
    const [start, end] = [left - random() * 0.08, right + random() * 0.08];
    const middle: Place = [(start + end) / 2, front + (i + 0.5) * step, top - 0.035 + (random() - 0.5) * 0.012];
    const board = box(middle, [(end - start) / 2, step / 2 - 0.012, 0.035], { paint });
    floor.add(board.tone((random() - 0.5) * 0.24));
  }
  return floor;
}

/** A window with light behind it, in the plane y = 0 and facing -y. */
export function window(width: number, height: number, shutters: Paint | undefined, random: Random): Shape {
  const [w, h] = [width / 2, height / 2];
  const shape = box([0, 0.02, 0], [w, 0.02, h], { paint: 'lamp' }).tone(0.1 + random() * 0.25);
  for (const side of [-1, 1]) {
    shape.add(box([side * w, -0.03, 0], [0.05, 0.06, h + 0.05], { paint: 'oak' }));
    shape.add(box([0, -0.03, side * h], [w + 0.05, 0.06, 0.05], { paint: 'oak' }));
  }
  shape.add(box([0, -0.015, 0], [0.022, 0.03, h], { paint: 'saddle' }));
  shape.add(box([0, -0.015, h * 0.15], [w, 0.03, 0.022], { paint: 'saddle' }));
  shape.add(box([0, -0.1, -h - 0.06], [w + 0.14, 0.1, 0.03], { paint: 'ash' }));
  if (!shutters) return shape;
  for (const side of [-1, 1]) {
    const open = 0.25 + random() * 0.5;
    const shutter = box([w / 2, 0, 0], [w / 2, 0.02, h], { paint: shutters });
    for (const z of [-0.6, 0.6])
      shutter.add(box([w / 2, -0.025, z * h], [w / 2 - 0.04, 0.015, 0.04], { paint: 'oak' }));
    shape.add(
      shutter
        .turn(0, 0, -open)
        .scale(side, 1, 1)
        .move(side * (w + 0.06), -0.05, 0),
    );
  }
  return shape;
}

/** A door of boards, in the plane y = 0 and facing -y; it stands on z = 0. */
export function door(paint: Paint, random: Random): Shape {
  const shape = new Shape();
  for (let i = 0; i < 5; i++) {
    const board = box([-0.4 + 0.2 * i, -0.02, 0.98], [0.095, 0.03, 0.98], { paint });
    shape.add(board.tone((random() - 0.5) * 0.2));
  }
  for (const z of [0.4, 1.6]) shape.add(box([0, -0.06, z], [0.46, 0.012, 0.045], { paint: 'iron' }));
  shape.add(box([0.36, -0.08, 1], [0.03, 0.03, 0.06], { paint: 'gold' }));
  for (const side of [-1, 1]) shape.add(beam([side * 0.57, -0.04, 0], [side * 0.57, -0.04, 2.06], 'oak', 0.07));
  return shape.add(beam([-0.68, -0.04, 2.06], [0.68, -0.04, 2.06], 'oak', 0.085));
}

/** A roof's slope: rows of shingles from the eaves up to the ridge. Both run along x, and the ridge may be shorter. */
export function shingles(
  [halfEaves, halfRidge]: readonly [number, number],
  eaves: readonly [y: number, z: number],
  ridge: readonly [y: number, z: number],
  paint: Paint,
  random: Random,
): Shape {
  const slope = new Shape();
  const [dy, dz] = [ridge[0] - eaves[0], ridge[1] - eaves[1]];
  const length = Math.hypot(dy, dz);
  const rows = Math.max(3, Math.round(length / 0.42));
  const side = Math.sign(dy);
  /** By the part of the breadth from -1 to 1, the row, and how far it stands out. */
  const corner = (across: number, row: number, out: number) => {
    const up = row / rows;
    const half = halfEaves + (halfRidge - halfEaves) * up;
    // Old roofs sag between their gables.
    const sag = 0.05 * (1 - across * across);
    return slope.corner(
      across * half,
      eaves[0] + dy * up - (out * side * dz) / length,
      eaves[1] + dz * up + (out * side * dy) / length - sag,
      paint,
    );
  };
  for (let row = 0; row < rows; row++) {
    const half = halfEaves + ((halfRidge - halfEaves) * (row + 0.5)) / rows;
    const count = Math.max(1, Math.round(half / 0.24));
    for (let i = -(row % 2) / 2; i < count; i++) {
      const [from, to] = [i, i + 1].map((k) => clamp(k / count) * 2 - 1);
      if ((to - from) * half < 0.05) continue;
      // The lower edge lies on the row below it, and none is cut like its neighbour.
      const low = row - 0.28 - random() * 0.14;
      const lift = 0.065 + random() * 0.03;
      const first = slope.corners.length;
      const [a, b, c, d] = [
        corner(from, low, lift),
        corner(to, low, lift),
        corner(to, row + 1, 0.01),
        corner(from, row + 1, 0.01),
      ];
      slope.quad(a, b, c, d).quad(corner(from, low, lift - 0.06), corner(to, low, lift - 0.06), b, a);
      // Nobody looks under them from the roof's ends.
      if (from === -1) slope.quad(a, d, corner(from, row + 1, -0.1), corner(from, low, -0.1));
      if (to === 1) slope.quad(c, b, corner(to, low, -0.1), corner(to, row + 1, -0.1));
      const tone = (random() - 0.5) * 0.3;
      for (let k = first; k < slope.corners.length; k++) slope.corners[k].tone += tone;
    }
  }
  // What shows between them, from above and from the room below.
  const laths = (out: number, paint: Paint, tone: number) => {
    const first = slope.corners.length;
    slope.quad(corner(-1, 0, out), corner(1, 0, out), corner(1, rows, out), corner(-1, rows, out));
    for (let k = first; k < slope.corners.length; k++) Object.assign(slope.corners[k], { paint, tone });
  };
  // Below the sag, or they would show through it.
  laths(-0.06, paint, 0.1);
  const under = slope.faces.length;
  laths(-0.1, 'hide', 0.4);
  const [a, b, c, d, e, f] = slope.faces.splice(under);
  slope.faces.push(c, b, a, f, e, d);
  return side > 0 ? slope : slope.flip();
}

/** A lantern that hangs from its hook at the origin. */
export function lantern(size = 1): Shape {
  const shape = box([0, 0, -0.32], [0.09, 0.09, 0.12], { paint: 'lamp' }).tone(0.4);
  shape.add(
    tube(
      [
        { at: [0, 0, -0.2], width: 0.17 },
        { at: [0, 0, -0.09], width: 0.03 },
      ],
      { sides: 4, paint: 'iron' },
    ).facet(),
  );
  shape.add(box([0, 0, -0.46], [0.11, 0.11, 0.02], { paint: 'iron' }));
  for (const x of [-0.1, 0.1]) {
    for (const y of [-0.1, 0.1]) shape.add(beam([x, y, -0.45], [x, y, -0.2], 'iron', 0.012));
  }
  return shape.add(beam([0, 0, -0.1], [0, 0, 0], 'iron', 0.01)).scale(size);
}
