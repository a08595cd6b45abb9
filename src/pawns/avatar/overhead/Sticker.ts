import * as THREE from 'three';
import type { StickerArt } from '#src/helpers/chat/loadStickerTexture';
import { OrthoSprite } from '#src/render/sprites/OrthoSprite';
import { damp } from '#src/util/damp';

/** Pixels high, and at most so many times as wide. */
export const STICKER_SIZE = 132;
export const STICKER_MAX_ASPECT = 1.6;
/** Pixels from the anchor to its lower edge, and from a balloon that it must stay clear of. */
export const STICKER_LIFT = 104;
export const STICKER_BALLOON_GAP = 6;

/** Seconds. */
const STICKER_POP = 0.34;
const STICKER_HOLD = 3.4;
const STICKER_FADE = 0.5;
const STICKER_LIFE = STICKER_POP + STICKER_HOLD + STICKER_FADE;

const STICKER_RISE_PX = 28;
const POP_OVERSHOOT = 1.70158;
const POP_LEAST_SCALE = 0.05;
const POP_FADE_IN = 2.5;

/** Radians a second, and how far. The three periods differ, so the float never repeats. */
const STICKER_BOB_RATE = 2.6;
const STICKER_BOB_PX = 5;
const STICKER_TILT_RATE = 1.9;
const STICKER_TILT = 0.075;
const STICKER_BREATHE_RATE = 3.1;
const STICKER_BREATHE = 0.03;

const STICKER_DRIFT_PX = 22;
const EXIT_GROWTH = 0.14;
const STICKER_CLEAR_RATE = 9;

/** A picture from the chat: it pops up, floats and drifts away. Its texture is everybody's. */
export class Sticker {
  readonly sprite: OrthoSprite;
  readonly #material: THREE.SpriteMaterial;
  readonly #width: number;
  #age = 0;
  #clearance: number;

  constructor({ texture, aspect }: StickerArt, clearance: number) {
    this.#material = new THREE.SpriteMaterial({ map: texture, transparent: true, depthWrite: false });
    this.sprite = new OrthoSprite(this.#material);
    this.#width = STICKER_SIZE * Math.min(aspect || 1, STICKER_MAX_ASPECT);
    this.#clearance = clearance;
    this.update(0, clearance);
  }

  get isOver(): boolean {
    return this.#age >= STICKER_LIFE;
  }

  /** The clearance is where its lower edge belongs now; it glides there. */
  update(delta: number, clearance: number): void {
    this.#age += delta;
    this.#clearance = damp(this.#clearance, clearance, STICKER_CLEAR_RATE, delta);
    if (this.#age < STICKER_POP) this.#pop(this.#age / STICKER_POP);
    else this.#float(this.#age - STICKER_POP);
  }

  dispose(): void {
    this.sprite.removeFromParent();
    this.#material.dispose();
  }

  #pop(t: number): void {
    const scale = 1 + (POP_OVERSHOOT + 1) * (t - 1) ** 3 + POP_OVERSHOOT * (t - 1) ** 2;
    this.#place(Math.max(POP_LEAST_SCALE, scale), -STICKER_RISE_PX * (1 - t), 0, Math.min(1, POP_FADE_IN * t));
  }

  #float(held: number): void {
    const out = Math.max(0, (held - STICKER_HOLD) / STICKER_FADE);
    const stay = 1 - out;
    const scale = 1 + STICKER_BREATHE * Math.sin(STICKER_BREATHE_RATE * held) * stay + EXIT_GROWTH * out;
    const lift = STICKER_BOB_PX * Math.sin(STICKER_BOB_RATE * held) * stay + STICKER_DRIFT_PX * out;
    this.#place(scale, lift, STICKER_TILT * Math.sin(STICKER_TILT_RATE * held) * stay, stay);
  }

  #place(scale: number, lift: number, tilt: number, opacity: number): void {
    const height = STICKER_SIZE * scale;
    this.sprite.scale.set(this.#width * scale, height, 1);
    this.sprite.offset.y = -(this.#clearance + height / 2 + lift);
    this.#material.rotation = tilt;
    this.#material.opacity = opacity;
  }
}
