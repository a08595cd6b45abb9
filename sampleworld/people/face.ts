/*
 * Builds a head with its features and hands it over in the measure of the head bone. Eyes, brows
 * and mouth are outlines drawn flat, as x and height seen from the front, which onFace then lays
 * on the skull; nose, ears and beard are solid pieces set against it. Flat layers that overlap are
 * kept apart by their lift off the skin, not by the order in which they are added. All of it
 * shares the skull's own measure until the last step, so new features belong before that.
 */
import type { Paint } from '../palette';
import { blob } from '../shapes/blob';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import type { Gender } from './figure';
import { aroundHead, intoHeadBone, onFace, skull } from './head';

export interface FaceLook {
  iris: Paint;
  brows: Paint;
  /** Eyes: how wide open, and how much the outer corner is lifted. */
  open: number;
  /**
   * The lids tilt about a point 0.4 of the way out: at 1 the outer corner rises by 0.0072 and the
   * inner one sinks by 0.0048.
   */
  slant: number;
  /** Brows: how thick, and how much the inner end is lowered. */
  thick: number;
  stern: number;
  /** From a sad mouth at -1 to a smile at 1. */
  smile: number;
  /**
   * A factor, 1 being plain: it scales how far the tip stands out and the widths below the bridge,
   * but no depths.
   */
  nose: number;
  /**
   * A full beard includes the moustache, a goatee does not; the hair takes the paint of the brows.
   */
  beard?: 'moustache' | 'goatee' | 'full';
  freckles?: boolean;
}

type Point = readonly [x: number, height: number];

/**
 * The left eye; the right one is made from it by turning x around.
 */
const EYE: Point = [0.042, 0.108];

