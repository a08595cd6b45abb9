/*
 * Lets bolts fly frame by frame through the real AnimationHandler and measures when and where they
 * land. `fly` fires one, steps the time until its callback comes, and checks that the bolt has
 * stopped and left the scene. The stub of EffectManager always answers with the current `bolt`, so
 * a test puts a new one there before each further flight.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AnimationHandler } from '../platform/scene/AnimationHandler';
import './BulletEffect';
import { Effect } from './Effect';
import { SpareEffects } from './SpareEffects';

const FRAME = 1 / 40;
const START = new THREE.Vector3(0, 0, 1.2);
let bolt: Effect | null;

beforeEach(() => {
  bolt = new Effect();
  vi.stubGlobal('scene', new THREE.Scene());
  vi.stubGlobal('document', { hidden: false });
  vi.stubGlobal('EffectManager', {
    loadEffectByIdx: (_row: number, callback: (effect: Effect | null) => void) => callback(bolt),
  });
});
afterEach(() => vi.unstubAllGlobals());

/** Stands on the ground, with its middle as high as the bolt starts. */
function targetAt(x: number, center = START) {
  const rootObj = new THREE.Object3D();
  rootObj.position.set(x, 0, 0);
  const getBodyCentre = (target: THREE.Vector3) => target.copy(center);
  return { pawn: { rootObj, getBodyCentre } as object | null, rootObj };
}

/** Answers the seconds until the bolt landed. */
function fly(target: ReturnType<typeof targetAt>, speed: number, meanwhile = (_frame: number) => {}): number {
  const onArrive = vi.fn();
  BulletEffect.fire(4, START, target as never, speed, onArrive);
  for (let frame = 1; frame < 400; frame++) {
    meanwhile(frame);
    AnimationHandler.update(FRAME);
    if (onArrive.mock.calls.length === 0) continue;
    expect([bolt!.isPlaying, scene.children]).toEqual([false, []]);
    // One more frame shows that a landed bolt is no longer updated and doesn't report its arrival
    // twice.
    AnimationHandler.update(FRAME);
    expect(onArrive).toHaveBeenCalledOnce();
    // The bolt went back to the spares on landing; they are emptied so that the next flight takes
    // the new one.
    SpareEffects.clear();
    return frame * FRAME;
  }
  throw new Error('the bolt never landed');
}

test('a bolt keeps its speed, but takes its time at arm’s length', () => {
  expect(fly(targetAt(30), 30)).toBeCloseTo(1, 1);
  bolt = new Effect();
  const places: number[] = [];
  // At 30 metres a second 1.5 metres would take 0.05 seconds, so the bolt is slowed to 1.5 / 0.15
  // = 10.
  expect(fly(targetAt(1.5), 30, () => places.push(bolt!.rootObj.position.x))).toBeCloseTo(0.15, 1);
  // Places are noted before each update, so the fourth one is after three frames: 3 × 0.025 × 10 =
  // 0.75.
  expect(places[3]).toBeCloseTo(0.75);
  bolt = new Effect();
  // Without a pawn from the start the destination is the starting point itself, and the bolt waits
  // there for the shortest flight time.
  expect(fly({ ...targetAt(9), pawn: null }, 30)).toBeCloseTo(0.15, 1);
});

test('a bolt turns after a target that runs, and lands where it was last seen', () => {
  const target = targetAt(10, new THREE.Vector3(0, 1, 1.5));
  const places: THREE.Vector3[] = [];
  const time = fly(target, 10, (frame) => {
    // Nineteen frames of 0.25 make 4.75, and with the body's middle at 1 the target is last seen
    // at y = 5.75.
    if (frame < 20) target.rootObj.position.y += 0.25;
    if (frame === 20) {
      target.pawn = null;
      // Moved far off as the pawn goes, to show that the bolt no longer looks at the object.
      target.rootObj.position.set(-99, 0, 0);
      expect(bolt!.rootObj.rotation.z).toBeGreaterThan(0.2);
    }
    places.push(bolt!.rootObj.position.clone());
  });
  expect(time).toBeGreaterThan(1);
  // The last place was noted before the landing frame, so it may be a step of 0.25 metres or
  // slightly more away.
  expect(places.at(-1)!.distanceTo(new THREE.Vector3(10, 5.75, 1.5))).toBeLessThan(0.5);
  expect(bolt!.rootObj2.position).toEqual(bolt!.rootObj.position);
});

test.each([
  ['without an effect', () => (bolt = null)],
  ['on a hidden page', () => vi.stubGlobal('document', { hidden: true })],
])('%s the hit comes at once', (_, prepare) => {
  prepare();
  const onArrive = vi.fn();
  BulletEffect.fire(4, START, {}, 30, onArrive);
  // The callback has already run when `fire` returns, and nothing was added to the scene.
  expect([onArrive.mock.calls.length, scene.children]).toEqual([1, []]);
});
