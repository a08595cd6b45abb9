import * as THREE from 'three';
import { QQ_SCALE_OUT } from '../constants/units';
import type { AnimationData } from '../loaders/models/AnimationData';
import type { MotionChannel } from '../loaders/models/MotionChannel';
import { AnimationHandler } from '../platform/scene/AnimationHandler';
import { EventEmitter } from '../util/EventEmitter';
import { frameAt } from './frameAt';

const CAMANIMPLAYSTATE = { Stopped: 0, Playing: 1 } as const;

type PlayState = (typeof CAMANIMPLAYSTATE)[keyof typeof CAMANIMPLAYSTATE];

/** Degrees. A field of view has to be wider, and has to change by more, to be taken over. */
const SMALLEST_FOV = 1;
const SMALLEST_FOV_CHANGE = 0.01;

const FOR_EVER = -1;

const eye = new THREE.Vector3();
const target = new THREE.Vector3();
const up = new THREE.Vector3();
const lens = new THREE.Vector3();

/**
 * Flies a camera along a motion with four channels: where it stands, what it looks at, which way is up, and its lens.
 * Emits `played`, `stopped`, and `complete` when the last pass has ended, on the last frame.
 */
export class CameraAnimator extends EventEmitter<{ played: []; stopped: []; complete: [] }> {
  /** Seconds into the current pass. */
  time = 0;
  state: PlayState = CAMANIMPLAYSTATE.Stopped;
  readonly camera: THREE.Camera;
  readonly data: AnimationData;
  /** Passes left, the current one included; -1 repeats for ever. */
  loopCount = 0;
  timeScale = 1;
  /** The place that the motion is measured from; metres. */
  readonly rootPos: THREE.Vector3;
  /** Seconds. */
  readonly length: number;

  constructor(camera: THREE.Camera, animData: AnimationData, rootPos = new THREE.Vector3()) {
    super();
    if (animData.channels.length !== 4) throw new Error('Camera QMO has wrong number of channels');
    this.camera = camera;
    this.data = animData;
    this.rootPos = rootPos;
    this.length = animData.frameCount / animData.fps;
  }

  /** Goes on from where the flight stood. */
  play(loopCount = FOR_EVER): void {
    this.loopCount = loopCount;
    this.state = CAMANIMPLAYSTATE.Playing;
    AnimationHandler.play(this);
    this.emit('played');
  }

  stop(): void {
    this.state = CAMANIMPLAYSTATE.Stopped;
    AnimationHandler.stop(this);
    this.emit('stopped');
  }

  /** Nobody shares the camera. */
  resetBlendWeights(): void {}

  /** `delta` is the frame's time in seconds. */
  update(delta: number): void {
    if (this.state !== CAMANIMPLAYSTATE.Playing) return;
    this.time += delta * this.timeScale;
    while (this.time >= this.length && this.loopCount !== 1) {
      if (this.loopCount !== FOR_EVER) this.loopCount--;
      this.time -= this.length;
    }
    const end = this.length - 1 / this.data.fps;
    if (this.loopCount === 1 && this.time >= end) {
      this.time = end;
      this.state = CAMANIMPLAYSTATE.Stopped;
    }
    this.#moveCamera();
    // Read anew: the flight may just have ended.
    if ((this.state as PlayState) === CAMANIMPLAYSTATE.Stopped) this.emit('complete');
  }

  #moveCamera(): void {
    const { camera, data, rootPos, time } = this;
    const frame = frameAt(time, data);
    const fraction = time * data.fps - frame;
    const [eyes, targets, ups, lenses] = data.channels;
    valueAt(eye, eyes, frame, fraction).add(rootPos);
    valueAt(target, targets, frame, fraction).add(rootPos);
    valueAt(up, ups, frame, fraction).multiplyScalar(QQ_SCALE_OUT);
    // The turn needs the other two.
    camera.up.copy(up);
    camera.position.copy(eye);
    camera.lookAt(target);

    if (!(camera instanceof THREE.PerspectiveCamera)) return;
    const fov = valueAt(lens, lenses, frame, fraction).x * QQ_SCALE_OUT;
    if (fov > SMALLEST_FOV && Math.abs(fov - camera.fov) > SMALLEST_FOV_CHANGE) {
      camera.fov = fov;
      camera.updateProjectionMatrix();
    }
  }
}

function valueAt(out: THREE.Vector3, { frames }: MotionChannel, frame: number, fraction: number): THREE.Vector3 {
  const values = frames as THREE.Vector3[];
  out.copy(values[frame]);
  return fraction < 0.0001 ? out : out.lerp(values[(frame + 1) % values.length], fraction);
}

declare global {
  var CameraAnimator: typeof import('./CameraAnimator').CameraAnimator;
}
globalThis.CameraAnimator = CameraAnimator;
