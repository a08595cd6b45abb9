import type { Paint } from '../palette';
import { blob } from '../shapes/blob';
import { box } from '../shapes/box';
import { drape } from '../shapes/drape';
import { Shape } from '../shapes/Shape';
import { type Ring, tube } from '../shapes/tube';
import { UPPER_ARM } from './avatarRigs';
import { elbowSpace, type Gender, skinFigure, skinSkirt } from './figure';

/** What a body wears between neck, elbows and knees. */
export interface BodyLook {
  shirt: Paint;
  trousers: Paint;
  belt: Paint;
  buckle: Paint;
  /** How far the shirt hangs over the legs, from the belt down. */
  hem: number;
  /** Opening of the shirt in front, as a part of the way around. */
  slit?: number;
  vest?: Paint;
  collar?: Paint;
  /** A band along collar and hem. */
  trim?: Paint;
  strap?: Paint;
  pouch?: Paint;
  /** Plates on the shoulders. */
  plates?: Paint;
  /** Wide sleeves down to the elbow and beyond. */
  wide?: boolean;
}

type Row = readonly [height: number, width: number, front: number, back: number, y?: number];

/** Cross-sections of the torso from the hips to the neck. */
const TORSO: Record<Gender, readonly Row[]> = {
  male: [
    [0.86, 0.15, 0.1, 0.112],
    [0.93, 0.156, 0.1, 0.112],
    [1.03, 0.14, 0.1, 0.1],
    [1.14, 0.158, 0.114, 0.106],
    [1.25, 0.19, 0.132, 0.116],
    [1.33, 0.2, 0.118, 0.112, 0.004],
    [1.385, 0.168, 0.086, 0.094, 0.01],
    [1.42, 0.096, 0.066, 0.072, 0.014],
    [1.445, 0.066, 0.058, 0.06, 0.012],
  ],
  female: [
    [0.86, 0.156, 0.1, 0.12],
    [0.93, 0.16, 0.1, 0.122],
    [1.03, 0.118, 0.086, 0.088],
    [1.12, 0.122, 0.094, 0.088],
    [1.205, 0.148, 0.136, 0.098],
    [1.285, 0.158, 0.12, 0.1],
    [1.355, 0.142, 0.076, 0.086, 0.008],
    [1.395, 0.082, 0.056, 0.062, 0.014],
    [1.42, 0.056, 0.05, 0.052, 0.012],
  ],
};
const HIP = 0.092;

