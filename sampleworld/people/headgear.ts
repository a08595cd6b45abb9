import * as THREE from 'three';
import type { Paint } from '../palette';
import { blob } from '../shapes/blob';
import { drape } from '../shapes/drape';
import type { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import { AVATAR_RIGS, BUILDS } from './avatarRigs';
import type { Gender } from './figure';
import { CROWN, HEAD_SIZE, onFace } from './head';

/** What is modelled above the head's joint goes into the space of an attachment point of the head. */
function intoDummy(shape: Shape, gender: Gender, dummy: number): Shape {
  const joint = new THREE.Matrix4().makeTranslation(0, 0, BUILDS[gender].head);
  return shape.scale(HEAD_SIZE).transform(AVATAR_RIGS[gender].dummyRest[dummy].clone().invert().multiply(joint));
}

const MOUTH = 4;
const SKULL_TOP = 6;

const hat = (rings: readonly (readonly [height: number, size: number])[], paint: Paint) =>
  tube(
    rings.map(([height, size]) => ({ at: [0, 0.008, height], width: size, depth: size * 1.08 })),
    { sides: 16, paint, start: false, end: 0.004 },
  ).light();

/** Caps by their item's number. */
export const CAPS: Readonly<Record<number, (gender: Gender) => Shape>> = {
  // Straw Hat
  1: (gender) => {
    const crown = hat(
      [
        [0.205, 0.132],
        [0.25, 0.128],
        [0.315, 0.112],
        [0.345, 0.07],
        [0.352, 0.02],
      ],
      'wheat',
    );
    const brim = drape(
      [
        { at: [0, 0.008, 0.222], width: 0.13, depth: 0.138 },
        { at: [0, 0.008, 0.216], width: 0.2, depth: 0.208 },
        { at: [0, 0.008, 0.188], width: 0.262, depth: 0.272 },
      ],
      { sides: 20, paint: 'wheat' },
    );
    const ribbon = hat(
      [
        [0.222, 0.136],
        [0.258, 0.132],
        [0.259, 0.11],
      ],
      'ember',
    );
    return intoDummy(crown.add(brim, ribbon), gender, SKULL_TOP);
  },
  // Ferryman's Hood
  2: (gender) => {
    const hood = drape(
      [
        { at: [0, 0.03, CROWN + 0.075], width: 0.012, depth: 0.02 },
        { at: [0, 0.026, CROWN + 0.045], width: 0.082, depth: 0.1, back: 0.09 },
        { at: [0, 0.018, 0.235], width: 0.135, depth: 0.145, back: 0.145 },
        { at: [0, 0.014, 0.14], width: 0.146, depth: 0.15, back: 0.158 },
        { at: [0, 0.012, 0.03], width: 0.132, depth: 0.13, back: 0.146 },
        { at: [0, 0.02, -0.05], width: 0.15, depth: 0.12, back: 0.15 },
        { at: [0, 0.03, -0.1], width: 0.215, depth: 0.125, back: 0.17 },
      ],
      { sides: 20, gap: [0.06, 0.34], paint: 'night' },
    );
    const clasp = blob([0, -0.112, -0.066], [0.02, 0.012, 0.02], { sides: 7, paint: 'bronze' }).light();
    return intoDummy(hood.add(clasp), gender, SKULL_TOP);
  },
};

/** Reading Glasses */
export function glasses(gender: Gender): Shape {
  const ring = (x: number) => {
    const points = Array.from({ length: 13 }, (_, i) => {
      const angle = (i / 12) * 2 * Math.PI;
      const [px, , pz] = [x + 0.027 * Math.cos(angle), 0, 0.108 + 0.024 * Math.sin(angle)];
      return { at: onFace(gender, px, pz, 0.014), width: 0.0026 };
    });
    return tube(points, { sides: 5, paint: 'gold' });
  };
  const bridge = tube(
    [-0.015, 0, 0.015].map((x) => ({ at: onFace(gender, x, x === 0 ? 0.118 : 0.112, 0.015), width: 0.0024 })),
    { sides: 5, paint: 'gold', front: [0, 0, 1] },
  );
  const arm = tube(
    [
      { at: onFace(gender, 0.069, 0.112, 0.012), width: 0.0024 },
      { at: [0.103, -0.03, 0.112], width: 0.0024 },
      { at: [0.108, 0.02, 0.106], width: 0.0024 },
    ],
    { sides: 5, paint: 'gold', front: [0, 0, 1] },
  );
  return intoDummy(ring(0.042).add(arm).pair().add(bridge).light(), gender, MOUTH);
}
