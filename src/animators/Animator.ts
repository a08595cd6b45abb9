import * as THREE from 'three';
import type { AnimationData } from '../loaders/models/AnimationData';
import { CHANNEL_TYPE, type FrameValue, type MotionChannel } from '../loaders/models/MotionChannel';
import { AnimationHandler } from '../platform/scene/AnimationHandler';
import { copyQuietly, slerpQuietly } from '../platform/scene/quietRotation';
import { EventEmitter } from '../util/EventEmitter';
import { frameAt } from './frameAt';

/** Whoever a pose is for. While it is out of sight or far away, poses may be left out. */
export interface CullHost {
  readonly poseCulled: boolean;
}

type Blending = NonNullable<THREE.Object3D['animatorCache']>['blending'];

const rotation = new THREE.Quaternion();
const vector = new THREE.Vector3();
const pair = new THREE.Vector2();

/**
 * Plays a motion on its targets, frame by frame.
 *
 * Several may move one node at once: together they leave the mean of their poses, by weight. Emits `event` with the
 * code of each event frame that it passes, `restart` when a new pass begins, and `finish` when the last one ends; then
 * it holds its last pose until its owner stops it.
 */
export class Animator extends EventEmitter<{ event: [code: number]; restart: []; finish: [] }> {
  /** A channel's index is a place in this list. */
  readonly objects: readonly THREE.Object3D[];
  readonly data: AnimationData;
  /** Seconds into the current pass. */
  currentTime = 0;
  isPlaying = false;
  isPaused = false;
  /**
   * How many passes are left, the current one included; 0 repeats for ever. The last of them ends on the last frame,
   * while `false` plays one pass to its full length.
   */
  loop: number | false = 0;
  timeScale = 1;
  /** Share in a node that others move as well. At 0 nothing is posed, and events wait. */
  weight = 1;
  cullHost?: CullHost | null;
  /** Turns nodes without keeping their Euler angles. */
  readonly quietQuaternions: boolean = false;
  _lastEventFrame = -1;
  /** What each target keeps of the present frame, at hand: a crowd has thousands of targets. */
  readonly #blending: Blending[] = [];

  constructor(objects: readonly THREE.Object3D[], data: AnimationData) {
    super();
    this.objects = objects;
    this.data = data;
  }

  /** Seconds. */
  get length(): number {
    return this.data.frameCount / this.data.fps;
  }

  play(startTime = 0, weight = 1): void {
    this.stop();
    this.currentTime = startTime;
    this.weight = weight;
    this._lastEventFrame = -1;
    this.reset();
    this.isPlaying = true;
    AnimationHandler.play(this);
  }

  pause(): void {
    this.isPaused = true;
  }

  unpause(): void {
    this.isPaused = false;
  }

  stop(): void {
    if (!this.isPlaying) return;
    this.isPlaying = false;
    this.isPaused = false;
    AnimationHandler.stop(this);
  }

  /** While it rests it costs no frame anything; then it goes on where it was. */
  setResting(isResting: boolean): void {
    if (isResting) AnimationHandler.stop(this);
    else if (this.isPlaying) AnimationHandler.play(this);
  }

  isPoseCulled(): boolean {
    return this.cullHost?.poseCulled === true;
  }

  /** Prepares the targets; runs at the start of every pass. */
  reset(): void {
    const { objects } = this;
    for (let i = 0; i < objects.length; i++) {
      const target = objects[i];
      target.matrixAutoUpdate = true;
      target.animatorCache ??= { blending: { positionWeight: 0, quaternionWeight: 0, scaleWeight: 0 } };
      this.#blending[i] = target.animatorCache.blending;
    }
  }

  resetBlendWeights(): void {
    if (this.isPoseCulled()) return;
    const all = this.#blending;
    for (let i = 0; i < all.length; i++) {
      const blending = all[i];
      blending.positionWeight = 0;
      blending.quaternionWeight = 0;
      blending.scaleWeight = 0;
    }
  }

  /** `delta` is the frame's time in seconds. */
  update(delta: number): void {
    if (!this.isPlaying) return;
    const ended = !this.isPaused && !this.#advance(delta * this.timeScale);
    if (ended || this.weight === 0) return;

    const { data } = this;
    const thisFrame = frameAt(this.currentTime, data);
    if (!this.isPoseCulled()) {
      const next = thisFrame + 1;
      const nextFrame = next < data.frameCount ? next : this.loop ? 0 : thisFrame;
      const frameRatio = Math.max(0, this.currentTime * data.fps - thisFrame);
      this._applyChannels(data.channels, thisFrame, nextFrame, frameRatio);
    }
    this._emitFrameEvents(thisFrame);
  }