export function body(gender: Gender, look: BodyLook): Shape {
  const rows = TORSO[gender];
  const ring = ([height, width, depth, back, y = 0]: Row, grow = 0): Ring => ({
    at: [0, y, height],
    width: width + grow,
    depth: depth + grow,
    back: back + grow,
    square: 0.16,
  });
  const torso = (from: number, to: number, grow: number, paint: Paint) =>
    tube(
      rows.slice(from, to).map((row) => ring(row, grow)),
      { sides: 14, paint, start: false, end: false },
    ).light();

  const whole = new Shape();
  const upper = torso(1, 9, 0, look.shirt);
  if (look.vest) upper.add(torso(1, 8, 0.01, look.vest), neckline(gender, look));
  if (look.strap) upper.add(strap(gender, look.strap));
  if (look.collar) upper.add(collar(gender, look.collar));
  // All layers by the spine alone, or they slide through each other when an arm is raised.
  whole.add(skinFigure(upper, gender, 'pelvis belly chest'));

  const neck = tube(
    [
      { at: [0, 0.016, rows[7][0] - 0.02], width: 0.054 },
      { at: [0, 0.002, rows[8][0] + 0.08], width: 0.05 },
    ],
    { sides: 9, paint: 'skin', start: false },
  );
  whole.add(skinFigure(neck.light().tone(-0.14), gender, 'chest neck head'));

  const [waist, hem] = [rows[1][0] + 0.05, rows[1][0] + 0.04 - look.hem];
  const flare = 1 + look.hem * 0.62;
  const { slit = 0 } = look;
  // Under the belt it lies close.
  const tuck = (part: number) => 0.002 + 0.01 * Math.min(1, 3 * part);
  const drop = (part: number, grow: number, height = waist + (hem - waist) * part): Ring => ({
    at: [0, 0, height],
    width: (rows[1][1] + tuck(part) + grow) * (1 + (flare - 1) * part),
    depth: (rows[1][2] + tuck(part) + 0.005 + grow) * (1 + (flare - 1) * 1.25 * part),
    back: (rows[1][3] + tuck(part) + 0.004 + grow) * (1 + (flare - 1) * 1.25 * part),
  });
  const isLong = look.hem > 0.2;
  const cloth = look.vest && isLong ? look.vest : look.shirt;
  const folds = isLong ? [drop(0.18, 0.008), drop(0.36, 0.012), drop(0.68, 0.008)] : [drop(0.5, 0.004)];
  const skirt = drape([drop(0, 0), ...folds, drop(1, 0)], { sides: 18, gap: [0, slit], paint: cloth });
  if (look.trim) {
    const edge = [drop(1, 0.005, hem + 0.035), drop(1.01, 0.006, hem - 0.004)];
    skirt.add(drape(edge, { sides: 18, gap: [slit * (1 - 0.035 / look.hem), slit], paint: look.trim }));
  }
  whole.add(skinSkirt(skirt, gender, waist));

  const belt = band(ring(rows[1], 0.016), 0.046, look.belt).move(0, 0, 0.036);
  belt.add(box([0, -rows[1][2] - 0.02, rows[1][0] + 0.06], [0.028, 0.007, 0.027], { paint: look.buckle }).light());
  if (look.pouch) {
    const pouch = blob([0.125, -0.075, rows[1][0] + 0.01], [0.034, 0.028, 0.042], { sides: 7, paint: look.pouch });
    belt.add(
      pouch.light(),
      blob([0.125, -0.083, rows[1][0] + 0.032], [0.033, 0.028, 0.02], { sides: 7, paint: look.belt }).light(),
    );
  }
  whole.add(skinFigure(belt, gender, 'pelvis belly'));

  const slim = gender === 'male' ? 1 : 0.88;
  const cuff = look.wide ? 0.088 : 0.062;
  const sleeve = tube(
    [
      { at: [-UPPER_ARM - 0.012, 0, -0.03], width: 0.05 * slim, depth: 0.056 },
      { at: [-UPPER_ARM + 0.035, 0, -0.004], width: 0.066 * slim, depth: 0.066 * slim },
      { at: [-UPPER_ARM / 2, 0, 0], width: 0.056 * slim, depth: 0.057 * slim },
      { at: [-0.02, 0, 0], width: (cuff - 0.008) * slim },
      { at: [look.wide ? 0.09 : 0.034, 0, 0], width: cuff * slim },
      { at: [look.wide ? 0.08 : 0.026, 0, 0], width: 0.044 * slim },
    ],
    { sides: 9, paint: look.shirt, start: 0.01, end: false },
  );
  if (look.trim) {
    const [from, to] = look.wide ? [0.062, 0.094] : [0.012, 0.038];
    sleeve.add(
      tube(
        [
          { at: [from, 0, 0], width: (cuff + 0.002) * slim },
          { at: [to, 0, 0], width: (cuff + 0.006) * slim },
        ],
        { sides: 9, paint: look.trim },
      ),
    );
  }
  if (look.plates) {
    for (const [along, out, size] of [
      [-UPPER_ARM + 0.015, 0.036, 0.082],
      [-UPPER_ARM + 0.062, 0.03, 0.074],
      [-UPPER_ARM + 0.104, 0.026, 0.064],
    ] as const) {
      sleeve.add(blob([along, 0, out], [0.036, size, 0.05], { sides: 10, rows: 6, paint: look.plates }));
    }
  }
  const sleeves = sleeve.transform(elbowSpace(gender)).pair().light();
  whole.add(skinFigure(sleeves, gender, 'chest', 'clavicle upperarm forearm'));

  // Under a coat the top of a leg keeps clear of the cloth.
  const covered = isLong ? 0.014 : 0;
  const leg = tube(
    [
      { at: [HIP + 0.004, 0, 0.36], width: 0.058 },
      { at: [HIP + 0.002, 0, 0.47], width: 0.066, depth: 0.068 },
      { at: [HIP - 0.002, 0, 0.64], width: 0.077, depth: 0.082 },
      { at: [HIP - 0.01, 0, 0.8], width: 0.086 - covered, depth: 0.098 - covered },
      { at: [HIP - 0.014, 0, 0.9], width: 0.08 - covered, depth: 0.096 - 2 * covered },
    ],
    { sides: 9, paint: look.trousers, end: false },
  );
  return whole.add(skinFigure(leg.pair().light(), gender, 'pelvis', 'thigh calf'));
}

/** A band around the body, as high as told. */
function band(around: Ring, height: number, paint: Paint): Shape {
  const [x, y, z] = around.at;
  return tube(
    [
      {
        ...around,
        at: [x, y, z - height / 2],
        width: around.width - 0.008,
        depth: around.depth! - 0.008,
        back: around.back! - 0.008,
      },
      { ...around, at: [x, y, z - height / 2] },
      { ...around, at: [x, y, z + height / 2] },
      {
        ...around,
        at: [x, y, z + height / 2],
        width: around.width - 0.008,
        depth: around.depth! - 0.008,
        back: around.back! - 0.008,
      },
    ],
    { sides: 14, paint, start: false, end: false },
  ).light();
}

