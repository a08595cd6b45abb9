import * as THREE from 'three';
import { AnimationHandler } from '../../platform/scene/AnimationHandler';
import { detachQuietly } from '../../platform/scene/detachQuietly';
import { Font } from '../../util/Font';
import { OrthoSprite } from './OrthoSprite';

/** Seconds. */
const FLOAT_LIFETIME = 1.5;
const FLOAT_FADE_START = 0.5;
/** Metres a second. */
const RISE_SPEED = 0.35;
/** Share of its size that a fading float loses in a second. */
const SHRINK_RATE = 0.7;

/** Floats within 1.4 m of each other would cover each other, until one is too faint to matter. */
const STACK_RADIUS_SQ = 1.4 ** 2;
const STACK_MIN_OPACITY = 0.35;
const STACK_WINDOW = FLOAT_FADE_START + (1 - STACK_MIN_OPACITY);
/** Window pixels: as high as the letters, and to the side. */
const STACK_STEP_Y = 26;
const STACK_STEP_X = 9;
const STACK_BASE_X = 12;

/** In front of all name plates. */
const FRONT = 1000;

const POOL_MAX = 128;

class Float extends OrthoSprite {
  /** Its age in seconds. */
  currentTime = 0;
  /** Its place in the fan of its spot, from below. */
  step = 0;
  baseWidth = 0;
  baseHeight = 0;
}

const sharesSpot = (other: Float, { position }: Float): boolean =>
  other.currentTime < STACK_WINDOW && other.position.distanceToSquared(position) < STACK_RADIUS_SQ;

/** Floats what a blow did over whom it hit: numbers, misses, and health or mana gained. */
export class _DamageRender {
  /** By whose blow it is, as the local player sees it. */
  readonly COLOR = { DEALT: 0x5ef2a0, TAKEN: 0xff5c6e, NEUTRAL: 0xf2f5fa } as const;
  readonly MISS_COLOR = { DEALT: 0xff8896, TAKEN: 0xf2f5fa, NEUTRAL: 0xb9c4d6 } as const;
  readonly GAIN_COLOR = { HP: 0x5cff6a, MP: 0x4aa8ff } as const;

  /** The floats in flight, oldest first. */
  readonly sprites: Float[] = [];
  isPlaying = false;
  readonly #pool: Float[] = [];

  /**
   * Takes a place in the world, and how many pixels below it the fan begins. A dodged blow comes as a hit of 0, which
   * shows nothing: that is for `addMiss`.
   */
  add(amount: number, position: THREE.Vector3Like, colour: number = this.COLOR.NEUTRAL, down = 0): void {
    // As the servers count: what is too big for 32 bits has become negative.
    const shown = amount | 0;
    if (shown > 0) this.#float(String(shown), Font.FONT.OUTLINE_BOLD_24, position, colour, down);
  }

  addMiss(position: THREE.Vector3Like, colour: number = this.MISS_COLOR.NEUTRAL, down = 0): void {
    this.#float('Miss', Font.FONT.OUTLINE_BOLD_24, position, colour, down);
  }

  addGain(amount: number, position: THREE.Vector3Like, isMana: boolean): void {
    const shown = amount | 0;
    const { HP, MP } = this.GAIN_COLOR;
    if (shown > 0) this.#float(`+${shown}`, Font.FONT.OUTLINE_BOLD_12, position, isMana ? MP : HP);
  }

  resetBlendWeights(): void {}

  /** `delta` is the frame's time in seconds. */
  update(delta: number): void {
    const { sprites } = this;
    let kept = 0;
    for (let i = 0; i < sprites.length; i++) {
      const float = sprites[i];
      float.currentTime += delta;
      const faded = float.currentTime - FLOAT_FADE_START;
      const size = Math.min(1, 1 - SHRINK_RATE * faded);
      float.renderSprite.material.opacity = Math.min(1, 1 - faded);
      float.position.z += RISE_SPEED * delta;
      float.scale.set(float.baseWidth * size, float.baseHeight * size, 1);
      if (float.currentTime <= FLOAT_LIFETIME) {
        sprites[kept++] = float;
        continue;
      }
      detachQuietly(float);
      if (this.#pool.length < POOL_MAX) this.#pool.push(float);
    }
    sprites.length = kept;
    if (kept > 0) return;
    AnimationHandler.stop(this);
    this.isPlaying = false;
  }

  #float(text: string, font: number, position: THREE.Vector3Like, colour: number, down = 0): void {
    // Only frames would end it.
    if (document.hidden || !Settings.get('showDamage')) return;
    const map = Font.createTEXTure(font, text);
    const float = this.#pool.pop() ?? new Float(new THREE.SpriteMaterial({ map, depthWrite: false }));
    const { material } = float.renderSprite;
    material.map = map;
    material.color.setHex(colour);
    material.opacity = 1;

    const { width, height } = map.image as HTMLCanvasElement;
    float.baseWidth = width;
    float.baseHeight = height;
    float.currentTime = 0;
    float.position.copy(position);
    float.scale.set(width, height, 1);
    this.#fanOut(float, down);
    this.sprites.push(float);
    scene.add(float);
    if (this.isPlaying) return;
    this.isPlaying = true;
    AnimationHandler.play(this);
  }

  /**
   * The first float at a spot stands in the middle, the next ones to its right and left in turn, ever higher. What is
   * free below is taken first.
   */
  #fanOut(float: Float, down: number): void {
    let step = 0;
    while (this.sprites.some((other) => other.step === step && sharesSpot(other, float))) step++;
    const side = step % 2 === 1 ? 1 : -1;
    const pair = Math.floor((step - 1) / 2);
    float.step = step;
    float.offset.set(step && side * (STACK_BASE_X + STACK_STEP_X * pair), down - STACK_STEP_Y * step);
    float.renderSprite.renderOrder = FRONT - step;
  }
}

declare global {
  var DamageRender: _DamageRender;
}
globalThis.DamageRender = new _DamageRender();
