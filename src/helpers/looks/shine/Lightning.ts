import * as THREE from 'three';
import { _noRefineShineRaycast, type Shining, sphereOf } from './createOverlay';
import { _refineLightningFrames } from './lightningFrames';
import { type LightningStyle, REFINE_LIGHTNING_STYLES } from './refineShineStyle';

/** Metres. */
const LEAST_SIZE = 0.28;
/** Parts of a cycle: how long a flash lasts, the part of that in which it flares, and when the second one follows. */
const FLASH = 0.32;
const FLARE = 0.12;
const AFTERSHOCK_AT = 0.38;

const toItem = new THREE.Matrix4();
const aside = new THREE.Vector3();

/** A bolt that flashes beside an item of the highest grades, now on its left and now on its right. */
export class Lightning {
  readonly sprite: THREE.Sprite;
  readonly #anchor: Shining;
  readonly #style: LightningStyle;
  readonly #frames: readonly THREE.Texture[];
  readonly #phase: number;

  /** `phase` is a part of a cycle, and `rotation` a small turn of the picture. */
  constructor(anchor: Shining, grade: number, phase: number, rotation: number) {
    this.#anchor = anchor;
    this.#style = REFINE_LIGHTNING_STYLES[grade]!;
    this.#frames = _refineLightningFrames(grade);
    this.#phase = phase;
    this.sprite = new THREE.Sprite(
      new THREE.SpriteMaterial({
        map: this.#frames[0],
        opacity: 0,
        rotation,
        blending: THREE.AdditiveBlending,
        depthWrite: false,
        fog: false,
      }),
    );
    const { center, radius } = sphereOf(anchor);
    const size = Math.max(radius * this.#style.boltScale, LEAST_SIZE);
    this.sprite.scale.set(size, size, 1);
    this.sprite.position.copy(center);
    this.sprite.visible = false;
    this.sprite.raycast = _noRefineShineRaycast;
    anchor.add(this.sprite);
  }

  /** Takes the seconds of the wearer's shine. */
  update(time: number): void {
    const { speed, opacity, aftershock } = this.#style;
    const cycles = time * speed + this.#phase;
    const count = Math.floor(cycles);
    const strength = opacity * flash(cycles - count) + aftershock * flash(cycles - count - AFTERSHOCK_AT);
    const { sprite } = this;
    if (strength > 0 && !sprite.visible) this.#strike(count);
    sprite.visible = strength > 0;
    sprite.material.opacity = strength;
  }

  dispose(): void {
    this.sprite.removeFromParent().material.dispose();
  }

  /** Beside the item as the camera sees it. Each picture comes on both sides before it is back. */
  #strike(count: number): void {
    const { center, radius } = sphereOf(this.#anchor);
    const side = count % 2 ? -1 : 1;
    aside.setFromMatrixColumn(camera.matrixWorld, 0).transformDirection(toItem.copy(this.#anchor.matrixWorld).invert());
    this.sprite.position.copy(center).addScaledVector(aside, side * this.#style.offset * radius);
    this.sprite.material.map = this.#frames[(count + Math.floor(count / this.#frames.length)) % this.#frames.length];
  }
}

/** Flares at once, and dies away. */
function flash(cycles: number): number {
  const along = cycles / FLASH;
  if (along <= 0 || along >= 1) return 0;
  return along < FLARE ? along / FLARE : 1 - ((along - FLARE) / (1 - FLARE)) ** 3;
}
