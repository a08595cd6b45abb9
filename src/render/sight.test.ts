/*
 * Opens the sight line for one lens and one place at a time, and checks whether that place gives
 * way.
 */
import * as THREE from 'three';
import { expect, test } from 'vitest';
import { closeSight, givesWay, openSight } from './sight';

/** The player stands at the zone's middle; the lens looks from the east. Metres. */
const FEET = new THREE.Vector3(5200, 5200, 10);
const at = (x: number, y: number, z: number) => new THREE.Vector3(x, y, z).add(FEET);

// The stairs and the low wall are the same place; only the lens differs. From 9 m up the slope is
// 0.6 * 7.4 / 9 = 0.49, which leaves the place 0.09 m too low; from 1.8 m it is nearly level, and
// the place clears it by 0.68 m.
test.for<[what: string, lens: [x: number, height: number], place: [x: number, y: number, z: number], isGone: boolean]>([
  ['a crown halfway', [12, 10], [6, 0, 5.5], true],
  ['a roof above and before the head', [12, 10], [2, 1, 3], true],
  ['a crown that the lens is in', [12, 10], [11.5, 0.5, 9.5], true],
  ['a wall behind', [12, 10], [-0.5, 0, 1], false],
  ['what is beside the line', [12, 10], [6, 2.5, 5.5], false],
  ['the floor underfoot', [12, 10], [0.8, 0, 0], false],
  ['stairs that lead up to a lens above them', [9, 9], [1.6, 0, 1], false],
  ['a low wall before a low lens', [9, 1.8], [1.6, 0, 1], true],
  ['a bridge seen from below', [9, -6], [1, 0, -0.2], false],
])('%s', ([, [x, height], place, isGone]) => {
  openSight(at(x, 0, height), at(0, 0, 1.6));
  expect(givesWay(at(...place))).toBe(isGone);
  closeSight();
  // The zeroed matrix makes the last two parts 0, which is not above 0.5.
  expect(givesWay(at(...place))).toBe(false);
});
