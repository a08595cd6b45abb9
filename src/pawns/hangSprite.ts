import * as THREE from 'three';
import { OrthoSprite } from '../render/sprites/OrthoSprite';

/** Hangs a picture so high over a node, and so many window pixels further down. It counts as a name plate. */
export function hangSprite(root: THREE.Object3D, map: THREE.Texture, height: number, down: number): OrthoSprite {
  const sprite = new OrthoSprite(new THREE.SpriteMaterial({ map, depthWrite: false }), new THREE.Vector2(0, down));
  sprite.position.z = height;
  sprite.isNamePlate = true;
  root.add(sprite);
  return sprite;
}
