import type { Paint } from '../../palette';
import { randomFrom } from '../../randomFrom';
import { box } from '../../shapes/box';
import type { Place } from '../../shapes/Place';
import { Shape } from '../../shapes/Shape';
import { beam, boards, door, lantern, post, shingles, window } from './carpentry';

export interface CottageLook {
  seed: number;
  /** Half the house's breadth and depth, and the height of its walls; metres. */
  size: Place;
  walls: Paint;
  roof: Paint;
  trim: Paint;
  /** How steep the roof is. */
  pitch?: number;
  chimney?: boolean;
  /** How far its posts reach down from the floor. */
  posts?: number;
}

const OVERHANG = 0.65;
const PORCH = 1.7;
/** Between the top of a wall and the shingles, which sag. */
const UNDER_ROOF = 0.08;

/** A house of timber and clay on posts over the water; its door faces -y, its floor lies at z = 0. */
export function cottage({
  seed,
  size,
  walls,
  roof,
  trim,
  pitch = 1.05,
  chimney = true,
  posts = 1.15,
}: CottageLook): Shape {
  const random = randomFrom(seed);
  const [w, d, h] = size;
  const house = new Shape();
  house.add(boards([-w - 0.5, w + 0.5], [-d - PORCH, d + 0.3], 0, 'ash', random));
  for (const x of [-w - 0.2, -w / 3, w / 3, w + 0.2]) {
    house.add(beam([x, -d - PORCH + 0.1, -0.17], [x, d + 0.2, -0.17], 'oak', 0.09));
    for (const y of [-d - PORCH + 0.25, -d / 4, d]) house.add(post([x, y, -posts], [x, y, -0.1], 'hide', 0.13, random));
  }

  const high = (h - UNDER_ROOF) / 2;
  house.add(box([0, 0, high], [w, d, high], { paint: walls }));
  // Boards up to the sills keep the spray off the clay.
  for (const [x, y, width, depth] of [
    [0, -d, w, 0.05],
    [0, d, w, 0.05],
    [-w, 0, 0.05, d],
    [w, 0, 0.05, d],
  ]) {
    const count = Math.round((2 * Math.max(width, depth)) / 0.3);
    for (let i = 0; i < count; i++) {
      const along = ((i + 0.5) / count) * 2 - 1;
      const [bx, by] = width > depth ? [x + along * width, y] : [x, y + along * depth];
      const half = Math.max(width, depth) / count;
      const board = box([bx, by, 0.42], [width > depth ? half : 0.05, width > depth ? 0.05 : half, 0.42], {
        paint: 'oak',
      });
      house.add(board.tone((random() - 0.5) * 0.22));
    }
  }
  frame(house, size, pitch);

  house.add(door(trim, random).move(-w * 0.32, -d - 0.06, 0));
  house.add(window(w * 0.5, 0.95, trim, random).move(w * 0.42, -d - 0.06, 1.5));
  for (const side of [-1, 1]) {
    const sideWindow = window(0.8, 0.95, side > 0 ? trim : undefined, random).turn(0, 0, (side * Math.PI) / 2);
    house.add(sideWindow.move(side * (w + 0.06), d * 0.15, 1.55));
  }
  for (const x of [-w * 0.45, w * 0.45]) {
    house.add(
      window(0.8, 0.9, trim, random)
        .turn(0, 0, Math.PI)
        .move(x, d + 0.06, 1.55),
    );
  }

  const top = h + d * pitch;
  const eaves = h - OVERHANG * pitch;
  const end = w + OVERHANG;
  for (const side of [-1, 1]) {
    house.add(shingles([end, end], [side * (d + OVERHANG), eaves], [0, top], roof, random));
    for (const x of [-end, end]) {
      house.add(beam([x, side * (d + OVERHANG + 0.04), eaves], [x, 0, top + 0.03], trim, 0.05, 0.11));
    }
  }
  house.add(beam([-w - OVERHANG - 0.1, 0, top + 0.05], [w + OVERHANG + 0.1, 0, top + 0.05], 'oak', 0.1, 0.08));
  for (const side of [-1, 1]) {
    house.add(
      window(0.55, 0.6, undefined, random)
        .turn(0, 0, (side * Math.PI) / 2)
        .move(side * (w + 0.06), 0, h + d * pitch * 0.42),
    );
  }

  if (chimney) {
    const [x, y] = [w * 0.55, d * 0.35];
    house.add(box([x, y, top + 0.1], [0.34, 0.34, 1], { paint: 'iron', taper: 0.86 }));
    house.add(box([x, y, top + 1.12], [0.38, 0.38, 0.08], { paint: 'ash' }));
  }

  // The porch: a rail, and a lantern beside the steps.
  const front = -d - PORCH + 0.12;
  for (const x of [-w - 0.35, w * 0.1, w + 0.35]) house.add(post([x, front, 0], [x, front, 1], 'oak', 0.06, random));
  for (const z of [0.55, 0.95]) house.add(beam([w * 0.1, front, z], [w + 0.35, front, z], 'ash', 0.035));
  house.add(post([-w - 0.35, front, 0], [-w - 0.35, front, 2.3], 'oak', 0.07, random));
  house.add(beam([-w - 0.35, front, 2.2], [-w + 0.2, front, 2.2], 'oak', 0.04));
  return house.add(lantern().move(-w + 0.12, front, 2.17));
}

