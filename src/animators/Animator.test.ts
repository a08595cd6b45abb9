/*
 * Checks how motions advance, wrap, end, blend and report their events, by driving real animators
 * with small motions built in memory. `motion` builds the data, and `walk` puts it on one node and
 * records events and positions in the order they occur. Time moves through the shared
 * `AnimationHandler`, except in the rotation comparison, which updates its animator directly.
 * Since that handler is shared, animators left playing are collected in `started` and stopped
 * after each test.
 */
import * as THREE from 'three';
import { afterEach, expect, test } from 'vitest';
import { AnimationData } from '../loaders/models/AnimationData';
import { CHANNEL_TYPE, type FrameValue } from '../loaders/models/MotionChannel';
import { AnimationHandler } from '../platform/scene/AnimationHandler';
import type { Animator } from './Animator';
import { ObjectAnimator } from './ObjectAnimator';
import { SkeletonAnimator } from './SkeletonAnimator';

const { Position, Rotation, Scale } = CHANNEL_TYPE;
const started: Animator[] = [];

afterEach(() => {
  // `splice(0)` empties the list while handing over its content. Stopping an animator that has
  // already stopped does nothing, so tests may stop theirs early.
  for (const animator of started.splice(0)) animator.stop();
});

/**
 * The number of event frames also sets the length of the motion, so each channel needs as many
 * values as `eventFrames` has entries. A 0 there means no event.
 */
function motion(
  fps: number,
  eventFrames: number[],
  ...channels: [type: number, index: number, frames: FrameValue[]][]
) {
  const data = new AnimationData();
  data.fps = fps;
  data.frameCount = eventFrames.length;
  data.eventFrames = eventFrames;
  for (const [type, index, frames] of channels) {
    data.channels.push(Object.assign(new AnimationData.Channel(type, index), { frames }));
  }
  return data;
}

/** Moves a node along x, one metre a frame, at 10 frames a second; its log tells the place after each step. */
function walk(eventFrames: number[], loop: number | false, fps = 10) {
  const node = new THREE.Object3D();
  const places = eventFrames.map((_, frame) => new THREE.Vector3(frame, 0, 0));
  const animator = new ObjectAnimator(node, motion(fps, eventFrames, [Position, 0, places]));
  const log: (string | number)[] = [];
  animator.on('event', (code) => log.push(`event ${code}`));
  animator.on('restart', () => log.push('restart'));
  animator.on('finish', () => log.push('finish'));
  animator.loop = loop;
  animator.play();
  started.push(animator);
  return {
    animator,
    // Events are logged during the update and the position after it, so a step's events stand
    // before its place. The log is emptied on return, so a second call tells only of its own
    // steps.
    run(...deltas: number[]) {
      for (const delta of deltas) {
        AnimationHandler.update(delta);
        log.push(Math.round(node.position.x * 1000) / 1000);
      }
      return log.splice(0);
    },
  };
}

// In "three passes" a pass lasts 0.2 s. The second step reaches 0.2, leaves two passes and
// restarts; the third does so again and leaves one. That last pass ends at its last frame, 0.1 s,
// so the fourth step finishes. A finishing step poses nothing, which is why x is still 0 there,
// and why "one pass" shows frame 2 and its event one step after `finish`.
test.each<[name: string, loop: number | false, events: number[], deltas: number[], log: (string | number)[]]>([
  ['one pass ends on the last frame', 1, [0, 7, 8], [0.1, 0.1, 0.1], ['event 7', 1, 'finish', 1, 'event 8', 2]],
  ['a pass to its full length holds the last frame', false, [0, 0], [0.15, 0.04, 0.02], [1, 1, 'finish', 1]],
  ['three passes', 3, [5, 0], [0.1, 0.1, 0.2, 0.1], ['event 5', 1, 'restart', 'event 5', 0, 'restart', 0, 'finish', 0]],
  ['a counted pass moves back to its start', 2, [0, 0], [0.15], [0.5]],
  ['an endless one holds its last frame, then jumps', 0, [0, 0], [0.15, 0.1], [1, 'restart', 0.5]],
  ['a wrap completes the old pass first', 0, [3, 0, 4], [0.1, 0.2], ['event 3', 1, 'restart', 'event 4', 'event 3', 0]],
  ['a long step counts as one wrap', 0, [3, 0, 4], [0.1, 0.8], ['event 3', 1, 'restart', 'event 4', 'event 3', 0]],
])('%s', (_, loop, events, deltas, log) => {
  expect(walk(events, loop).run(...deltas)).toEqual(log);
});

test('the last frame is reached whatever the frames a second', () => {
  // In floating point, 29 / 25 * 25 can come out just below 29. Rounding that down would show
  // frame 28 and miss the event on the last one.
  const events = new Array(30).fill(0);
  events[29] = 9;
  expect(walk(events, 1, 25).run(29 / 25, 0)).toEqual(['finish', 0, 'event 9', 29]);
});

test('a motion played backwards wraps through its end', () => {
  const { animator, run } = walk([0, 0, 0, 0], 0);
  animator.timeScale = -1;
  // Time goes to -0.1, and adding the length of 0.4 s makes it 0.3, which is frame 3.
  expect(run(0.1)).toEqual(['restart', 3]);
});

