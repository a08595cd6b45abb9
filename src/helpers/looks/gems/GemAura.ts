import * as THREE from 'three';
import { GemData } from '#src/gamedata/craft/GemData';
import { createSpeckMaterial, SpeckCloud, type SpeckStops } from '../specks/SpeckCloud';

export type GemColor = readonly [red: number, green: number, blue: number];

interface Mote {
  /** Radians at which its orbit, its rise and its twinkle begin. */
  readonly phase: number;
  readonly bob: number;
  readonly twinkle: number;
  readonly radius: number;
  /** Orbits a second, one way or the other. */
  readonly rate: number;
}

const MOTE_COUNT = 16;
const TAU = 2 * Math.PI;
/** Radians by which the motes stand unevenly. */
const PHASE_SPREAD = 0.3;
const MOTE: SpeckStops = [
  [0, 255, 255, 255, 1],
  [0.3, 255, 255, 255, 0.72],
  [0.62, 255, 255, 255, 0.24],
  [1, 255, 255, 255, 0],
];

const { randFloatSpread, clamp } = THREE.MathUtils;
let material: THREE.PointsMaterial | undefined;

/** The halo of a top-grade gem: motes in its family's colour that circle the blade, and rise and sink along it. */
export class GemAura {
  /** Metres, and orbits a second, each give or take its spread. A halo keeps what they were when it was built. */
  static ORBIT_RADIUS = 0.2;
  static RADIUS_SPREAD = 0.07;
  static ORBIT_RATE = 0.22;
  static RATE_SPREAD = 0.1;
  /** Metres, and cycles a second. */
  static BOB_HEIGHT = 0.16;
  static BOB_RATE = 0.37;
  static MOTE_SIZE = 0.085;
  /** Twinkles a second, and how much of the light one takes away. */
  static TWINKLE_RATE = 0.8;
  static TWINKLE_DEPTH = 0.45;
  /** Seconds. */
  static FADE_TIME = 0.45;

  /** By `GemData.getFamily`. */
  static readonly FAMILY_COLOR: readonly GemColor[] = [
    [0.86, 0.13, 0.22], // Garnet
    [1, 0.2, 0.18], // Ruby
    [0.2, 0.38, 1], // Sapphire
    [1, 0.76, 0.16], // Topaz
    [0.14, 0.85, 0.38], // Emerald
    [0.66, 0.92, 0.2], // Peridot
    [0.78, 0.9, 1], // Diamond
    [1, 0.42, 0.72], // PinkOpal
    [0.64, 0.3, 0.98], // Amethyst
    [0.13, 0.86, 0.84], // Turquoise
    [0.42, 0.34, 0.95], // Tanzanite
    [0.55, 0.98, 0.86], // Opal
    [0.95, 0.85, 0.55], // Zircon
    [0.78, 0.68, 0.96], // Quartz
    [0.62, 0.8, 0.98], // Moonstone
    [0.16, 0.72, 0.52], // Jade
    [0.35, 0.9, 0.78], // Beryl
    [1, 0.52, 0.12], // Sunstone
    [0.92, 0.62, 0.3], // StarAgate
    [0.94, 0.88, 0.7], // StarQuartz
  ];

  /** None before the first `attach`. While the halo is dark it hangs nowhere. */
  cloud: SpeckCloud | undefined;
  _time = 0;
  _fade = 0;
  _attached = false;
  #motes: readonly Mote[] = [];
  #color: GemColor = [1, 1, 1];

  static colorFor(gemNo: number): GemColor | null {
    return GemAura.FAMILY_COLOR[GemData.getFamily(gemNo)] ?? null;
  }

  static isEnabled(): boolean {
    return Settings.get('showEffects');
  }

  /** It eases in from the brightness that it has, so a halo that is only moved doesn't blink. */
  attach(parentObj: THREE.Object3D, localPos: THREE.Vector3, color: GemColor): void {
    if (!this.cloud) {
      material ??= createSpeckMaterial(MOTE);
      this.cloud = new SpeckCloud(MOTE_COUNT, material);
      this.#motes = Array.from({ length: MOTE_COUNT }, (_, i) => createMote(i));
    }
    this.cloud.position.copy(localPos);
    this.cloud.visible = true;
    parentObj.add(this.cloud);
    this.#color = color;
    this._attached = true;
  }

  /** It fades out, and then leaves its parent. */
  detach(): void {
    this._attached = false;
  }

  update(delta: number): void {
    if (!this.cloud) return;
    const isWanted = this._attached && GemAura.isEnabled();
    this._fade = clamp(this._fade + (isWanted ? delta : -delta) / GemAura.FADE_TIME, 0, 1);
    if (isWanted || this._fade > 0) {
      this._time += delta;
      this.#turn(this.cloud);
    } else this.#goDark();
  }

  /** At once, and frees what the graphics card holds. */
  clear(): void {
    this._attached = false;
    this._fade = 0;
    this.#goDark();
    this.cloud?.geometry.dispose();
  }

  #turn(cloud: SpeckCloud): void {
    const { BOB_RATE, BOB_HEIGHT, TWINKLE_RATE, TWINKLE_DEPTH, MOTE_SIZE } = GemAura;
    const { positions, colors } = cloud;
    const clock = this._time * TAU;
    for (let i = 0; i < MOTE_COUNT; i++) {
      const { phase, rate, radius, bob, twinkle } = this.#motes[i];
      positions[3 * i] = Math.cos(phase + rate * clock) * radius;
      positions[3 * i + 1] = Math.sin(phase + rate * clock) * radius;
      positions[3 * i + 2] = Math.sin(bob + BOB_RATE * clock) * BOB_HEIGHT;
      const brightness = (1 - (TWINKLE_DEPTH * (1 - Math.sin(twinkle + TWINKLE_RATE * clock))) / 2) * this._fade;
      for (let channel = 0; channel < 3; channel++) colors[3 * i + channel] = this.#color[channel] * brightness;
    }
    cloud.material.size = MOTE_SIZE;
    cloud.upload();
  }

  #goDark(): void {
    if (this.cloud?.parent) this.cloud.removeFromParent().visible = false;
  }
}

function createMote(index: number): Mote {
  return {
    phase: (index / MOTE_COUNT) * TAU + randFloatSpread(PHASE_SPREAD),
    radius: GemAura.ORBIT_RADIUS + randFloatSpread(2 * GemAura.RADIUS_SPREAD),
    rate: (GemAura.ORBIT_RATE + randFloatSpread(2 * GemAura.RATE_SPREAD)) * (Math.random() < 0.5 ? -1 : 1),
    bob: Math.random() * TAU,
    twinkle: Math.random() * TAU,
  };
}

declare global {
  var GemAura: typeof import('./GemAura').GemAura;
}
globalThis.GemAura = GemAura;
