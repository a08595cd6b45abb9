import * as THREE from 'three';
import { damp } from '#src/util/damp';
import { strokeMatrices, TAU, tipStroke } from './stroke';
import { Wing } from './Wing';

/** Radians, and beats a second. */
export interface Beat {
  amp: number;
  rate: number;
}

/** Metres: what is narrower stays rigid. */
const MIN_SPAN = 0.25;
/** Radians. */
const REST_EPSILON = 0.002;
const MIN_AMP = 0.25;
const MAX_AMP = Math.PI / 2;
const SLOWEST_STRIDE = 0.6;
const FASTEST_STRIDE = 2;

const WING_NAME = /wing|^(katayoku|hermes|frozenaaw|frozenadw|phoenix|neon_dragon)/i;

const IDLE: Beat = { amp: 0, rate: 0 };
const MOVING: Beat = { amp: 0, rate: 0 };

/**
 * Makes one avatar's wings beat. Back items have no motions, so it turns their vertices itself: the roots stay on the
 * shoulders, and the tips travel furthest and a little late. Each mesh must have its geometry to itself.
 */
export class WingFlap {
  /** Radians, and beats a second. The moving amplitude counts as full effort. */
  static IDLE_AMP = 0.45;
  static IDLE_RATE = 0.7;
  static MOVE_AMP = 0.85;
  static MOVE_RATE = 1.05;
  /** Radians of phase by which the tip runs behind the root. */
  static TIP_LAG = 1.1;
  /** Share of a cycle. */
  static DOWNSTROKE = 0.35;
  /** Radians at full effort: about the span, and backwards at the bottom of the stroke. */
  static TWIST = 0.3;
  static SWEEP = 0.22;
  /** The higher, the more of the bending is left to the tip. */
  static STIFFNESS = 1.4;
  /** How fast one beat turns into another; a second. */
  static EASE = 3.5;
  /** Poses a second; 0 is one in every frame. */
  static MAX_HZ = 0;

  static readonly FOLDED: Readonly<Beat> = { amp: 0, rate: 0 };

  /** A crowd doesn't beat in step. */
  phase = Math.random() * TAU;
  amp = 0;
  rate = 0;
  _active = false;
  /** Beyond it this item would fold through the spine. */
  _maxAmp = MAX_AMP;
  _since = 0;
  _atRest = true;
  readonly #wings: Wing[] = [];
  readonly #tipPoints = [new THREE.Vector3(), new THREE.Vector3()];
  readonly #tips: THREE.Vector3[] = [];

  /** Goes by the name of its file. */
  static isWingMesh(path?: string | null): boolean {
    return WING_NAME.test(path?.split(/[\\/]/).at(-1) ?? '');
  }

  /** The record is only lent. */
  static idle(): Readonly<Beat> {
    IDLE.amp = WingFlap.IDLE_AMP;
    IDLE.rate = WingFlap.IDLE_RATE;
    return IDLE;
  }

  /** In time with legs that move at this time scale. The record is only lent. */
  static moving(stride?: number): Readonly<Beat> {
    MOVING.amp = WingFlap.MOVE_AMP;
    MOVING.rate = WingFlap.MOVE_RATE * THREE.MathUtils.clamp(stride || 1, SLOWEST_STRIDE, FASTEST_STRIDE);
    return MOVING;
  }

  get meshes(): THREE.Mesh[] {
    return this.#wings.map(({ mesh }) => mesh);
  }

  /** Offers a mesh of the back item, and answers whether that item beats now. */
  add(mesh: THREE.Mesh | null | undefined, path?: string): boolean {
    if (!mesh?.geometry.hasAttribute('position') || !WingFlap.isWingMesh(path)) return this._active;
    if (this.meshes.includes(mesh)) return this._active;
    this.#wings.push(new Wing(mesh));
    this._active = this._recalibrate();
    this._atRest = false;
    return this._active;
  }

  /** The next pair takes up the beat where this one leaves it. */
  clear(): void {
    this.#wings.length = 0;
    this._active = false;
    this._atRest = true;
  }

  isEmpty(): boolean {
    return !this._active;
  }

  /** Eases towards the beat; `delta` is in seconds. */
  update(delta: number, beat: Readonly<Beat>): void {
    if (!this._active) return;
    const { amp, rate } = Settings.get('animateWings') ? beat : WingFlap.FOLDED;
    this.amp = damp(this.amp, amp, WingFlap.EASE, delta);
    this.rate = damp(this.rate, rate, WingFlap.EASE, delta);
    this.phase = (this.phase + this.rate * TAU * delta) % TAU;

    if (this.amp >= REST_EPSILON) {
      this._atRest = false;
      if (this.#isPoseDue(delta)) this._write();
    } else if (!this._atRest) {
      this.amp = 0;
      this._atRest = true;
      this._write();
    }
  }

  /** How hard the wings work, from 0 to 1. */
  getEffort(): number {
    if (!this._active || this.amp < REST_EPSILON) return 0;
    return Math.min(1, Math.min(this.amp, this._maxAmp) / (WingFlap.MOVE_AMP || 1));
  }

  /** 1 with the tips at the top, -1 at the bottom. */
  getTipStroke(): number {
    return tipStroke(WingFlap, this.phase);
  }

  /** In the world, the positive side's first. List and points are only lent. */
  getTips(): readonly THREE.Vector3[] | null {
    if (!this._active) return null;
    let positive: Wing | undefined;
    let negative: Wing | undefined;
    for (const wing of this.#wings) {
      if (!wing.mesh.visible) continue;
      if (wing.tipPosZ > (positive?.tipPosZ ?? 0)) positive = wing;
      if (wing.tipNegZ < (negative?.tipNegZ ?? 0)) negative = wing;
    }
    // The other end of a one-sided wing is its root.
    const cut = Math.max(positive?.tipPosZ ?? 0, -(negative?.tipNegZ ?? 0)) / 2;
    const tips = this.#tips;
    let count = 0;
    if (positive && positive.tipPosZ >= cut) tips[count++] = positive.locate(positive.tipPos, this.#tipPoints[0]);
    if (negative && -negative.tipNegZ >= cut) tips[count++] = negative.locate(negative.tipNeg, this.#tipPoints[1]);
    if (count === 0) return null;
    tips.length = count;
    return tips;
  }

  /** All meshes of an item share one span. Answers whether it is worth beating. */
  _recalibrate(): boolean {
    const near = Math.min(...this.#wings.map((wing) => wing.near));
    const span = Math.max(...this.#wings.map((wing) => wing.far)) - near;
    if (!(span >= MIN_SPAN)) return false;
    const ceilings = this.#wings.map((wing) => wing.calibrate(near, span, WingFlap.STIFFNESS));
    this._maxAmp = Math.max(MIN_AMP, Math.min(MAX_AMP, ...ceilings));
    return true;
  }

  _write(): void {
    const matrices = strokeMatrices(WingFlap, this.phase, Math.min(this.amp, this._maxAmp), this.getEffort());
    for (const wing of this.#wings) if (wing.mesh.visible) wing.pose(matrices);
  }

  #isPoseDue(delta: number): boolean {
    if (!(WingFlap.MAX_HZ > 0)) return true;
    const interval = 1 / WingFlap.MAX_HZ;
    this._since += delta;
    if (this._since < interval) return false;
    // What is left over counts for the next, but a long stall banks nothing.
    this._since = Math.min(this._since - interval, interval);
    return true;
  }
}

declare global {
  var WingFlap: typeof import('./WingFlap').WingFlap;
}
globalThis.WingFlap = WingFlap;
