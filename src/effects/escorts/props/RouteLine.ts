import * as THREE from 'three';
import { triples } from '../../stage/pieces';
import { toShare } from '../measures';
import { Prop } from './Prop';
import { type Theme, themeOf } from './THEMES';

const SPACING = 0.45;
const LIFT = 0.06;
/** The share of the line just ahead of the egg, which is brightest. */
const AHEAD = 0.12;
const COVERED_BRIGHTNESS = 0.12;

/** Dots along the egg's way: dim behind it, and a wave that runs forward before it. */
export class RouteLine extends Prop {
  progress = 0;
  /** How far along the line each dot lies, from 0 to 1. */
  readonly fractions: number[];
  readonly #colours: THREE.BufferAttribute;
  readonly #factors: Theme['route'];

  /** The points are in the parent's coordinates. */
  constructor(points: readonly THREE.Vector3Like[], theme?: string) {
    super();
    this.#factors = themeOf(theme).route;
    const dots: { place: THREE.Vector3; along: number }[] = [];
    let total = 0;
    for (let i = 1; i < points.length; i++) {
      const from = new THREE.Vector3().copy(points[i - 1]);
      const length = from.distanceTo(points[i]);
      const count = Math.ceil(length / SPACING);
      for (let j = 0; j < count; j++) {
        dots.push({ place: from.clone().lerp(points[i], j / count), along: total + (length * j) / count });
      }
      total += length;
    }
    this.fractions = dots.map(({ along }) => along / total);
    this.#colours = triples(dots.length);
    const { geometry } = this.dots(dots.length, { size: 0.2, vertexColors: true });
    geometry.setAttribute('color', this.#colours);
    for (const [i, { place }] of dots.entries())
      geometry.attributes.position.setXYZ(i, place.x, place.y, place.z + LIFT);
  }

  setProgress(fraction: number): void {
    this.progress = toShare(fraction);
  }

  protected override animate(): void {
    const [red, green, blue] = this.#factors;
    for (let i = 0; i < this.fractions.length; i++) {
      const light = this.#brightnessAt(this.fractions[i]);
      this.#colours.setXYZ(i, light * red, light * green, light * blue);
    }
    this.#colours.needsUpdate = true;
  }

  #brightnessAt(fraction: number): number {
    if (fraction < this.progress) return COVERED_BRIGHTNESS;
    return fraction < this.progress + AHEAD ? 1 : 0.4 + 0.15 * Math.sin(40 * fraction - 4 * this.time);
  }
}
