import * as THREE from 'three';
import { createSpeckMaterial, SpeckCloud, type SpeckStops } from './SpeckCloud';

/** The tunables of a kind of dust, read at each use. */
export interface DustKind {
  /** Seconds. */
  readonly LIFETIME: number;
  /** Metres: a speck's size, and how far from its source it may be born. */
  readonly PARTICLE_SIZE: number;
  readonly SPAWN_JITTER: number;
  /** Metres a second at birth: downwards, and at most to each side. */
  readonly DRIFT_DOWN: number;
  readonly DRIFT_SCATTER: number;
  /** Metres a second squared. */
  readonly FALL_ACCEL: number;
  /** Part of the speed that the air takes in a second. */
  readonly DRAG: number;
}

/** From amber to nearly white. */
const GOLD_R = [1, 1];
const GOLD_G = [0.72, 0.94];
const GOLD_B = [0.28, 0.62];
const GOLD = [GOLD_R, GOLD_G, GOLD_B];
/** The part of its life in which a speck brightens. */
const FLARE_IN = 0.12;
/** A broad core: a soft glow would all but vanish once it is faded and added. */
const SPECK: SpeckStops = [
  [0, 255, 255, 255, 1],
  [0.48, 255, 250, 228, 0.98],
  [0.76, 255, 224, 158, 0.42],
  [1, 255, 200, 110, 0],
];

const { randFloat, randFloatSpread, lerp } = THREE.MathUtils;
const materials = new Map<DustKind, THREE.PointsMaterial>();

/**
 * A ring of golden specks that stay in the air where they were shed, sink and fade; the oldest gives way to a new one.
 * Its cloud comes and goes with the node that it hangs on, but doesn't move with it.
 */
export class Dust {
  readonly cloud: SpeckCloud;
  _live = 0;
  readonly #kind: DustKind;
  readonly #hue: Float32Array;
  readonly #velocity: Float32Array;
  /** Seconds. A speck lives while its age is below its life. */
  readonly #age: Float32Array;
  readonly #life: Float32Array;
  #next = 0;
  /** The part of a speck that earlier frames owe. */
  #debt = 0;

  constructor(kind: DustKind, count: number, parent: THREE.Object3D) {
    if (!materials.has(kind)) materials.set(kind, createSpeckMaterial(SPECK));
    this.#kind = kind;
    this.#hue = new Float32Array(3 * count);
    this.#velocity = new Float32Array(3 * count);
    this.#age = new Float32Array(count);
    this.#life = new Float32Array(count);
    this.cloud = new SpeckCloud(count, materials.get(kind)!);
    this.cloud.matrixAutoUpdate = this.cloud.matrixWorldAutoUpdate = false;
    parent.add(this.cloud);
  }

  /** How many whole specks are due. What a long frame owes beyond `most` is dropped. */
  due(specks: number, most: number): number {
    this.#debt += specks;
    const count = Math.floor(this.#debt);
    this.#debt -= count;
    return Math.min(count, most);
  }

  /** At a point of the world. */
  shed(point: THREE.Vector3): void {
    const { LIFETIME, SPAWN_JITTER, DRIFT_DOWN, DRIFT_SCATTER } = this.#kind;
    const i = this.#next;
    this.#next = (i + 1) % this.#age.length;
    if (this.#age[i] >= this.#life[i]) this._live++;
    const paleness = Math.random();
    for (let axis = 0; axis < 3; axis++) {
      this.cloud.positions[3 * i + axis] = point.getComponent(axis) + randFloatSpread(2 * SPAWN_JITTER);
      this.#velocity[3 * i + axis] = axis < 2 ? randFloatSpread(2 * DRIFT_SCATTER) : -DRIFT_DOWN * randFloat(0.6, 1.4);
      this.#hue[3 * i + axis] = lerp(GOLD[axis][0], GOLD[axis][1], paleness);
    }
    this.#age[i] = 0;
    this.#life[i] = LIFETIME * randFloat(0.72, 1.28);
    // See-through things are drawn in the order of their middles.
    this.cloud.geometry.boundingSphere!.center.copy(point);
  }

  /** Once the last speck is gone this costs nothing. */
  advance(delta: number): void {
    const { cloud } = this;
    if (this._live === 0 && !cloud.visible) return;
    const { PARTICLE_SIZE, DRAG, FALL_ACCEL } = this.#kind;
    const drag = Math.max(0, 1 - DRAG * delta);
    const velocity = this.#velocity;
    this._live = 0;
    for (let i = 0; i < this.#age.length; i++) {
      if (this.#age[i] >= this.#life[i]) continue;
      this.#age[i] += delta;
      const lived = this.#age[i] / this.#life[i];
      if (lived < 1) this._live++;
      const brightness = brightnessAt(lived);
      for (let axis = 0, at = 3 * i; axis < 3; axis++, at++) {
        velocity[at] = velocity[at] * drag - (axis === 2 ? FALL_ACCEL * delta : 0);
        cloud.positions[at] = lived < 1 ? cloud.positions[at] + velocity[at] * delta : 0;
        cloud.colors[at] = this.#hue[at] * brightness;
      }
    }
    cloud.material.size = PARTICLE_SIZE;
    cloud.visible = this._live > 0;
    cloud.upload();
  }

  /** Drops every speck at once, and frees what the graphics card holds. It may shed again. */
  clear(): void {
    this.#life.fill(0);
    this._live = this.#debt = 0;
    this.cloud.colors.fill(0);
    this.cloud.visible = false;
    this.cloud.geometry.dispose();
  }
}

function brightnessAt(lived: number): number {
  if (lived < FLARE_IN) return lived / FLARE_IN;
  const left = Math.max(0, 1 - lived) / (1 - FLARE_IN);
  return left * (2 - left);
}
