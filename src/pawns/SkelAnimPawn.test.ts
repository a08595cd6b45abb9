/*
 * Plays motions on a pawn with a single bone and checks which one it shows, how they fade into
 * each other and what ends them. Dummy takes the place of loading: some motions arrive within the
 * call itself, others wait in a list until a test lets them in. Each test gets a new pawn whose
 * skeleton is already set, so a motion that has arrived begins at once. Time moves on through
 * pass, sixty frames to the second.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AnimationData } from '../loaders/models/AnimationData';
import { SkeletonData } from '../loaders/models/SkeletonData';
import { AnimationHandler } from '../platform/scene/AnimationHandler';
import { ENDLESS, type MotionKey, ONCE, SkelAnimPawn } from './SkelAnimPawn';

const SKELETON = Object.assign(new SkeletonData(), {
  bones: [{ parent: -1, name: 'hip', position: new THREE.Vector3(0, 0, 1), rotation: new THREE.Quaternion() }],
});

/** Each of its motions lasts a second. Those whose name begins with "late" come when they are let in. */
class Dummy extends SkelAnimPawn {
  readonly late: (() => void)[] = [];

  get showing(): MotionKey | undefined {
    return [...this.motionCache].find(([, animator]) => animator === this.activeMotions[0])?.[0];
  }

  override _getMotionData(key: string, callback: (data: AnimationData) => void): void {
    const arrive = () => callback(Object.assign(new AnimationData(), { fps: 30, frameCount: 30 }));
    if (key.startsWith('late')) this.late.push(arrive);
    else arrive();
  }

  override _hasMotion = (key: MotionKey) => key !== 'missing';
}

let pawn: Dummy;
const stance = (key: string) => pawn.playMotion(key, 1, ENDLESS);
const pass = (seconds: number) => {
  for (let frame = 0; frame < 60 * seconds; frame++) {
    AnimationHandler.update(1 / 60);
    pawn.update(1 / 60);
  }
};

beforeEach(() => {
  pawn = new Dummy();
  pawn._setSkeleton(SKELETON);
});
afterEach(() => pawn.destroy());

test('a stance that comes late has been overtaken; a motion that ends still plays', () => {
  stance('late run');
  stance('idle');
  // The idle stance has raised the request id from 1 to 2, so the run that lands with id 1 is
  // dropped. The bow further down is played once, and for such a motion the id doesn't count.
  pawn.late.pop()!();
  expect(pawn.showing).toBe('idle');
  pawn.playMotion('late bow', 1, ONCE);
  stance('sit');
  pawn.late.pop()!();
  expect(pawn.showing).toBe('late bow');
});

test('motions fade into each other, and one that is cut short is told of its end once', () => {
  const finished = vi.fn();
  pawn.playMotion('swing', 1, ONCE, (swing) => swing.on('finish', finished), { swing: true });
  stance('idle');
  const [idle, swing] = pawn.activeMotions;
  expect([idle.weight, swing.weight]).toEqual([0, 1]);
  pass(0.1);
  stance('idle');
  // Six frames at a weight of 6 a second add 6 × 0.1 = 0.6. Asking for idle a second time has
  // neither restarted it nor reset its weight.
  expect(idle.weight).toBeCloseTo(0.6);
  expect(idle.currentTime).toBeCloseTo(0.1);
  expect(finished).not.toHaveBeenCalled();
  // The swing has faded out after about a sixth of a second, well before its own end at one
  // second, and the fade emits the finish that it still owes.
  pass(2);
  expect([pawn.activeMotions, swing.isPlaying, finished.mock.calls.length]).toEqual([[idle], false, 1]);
});

const swing = () => pawn.playMotion('swing', 1, ONCE);

// A swing on top fades the flinch out: the finish lifts the lock but runs no held stance, since
// the flinch is no longer the first motion. Asking for "hit" again clears the flinch's own
// listener, so the lock has to go right then.
test.each<[string, () => unknown, string | undefined]>([
  ['nothing is asked for', () => {}, 'recovered'],
  ['stances are asked for', () => ['run', 'sit'].map(stance), 'sit'],
  ['a swing cuts in', () => [stance('run'), swing()], 'swing'],
  ['another flinch cuts in', () => [pawn._playHitFlinch('pickup', 1), stance('run')], 'run'],
  ['its own motion is asked for', () => [pawn.playMotion('hit', 1, ONCE), pass(1), stance('run')], 'run'],
  ['the skeleton is swapped', () => [pawn._setSkeleton(SKELETON), stance('ride')], 'ride'],
])('a flinch, while %s, leaves no lock', (_, meanwhile, after) => {
  stance('idle');
  pawn._playHitFlinch('hit', 1, () => stance('recovered'));
  pass(0.3);
  expect(pawn.showing).toBe('hit');
  meanwhile();
  pass(2);
  expect([pawn.showing, pawn._flinchActive]).toEqual([after, false]);
});

test('stances wait for the end of a flinch, unless the body has none', () => {
  const done = vi.fn();
  pawn._playHitFlinch('missing', 1, done);
  stance('idle');
  expect([pawn.showing, done.mock.calls.length]).toEqual(['idle', 1]);
  pawn._playHitFlinch('hit', 1);
  stance('run');
  pass(0.9);
  expect(pawn.showing).toBe('hit');
});

test('nothing that lands after the end brings a pawn back to life', () => {
  stance('idle');
  swing();
  const running = [...pawn.activeMotions];
  const death = vi.fn(() => stance('gloat'));
  pawn.queueAttackHit(death, false, false, true);
  stance('late run');
  pawn.destroy();
  pawn.destroy();
  // The killing blow ran during the first destroy, and its gloat went nowhere because
  // _waitSkeleton turns a destroyed pawn away. The late run ends the same way.
  pawn.late.pop()!();
  pawn._setSkeleton(SKELETON);
  expect(death).toHaveBeenCalledOnce();
  expect([...running, ...pawn.activeMotions].filter(({ isPlaying }) => isPlaying)).toEqual([]);
});

test('the pick box follows the first bone, drawn or not', () => {
  pawn.rootObj.position.set(50, 50, 9);
  pawn.skel!.bones[0].position.y = -2;
  pawn.update(0);
  expect(pawn.boundingBoxObj.position.toArray()).toEqual([0, -2, 0]);
});