/** Stones that carry a cottage on dry land, so far down from its floor, with steps up to its door. */
export function footing([w, d]: Place, depth: number): Shape {
  const block = (y: number, width: number, reach: number, top: number, x = 0) =>
    box([x, y, (top - depth) / 2], [width, reach, (top + depth) / 2], { paint: 'stone' });
  // Wider than the floor: nobody falls between its boards.
  const stones = block((0.3 - PORCH) / 2, w + 0.6, d + (0.3 + PORCH) / 2 + 0.02, -0.08);
  for (const step of [1, 2]) stones.add(block(-d - PORCH, 0.75, 0.36 * step, -0.15 * step, -w * 0.32));
  return stones;
}

/** Where that lantern hangs. */
export function cottageLamp({ size: [w, d] }: Pick<CottageLook, 'size'>): Place {
  return [-w + 0.12, -d - PORCH + 0.12, 1.85];
}

/** The timbers that carry the walls, and the gables above them. */
function frame(house: Shape, [w, d, h]: Place, pitch: number): void {
  const out = 0.05;
  for (const x of [-w, w]) {
    for (const y of [-d, d]) house.add(beam([x, y, 0], [x, y, h - 0.22], 'oak', 0.12));
  }
  for (const y of [-d - out / 2, d + out / 2]) {
    for (const z of [0.9, h - 0.3]) house.add(beam([-w - 0.1, y, z], [w + 0.1, y, z], 'oak', 0.075));
    house.add(beam([w * 0.06, y, 0.9], [w * 0.06, y, h - 0.3], 'oak', 0.07));
    for (const side of [-1, 1]) house.add(beam([side * w, y, 0.95], [side * w * 0.72, y, h - 0.3], 'oak', 0.055));
  }
  for (const side of [-1, 1]) {
    const x = side * (w + out / 2);
    for (const z of [0.9, h - 0.3]) house.add(beam([x, -d - 0.1, z], [x, d + 0.1, z], 'oak', 0.075));
    // The gable: clay behind a king post and two struts.
    const gable = new Shape();
    const corners = [-d, d, 0].map((y, i) =>
      gable.corner(side * w, y, h - UNDER_ROOF + (i < 2 ? 0 : d * pitch), 'linen', 0.5),
    );
    gable.faces.push(...(side > 0 ? corners : corners.reverse()));
    house.add(gable);
    house.add(beam([x, 0, h], [x, 0, h + d * pitch - 0.05], 'oak', 0.07));
    for (const end of [-1, 1]) house.add(beam([x, 0, h + 0.1], [x, end * d * 0.5, h + d * pitch * 0.44], 'oak', 0.05));
  }
}
