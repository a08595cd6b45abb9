import * as THREE from 'three';
import { QQ_SCALE_IN } from '#src/constants/units';
import { CHANNEL_TYPE, MotionChannel } from '#src/loaders/models/MotionChannel';
import { encodeMotion } from '../../formats/models/encodeMotion';
import type { Place } from '../../shapes/Place';

const FPS = 30;

/** Where the camera stands and what it looks at; metres from the zone's root. */
export interface Stop {
  eye: Place;
  target: Place;
  /** The field of view's height in degrees. */
  lens?: number;
}

export interface Flight {
  seconds: number;
  stops: readonly Stop[];
  /** Ends where it began. */
  loops?: boolean;
}

/** Encodes a camera's smooth way past its stops. */
export function filmFlight({ seconds, stops, loops = false }: Flight): Uint8Array {
  const frameCount = Math.round(seconds * FPS);
  const path = (places: Place[]) =>
    new THREE.CatmullRomCurve3(
      places.map((place) => new THREE.Vector3(...place)),
      loops,
      'centripetal',
    );
  const lens = stops.map(({ lens = 45 }): Place => [lens, 0, 0]);
  const [eyes, targets] = [path(stops.map(({ eye }) => eye)), path(stops.map(({ target }) => target))];
  const channels = [0, 1, 2, 3].map((index) => new MotionChannel(CHANNEL_TYPE.Position, index));
  for (let frame = 0; frame < frameCount; frame++) {
    const part = frame / (loops ? frameCount : Math.max(1, frameCount - 1));
    // A single flight starts and ends gently.
    const time = loops ? part : part * part * (3 - 2 * part) * 0.6 + part * 0.4;
    const step = time * (loops ? lens.length : lens.length - 1);
    const [before, after] = [Math.floor(step), Math.floor(step) + 1].map(
      (i) => lens[Math.min(i, lens.length - 1) % lens.length][0],
    );
    channels[0].frames.push(eyes.getPoint(time));
    channels[1].frames.push(targets.getPoint(time));
    // These two stand in the file as they are, not in centimetres.
    channels[2].frames.push(new THREE.Vector3(0, 0, QQ_SCALE_IN));
    channels[3].frames.push(new THREE.Vector3((before + (after - before) * (step % 1)) * QQ_SCALE_IN, 0, 0));
  }
  return encodeMotion({ fps: FPS, frameCount, channels });
}
