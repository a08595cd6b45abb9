import * as THREE from 'three';
import type { Pixels } from '../formats/textures/encodeTexture';
import { photograph } from '../pictures/photograph';
import type { Shape } from '../shapes/Shape';

const SIZE = 256;
/** Metres: what the picture spans, and how far above the head's joint its middle lies. */
const SPAN = 0.56;
const LIFT = 0.145;
/** Radians. The sitter looks towards the words beside the picture. */
const TURN = 0.38;

/** Head and shoulders of somebody who faces south, on a clear ground. */
export function portrait(body: Shape, head: THREE.Vector3): Pixels {
  const toOrigin = new THREE.Matrix4().makeTranslation(-head.x, -head.y, -head.z - LIFT);
  return photograph(body, { size: SIZE, span: SPAN, view: new THREE.Matrix4().makeRotationZ(TURN).multiply(toOrigin) });
}
