import * as THREE from 'three';

/** Metres. */
export interface HandleLook {
  inner: number;
  outer: number;
  segments: number;
  stemHeight: number;
  stemRadius: number;
  idleColour: number;
}

const COLOUR_SELECTED = 0xffd23f;
const COLOUR_DRAGGING = 0x62ff8a;
const STEM_SIDES = 8;
/** After the scene, and through it: what is buried in a cliff can still be found. */
const DRAW_ORDER = 9000;

function createPiece(geometry: THREE.BufferGeometry, opacity: number, side: THREE.Side) {
  const material = new THREE.MeshBasicMaterial({ transparent: true, opacity, depthTest: false, fog: false, side });
  return Object.assign(new THREE.Mesh(geometry, material), { renderOrder: DRAW_ORDER });
}

/** A ring on the floor and a post in it, by which a thing is dragged. */
export class Handle {
  readonly #group = new THREE.Group();
  readonly #pieces: ReturnType<typeof createPiece>[];
  readonly #idleColour: number;

  /** The key of the handle that the ray meets first, or -1; of two as near, the earlier. */
  static pick(handles: Iterable<[number, Handle]>, ray: THREE.Raycaster): number {
    let [picked, least] = [-1, Number.POSITIVE_INFINITY];
    for (const [key, handle] of handles) {
      handle.#group.updateWorldMatrix(true, true);
      const [hit] = ray.intersectObjects(handle.#pieces, false);
      if (hit && hit.distance < least) [picked, least] = [key, hit.distance];
    }
    return picked;
  }

  constructor(mapRoot: THREE.Object3D, { inner, outer, segments, stemHeight, stemRadius, idleColour }: HandleLook) {
    const stem = new THREE.CylinderGeometry(stemRadius, stemRadius, stemHeight, STEM_SIDES);
    this.#pieces = [
      createPiece(new THREE.RingGeometry(inner, outer, segments), 0.85, THREE.DoubleSide),
      createPiece(stem.rotateX(Math.PI / 2).translate(0, 0, stemHeight / 2), 0.55, THREE.FrontSide),
    ];
    this.#idleColour = idleColour;
    this.#group.rayCollisionSkip = true;
    mapRoot.add(this.#group.add(...this.#pieces));
  }

  /** At a place of the world. */
  show({ x, y }: { x: number; y: number }, z: number, isSelected: boolean, isDragged: boolean): void {
    const { position, parent } = this.#group;
    position.set(x, y, z);
    if (parent) position.sub(parent.position);
    const colour = isDragged ? COLOUR_DRAGGING : isSelected ? COLOUR_SELECTED : this.#idleColour;
    for (const { material } of this.#pieces) material.color.setHex(colour);
  }

  dispose(): void {
    this.#group.removeFromParent();
    for (const { geometry, material } of this.#pieces) {
      geometry.dispose();
      material.dispose();
    }
  }
}
