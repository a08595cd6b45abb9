import * as THREE from 'three';

/** The vertical jitter, as a share of the horizontal one. */
const VERTICAL_SHARE = 0.4;

/** A jitter that fades away. It only reckons each frame's offset; the game's camera puts it on and takes it off. */
export class ScreenShake {
  _intensity = 0;
  _duration = 0;
  _elapsed = 0;
  readonly _offset = new THREE.Vector3();

  /** Metres and seconds. It replaces a running shake, also a stronger one. */
  trigger(intensity: number, duration: number): void {
    this._intensity = intensity;
    this._duration = duration;
    this._elapsed = 0;
  }

  stop(): void {
    this.trigger(0, 0);
    this._offset.set(0, 0, 0);
  }

  isActive(): boolean {
    return this._elapsed < this._duration;
  }

  /** This frame's offset, always in the same vector. */
  update(delta: number): THREE.Vector3 {
    if (!this.isActive()) return this._offset.set(0, 0, 0);
    this._elapsed += delta;
    // Never below nothing: after a long frame the last jolt would be the strongest.
    const fade = Math.max(0, 1 - this._elapsed / this._duration);
    return this._offset.set(jitter(), jitter(), jitter() * VERTICAL_SHARE).multiplyScalar(this._intensity * fade);
  }
}

const jitter = () => Math.random() * 2 - 1;

declare global {
  var ScreenShake: import('./ScreenShake').ScreenShake;
}
globalThis.ScreenShake = new ScreenShake();
