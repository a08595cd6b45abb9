import * as THREE from 'three';
import { CameraAnimator } from '../../animators/CameraAnimator';
import { DataManager } from '../../datamanagers/DataManager';
import { AnimationData } from '../../loaders/models/AnimationData';
import { MAP_ORIGIN } from '../../maps/const';

/** The place that the motions are measured from. */
const ROOT = new THREE.Vector3(MAP_ORIGIN, MAP_ORIGIN, 0);

/** Filmed flights of the camera over a zone, one at a time. Whatever arrives in between, the one asked for last wins. */
export class CameraFlights<Name extends string> {
  readonly DM = new DataManager<Record<string, AnimationData>>();
  activeCamAnim: CameraAnimator | null = null;
  /** Asked for last. */
  current: Name | null = null;
  /** Counts what was asked for: a flight may still be loading when another is, or none any more. */
  _camAnimToken = 0;
  readonly #names: string[];

  /** `files` says what follows "CAMERA01_" in the name of each flight's file. */
  constructor(folder: string, files: Readonly<Record<Name, string>>) {
    this.#names = Object.keys(files);
    for (const [name, file] of Object.entries<string>(files)) {
      this.DM.register(name, AnimationData, `${folder}/CAMERA01_${file}.QMO`);
    }
  }

  /** Calls back once the first ones are there, and then fetches the rest. */
  load(first: Name[], callback: () => void): void {
    this.DM.get(...(first as string[]), () => {
      callback();
      this.DM.get(...this.#names);
    });
  }

  /** Without a count the flight repeats for ever. */
  play(name: Name, loopCount?: number, speed?: number, callback?: () => void): void {
    const token = ++this._camAnimToken;
    this.current = name;
    this.DM.get(name, (motion) => {
      if (token !== this._camAnimToken) return;
      this.#land();
      // A file that can't be had moves nothing: the camera rests, and the way goes on.
      if (motion.channels.length === 0) {
        callback?.();
        return;
      }
      const flight = new CameraAnimator(camera, motion, ROOT);
      if (speed) flight.timeScale = speed;
      if (callback) flight.on('complete', callback);
      this.activeCamAnim = flight;
      flight.play(loopCount);
    });
  }

  /** One that is still loading comes too late. */
  stop(): void {
    this._camAnimToken++;
    this.current = null;
    this.#land();
  }

  #land(): void {
    this.activeCamAnim?.stop();
    this.activeCamAnim = null;
  }
}
