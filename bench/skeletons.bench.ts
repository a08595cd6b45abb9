/*
 * Times the game's skeleton animators against three.js's mixers on the same walk, for 200
 * skeletons of 21 bones. The keyframes are made once and go into both the game's channels and the
 * library's tracks. Each timed call moves the whole crowd on by a sixtieth of a second. The second
 * comparison gives our animators a host that reports them as culled, while the mixers still do the
 * full work.
 */
import * as THREE from 'three';
import type { CullHost } from '#src/animators/Animator';
import { SkeletonAnimator } from '#src/animators/SkeletonAnimator';
import { AnimationData } from '#src/loaders/models/AnimationData';
import { CHANNEL_TYPE } from '#src/loaders/models/MotionChannel';
import { AnimationHandler } from '#src/platform/scene/AnimationHandler';
import type { Comparison } from './measure';

const CROWD = 200;
const BONES = 21;
const FRAMES = 30;
const FPS = 30;
const STEP = 1 / 60;

/** A walk: every bone turns, and the hips go up and down. */
const turns = Array.from({ length: BONES }, (_, bone) =>
  Array.from({ length: FRAMES }, (_, frame) => {
    // One full turn over the 30 frames lets the walk loop, and adding the bone number in radians
    // keeps the bones out of step with one another.
    const angle = (2 * Math.PI * frame) / FRAMES + bone;
    return new THREE.Quaternion().setFromEuler(new THREE.Euler(0.6 * Math.sin(angle), 0.2 * Math.cos(angle), 0.1));
  }),
);
/**
 * The sine takes the frame number as radians, so the height stays between 0.88 and 0.92.
 */
const hips = turns[0].map((_, frame) => new THREE.Vector3(0, 0, 0.9 + 0.02 * Math.sin(frame)));

function createBones(): THREE.Bone[] {
  const bones = turns.map((_, i) => Object.assign(new THREE.Bone(), { name: `b${i}` }));
  // Halving the index gives the parent: bones 2 and 3 hang on bone 1, and bone 20 on bone 10. Bone
  // 0 becomes the root of them all.
  for (let i = 1; i < BONES; i++) bones[i >> 1].add(bones[i]);
  return bones;
}

let playing: SkeletonAnimator[] = [];

/** Our way: a crowd that walks, each at another moment of it. */
function animateOurs(cullHost?: CullHost): () => void {
  // AnimationHandler.update is told of no particular crowd, so the one from an earlier call is
  // stopped first, lest it be timed along with the new one.
  for (const animator of playing) animator.stop();
  const data = new AnimationData();
  data.fps = FPS;
  data.frameCount = FRAMES;
  data.eventFrames = hips.map((_, frame) => (frame % 15 === 0 ? 21 : 0));
  const add = (type: number, index: number, frames: THREE.Quaternion[] | THREE.Vector3[]) => {
    data.channels.push(Object.assign(new AnimationData.Channel(type, index), { frames }));
  };
  add(CHANNEL_TYPE.Position, 0, hips);
  for (const [bone, frames] of turns.entries()) add(CHANNEL_TYPE.Rotation, bone, frames);
  playing = Array.from({ length: CROWD }, (_, i) => {
    const animator = new SkeletonAnimator(new THREE.Skeleton(createBones()), data);
    animator.cullHost = cullHost;
    // The starts are spread from 0 to 0.995, and the mixers below get the same offsets.
    animator.play(i / CROWD);
    return animator;
  });
  return () => AnimationHandler.update(STEP);
}

/** The same walk with the scene library's mixers. */
function animateWithMixers(): () => void {
  const times = hips.map((_, frame) => frame / FPS);
  const numbers = (frames: (THREE.Quaternion | THREE.Vector3)[]) => frames.flatMap((value) => value.toArray());
  // The clip lasts 30 / 30 = 1 second, though its last key is at 29 / 30.
  const walk = new THREE.AnimationClip('walk', FRAMES / FPS, [
    new THREE.VectorKeyframeTrack('b0.position', times, numbers(hips)),
    ...turns.map((frames, i) => new THREE.QuaternionKeyframeTrack(`b${i}.quaternion`, times, numbers(frames))),
  ]);
  const mixers = Array.from({ length: CROWD }, (_, i) => {
    // Tracks find their bones by name below the mixer's root. The names repeat from skeleton to
    // skeleton, so each needs a root and a mixer of its own.
    const mixer = new THREE.AnimationMixer(new THREE.Group().add(createBones()[0]));
    mixer
      .clipAction(walk)
      .startAt(-i / CROWD)
      .play();
    return mixer;
  });
  return () => {
    for (const mixer of mixers) mixer.update(STEP);
  };
}

export default [
  {
    name: `animate ${CROWD} skeletons of ${BONES} bones / the same with three.js's mixer`,
    limit: 0.3,
    prepare: () => ({ ours: animateOurs(), other: animateWithMixers() }),
  },
  {
    name: `let ${CROWD} skeletons go on out of sight / animate them with three.js's mixer`,
    limit: 0.03,
    prepare: () => ({ ours: animateOurs({ poseCulled: true }), other: animateWithMixers() }),
  },
] satisfies Comparison[];
