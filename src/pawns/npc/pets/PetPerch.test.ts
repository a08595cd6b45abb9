/*
 * Drives one pet's hop to a cart driver's shoulder and back, frame by frame, without a renderer.
 * One dressed avatar is loaded once and shared by all tests, while the pet and the owner's flags
 * are made anew for each. The tests run frames and compare the pet's scale, plate and hold with
 * the two resting states.
 */
import * as THREE from 'three';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { CharObject } from '#src/objects/CharObject';
import type { MobObject } from '#src/objects/MobObject';
import type { CharPawn } from '../../avatar/CharPawn';
import { openWardrobe, player } from '../../avatar/testing/openWardrobe';
import { Pawn } from '../../Pawn';
import { NpcPawn } from '../NpcPawn';
import { PetPerch } from './PetPerch';

const FRAME = 0.01;
const SIZE = 1.5;

let driver: CharPawn;
let owner: CharObject;
let pet: MobObject & { pawn: NpcPawn };

beforeAll(async () => {
  const world = openWardrobe();
  vi.stubGlobal('ui', { createNamePlate: () => new THREE.Texture({ width: 1, height: 1 }) });
  driver = player();
  owner = driver.owner!;
  // Loading goes on through promises, so each turn yields once to let their callbacks run before
  // it looks again.
  do {
    world.settle();
    Pawn.beginFrame();
    driver.update(FRAME);
    await Promise.resolve();
  } while (driver.isLoading || driver.wardrobe.hasChanged);
  Object.assign(driver, { _nativeCartSeat: () => !owner.mountNpcId });
}, 60_000);

beforeEach(() => {
  // Undoes what the cases below change on the shared owner.
  Object.assign(owner, { driving: true, vending: false, mountNpcId: 0 });
  vi.stubGlobal('GZM', { findByServerObjectIdx: () => owner });
  // `_perchHolding` is set before the motion is played, so an empty `playMotion` still lets the
  // tests see the sitting.
  const pawn = Object.assign(new NpcPawn(), { playMotion() {}, nameTag: { visible: true } });
  const place = { position: new THREE.Vector3(0.2, 10, 0), direction: 0 };
  pet = { pawn, ...place, isSummon: true, charIdx: 3804, moveSpeed: 500, isIdle: () => false } as unknown as typeof pet;
  pet.pawn.owner = pet;
  pawn.rootObj.scale.setScalar(SIZE);
});

function pass(seconds: number) {
  for (let frame = Math.round(seconds / FRAME); frame > 0; frame--) {
    // First, because it files the perch under the owner's pawn, where `place` looks it up.
    PetPerch.updatePet(pet);
    PetPerch.place(driver, FRAME);
  }
  const { rootObj, nameTag, _perchHolding } = pet.pawn;
  // Rounded, so that 1.5 * 0.4 / 1.5 equals 0.4 exactly.
  return [Number((rootObj.scale.x / SIZE).toFixed(3)), nameTag!.visible, _perchHolding];
}

const [ON_THE_GROUND, SEATED] = [
  [1, true, false],
  [0.4, false, true],
];

test('hops from ten metres away in three quarters of a second, and sits on top of the left shoulder', () => {
  // Ten metres take about 0.35 + 10 * 0.04 = 0.75 seconds: 70 frames fall short, 76 suffice.
  expect(pass(0.7)[2]).toBe(false);
  expect(pass(0.06)).toEqual(SEATED);
  const joint = driver.skel!.bones[6].getWorldPosition(new THREE.Vector3()).sub(driver.rootObj.position);
  const seat = pet.pawn.rootObj.position.clone().sub(driver.rootObj.position).sub(joint);
  expect([seat.x, seat.y]).toEqual([expect.closeTo(0.05), expect.closeTo(0.06)]);
  // Measured on the sleeve, and not the height for when nothing is found.
  expect(seat.z).not.toBeCloseTo(0.04, 4);
  expect(Math.abs(seat.z - 0.05)).toBeLessThanOrEqual(0.051);
});

// The way down lasts as long as the way up, but an owner who can't be found drops the pet within
// one frame.
test.each<[string, () => unknown, number]>([
  ['its owner gets off', () => (owner.driving = false), 0.8],
  ['its owner rides a creature', () => (owner.mountNpcId = 3820), 0.8],
  ['its owner opens a stall', () => (owner.vending = true), 0.8],
  ['it fetches', () => (pet.moveSpeed = 2000), 0.8],
  ['its owner is out of sight', () => vi.stubGlobal('GZM', { findByServerObjectIdx: () => null }), FRAME],
])('is on the ground as before when %s', (_, change, seconds) => {
  pass(1);
  change();
  expect(pass(seconds)).toEqual(ON_THE_GROUND);
  expect(PetPerch.isPerched(pet.pawn)).toBe(false);
});

test('leaps back from the drop, though its last speed is still high', () => {
  // 2000 is above the fetching speed of 1600, so only `isIdle` lets it up.
  Object.assign(pet, { moveSpeed: 2000, isIdle: () => true });
  expect(pass(1)).toEqual(SEATED);
});