export function face(gender: Gender, look: FaceLook): Shape {
  const soft = gender === 'female';
  const head = skull(gender).light({ contrast: 0.16, fall: 0.18, middle: 0.54 });

  /** A patch of paint on the skin, as seen from the front. */
  const patch = (outline: readonly Point[], paint: Paint, lift: number, tone = 0.5): Shape => {
    const shape = new Shape();
    const middle = [0, 1].map((i) => outline.reduce((sum, point) => sum + point[i], 0) / outline.length);
    const centre = shape.corner(...onFace(gender, middle[0], middle[1], lift), paint, tone);
    const rim = outline.map(([x, height]) => shape.corner(...onFace(gender, x, height, lift), paint, tone));
    // A fan around the mean of the outline's points, closed by the modulo. Outlines must run
    // anticlockwise as seen from the front, hence lower edge first and upper edge back, or the
    // faces look into the head.
    for (const [i, corner] of rim.entries()) shape.faces.push(centre, corner, rim[(i + 1) % rim.length]);
    return shape;
  };
  const disc = ([x, height]: Point, wide: number, high: number, paint: Paint, lift: number, tone?: number) =>
    patch(
      round(12, (c, s) => [x + c * wide, height + s * high]),
      paint,
      lift,
      tone,
    );

  const wide = soft ? 0.0235 : 0.0215;
  const high = (soft ? 0.0175 : 0.0145) * look.open;
  const lid = (part: number): Point => {
    // From the inner corner over the lid to the outer one.
    const x = EYE[0] - wide + 2 * wide * part;
    // The power moves the highest point of the lid towards the nose, to a part of about 0.42.
    return [x, EYE[1] + look.slant * (part - 0.4) * 0.012 + Math.sin(Math.PI * part ** 0.8) * high];
  };
  const lower = (part: number): Point => {
    const x = EYE[0] - wide + 2 * wide * part;
    // The tilt is the same as the lid's and the sine is 0 at both ends, so the two lines meet in
    // the corners.
    return [x, EYE[1] + look.slant * (part - 0.4) * 0.012 - Math.sin(Math.PI * part) * high * 0.72];
  };
  const steps = [0, 0.17, 0.33, 0.5, 0.67, 0.83, 1];
  // The lid gives up its two end points, which the lower line already has: 7 and 5 make 12.
  const white = patch([...steps.map(lower), ...steps.slice(1, -1).reverse().map(lid)], 'eyeWhite', 0.0008, 0.45);
  const irisAt: Point = [EYE[0] - 0.001, EYE[1] + high * 0.12];
  // A narrowed eye flattens the iris too: a male eye with open at 0.6 has a high of 0.0087 and an
  // iris of 0.0081 instead of 0.0125.
  const irisHigh = Math.min(0.0125, high * 0.93);
  const lash = band(steps.map(lid), (part) => (soft ? 0.0042 : 0.003) * (0.5 + part));
  const brow = band(
    [0, 0.3, 0.65, 1].map((part): Point => {
      // Sternness fades along the brow: at 1 it lowers the inner end by 0.008 and leaves the outer
      // end alone.
      const lift = Math.sin(Math.PI * (0.15 + part * 0.75)) * 0.007 - look.stern * (1 - part) * 0.008;
      return [EYE[0] - wide - 0.003 + part * (2 * wide + 0.01), EYE[1] + high + 0.011 + lift];
    }),
    (part) => look.thick * 0.0075 * (1 - 0.6 * part),
  );
  // Lifts grow from the white at 0.0008 to the brow at 0.003; layers that overlap need different
  // ones, or they flicker through each other.
  const eye = white.add(
    disc(irisAt, 0.0108, irisHigh, look.iris, 0.0014, 0.34),
    disc([irisAt[0], irisAt[1] - irisHigh * 0.3], 0.0074, irisHigh * 0.5, look.iris, 0.0019, 0.78),
    disc(irisAt, 0.0056, irisHigh * 0.55, 'ink', 0.0024, 0.2),
    disc([irisAt[0] + 0.0042, irisAt[1] + irisHigh * 0.42], 0.0031, 0.0031, 'eyeWhite', 0.003, 1),
    patch(lash, 'ink', 0.0022, 0.25),
    strip(brow, (point) => onFace(gender, ...point, 0.003), look.brows, 0.4),
  );
  // The glint is on the same side of both eyes, so the right eye is no plain mirror image.
  const right = eye.copy().scale(-1, 1, 1);

  const mouthWide = soft ? 0.02 : 0.025;
  const mouth = (part: number, drop: number): Point => {
    const x = mouthWide * part;
    // The smile moves the corners and the drop moves the middle, so lines with different drops
    // still meet near the corners. A negative drop gives the upper edge.
    return [x, 0.03 + look.smile * 0.006 * part * part - drop * (1 - part * part)];
  };
  const across = [-1, -0.5, 0, 0.5, 1];
  const lips = patch(
    [
      ...across.map((part) => mouth(part, soft ? 0.0062 : 0.0046)),
      ...across
        .slice(1, -1)
        .reverse()
        .map((part) => mouth(part, soft ? -0.0035 : -0.001)),
    ],
    soft ? 'lips' : 'blush',
    0.0012,
    soft ? 0.6 : 0.3,
  );
  const line = patch(
    [
      ...across.map((part) => mouth(part * 0.96, 0.0016)),
      ...across
        .slice(1, -1)
        .reverse()
        .map((part) => mouth(part * 0.96, -0.0004)),
    ],
    'lips',
    0.002,
    0.05,
  );

  const size = look.nose * (soft ? 0.82 : 1);
  const bridge = onFace(gender, 0, 0.112);
  const tip = onFace(gender, 0, 0.066, 0.02 * size);
  // The front is towards negative y, so what is added to the tip's y sets the rings back into the
  // face.
  const nose = tube(
    [
      { at: [0, bridge[1] + 0.008, 0.118], width: 0.007, depth: 0.008 },
      { at: [0, (bridge[1] + tip[1]) / 2 + 0.002, 0.092], width: 0.0095 * size, depth: 0.012 },
      { at: [0, tip[1] + 0.008, 0.069], width: 0.0155 * size, depth: 0.0125 },
      { at: [0, tip[1] + 0.014, 0.056], width: 0.0135 * size, depth: 0.009 },
    ],
    { sides: 8, paint: 'skin', start: 0.004, end: 0.003 },
  ).light({ contrast: 0.2, fall: -0.12, middle: 0.58 });

  // Turned while still at the origin and only then moved, or the turn would swing it around the
  // head. The angle lies just behind the side.
  const ear = blob([0, 0, 0], [0.011, 0.019, 0.029], { sides: 7, rows: 5, paint: 'skin' })
    .light({ contrast: 0.12, middle: 0.46 })
    .turn(0.15, 0, 0.35)
    .move(...aroundHead(gender, Math.PI / 2 + 0.12, 0.098, 0.003));

  const shape = head.add(eye, right, lips, line, nose, ear.pair());
  if (look.beard) shape.add(beard(gender, look.beard, look.brows));
  if (look.freckles) {
    for (const [x, height] of [
      [0.03, 0.07],
      [0.042, 0.076],
      [0.052, 0.068],
      [0.038, 0.062],
    ] as const) {
      // Both cheeks are drawn afresh rather than mirrored, so the outlines keep their direction.
      for (const sign of [1, -1]) shape.add(disc([sign * x, height], 0.0018, 0.0018, 'blush', 0.001, 0.25));
    }
  }
  return intoHeadBone(shape, gender);
}

