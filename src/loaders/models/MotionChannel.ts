import * as THREE from 'three';
import { QQ_SCALE_IN } from '../../constants/units';

/** What a channel of a motion moves. */
export const CHANNEL_TYPE = {
  None: 1,
  Position: 2,
  Rotation: 4,
  Normal: 8,
  Alpha: 16,
  Uv1: 32,
  Uv2: 64,
  Uv3: 128,
  Uv4: 256,
  TexAnim: 512,
  Scale: 1024,
} as const;

/** Bytes of one frame, by channel type. */
export const CHANNEL_SIZE: Readonly<Record<number, number | undefined>> = {
  [CHANNEL_TYPE.None]: 0,
  [CHANNEL_TYPE.Position]: 12,
  [CHANNEL_TYPE.Rotation]: 16,
  [CHANNEL_TYPE.Normal]: 12,
  [CHANNEL_TYPE.Alpha]: 4,
  [CHANNEL_TYPE.Uv1]: 8,
  [CHANNEL_TYPE.Uv2]: 8,
  [CHANNEL_TYPE.Uv3]: 8,
  [CHANNEL_TYPE.Uv4]: 8,
  [CHANNEL_TYPE.TexAnim]: 4,
  [CHANNEL_TYPE.Scale]: 4,
};

export type FrameValue = THREE.Vector3 | THREE.Quaternion | THREE.Vector2 | number;

/** The course of one value of one target. */
export class MotionChannel {
  type: number;
  /** A bone's number, a vertex' number, or 0 for a single object. */
  index: number;
  /** One value a frame; a channel of type `None` has none. */
  frames: FrameValue[] = [];

  constructor(type: number, index: number) {
    this.type = type;
    this.index = index;
  }
}

/** Builds a frame's value from the numbers that stand in the file. */
export function frameValue(type: number, next: () => number): FrameValue | undefined {
  switch (type) {
    case CHANNEL_TYPE.Position:
      return new THREE.Vector3(next() * QQ_SCALE_IN, next() * QQ_SCALE_IN, next() * QQ_SCALE_IN);
    case CHANNEL_TYPE.Rotation: {
      const w = next();
      return new THREE.Quaternion(next(), next(), next(), w);
    }
    case CHANNEL_TYPE.Normal:
      return new THREE.Vector3(next(), next(), next());
    case CHANNEL_TYPE.Scale:
      return new THREE.Vector3().setScalar(next());
    case CHANNEL_TYPE.Alpha:
    case CHANNEL_TYPE.TexAnim:
      return next();
    case CHANNEL_TYPE.Uv1:
    case CHANNEL_TYPE.Uv2:
    case CHANNEL_TYPE.Uv3:
    case CHANNEL_TYPE.Uv4:
      return new THREE.Vector2(next(), next());
    default:
      return undefined;
  }
}

/** The value that leaves a target as it is. */
export function neutralValue(type: number): FrameValue {
  if (type === CHANNEL_TYPE.Rotation) return new THREE.Quaternion();
  return frameValue(type, () => (type === CHANNEL_TYPE.Scale ? 1 : 0)) ?? 0;
}
