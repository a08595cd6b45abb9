import * as THREE from 'three';
import type { AnimationData } from '#src/loaders/models/AnimationData';
import { CHANNEL_TYPE, MotionChannel } from '#src/loaders/models/MotionChannel';
import { frame, type Rig } from './Rig';

const DEGREE = Math.PI / 180;
const FPS = 30;

/** Turns in degrees about the body's own axes: leaning forward, then tilting and turning to the left. */
export function turned(lean: number, tilt: number, turn: number): THREE.Quaternion {
  return new THREE.Quaternion().setFromEuler(new THREE.Euler(lean * DEGREE, tilt * DEGREE, turn * DEGREE, 'ZXY'));
}

/** What a body does over time. */
export interface Act {
  seconds: number;
  /** Ends as it began, to be played for ever. */
  loops?: boolean;
  /** Frame events, by the part of the act in which they happen. */
  events?: readonly (readonly [part: number, code: number])[];
}

/** An act, frame by frame. */
export type Film = ReturnType<Puppet['film']>;

/** A skeleton in the making of a pose. Bones are posed from the root outwards; what is left alone stays at rest. */
export class Puppet {
  readonly rig: Rig;
  /** Where the root bone stands. */
  place = new THREE.Vector3();
  readonly #rest: THREE.Quaternion[];
  #local: THREE.Quaternion[] = [];
  readonly #world: (THREE.Quaternion | undefined)[] = [];

  constructor(rig: Rig) {
    this.rig = rig;
    this.#rest = rig.rest.map((matrix) => new THREE.Quaternion().setFromRotationMatrix(matrix));
  }

  /** Starts a new pose. */
  relax(): void {
    this.place = new THREE.Vector3().setFromMatrixPosition(this.rig.rest[0]);
    this.#local = this.rig.bones.map(({ rotation }) => rotation.clone());
    this.#world.length = 0;
  }

  /** Turns a bone from its rest, about the body's axes as its parent carries them. */
  turn(name: string, by: THREE.Quaternion): void {
    const bone = this.rig.number(name);
    const { parent } = this.rig.bones[bone];
    const local = this.#local[bone].copy(by).multiply(this.#rest[bone]);
    if (parent >= 0) local.premultiply(this.#rest[parent].clone().invert());
    this.#world[bone] = undefined;
  }

  /** Turns a bone so that it runs along a way, its front to the other. */
  point(bone: number, along: THREE.Vector3, front: THREE.Vector3): void {
    const matrix = frame([0, 0, 0], along.toArray(), front.toArray());
    this.face(bone, new THREE.Quaternion().setFromRotationMatrix(matrix));
  }

  /** Gives a bone its turn in the world, whatever its parents do. */
  face(bone: number, world: THREE.Quaternion): void {
    this.#world[bone] = world;
    this.#local[bone] = this.world(this.rig.bones[bone].parent).clone().invert().multiply(world);
  }

  /** How a bone stands in the world; its parents must have their pose by now. */
  world(bone: number): THREE.Quaternion {
    const { parent } = this.rig.bones[bone];
    this.#world[bone] ??=
      parent < 0 ? this.#local[bone].clone() : this.world(parent).clone().multiply(this.#local[bone]);
    return this.#world[bone];
  }

  /** A bone's turn away from its rest, for what is carried along. */
  carried(bone: number): THREE.Quaternion {
    return this.world(bone).clone().multiply(this.#rest[bone].clone().invert());
  }

  rest(bone: number): THREE.Quaternion {
    return this.#rest[bone];
  }

  /** Films an act: `strike` poses the body for each part of it, from 0 up to 1. */
  film({ seconds, loops = false, events = [] }: Act, strike: (part: number) => void) {
    const frameCount = Math.round(seconds * FPS);
    const root = new MotionChannel(CHANNEL_TYPE.Position, 0);
    const turns = this.rig.bones.map((_, bone) => new MotionChannel(CHANNEL_TYPE.Rotation, bone));
    for (let i = 0; i < frameCount; i++) {
      this.relax();
      strike(i / (loops ? frameCount : frameCount - 1));
      root.frames.push(this.place);
      this.#local.forEach((rotation, bone) => {
        const last = turns[bone].frames[i - 1] as THREE.Quaternion | undefined;
        // Neighbouring frames blend the short way around.
        if (last && last.dot(rotation) < 0) rotation.set(-rotation.x, -rotation.y, -rotation.z, -rotation.w);
        turns[bone].frames.push(rotation);
      });
    }
    const eventFrames: number[] = new Array(frameCount).fill(0);
    for (const [part, code] of events) eventFrames[Math.round(part * (frameCount - 1))] = code;
    return { fps: FPS, frameCount, channels: [root, ...turns], eventFrames } satisfies Partial<AnimationData>;
  }
}
