/*
 * Turns a motion into animation data at a fixed rate: the poses become channels, and the events,
 * given as parts, become one code for each frame, 0 where nothing happens.
 */
import type { AnimationData } from '../../../src/loaders/AnimationData';
import type { Motion } from './motions/avatarMotion';
import { Poser } from './Poser';
import type { Rig } from './Rig';

const FPS = 30;

/** Films a motion of people on a skeleton. */
export function film(rig: Rig, { seconds, loops = false, pose, events = [] }: Motion) {
  const frameCount = Math.round(seconds * FPS);
  const eventFrames: number[] = new Array(frameCount).fill(0);
  // Part 0.4 of 27 frames falls on frame 10; of two events on one frame the later in the list
  // stays.
  for (const [part, code] of events) eventFrames[Math.round(part * (frameCount - 1))] = code;
  const channels = new Poser(rig).film(frameCount, pose, loops);
  return { fps: FPS, frameCount, channels, eventFrames } satisfies Partial<AnimationData>;
}
