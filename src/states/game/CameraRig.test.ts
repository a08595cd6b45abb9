/*
 * Drives the camera rig through whole frames on a test meadow and checks where the camera ends up.
 * Each test starts with a fresh land and a rig set up at the player's feet, so the camera begins 9
 * metres back on both ground axes and 9 above the anchor. The tests cover shaking, the swing
 * behind a steered player, the stick and the lowest height over various floors.
 */
import * as THREE from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import '../../effects/ScreenShake';
import { CameraRig } from './CameraRig';
import { type Meadow, meadow } from './testing/meadow';

const FRAME = 0.05;
let land: Meadow;
let rig: CameraRig;
beforeEach(() => {
  land = meadow();
  rig = new CameraRig();
  rig.setUp(land.player.position);
});

/**
 * The order matters: the old shake comes off before the offset is carried to the new anchor, and
 * the new one goes on last, so it never becomes part of the offset.
 */
function frame(heading: number | null = null): void {
  rig.takeShakeOff();
  rig.anchorAbove(land.player.position);
  rig.follow(heading, FRAME);
  rig.putShakeOn(FRAME);
}
const offset = () => camera.position.clone().sub(rig.anchor.position);
const rounded = (vector: THREE.Vector3) => vector.toArray().map((each) => Math.round(each * 1000) / 1000);
const looksAlong = () => Math.atan2(rig.forward()!.y, rig.forward()!.x);

test('it keeps its offset from a walking player, and a shake leaves nothing behind', () => {
  ScreenShake.trigger(1, 1);
  GC.moveTo(20, 5);
  let wildest = 0;
  land.pass(1200, () => {
    frame();
    wildest = Math.max(wildest, offset().distanceTo(new THREE.Vector3(-9, -9, 9)));
  });
  expect(wildest).toBeGreaterThan(0.1);
  expect(wildest).toBeLessThan(1.5);
  expect(land.player.position.x).toBeGreaterThan(1);
  // The shake is over by the last frame, so any remainder of it would show as a difference from
  // the starting offset.
  expect(rounded(offset())).toEqual([-9, -9, 9]);
});

test('a long frame ends a shake without a last jolt', () => {
  ScreenShake.trigger(1, 0.3);
  // The array is filled from left to right, so the update has run before the shake is asked
  // whether it is still active.
  expect([ScreenShake.update(30).length(), ScreenShake.isActive()]).toEqual([0, false]);
});

test('it swings behind a steered player at a bounded pace, once the hand has left it alone', () => {
  const heading = -2.5;
  rig.noteInput();
  // 1450 ms is just short of the 1500 ms the swing waits after input, so the camera still looks
  // along its starting diagonal.
  land.pass(1450, () => frame(heading));
  expect(looksAlong()).toBeCloseTo(Math.PI / 4);
  land.pass(5000, () => {
    const before = offset().setZ(0);
    frame(heading);
    // The top speed of 1.5 radians a second allows 0.075 in a frame of 0.05 seconds; the tiny
    // addition absorbs rounding.
    expect(offset().setZ(0).angleTo(before)).toBeLessThan(1.5 * FRAME + 1e-6);
  });
  // The swing rests once it is less than 0.05 radians off, so an exact match cannot be expected.
  expect(Math.abs(looksAlong() - heading)).toBeLessThan(0.05);
  expect(offset().length()).toBeCloseTo(Math.hypot(9, 9, 9));
});

test('its stick turns it at once, and within its limits', () => {
  rig.turnByStick({ x: 1, y: 0 }, 0.1);
  // A full push for 0.1 seconds at 2.5 radians a second turns the view by 0.25.
  expect(looksAlong()).toBeCloseTo(Math.PI / 4 - 0.25);
  // Ten seconds would pitch it by 15 radians, so the result shows the limit of the polar angle.
  rig.turnByStick({ x: 0, y: 1 }, 10);
  expect(offset().angleTo(camera.up)).toBeCloseTo(Math.PI / 6);
});

test.each([
  ['level ground', { underPlayer: 0, underCamera: 0, built: null }, 0.5],
  ['a hill higher than the player', { underPlayer: 0, underCamera: 14, built: null }, 14.5],
  ['a bridge', { underPlayer: -6, underCamera: -6, built: 0.2 }, 0.7],
  ['the floor of a cave, not the hill above it', { underPlayer: 30, underCamera: 30, built: 0 }, 0.5],
])('pushed down, it stays above %s', (_, { underPlayer, underCamera, built }, height) => {
  // The player stands at x = 0 and the camera elsewhere, so x alone tells whose ground is asked
  // for.
  vi.spyOn(land.map, 'findGroundHeight').mockImplementation((x) => (x === 0 ? underPlayer : underCamera));
  vi.spyOn(land.map, 'rayPickDown').mockReturnValue(built === null ? null : ({ point: { z: built } } as never));
  // At the lower limit the camera would hang about 3.7 metres below zero, so in each case the
  // floor is what decides its height.
  rig.turnByStick({ x: 0, y: -1 }, 10);
  frame();
  expect(camera.position.z).toBeCloseTo(height);
});