test('out of sight nothing moves, while passes and events go on; without weight the events wait', () => {
  const { animator, run } = walk([0, 5, 0, 6], 0);
  animator.cullHost = { poseCulled: true };
  // The position stays 0 because posing is skipped, while time still runs to 0.4 s and wraps.
  expect(run(0.1, 0.3)).toEqual(['event 5', 0, 'restart', 'event 6', 0]);
  animator.cullHost = null;
  animator.weight = 0;
  // Time moves on to 0.2 s without posing or events. Once the weight is back, a step of 0 catches
  // up: frames 1 and 2 are gone through, and event 5 lies on frame 1.
  expect(run(0.2)).toEqual([0]);
  animator.weight = 1;
  expect(run(0)).toEqual(['event 5', 2]);
});

test('a motion ends for good where a listener stops it, and plays anew', () => {
  const { animator, run } = walk([5, 0], 0);
  // This listener runs after the one that logs, so `restart` is still recorded. The stopped step
  // no longer poses the node, which therefore stays at 1 instead of returning to 0.
  animator.on('restart', () => animator.stop());
  expect(run(0.1, 0.1, 0.1)).toEqual(['event 5', 1, 'restart', 1, 1]);
  animator.play(0.05);
  // Playing again starts over from 0. If the 0.05 s of the call before had remained, x would be
  // 0.5.
  animator.play();
  expect(run(0)).toEqual(['event 5', 0]);
});

test('several motions of one body leave their mean by weight, whatever the order', () => {
  const half = new THREE.Quaternion().setFromAxisAngle(new THREE.Vector3(0, 0, 1), 1);
  const pose = (x: number, turn: THREE.Quaternion) =>
    motion(
      1,
      [0],
      [Position, 0, [new THREE.Vector3(x, 0, 0)]],
      [Rotation, 1, [turn]],
      [Scale, 1, [new THREE.Vector3(x, x, x)]],
      // More bones than this body has.
      [Rotation, 2, [turn]],
    );
  for (const order of [
    [0, 1],
    [1, 0],
  ]) {
    const bones = [new THREE.Bone(), new THREE.Bone()];
    const skeleton = new THREE.Skeleton(bones);
    const animators = [pose(4, new THREE.Quaternion()), pose(8, half)].map((data) => {
      return new SkeletonAnimator(skeleton, data);
    });
    // The weight belongs to the motion, 1 for the first and 3 for the second; only the order of
    // playing changes. Started from 4, x moves 3/4 of the way to 8; started from 8, it moves 1/4
    // of the way to 4. Both give 7.
    for (const i of order) animators[i].play(0, [1, 3][i]);
    started.push(...animators);
    // The weights begin anew with each frame.
    AnimationHandler.update(0.1);
    AnimationHandler.update(0.1);
    expect(bones[0].position.x).toBeCloseTo(0.25 * 4 + 0.75 * 8, 9);
    expect(bones[1].scale.y).toBeCloseTo(7, 9);
    // The w of a unit quaternion is the cosine of half its angle. Three quarters of a turn of 1
    // radian leave 0.75.
    expect(2 * Math.acos(bones[1].quaternion.w)).toBeCloseTo(0.75, 9);
    for (const animator of animators) animator.stop();
  }
});

test('rotations between two frames are those of the scene library, near and far', () => {
  // Looks random but depends on the seed alone, so a failing case comes back the same on every
  // run.
  const random = (seed: number) => Math.sin(seed * 12.9898) * 2;
  for (let i = 0; i < 400; i++) {
    const from = new THREE.Quaternion(random(i), random(i + 0.1), random(i + 0.2), random(i + 0.3)).normalize();
    const turn = new THREE.Euler(random(i + 0.4) * (i % 10) * 0.1, 0.02, 0);
    const to = new THREE.Quaternion().setFromEuler(turn).multiply(from);
    // The negated quaternion is the same rotation, so the result must still take the shorter way
    // round.
    if (i % 3 === 0) to.set(-to.x, -to.y, -to.z, -to.w);
    const node = new THREE.Bone();
    const animator = new SkeletonAnimator(new THREE.Skeleton([node]), motion(1, [0, 0], [Rotation, 0, [from, to]]));
    // At one frame a second the start time is also the ratio between the two frames, and the
    // update of 0 poses without moving it.
    animator.play((i % 7) / 7);
    animator.update(0);
    animator.stop();
    const expected = from.clone().slerp(to, (i % 7) / 7);
    for (const part of ['x', 'y', 'z', 'w'] as const) expect(node.quaternion[part]).toBeCloseTo(expected[part], 6);
  }
});

test('a crowd that walks leaves nothing for the engine to clear away', () => {
  const turn = [0, 1].map((angle) => new THREE.Quaternion().setFromEuler(new THREE.Euler(angle, 0, 0)));
  const bones = Array.from({ length: 20 }, () => new THREE.Bone());
  const data = motion(10, [0, 0], ...bones.map((_, i): [number, number, FrameValue[]] => [Rotation, i, turn]));
  // All 50 motions drive the same 20 bones, which makes 1,000 rotations a frame.
  for (let i = 0; i < 50; i++) {
    const animator = new SkeletonAnimator(new THREE.Skeleton(bones), data);
    animator.play();
    started.push(animator);
  }
  const bytesPerFrame = () => {
    const before = process.memoryUsage().heapUsed;
    for (let frame = 0; frame < 100; frame++) AnimationHandler.update(0.01);
    return (process.memoryUsage().heapUsed - before) / 100;
  };
  // The first measurement is thrown away, as it includes what is allocated once while the code
  // warms up. Of the eight that follow the smallest counts, so stray allocations in some of them
  // do not matter.
  bytesPerFrame();
  // One small object a bone would be 16,000 bytes and more.
  expect(Math.min(...Array.from({ length: 8 }, bytesPerFrame))).toBeLessThan(8000);
});
