import * as THREE from 'three';
import type { ScreenSprite } from './spritePass';

/**
 * A flat picture over a point of the world: name plates, balloons, labels, damage numbers. The node itself draws
 * nothing; its place says where the picture hangs, and its scale is the picture's size in window pixels.
 */
export class OrthoSprite extends THREE.Object3D implements ScreenSprite {
  override readonly type = 'OrthoSprite';
  readonly offset: THREE.Vector2;
  readonly renderSprite: THREE.Sprite;
  declare isNamePlate?: ScreenSprite['isNamePlate'];
  declare plateOwner?: ScreenSprite['plateOwner'];
  declare alwaysShowPlate?: ScreenSprite['alwaysShowPlate'];

  constructor(material = new THREE.SpriteMaterial(), offset = new THREE.Vector2()) {
    super();
    this.renderSprite = new THREE.Sprite(material);
    this.offset = offset;
  }

  /** The copy shares material and offset. */
  override clone(recursive?: boolean): this {
    return new OrthoSprite(this.renderSprite.material, this.offset).copy(this, recursive) as this;
  }
}

declare global {
  var OrthoSprite: typeof import('./OrthoSprite').OrthoSprite;
}
globalThis.OrthoSprite = OrthoSprite;
