import * as THREE from 'three';
import { createStageRoot, freePiece, type Piece } from '../stage/pieces';
import { Arc } from './rage/Arc';
import { Embers } from './rage/Embers';
import { flameShell, groundRing, type Sheet } from './rage/pieces';

const GOLD = 0xffc23a;
const ORANGE = 0xff7a1a;
const PALE = 0xfff2b0;

const GROW_SECONDS = 0.45;
const SURGE_SECONDS = 1.2;
const SHOCKWAVE_SECONDS = 0.9;
const STOMP_WAVE_SECONDS = 0.55;
const PILLAR_SECONDS = 0.8;
/** After a stall no burst ends in one jump. */
const LONGEST_STEP = 0.1;
const SMALLEST = 0.01;
const STOMP_SURGE = 0.55;

/** Sizes are shares of the body's radius and height; spins are radians a second. */
const FLAMES = [
  { foot: 1.05, top: 0.55, tall: 1.25, colour: GOLD, opacity: 0.7, spin: 1.6, phase: 0 },
  { foot: 0.9, top: 0.45, tall: 1.05, colour: ORANGE, opacity: 0.55, spin: -2.3, phase: 1.7 },
] as const;
const HALO = { side: 3.2, lift: 0.05, opacity: 0.55, spin: 0.8 };
const WAVE_LIFT = 0.1;

/** What spreads and fades: how long it lasts, by how many of its widths it grows, and how bright it begins. */
const PILLAR = { life: PILLAR_SECONDS, growth: 0.6, opacity: 0.9, spin: 4 };
const SHOCKWAVE = { life: SHOCKWAVE_SECONDS, growth: 7, opacity: 1, spin: 0 };
const STOMP_WAVE = { life: STOMP_WAVE_SECONDS, growth: 4, opacity: 1, spin: 0 };
const SHOCKWAVE_DELAYS = [0, 0.2];

/**
 * The fire around a raging boss. It hangs under the pawn's root and is measured in the model's own units. It fills much
 * of the screen, so it has few pieces, and only such as both renderers draw.
 */
export class Aura {
  readonly rootObj = createStageRoot();
  readonly height: number;
  readonly radius: number;
  #time = 0;
  /** Both from 0 to 1: how far it has grown in, and how much it flares. */
  #grow = 0;
  #surge = 0;
  readonly #flames: Sheet[];
  readonly #halo: Sheet;
  readonly #embers: Embers;
  readonly #arc: Arc;
  /** One that still waits has a negative age. */
  readonly #bursts: { sheet: Sheet; kind: typeof PILLAR; age: number }[] = [];
  readonly #pieces = new Set<Piece>();

  constructor(bounds: THREE.Box3, scale: number) {
    const { min, max } = bounds;
    const height = bounds.isEmpty() ? 3 : Math.max(1, max.z);
    // Wings and tails don't blow it up past the body.
    const halfWidth = Math.min(Math.max(-min.x, max.x, -min.y, max.y), 0.6 * height);
    const radius = bounds.isEmpty() ? 1 : Math.max(0.5, halfWidth);
    this.height = height;
    this.radius = radius;

    this.rootObj.scale.setScalar(SMALLEST);

    this.#flames = FLAMES.map(({ foot, top, tall, colour, opacity }) => {
      return flameShell(foot * radius, top * radius, tall * height, colour, opacity);
    });
    this.#halo = groundRing(HALO.side * radius, HALO.lift, GOLD, HALO.opacity);
    this.#embers = new Embers(this, scale > 0 ? scale : 1);
    this.#arc = new Arc(this);
    for (const piece of [...this.#flames, this.#halo, this.#embers.points, this.#arc.line]) this.#add(piece);
  }

  /** Rage begins: the fire erupts from nothing, under a pillar of light. */
  burst(): void {
    const { height, radius } = this;
    this.#grow = 0;
    this.#surge = 1;
    this.#release(flameShell(0.9 * radius, 0.6 * radius, 4 * height, PALE, PILLAR.opacity), PILLAR);
    for (const delay of SHOCKWAVE_DELAYS) this.#release(groundRing(2 * radius, WAVE_LIFT, GOLD, 0), SHOCKWAVE, delay);
  }

  stomp(): void {
    this.#surge = Math.max(this.#surge, STOMP_SURGE);
    this.#release(groundRing(2 * this.radius, WAVE_LIFT, ORANGE, 0), STOMP_WAVE);
  }

  /** `delta` is the frame's time in seconds. */
  update(delta = 0): void {
    const step = THREE.MathUtils.clamp(delta, 0, LONGEST_STEP);
    this.#time += step;
    this.#surge = Math.max(0, this.#surge - step / SURGE_SECONDS);
    this.#erupt(step);
    this.#burn(step);
    this.#embers.update(step, this.#surge);
    this.#arc.update(step);
    this.#spread(step);
  }

  /** May be called any number of times. */
  destroy(): void {
    this.rootObj.removeFromParent();
    for (const piece of this.#pieces) freePiece(piece);
    this.#pieces.clear();
    this.#bursts.length = 0;
  }

  #add(piece: Piece): void {
    piece.raycast = () => {};
    this.rootObj.add(piece);
    this.#pieces.add(piece);
  }

  #release(sheet: Sheet, kind: typeof PILLAR, delay = 0): void {
    this.#add(sheet);
    this.#bursts.push({ sheet, kind, age: -delay });
  }

  /** It overshoots a little. */
  #erupt(step: number): void {
    if (this.#grow >= 1) return;
    const grow = Math.min(1, this.#grow + step / GROW_SECONDS);
    this.#grow = grow;
    this.rootObj.scale.setScalar(Math.max(SMALLEST, 1 + 0.25 * Math.sin(Math.PI * grow) - (1 - grow) ** 2));
  }

  #burn(step: number): void {
    const time = this.#time;
    const surge = this.#surge;
    for (let i = 0; i < FLAMES.length; i++) {
      const { spin, phase, opacity } = FLAMES[i];
      const { rotation, scale, material } = this.#flames[i];
      const lick = 1 + 0.12 * Math.sin(11 * time + phase) + 0.06 * Math.sin(23 * time + 2 * phase);
      const breadth = (1 + 0.04 * Math.sin(17 * time + phase)) * (1 + 0.3 * surge);
      rotation.z += spin * step;
      scale.set(breadth, breadth, lick * (1 + 0.6 * surge));
      material.opacity = Math.min(1, opacity * (0.85 + 0.15 * Math.sin(31 * time + phase)) * (1 + surge));
    }
    const { rotation, scale, material } = this.#halo;
    rotation.z += HALO.spin * step;
    scale.x = scale.y = 1 + 0.08 * Math.sin(6 * time);
    material.opacity = HALO.opacity * (0.8 + 0.2 * Math.sin(9 * time)) * (1 + surge);
  }

  #spread(step: number): void {
    for (let i = this.#bursts.length - 1; i >= 0; i--) {
      const burst = this.#bursts[i];
      const { sheet, kind } = burst;
      burst.age += step;
      const part = burst.age / kind.life;
      if (part >= 1) {
        this.#bursts.splice(i, 1);
        this.#pieces.delete(sheet);
        freePiece(sheet);
      } else if (part >= 0) {
        sheet.scale.x = sheet.scale.y = 1 + kind.growth * part;
        sheet.rotation.z += kind.spin * step;
        sheet.material.opacity = kind.opacity * (1 - part);
      }
    }
  }
}

declare global {
  var BossRageFx: { Aura: typeof Aura };
}
globalThis.BossRageFx = { Aura };
