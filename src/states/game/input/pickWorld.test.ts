/*
 * Sends rays from a fixed lens at a bridge and the ground below, to check which surfaces pickWorld
 * passes through once a sight of the player is open.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { MobObject } from '#src/objects/MobObject';
import { openStage } from '#src/objects/testing/stage';
import { closeSight, openSight } from '#src/render/sight';
import { pickWorld } from './pickWorld';

/** The ground lies at 10 m, the bridge's deck reaches up to 14.25. */
const HEAD = new THREE.Vector3(5202, 5202, 11.6);
const LENS = new THREE.Vector3(5208, 5202, 22);

let stage: ReturnType<typeof openStage>;
beforeEach(() => {
  stage = openStage();
});
afterEach(closeSight);

const pick = (x: number, y: number, z: number) => {
  const way = new THREE.Vector3(x, y, z).sub(LENS).normalize();
  // Cloned because pickWorld moves the ray's origin, which would shift LENS for later picks. The
  // direction has unit length so that its steps are in metres.
  return pickWorld(new THREE.Raycaster(LENS.clone(), way));
};

test('a click goes through the deck above the player, to whoever stands below it', () => {
  expect(pick(5202, 5202, 10)?.point.z).toBeCloseTo(14.25);
  openSight(LENS, HEAD);
  // The deck gives way, the ray restarts 0.02 m past it, and the ground at 10 ends the search.
  expect(pick(5202, 5202, 10)?.point.z).toBeCloseTo(10);
  expect(pick(5202, 5198, 14.25)?.point.z, 'farther along the deck').toBeCloseTo(14.25);
  const foe = stage.spawn(new MobObject(), 5202, 5203, { groundOnTerrain: true });
  stage.play(0.1);
  expect(pick(5202, 5203, 11)?.object).toBe(foe);
});

test('a hill between lens and player stays in the way', () => {
  // The head is now underground. The line to it crosses height 10 at x = 5208 - 6 * 12 / 27, about
  // 5205.3, which is where the pick aims.
  openSight(LENS, HEAD.clone().setZ(-5));
  expect(pick(5205.3, 5202, 10)?.point.z).toBeCloseTo(10);
});
