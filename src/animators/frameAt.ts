import type { AnimationData } from '../loaders/models/AnimationData';

/** Frames are found by multiplying times, which may end a hair below the whole number. */
const ROUNDING = 1e-6;

/** The frame of a motion that was passed last, at a time within it. */
export function frameAt(seconds: number, { fps, frameCount }: AnimationData): number {
  return Math.min(Math.floor(seconds * fps + ROUNDING), frameCount - 1);
}