function round(count: number, at: (c: number, s: number) => Point): Point[] {
  return Array.from({ length: count }, (_, i) => {
    const angle = (i / count) * 2 * Math.PI;
    return at(Math.cos(angle), Math.sin(angle));
  });
}

/** The outline of a stroke along a line, as thick at each place as told. */
function band(line: readonly Point[], thickness: (part: number) => number): Point[] {
  // Thickness goes by the number of the point, not by length, and needs a line of two points or
  // more, since one would divide 0 by 0.
  const upper = line.map(([x, height], i): Point => [x, height + thickness(i / (line.length - 1))]);
  return [...line, ...upper.reverse()];
}

/** A closed outline made of two lines, as quads between them. */
function strip(
  outline: readonly Point[],
  place: (point: Point) => [number, number, number],
  paint: Paint,
  tone: number,
): Shape {
  const shape = new Shape();
  const half = outline.length / 2;
  const corners = outline.map((point) => shape.corner(...place(point), paint, tone));
  for (let i = 0; i + 1 < half; i++) {
    // Point i faces the point equally far from the outline's end, as band lays them out: with 8
    // points the first quad is 0, 1, 6, 7.
    shape.quad(corners[i], corners[i + 1], corners[outline.length - 2 - i], corners[outline.length - 1 - i]);
  }
  return shape;
}

function beard(gender: Gender, kind: NonNullable<FaceLook['beard']>, paint: Paint): Shape {
  const shape = new Shape();
  // A tuft in three rings: thin at the skin, full where it stands off by its own thickness, then
  // drawn in towards the middle and down by the drop.
  const lock = (angle: number, from: number, to: number, thick: number, drop: number) => {
    const top = aroundHead(gender, angle, from, 0.002);
    const low = aroundHead(gender, angle, to, thick);
    const ring = ([x, y, z]: readonly number[], width: number) => ({
      at: [x, y, z] as const,
      width,
      depth: width * 0.6,
    });
    shape.add(
      tube([ring(top, thick * 0.5), ring(low, thick), ring([low[0] * 0.9, low[1] - 0.004, to - drop], thick * 0.35)], {
        sides: 6,
        paint,
        start: 0.002,
        end: 0.004,
      }),
    );
  };
  if (kind !== 'goatee') {
    for (const side of [1, -1]) {
      // The two halves start 0.002 from the middle and are wider than that, so they close under
      // the nose.
      const at = (x: number, height: number, lift: number) => onFace(gender, side * x, height, lift);
      shape.add(
        tube(
          [
            { at: at(0.002, 0.047, 0.004), width: 0.005, depth: 0.006 },
            { at: at(0.016, 0.043, 0.006), width: 0.006, depth: 0.0065 },
            { at: at(0.034, 0.027, 0.002), width: 0.002, depth: 0.003 },
          ],
          { sides: 6, paint, front: [0, -1, 0] },
        ),
      );
    }
  }
  if (kind === 'goatee') for (const angle of [-0.28, 0, 0.28]) lock(angle, 0.012, -0.012, 0.014, 0.028);
  if (kind === 'full') {
    for (let i = -4; i <= 4; i++) {
      const angle = i * 0.31;
      // Nine locks from ear to ear: at the chin they root at 0.02 and hang to -0.046, at the sides
      // they root at 0.076 and end at 0.006.
      lock(angle, 0.02 + Math.abs(i) * 0.014, -0.006 + Math.abs(i) * 0.006, 0.019, 0.04 - Math.abs(i) * 0.007);
    }
  }
  return shape.light();
}