  /** Answers whether there is something to show: not in the step that ends the last pass. */
  #advance(seconds: number): boolean {
    const { data, length } = this;
    this.currentTime += seconds;
    const end = this.loop === 1 ? (data.frameCount - 1) / data.fps : length;
    if (this.currentTime < end && this.currentTime >= 0) return true;

    if (this.loop !== 0 && Number(this.loop) <= 1) {
      this.currentTime = end;
      this.pause();
      this.emit('finish');
      return false;
    }
    if (this.loop) this.loop--;
    this.currentTime %= length;
    if (this.currentTime < 0) this.currentTime += length;
    this.reset();
    this.emit('restart');
    // Whoever heard of the new pass may have stopped it.
    return this.isPlaying;
  }

  /** Works out each channel's value between two frames. */
  _applyChannels(channels: readonly MotionChannel[], thisFrame: number, nextFrame: number, frameRatio: number): void {
    for (let i = 0; i < channels.length; i++) {
      const { type, index, frames } = channels[i];
      let value = frames[thisFrame];
      if (frameRatio !== 0) value = between(type, value, frames[nextFrame], frameRatio);
      this._applyChannel(index, type, value);
    }
  }

  /** Moves a target. The value is only lent, and so are its parts. */
  _applyChannel(index: number, type: number, value: FrameValue): void {
    const blending = this.#blending[index];
    // A motion may know of more bones than this body has.
    if (!blending) return;
    const target = this.objects[index];
    target.matrixAutoUpdate = true;
    target.matrixWorldNeedsUpdate = true;
    const { weight } = this;
    switch (type) {
      case CHANNEL_TYPE.Rotation:
        turn(target.quaternion, value as THREE.Quaternion, blending.quaternionWeight, weight, this.quietQuaternions);
        blending.quaternionWeight += weight;
        break;
      case CHANNEL_TYPE.Position:
        blend(target.position, value as THREE.Vector3, blending.positionWeight, weight);
        blending.positionWeight += weight;
        break;
      case CHANNEL_TYPE.Scale:
        blend(target.scale, value as THREE.Vector3, blending.scaleWeight, weight);
        blending.scaleWeight += weight;
    }
  }

  /** Tells of each event frame since the last call, those of the old pass first. */
  _emitFrameEvents(thisFrame: number): void {
    const { eventFrames } = this.data;
    const last = this._lastEventFrame;
    if (!eventFrames?.length || thisFrame === last) return;
    this._lastEventFrame = thisFrame;
    if (thisFrame > last) {
      this.#emitEvents(last + 1, thisFrame);
    } else {
      this.#emitEvents(last + 1, eventFrames.length - 1);
      this.#emitEvents(0, thisFrame);
    }
  }

  #emitEvents(first: number, last: number): void {
    const { eventFrames } = this.data;
    // A damaged file may claim billions of frames.
    const end = Math.min(last + 1, eventFrames.length);
    for (let frame = first; frame < end; frame++) if (eventFrames[frame]) this.emit('event', eventFrames[frame]);
  }
}

/** A value between two frames; it lasts until the next call. */
function between(type: number, from: FrameValue, to: FrameValue, ratio: number): FrameValue {
  switch (type) {
    case CHANNEL_TYPE.Rotation:
      slerpQuietly(rotation, from as THREE.Quaternion, to as THREE.Quaternion, ratio);
      return rotation;
    case CHANNEL_TYPE.Position:
    case CHANNEL_TYPE.Normal:
    case CHANNEL_TYPE.Scale:
      return vector.lerpVectors(from as THREE.Vector3, to as THREE.Vector3, ratio);
    case CHANNEL_TYPE.Alpha:
    case CHANNEL_TYPE.TexAnim:
      return (from as number) * (1 - ratio) + (to as number) * ratio;
    case CHANNEL_TYPE.None:
      return from;
    default:
      return pair.lerpVectors(from as THREE.Vector2, to as THREE.Vector2, ratio);
  }
}

function blend(current: THREE.Vector3, value: THREE.Vector3, written: number, weight: number): void {
  if (written === 0) current.copy(value);
  else current.lerp(value, weight / (weight + written));
}

function turn(
  current: THREE.Quaternion,
  value: THREE.Quaternion,
  written: number,
  weight: number,
  quiet: boolean,
): void {
  if (quiet) {
    if (written === 0) copyQuietly(current, value);
    else slerpQuietly(current, current, value, weight / (weight + written));
  } else if (written === 0) current.copy(value);
  else current.slerp(value, weight / (weight + written));
}
