import type * as THREE from 'three';
import { Dust } from '../specks/Dust';
import type { SpeckCloud } from '../specks/SpeckCloud';

const MAX_PARTICLES = 144;
const MOST_IN_A_FRAME = 12;
const LEAST_EFFORT = 0.02;
/** Of the tips' stroke: a puff comes on the way down, and the next one only after they have been up. */
const BURST_AT = -0.8;
const BURST_REARM = 0.3;

/** The golden dust that beating wings shed from their tips. It is switched off: see `isEnabled`. */
export class WingDust {
  /** At full effort and for each tip: specks a second, and in the puff of each downstroke. */
  static EMIT_RATE = 32;
  static BURST_COUNT = 7;
  /** `DustKind` explains these. */
  static LIFETIME = 1.15;
  static PARTICLE_SIZE = 0.07;
  static SPAWN_JITTER = 0.15;
  static DRIFT_DOWN = 0.32;
  static DRIFT_SCATTER = 0.22;
  static FALL_ACCEL = 0.55;
  static DRAG = 1.6;

  /** Goes on from frame to frame: most frames shed one speck or none. */
  _emitTip = 0;
  _burstArmed = true;
  #dust: Dust | undefined;

  /** The one gate. */
  static isEnabled(): boolean {
    return false;
  }

  /** None before the first speck. */
  get cloud(): SpeckCloud | undefined {
    return this.#dust?.cloud;
  }

  /** Takes what `WingFlap` tells after this frame's beat, and the avatar's root. */
  update(
    delta: number,
    tips: readonly THREE.Vector3[] | null,
    effort: number,
    stroke: number,
    parent: THREE.Object3D,
  ): void {
    if (WingDust.isEnabled() && tips?.length && effort > LEAST_EFFORT) {
      this.#dust ??= new Dust(WingDust, MAX_PARTICLES, parent);
      this.#trickle(this.#dust, tips, effort * delta);
      this.#puff(this.#dust, tips, effort, stroke);
    }
    this.#dust?.advance(delta);
  }

  clear(): void {
    this.#dust?.clear();
  }

  #trickle(dust: Dust, tips: readonly THREE.Vector3[], work: number): void {
    for (let left = dust.due(WingDust.EMIT_RATE * tips.length * work, MOST_IN_A_FRAME); left > 0; left--) {
      this._emitTip = (this._emitTip + 1) % tips.length;
      dust.shed(tips[this._emitTip]);
    }
  }

  #puff(dust: Dust, tips: readonly THREE.Vector3[], effort: number, stroke: number): void {
    if (stroke >= BURST_REARM) this._burstArmed = true;
    if (!this._burstArmed || stroke > BURST_AT) return;
    this._burstArmed = false;
    for (const tip of tips) {
      for (let left = Math.round(WingDust.BURST_COUNT * effort); left > 0; left--) dust.shed(tip);
    }
  }
}

declare global {
  var WingDust: typeof import('./WingDust').WingDust;
}
globalThis.WingDust = WingDust;
