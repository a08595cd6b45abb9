import * as THREE from 'three';
import type { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import { AVATAR_RIGS, BUILDS } from './avatarRigs';
import type { Gender } from './figure';

/** Height above the head's joint, half the width, depth to the front and to the back, and the middle's place. */
type Row = readonly [height: number, width: number, front: number, back: number, y: number];

const ROWS: Record<Gender, readonly Row[]> = {
  male: [
    [-0.022, 0.03, 0.03, 0.03, -0.062],
    [-0.004, 0.058, 0.056, 0.05, -0.044],
    [0.03, 0.079, 0.083, 0.08, -0.022],
    [0.075, 0.091, 0.104, 0.1, -0.006],
    [0.125, 0.099, 0.108, 0.114, 0.002],
    [0.18, 0.103, 0.108, 0.122, 0.006],
    [0.23, 0.094, 0.094, 0.112, 0.01],
    [0.265, 0.07, 0.066, 0.084, 0.013],
    [0.285, 0.036, 0.033, 0.044, 0.016],
  ],
  female: [
    [-0.016, 0.022, 0.024, 0.026, -0.062],
    [0.002, 0.046, 0.05, 0.046, -0.044],
    [0.034, 0.07, 0.08, 0.076, -0.022],
    [0.078, 0.087, 0.101, 0.098, -0.006],
    [0.128, 0.097, 0.106, 0.112, 0.002],
    [0.18, 0.101, 0.107, 0.12, 0.006],
    [0.228, 0.092, 0.093, 0.11, 0.01],
    [0.262, 0.068, 0.065, 0.082, 0.013],
    [0.28, 0.034, 0.032, 0.042, 0.016],
  ],
};

export const CROWN = 0.285;
/** Heads are a little larger than life, which reads well from afar. */
export const HEAD_SIZE = 1.12;

/** The skull's cross-section at a height above the head's joint. */
function section(gender: Gender, height: number): Row {
  const rows = ROWS[gender];
  const above = rows.findIndex(([at]) => at > height);
  if (above < 0) return rows[rows.length - 1];
  if (above === 0) return rows[0];
  const [a, b] = [rows[above - 1], rows[above]];
  const part = (height - a[0]) / (b[0] - a[0]);
  return a.map((value, i) => value + (b[i] - value) * part) as unknown as Row;
}

/** A place around the head: 0 is the face, a quarter turn the left ear; `grow` lifts it off the skin. */
export function aroundHead(gender: Gender, angle: number, height: number, grow = 0): [number, number, number] {
  const [, width, front, back, y] = section(gender, height);
  const [across, ahead] = [Math.sin(angle), Math.cos(angle)];
  const depth = ahead > 0 ? front : back;
  return [across * (width + grow), y - ahead * (depth + grow), height];
}

/** The face's skin at a place seen from the front. */
export function onFace(gender: Gender, x: number, height: number, lift = 0): [number, number, number] {
  const [, width, front, , y] = section(gender, height);
  return [x, y - front * Math.sqrt(Math.max(0, 1 - (x / width) ** 2)) - lift, height];
}

export function skull(gender: Gender): Shape {
  const rings = ROWS[gender].map(([height, width, depth, back, y]) => ({
    at: [0, y, height] as const,
    width,
    depth,
    back,
  }));
  return tube(rings, { sides: 18, paint: 'skin', start: 0.006, end: 0.008 });
}

/** What is modelled above the head's joint goes into the bone's own space, where faces and hair hang. */
export function intoHeadBone(shape: Shape, gender: Gender): Shape {
  const rig = AVATAR_RIGS[gender];
  const joint = new THREE.Matrix4().makeTranslation(0, 0, BUILDS[gender].head);
  return shape.scale(HEAD_SIZE).transform(rig.rest[rig.number('b1_head')].clone().invert().multiply(joint));
}
