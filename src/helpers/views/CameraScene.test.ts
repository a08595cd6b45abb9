/*
 * Checks on fake timers how a CameraScene takes the player's camera, moves it and hands it back.
 * `play` starts a scene, and `frameAfter` lets time pass and then runs one update. The stub rig
 * writes the camera's place into the shared `position`, which the tests read. The globals and the
 * rig must be in place before `play`, because the scene reads them while it is constructed.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CameraRig } from '../../states/game/CameraRig';
import { CameraScene } from './CameraScene';

vi.mock('./letterbox');

const controls = { enabled: true, target: new THREE.Vector3() };
const position = new THREE.Vector3();
const onEnd = vi.fn();
let mayFrame: boolean;

const play = () =>
  new CameraScene({
    duration: 3000,
    enterMs: 1000,
    returnMs: 1000,
    onEnd,
    mayFrame: () => mayFrame,
    pose: (shot) => Boolean(shot.position.set(110, 0, 0)),
  });

function frameAfter(ms: number): [placed: boolean, x: number] {
  vi.advanceTimersByTime(ms);
  return [CameraScene.update(), position.x];
}

beforeEach(() => {
  vi.useFakeTimers();
  const world = { camera: { position }, GZM: { map: {} }, MC: {}, FreeCam: { isCamera: () => false } };
  for (const [name, service] of Object.entries(world)) vi.stubGlobal(name, service);
  const place = (at: THREE.Vector3) => void position.copy(at);
  CameraScene.setRig({ controls, place, takeShakeOff() {} } as unknown as CameraRig);
  position.set(10, 0, 0);
  mayFrame = true;
  onEnd.mockClear();
});
afterEach(() => {
  CameraScene.clearRig();
  vi.useRealTimers();
});

test('the camera glides into the shot and back', () => {
  play();
  // The updates fall at 500, 1500 and 2500 ms. Halfway through either blend smoothstep gives 0.5,
  // so x is midway between 10 and 110.
  expect([500, 1000, 1000].map((ms) => frameAfter(ms)[1])).toEqual([60, 110, 60]);
});

test.each([
  ['its time is up, without a frame', () => vi.advanceTimersByTime(1500)],
  ['the map changes', () => Object.assign(GZM, { map: {} }) && CameraScene.update()],
  ['the session ends', () => CameraScene.clearRig()],
])('camera and controls come back, once, when %s', (_when, happen) => {
  const scene = play();
  frameAfter(1500);
  expect(controls.enabled).toBe(false);
  happen();
  expect([position.x, controls.enabled, scene.isRunning]).toEqual([10, true, false]);
  // Fires a hard timer that `end` had failed to clear, so a second `onEnd` would be counted.
  vi.runAllTimers();
  expect(onEnd).toHaveBeenCalledOnce();
});

test('a scene that has lost the camera holds the input to its end, and never takes the camera again', () => {
  play();
  frameAfter(1000);
  mayFrame = false;
  expect(frameAfter(100)).toEqual([false, 10]);
  // Permission returns, but the saved view was dropped with the camera, so the scene stays
  // unframed.
  mayFrame = true;
  expect([...frameAfter(100), controls.enabled]).toEqual([false, 10, false]);
});
