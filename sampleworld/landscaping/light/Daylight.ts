import * as THREE from 'three';
import type { Pixels } from '../../formats/textures/encodeTexture';
import { clamp } from '../../maths';
import type { Lighting } from './LightBaker';
import { LightView } from './LightView';

type Box = ConstructorParameters<typeof LightView>[1];

const SUN_TEXEL = 0.3;
const SKY_TEXEL = 0.8;
const SKY_VIEWS = 14;

const GLOW = 1.15;

/** Sides of the picture that holds every mixture of sun and sky. */
const MIXTURES = 32;

/** The light of sun and sky over a wide land: quick and even, where `LightBaker` is for the details of a house. */
export class Daylight {
  readonly #lighting: Lighting;
  readonly #sun: LightView;
  readonly #sky: LightView[];

  /** What isn't within the box throws no shadow. */
  constructor(lighting: Lighting, box: Box) {
    this.#lighting = lighting;
    this.#sun = new LightView(lighting.sun, box, SUN_TEXEL);
    this.#sky = Array.from({ length: SKY_VIEWS }, (_, i) => {
      const height = Math.sqrt(1 - (i + 0.5) / SKY_VIEWS) * 0.9 + 0.1;
      const round = Math.sqrt(1 - height * height);
      const way = new THREE.Vector3(Math.cos(i * 2.39996) * round, Math.sin(i * 2.39996) * round, height);
      return new LightView(way, box, SKY_TEXEL);
    });
  }

  /** These throw shadows; nine numbers a triangle. */
  add(triangles: ArrayLike<number>): void {
    this.#sun.add(triangles);
    for (const view of this.#sky) view.add(triangles);
  }

  /** How much of the sun falls onto a surface that faces along the normal, from 0 to 1. */
  sunOn(x: number, y: number, z: number, normal: THREE.Vector3, slack = 0.25): number {
    const facing = normal.dot(this.#lighting.sun);
    return facing > 0 ? facing * this.sunReaches(x, y, z, slack) : 0;
  }

  /** How much of the sun comes through to a place. */
  sunReaches(x: number, y: number, z: number, slack = 0.25): number {
    return this.#sun.reaches(x, y, z, slack);
  }

  /** How much of the sky a surface sees, from 0 to 1. */
  skyOn(x: number, y: number, z: number, normal: THREE.Vector3, slack = 0.6): number {
    let [seen, all] = [0, 0];
    for (const view of this.#sky) {
      // Even a wall's light comes from a little behind it.
      const share = normal.dot(view.way) + 0.15;
      all += view.way.z + 0.15;
      if (share > 0) seen += share * view.reaches(x, y, z, slack);
    }
    return Math.min(1, seen / all);
  }

  /** The lamps that reach a circle, and what they add to a place in it. Their colour gets lost. */
  lampsAround(left: number, low: number, radius: number): (x: number, y: number, z: number) => number {
    const lamps = this.#lighting.lamps.filter(({ at, reach }) => Math.hypot(at.x - left, at.y - low) < radius + reach);
    return (x, y, z) => {
      let sum = 0;
      for (const { at, light, reach } of lamps) {
        const distance = Math.hypot(at.x - x, at.y - y, at.z - z);
        if (distance < reach) sum += (1 - distance / reach) ** 2 * Math.max(...light);
      }
      return sum;
    };
  }

  /** The light that a share of the sun and a share of the sky make; 1 shows a colour as it is. */
  mix(sun: number, sky: number, into: number[]): number[] {
    const { sunlight, zenith, horizon, ground } = this.#lighting;
    for (let i = 0; i < 3; i++) {
      const open = 0.7 * zenith[i] + 0.3 * horizon[i];
      into[i] = sunlight[i] * sun + ground[i] + (open - ground[i]) * sky;
    }
    return into;
  }

  /** The mixture that suits what shines by itself. */
  glow(): [sun: number, sky: number] {
    const { sunlight, zenith, horizon, ground } = this.#lighting;
    const open = 0.7 * zenith[1] + 0.3 * horizon[1];
    return open < GLOW ? [(GLOW - open) / sunlight[1], 1] : [0, (GLOW - ground[1]) / (open - ground[1])];
  }

  /** Every mixture in one picture, the sun's share to the right and the sky's downward. Plants find their light here. */
  paintMixtures(): Pixels {
    const data = new Uint8ClampedArray(4 * MIXTURES * MIXTURES).fill(255);
    const light = [0, 0, 0];
    for (let i = 0; i < MIXTURES * MIXTURES; i++) {
      this.mix((i % MIXTURES) / (MIXTURES - 1), Math.floor(i / MIXTURES) / (MIXTURES - 1), light);
      for (let k = 0; k < 3; k++) data[4 * i + k] = light[k] * 127.5;
    }
    return { width: MIXTURES, height: MIXTURES, data };
  }
}

/** Where a mixture lies in that picture. */
export function mixtureAt(sun: number, sky: number): [u: number, v: number] {
  const place = (share: number) => (0.5 + clamp(share) * (MIXTURES - 1)) / MIXTURES;
  return [place(sun), place(sky)];
}
