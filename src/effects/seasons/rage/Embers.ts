import * as THREE from 'three';
import { GLOWING } from '../../stage/materials';
import { type Girth, looseGeometry } from './pieces';
import { rageTextures } from './rageTextures';

const SPARK = 0xffd25a;
const SPARK_COUNT = 16;
/** Of the body's height. */
const TOP = 1.4;
/** Radians a second. */
const CIRCLING = 0.9;
/** By how much of its distance an ember has come nearer to the middle at the top. */
const DRAW_IN = 0.35;

const { clamp, randFloat } = THREE.MathUtils;

/** Sparks that spiral up around a body. */
export class Embers {
  readonly points: THREE.Points<THREE.BufferGeometry, THREE.PointsMaterial>;
  readonly #body: Girth;
  readonly #embers: { angle: number; distance: number; z: number; speed: number }[];

  /** Points don't grow with their parents, so they are told the scale. */
  constructor(body: Girth, worldScale: number) {
    this.#body = body;
    const size = clamp(0.12 * body.height * worldScale, 0.15, 0.6);
    const material = new THREE.PointsMaterial({ ...GLOWING, color: SPARK, size, map: rageTextures().ember });
    this.points = new THREE.Points(looseGeometry(SPARK_COUNT, body), material);
    this.#embers = Array.from({ length: SPARK_COUNT }, () => ({
      angle: randFloat(0, 2 * Math.PI),
      distance: this.#anyDistance(),
      z: body.height * randFloat(0, TOP),
      speed: body.height * randFloat(0.5, 1.1),
    }));
  }

  update(delta: number, surge: number): void {
    const top = TOP * this.#body.height;
    const { position } = this.points.geometry.attributes;
    for (let i = 0; i < SPARK_COUNT; i++) {
      const ember = this.#embers[i];
      ember.z += ember.speed * delta * (1 + 2 * surge);
      ember.angle += CIRCLING * delta;
      if (ember.z > top) {
        ember.z -= top;
        ember.distance = this.#anyDistance();
      }
      const distance = ember.distance * (1 - (DRAW_IN * ember.z) / top);
      position.setXYZ(i, distance * Math.cos(ember.angle), distance * Math.sin(ember.angle), ember.z);
    }
    position.needsUpdate = true;
  }

  #anyDistance(): number {
    return this.#body.radius * randFloat(0.6, 1.2);
  }
}
