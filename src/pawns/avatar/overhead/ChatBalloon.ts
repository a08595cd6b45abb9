import * as THREE from 'three';
import { OrthoSprite } from '#src/render/sprites/OrthoSprite';

/** Pixels from the anchor to the tip of the tail. */
export const CHAT_BALLOON_LIFT = 90;

/** Seconds. */
const CHAT_BALLOON_HOLD_BASE = 4;
const CHAT_BALLOON_HOLD_PER_CHAR = 0.045;
const CHAT_BALLOON_HOLD_MAX = 9;
const CHAT_BALLOON_FADE = 0.6;

/** One spoken line, up for as long as it takes to read. It owns its picture. */
export class ChatBalloon {
  readonly sprite: OrthoSprite;
  /** Pixels from the anchor to its upper edge. */
  readonly top: number;
  readonly #material: THREE.SpriteMaterial;
  #timeLeft: number;

  constructor(picture: { texture: THREE.Texture; width: number; height: number }, length: number, extraLift: number) {
    const { texture, width, height } = picture;
    this.top = CHAT_BALLOON_LIFT + extraLift + height;
    this.#material = new THREE.SpriteMaterial({ map: texture, transparent: true, depthWrite: false });
    this.sprite = new OrthoSprite(this.#material, new THREE.Vector2(0, height / 2 - this.top));
    this.sprite.scale.set(width, height, 1);
    const hold = Math.min(CHAT_BALLOON_HOLD_BASE + CHAT_BALLOON_HOLD_PER_CHAR * length, CHAT_BALLOON_HOLD_MAX);
    this.#timeLeft = hold + CHAT_BALLOON_FADE;
  }

  get isOver(): boolean {
    return this.#timeLeft <= 0;
  }

  update(delta: number): void {
    this.#timeLeft -= delta;
    this.#material.opacity = Math.min(1, this.#timeLeft / CHAT_BALLOON_FADE);
  }

  dispose(): void {
    this.sprite.removeFromParent();
    this.#material.map?.dispose();
    this.#material.dispose();
  }
}
