import * as THREE from 'three';
import { clamp } from '../maths';
import type { Shape } from '../shapes/Shape';
import { AVATAR_RIGS, alongArm, BUILDS, UPPER_ARM } from './avatarRigs';

export type Gender = keyof typeof AVATAR_RIGS;

export const GENDERS = Object.keys(AVATAR_RIGS) as Gender[];

/** Full names of bones given as words, such as "belly chest" or, with a side, "thigh calf". */
const bones = (words: string, side = '') => (words ? words.split(' ').map((word) => `b1_${side}${word}`) : []);

/** Ties what is worn to bones: those of the spine, and of the limbs on its own side. */
export function skinFigure(shape: Shape, gender: Gender, spine: string, limbs = ''): Shape {
  const rig = AVATAR_RIGS[gender];
  const left = rig.skin([...bones(spine), ...bones(limbs, 'l')]);
  const right = rig.skin([...bones(spine), ...bones(limbs, 'r')]);
  return shape.bind((place) => (place.x >= 0 ? left(place) : right(place)));
}

/** So far below the waist a skirt goes wholly with the thighs: one that lagged would let them through. */
const SKIRT_YOKE = 0.16;

/** Ties what hangs around the legs to the pelvis and, the lower it hangs, to both thighs. */
export function skinSkirt(shape: Shape, gender: Gender, waist: number): Shape {
  const rig = AVATAR_RIGS[gender];
  const [pelvis, left, right] = ['b1_pelvis', 'b1_lthigh', 'b1_rthigh'].map((name) => rig.number(name));
  return shape.bind(({ x, z }) => {
    const legs = clamp((waist - z) / SKIRT_YOKE);
    const toLeft = clamp(0.5 + x / 0.1);
    return [
      [pelvis, 1 - legs],
      [left, legs * toLeft],
      [right, legs * (1 - toLeft)],
    ];
  });
}

/** From the elbow's own space to the body's: x runs to the left hand, y to the back, z to the arm's upper side. */
export function elbowSpace(gender: Gender): THREE.Matrix4 {
  const elbow = new THREE.Vector3(...alongArm(BUILDS[gender], UPPER_ARM));
  const along = new THREE.Vector3(...alongArm(BUILDS[gender], UPPER_ARM + 1)).sub(elbow);
  const back = new THREE.Vector3(0, 1, 0);
  return new THREE.Matrix4().makeBasis(along, back, new THREE.Vector3().crossVectors(along, back)).setPosition(elbow);
}
