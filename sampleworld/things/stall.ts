/*
 * Puts a player's stall together from boxes, tubes, blobs and cloth made corner by corner. The
 * small helpers build single pieces around an origin or a given spot, and `stall` moves them into
 * place and adds them to one shape. The counter's height is what ties the parts together: the
 * cloth on the counter, the board and the wares are all placed from it.
 */
import type { Paint } from '../palette';
import { blob } from '../shapes/blob';
import { box } from '../shapes/box';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import { bundle, coins, crate, rod, sack } from './fieldItems';
import { lantern } from './lantern';

const POST = 0.032;
/** Height of the counter's top. */
const COUNTER = 0.83;

/** A strip of cloth over a row of depths and heights, which ends in a round tongue. */
function strip(left: number, right: number, rows: readonly (readonly [y: number, z: number])[], paint: Paint): Shape {
  // Corners go in as pairs, left then right, so row n owns corners 2n and 2n + 1. The quads below
  // count on that order.
  const cloth = new Shape();
  for (const [y, z] of rows) for (const x of [left, right]) cloth.corner(x, y, z);
  const [y, z] = rows.at(-1)!;
  const width = right - left;
  // The tongue is one more pair, 30 percent of the width in from either side and just as far below
  // the last row.
  for (const x of [left + 0.3 * width, right - 0.3 * width]) cloth.corner(x, y, z - 0.3 * width);
  // Runs once for each row, not for each gap, because the tongue adds a pair: four rows give
  // corners 0 to 9, and the last quad is 6, 8, 9, 7.
  for (let k = 0; k < rows.length; k++) cloth.quad(2 * k, 2 * k + 2, 2 * k + 3, 2 * k + 1);
  cloth.paint(paint).light({ contrast: 0.2, fall: 0.3 });
  // The copy is the front; the flipped cloth, toned by -0.25, is its back.
  return cloth.copy().add(cloth.flip().tone(-0.25));
}

/**
 * Four rings 0.19 apart make a barrel 0.57 high. The hoops are 0.256 wide against 0.25 at its
 * widest, so they stand out a little from the wood.
 */
const keg = () =>
  tube(
    [0.2, 0.25, 0.25, 0.2].map((width, i) => ({ at: [0, 0, i * 0.19], width })),
    { sides: 10, paint: 'saddle' },
  )
    .light()
    .add(
      ...[0.14, 0.4].map((z) =>
        tube(
          [0, 0.035].map((up) => ({ at: [0, 0, z + up], width: 0.256 })),
          { sides: 10, paint: 'iron' },
        ).light(),
      ),
    );

const flask = (x: number, y: number, paint: Paint) =>
  blob([x, y, 0.08], [0.07, 0.07, 0.08], { paint })
    .light()
    .add(rod([x, y, 0.14], [x, y, 0.23], 0.022, paint));

const fruit = (paint: Paint) =>
  box([0, 0, 0.04], [0.17, 0.15, 0.04], { paint: 'sand', taper: 1.15 })
    .light()
    .add(
      ...[0, 1, 2, 3, 4].map((i) => {
        // The first four lie in a square, from (-0.08, 0.07) for 0 to (0.08, -0.07) for 3, and the
        // fifth rests above the middle.
        const at = i < 4 ? ([i % 2 ? 0.08 : -0.08, i < 2 ? 0.07 : -0.07, 0.11] as const) : ([0, 0, 0.2] as const);
        return blob(at, [0.075, 0.075, 0.07], { sides: 6, rows: 4, paint }).light();
      }),
    );

/** A player's stall, with the awning's two colours. */
export function stall(first: Paint, second: Paint): Shape {
  // The post at negative y is shorter because the awning slopes down that way: at y -0.4 the cloth
  // hangs at about 1.826, just above the post's 1.82.
  const posts = [-0.4, 0.45].map((y) => rod([0.9, y, 0], [0.9, y, y < 0 ? 1.82 : 2.05], POST, 'oak'));
  const brace = rod([0.9, -0.4, 1.45], [0.9, -0.66, 1.72], 0.6 * POST, 'oak');
  const roof = [
    [0.6, 2.12],
    [0, 1.95],
    [-0.68, 1.74],
    [-0.7, 1.64],
  ] as const;
  // Lies 0.004 above the counter, since two surfaces at the same height would flicker through each
  // other.
  const runner = [
    [0.3, COUNTER + 0.004],
    [-0.385, COUNTER + 0.004],
    [-0.39, 0.58],
  ] as const;
  // Centres the stripes on x 0: nine of 0.23 reach from -1.035 to 1.035. With an odd count both
  // outer stripes have the first paint.
  const stripes = (count: number, width: number, rows: typeof roof | typeof runner) =>
    Array.from({ length: count }, (_, i) =>
      strip((i - count / 2) * width, (i + 1 - count / 2) * width, rows, i % 2 ? second : first),
    );
  const planks = Array.from({ length: 6 }, (_, i) =>
    box([-0.75 + 0.3 * i, 0, 0.4], [0.146, 0.32, 0.38], { paint: 'oak' }).light({ middle: i % 2 ? 0.62 : 0.5 }),
  );
  const wares = new Shape().add(
    fruit('rose').move(-0.68, -0.12, 0),
    fruit('wheat').move(-0.28, -0.12, 0),
    coins().move(0.08, -0.22, 0),
    crate(0.13, 'oak').move(0.1, 0.16, 0),
    flask(0.34, -0.18, 'frost'),
    flask(0.46, -0.04, 'charm'),
    bundle(second, first).move(0.72, -0.15, 0),
    sack('linen', 'saddle').move(0.66, 0.18, 0),
  );
  return new Shape().add(
    new Shape().add(...posts, brace).pair(),
    ...stripes(9, 0.23, roof),
    ...stripes(5, 0.23, runner),
    ...planks,
    box([0, 0, COUNTER - 0.025], [0.98, 0.375, 0.025], { paint: 'ash' }).light(),
    wares.move(0, 0, COUNTER),
    keg().move(-0.95, -0.62, 0),
    sack('sand', 'saddle').scale(1.7).move(0.85, -0.6, 0),
    ...[-0.72, 0.72].flatMap((x) => [
      rod([x, -0.6, 1.52], [x, -0.6, 1.76], 0.005, 'iron'),
      ...lantern(0.075, [x, -0.6, 1.42]),
    ]),
  );
}
