import type { Paint } from '../../palette';
import type { Random } from '../../randomFrom';
import { box } from '../../shapes/box';
import { Shape } from '../../shapes/Shape';

interface Wall {
  height: number;
  thick?: number;
  paint?: Paint;
  /** Breadth and height of a stone. */
  stone?: readonly [number, number];
  /** How high it still stands, from 0 to 1, by the part of its length. */
  left?: (along: number) => number;
}

/** A wall of cut stones that runs from the origin along x. */
export function wall(length: number, wall: Wall, random: Random): Shape {
  const { height, thick = 0.7, paint = 'stone', stone = [1.1, 0.55], left = () => 1 } = wall;
  // Its foot lies in the ground.
  const shape = box([length / 2, 0, -1], [length / 2, thick / 2, 1], { paint }).tone(-0.05);
  const rows = Math.max(1, Math.round(height / stone[1]));
  const high = height / rows;
  for (let row = 0; row < rows; row++) {
    const count = Math.max(1, Math.round(length / stone[0]));
    const shift = row % 2 ? 0.5 : 0;
    for (let i = -shift; i < count; i++) {
      const [from, to] = [Math.max(0, i), Math.min(count, i + 1)].map((at) => (at / count) * length);
      if (to - from < 0.2 || (row + 0.6) / rows > left((from + to) / 2 / length)) continue;
      const size = [(to - from) / 2, (thick / 2) * (0.92 + 0.16 * random()), high / 2] as const;
      const block = box([(from + to) / 2, 0, (row + 0.5) * high], size, { paint });
      shape.add(block.tone((random() - 0.5) * 0.26));
    }
  }
  return shape;
}

/** Boulders piled up along a field, about as high as one's hip. */
export function dryWall(length: number, random: Random): Shape {
  const shape = new Shape();
  for (let x = 0; x < length; ) {
    const size = 0.55 + 0.5 * random();
    const high = 0.38 + 0.16 * random();
    const stone = box([0, 0, 0], [size / 2, 0.3 + 0.08 * random(), high], { paint: 'stone', taper: 0.72 });
    shape.add(
      stone
        .tone((random() - 0.5) * 0.3)
        .turn(0, 0, (random() - 0.5) * 0.3)
        .move(x + size / 2, 0, high * 0.8),
    );
    x += size * 0.96;
  }
  return shape;
}

/** A round arch between two pillars; its middle stands on the origin, and one walks through it along y. */
export function arch(
  width: number,
  height: number,
  random: Random,
  { thick = 1, paint = 'stone' as Paint } = {},
): Shape {
  const shape = new Shape();
  const radius = width / 2 + thick / 2;
  const springs = height - width / 2;
  for (const side of [-1, 1]) {
    const rows = Math.round(springs / 0.62);
    for (let row = -1; row < rows; row++) {
      const size = [
        (thick / 2) * (0.94 + 0.14 * random()),
        (thick / 2) * (0.94 + 0.14 * random()),
        springs / rows / 2 - 0.01,
      ] as const;
      const block = box([side * radius, 0, ((row + 0.5) / rows) * springs], size, { paint });
      shape.add(block.tone((random() - 0.5) * 0.26));
    }
    shape.add(box([side * radius, 0, springs], [thick * 0.6, thick * 0.6, 0.1], { paint }).tone(0.1));
  }
  const stones = 9;
  for (let i = 0; i < stones; i++) {
    const angle = ((i + 0.5) / stones) * Math.PI;
    const half = (Math.PI / stones / 2) * radius * 0.97;
    const block = box([0, 0, 0], [half, (thick / 2) * (0.92 + 0.12 * random()), thick / 2], { paint, taper: 1.16 });
    block.tone((random() - 0.5) * 0.26).turn(0, Math.PI / 2 - angle, 0);
    shape.add(block.move(radius * Math.cos(angle), 0, springs + 0.1 + radius * Math.sin(angle)));
  }
  return shape;
}