/** A place on the clothes: 0 is the middle of the chest, a quarter turn the left side. */
function onTorso(gender: Gender, angle: number, height: number, lift: number): [number, number, number] {
  const rows = TORSO[gender];
  const above = Math.min(
    rows.length - 1,
    Math.max(
      1,
      rows.findIndex(([at]) => at >= height),
    ),
  );
  const [a, b] = [rows[above - 1], rows[above]];
  const part = (height - a[0]) / (b[0] - a[0]);
  const [, width, front, back, y] = [0, 1, 2, 3, 4].map((i) => (a[i] ?? 0) + ((b[i] ?? 0) - (a[i] ?? 0)) * part);
  const [across, ahead] = [Math.sin(angle), Math.cos(angle)];
  // The torso's sections are a little square.
  const reach = 1 + 0.16 * (1 / Math.max(Math.abs(across), Math.abs(ahead)) - 1);
  const depth = ahead > 0 ? front : back;
  // On the shoulders, off the cloth is up.
  const raised = height + lift * Math.max(0, (height - rows[4][0]) / (rows[8][0] - rows[4][0]));
  return [across * reach * (width + lift), y - ahead * reach * (depth + lift), raised];
}

/** The shirt that shows where a vest or coat is open at the neck, and the edge around it. */
function neckline(gender: Gender, { shirt, vest, trim }: BodyLook): Shape {
  const [top, low] = [TORSO[gender][7][0] - 0.004, TORSO[gender][4][0] + 0.03];
  const steps = 10;
  /** A strip down the opening, between two parts of its width and some way beyond. */
  const strip = (from: number, to: number, beyond: number, lift: number, paint: Paint): Shape => {
    const shape = new Shape();
    for (let i = 0; i <= steps; i++) {
      const height = top + ((low - top) * i) / steps;
      const open = 0.72 * (1 - i / steps) ** 0.8;
      shape.corner(...onTorso(gender, open * from, height, lift), paint);
      shape.corner(...onTorso(gender, open * to + beyond, height, lift), paint);
    }
    for (let i = 0; i < steps; i++) shape.quad(2 * i, 2 * i + 2, 2 * i + 3, 2 * i + 1);
    return shape;
  };
  const paint = shirt === vest ? 'linen' : shirt;
  const half = new Shape().add(strip(0, 0.5, 0, 0.016, paint), strip(0.5, 1, 0, 0.016, paint));
  if (trim) half.add(strip(1, 1, 0.12, 0.018, trim));
  return half.pair().light();
}

/** It lies on the shoulders, clear of neck and jaw, and ends in two points on the chest. */
function collar(gender: Gender, paint: Paint): Shape {
  const [shoulder, base, neck] = TORSO[gender].slice(6).map(([height]) => height);
  const steps = 10;
  const half = new Shape();
  for (let i = 0; i <= steps; i++) {
    const along = i / steps;
    const from = (open: number) => open + (Math.PI - open) * along;
    const edge = base - 0.006 - (base - shoulder) * Math.max(0, 1 - 3.5 * along);
    half.corner(...onTorso(gender, from(0.3), neck - 0.01, -0.004), paint);
    half.corner(...onTorso(gender, from(0.3), neck, 0.01), paint);
    half.corner(...onTorso(gender, from(0.42), edge, 0.024), paint);
    half.corner(...onTorso(gender, from(0.42), edge, 0), paint);
  }
  for (let at = 0; at < 4 * steps; at += 4) {
    for (let k = at; k < at + 3; k++) half.quad(k, k + 1, k + 5, k + 4);
  }
  return half.pair().light();
}

/** From the right shoulder over the chest to the left hip, and up again behind. */
function strap(gender: Gender, paint: Paint): Shape {
  const steps = 22;
  const shape = new Shape();
  for (let i = 0; i < steps; i++) {
    const angle = (i / steps) * 2 * Math.PI;
    const height = 1.165 - 0.2 * Math.sin(angle);
    for (const wide of [-0.021, 0.021]) shape.corner(...onTorso(gender, angle, height + wide, 0.019), paint);
  }
  for (let i = 0; i < steps; i++) {
    const next = (i + 1) % steps;
    shape.quad(2 * i, 2 * next, 2 * next + 1, 2 * i + 1);
  }
  return shape.light();
}
