/*
 * Writes an animation in two forms, binary and text, from the same channels and frames. Both pass
 * their values through numbersOf, which decides by channel type how many numbers a frame has and
 * in which order and unit. The binary form lists the channels first and then goes frame by frame
 * through them, so values of one channel don't lie together.
 */
import type { Quaternion, Vector2, Vector3 } from 'three';
import { QQ_SCALE_OUT } from '#src/constants/units';
import type { AnimationData } from '#src/loaders/models/AnimationData';
import { CHANNEL_TYPE, type FrameValue } from '#src/loaders/models/MotionChannel';
import { ByteWriter } from '../ByteWriter';

type Motion = Pick<AnimationData, 'fps' | 'frameCount' | 'channels'> &
  Partial<Pick<AnimationData, 'eventFrames' | 'interpInterval'>>;

/** Encodes a motion (QMO), with a footer where it has event codes, and the longer one where it has an interval. */
export function encodeMotion(motion: Motion): Uint8Array<ArrayBuffer> {
  const { fps, frameCount, channels, eventFrames, interpInterval } = motion;
  const out = new ByteWriter().str('QMO0002').u32(fps, frameCount, channels.length);
  for (const { type, index } of channels) out.u32(type, index);
  for (let frame = 0; frame < frameCount; frame++) {
    for (const { type, frames } of channels) out.f32(...numbersOf(type, frames[frame]));
  }
  // Without event frames the file ends here, and an interval is then left out too.
  if (!eventFrames) return out.toBytes();
  // Taken before the footer is written, as the footer ends with its own starting offset and a
  // four-letter mark.
  const extension = out.length;
  // The mask brings a negative code into 16 bits: -1 becomes 65535.
  out.u16(eventFrames.length, ...eventFrames.map((code) => code & 0xffff));
  if (interpInterval !== undefined) out.u32(interpInterval >>> 0);
  return out
    .u32(extension)
    .text(interpInterval === undefined ? 'EQMO' : '3QMO')
    .toBytes();
}

/** Writes the text form of a motion, without the frames that repeat the one before. */
export function encodeTextMotion({ fps, frameCount, channels }: Motion): Uint8Array<ArrayBuffer> {
  const lines = ['version 1', `frame_per_second ${fps}`, `num_frames ${frameCount}`, `num_channels ${channels.length}`];
  channels.forEach(({ type, index }, channel) => {
    lines.push(`channeltype_${channel} ${type}`, `referid_${channel} ${index}`);
  });
  for (let frame = 0; frame < frameCount; frame++) {
    channels.forEach(({ type, frames }, channel) => {
      // Objects are compared by identity, so a frame is skipped when it holds the very same vector
      // as the one before, not an equal copy. Frame 0 is written in any case.
      if (frame > 0 && frames[frame] === frames[frame - 1]) return;
      lines.push(`frame_${frame}_channel_${channel}_value ${numbersOf(type, frames[frame]).join(' ')}`);
    });
  }
  return new ByteWriter().text(`${lines.join('\r\n')}\r\n`).toBytes();
}

/** A value as the file's numbers. */
function numbersOf(type: number, value: FrameValue | undefined): number[] {
  if (value === undefined) return [];
  switch (type) {
    case CHANNEL_TYPE.Position:
      return (value as Vector3).toArray().map((length) => length * QQ_SCALE_OUT);
    case CHANNEL_TYPE.Rotation: {
      const { w, x, y, z } = value as Quaternion;
      // Spelled out because toArray would put w last.
      return [w, x, y, z];
    }
    case CHANNEL_TYPE.Scale:
      // Scale is one number in the file: x stands for all three axes.
      return [(value as Vector3).x];
    default:
      return typeof value === 'number' ? [value] : (value as Vector2 | Vector3).toArray();
  }
}
