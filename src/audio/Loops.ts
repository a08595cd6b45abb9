import * as THREE from 'three';
import { distanceGain } from './distanceGain';
import { Voice } from './Voice';

const place = new THREE.Vector3();

/** Of the loops with one key, only the nearest so many are heard. */
export interface LoopCap {
  key: number;
  most: number;
}

/** A sound that follows an object. Whoever asked for it stops it when that goes away. */
export class Loop {
  readonly object: THREE.Object3D;
  voice: Voice | null = null;
  cap: LoopCap | undefined;
  stopped = false;
  /** As loud as its distance says. */
  level = 0;

  constructor(object: THREE.Object3D) {
    this.object = object;
  }

  stop(): void {
    this.stopped = true;
    this.voice?.stop();
    this.voice = null;
  }

  measure(): number {
    // An object that was never drawn has no place in the world yet, unless it is asked.
    return (this.level = distanceGain(this.object.getWorldPosition(place)));
  }
}

/** The loops that play, in the order in which they began. */
export class Loops {
  #playing: Loop[] = [];

  /** `times` 0 goes on until it is stopped. */
  start(loop: Loop, audio: AudioBuffer, output: AudioNode, times: number): void {
    // A capped one waits for the frame to say whether it is among the nearest.
    loop.voice = new Voice(audio, output, loop.cap ? 0 : loop.measure(), () => loop.stop(), times !== 1);
    if (times > 1) loop.voice.source.stop(output.context.currentTime + audio.duration * times);
    this.#playing.push(loop);
  }

  update(): void {
    if (this.#playing.some(isStopped)) this.#playing = this.#playing.filter((loop) => !loop.stopped);
    let capped: Loop[] | undefined;
    for (const loop of this.#playing) {
      if (loop.measure() > 0 && loop.cap) (capped ??= []).push(loop);
      else loop.voice!.volume = loop.level;
    }
    if (!capped) return;
    const heard = new Map<number, number>();
    for (const { cap, voice, level } of capped.sort((a, b) => b.level - a.level)) {
      const nearer = heard.get(cap!.key) ?? 0;
      heard.set(cap!.key, nearer + 1);
      voice!.volume = nearer < cap!.most ? level : 0;
    }
  }
}

const isStopped = (loop: Loop) => loop.stopped;
