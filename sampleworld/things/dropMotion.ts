import * as THREE from 'three';
import { CHANNEL_TYPE, MotionChannel } from '#src/loaders/models/MotionChannel';

const FPS = 30;
/** Where each bounce ends, as a part of the motion, and how high it goes. */
const BOUNCES = [
  [0.42, 1],
  [0.72, 0.3],
  [0.9, 0.09],
  [1, 0.02],
] as const;

/** How a thing that somebody lost tumbles to the ground. */
export function dropMotion() {
  const frameCount = 26;
  const way = new MotionChannel(CHANNEL_TYPE.Position, 0);
  const turn = new MotionChannel(CHANNEL_TYPE.Rotation, 0);
  for (let frame = 0; frame < frameCount; frame++) {
    const part = frame / (frameCount - 1);
    const number = BOUNCES.findIndex(([end]) => part <= end);
    const [end, height] = BOUNCES[number];
    const start = number > 0 ? BOUNCES[number - 1][0] : -end * 0.35;
    const t = (part - start) / (end - start);
    way.frames.push(new THREE.Vector3(0, 0, 1.1 * height * 4 * t * (1 - t)));
    turn.frames.push(new THREE.Quaternion().setFromAxisAngle(new THREE.Vector3(0, 0, 1), (1 - part) ** 2 * 5));
  }
  return { fps: FPS, frameCount, channels: [way, turn] };
}
