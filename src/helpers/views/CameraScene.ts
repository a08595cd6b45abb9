import * as THREE from 'three';
import type { CameraRig } from '../../states/game/CameraRig';
import { hideLetterbox, showLetterbox } from './letterbox';

/** Where the camera stands, and the point that it looks at. */
export interface Shot {
  readonly position: THREE.Vector3;
  readonly target: THREE.Vector3;
}

/** Times are milliseconds. */
export interface SceneScript {
  duration: number;
  /** The blends from the player's view into the shot, and back at the end. */
  enterMs: number;
  returnMs: number;
  /** Sets the shot. `progress` is 1 when the way back begins; `start` is the player's view. False ends the scene. */
  pose(shot: Shot, progress: number, elapsed: number, start: Shot): boolean;
  /** Once this says no, the camera is the player's again, while the bars and the hold on the input stay. */
  mayFrame?(): boolean;
  /** In each frame of the scene, framed or not. False ends it. */
  goesOn?(elapsed: number): boolean;
  onEnd?(): void;
}

const shot: Shot = { position: new THREE.Vector3(), target: new THREE.Vector3() };
const { smoothstep } = THREE.MathUtils;

/** A few seconds in which an event has the camera, behind black bars. It plays once made, and ends the one before. */
export class CameraScene {
  static current: CameraScene | null = null;
  static #rig: CameraRig | null = null;

  readonly #script: SceneScript;
  readonly #map = GZM.map;
  readonly #startedAt = Date.now();
  /** Frames may stop, as in a hidden tab; camera and input come back on time all the same. */
  readonly #hardTimer: ReturnType<typeof setTimeout>;
  /** The player's view, for as long as the scene has the camera. */
  #saved: Shot | null = null;

  /** The game state lends its rig for a session. */
  static setRig(rig: CameraRig): void {
    CameraScene.#rig = rig;
  }

  static clearRig(): void {
    CameraScene.current?.end();
    CameraScene.#rig = null;
  }

  /** Whether a scene that began now could have the camera. */
  static canFrame(): boolean {
    return Boolean(CameraScene.#rig?.controls && GZM.map && MC) && !FreeCam.isCamera();
  }

  /** Answers whether a scene has placed the camera in this frame. */
  static update(): boolean {
    const scene = CameraScene.current;
    try {
      return scene ? scene.#update() : false;
    } catch (error) {
      console.error('A camera scene ended after an update error.', error);
      scene?.end();
      return false;
    }
  }

  constructor(script: SceneScript) {
    CameraScene.current?.end();
    CameraScene.current = this;
    this.#script = script;
    const rig = CameraScene.#rig;
    if (rig?.controls) {
      rig.takeShakeOff();
      if (this.#mayFrame()) this.#saved = { position: camera.position.clone(), target: rig.controls.target.clone() };
      // They hear the wheel and drags by themselves, past the game's own input.
      rig.controls.enabled = false;
    }
    showLetterbox(script.duration);
    this.#hardTimer = setTimeout(() => this.end(), script.duration);
  }

  get isRunning(): boolean {
    return CameraScene.current === this;
  }

  get isFramed(): boolean {
    return this.#saved !== null;
  }

  end(): void {
    if (!this.isRunning) return;
    CameraScene.current = null;
    clearTimeout(this.#hardTimer);
    hideLetterbox();
    this.#giveCameraBack();
    const controls = CameraScene.#rig?.controls;
    if (controls) controls.enabled = !FreeCam.isCamera();
    this.#script.onEnd?.();
  }

  #mayFrame(): boolean {
    return CameraScene.canFrame() && (this.#script.mayFrame?.() ?? true);
  }

  #update(): boolean {
    const elapsed = Date.now() - this.#startedAt;
    if (!this.#mayFrame()) this.#giveCameraBack();
    const goesOn = GZM.map === this.#map && elapsed < this.#script.duration && this.#script.goesOn?.(elapsed) !== false;
    if (goesOn && (!this.#saved || this.#frame(elapsed, this.#saved))) return this.isFramed;
    this.end();
    return false;
  }

  #frame(elapsed: number, saved: Shot): boolean {
    const { duration, enterMs, returnMs } = this.#script;
    const returnAt = duration - returnMs;
    if (!this.#script.pose(shot, Math.min(1, elapsed / Math.max(1, returnAt)), elapsed, saved)) return false;
    const share = smoothstep(elapsed, 0, enterMs) * (1 - smoothstep(elapsed, returnAt, duration));
    shot.position.lerp(saved.position, 1 - share);
    shot.target.lerp(saved.target, 1 - share);
    CameraScene.#rig?.place(shot.position, shot.target);
    return true;
  }

  #giveCameraBack(): void {
    if (this.#saved) CameraScene.#rig?.place(this.#saved.position, this.#saved.target);
    this.#saved = null;
  }
}
