import * as THREE from 'three';
import type { HeldWeapon } from './HeldWeapon';

/** The weapon's own X, Y and Z. The names are classes of the panel too. */
export const AXES = [
  { name: 'red', colour: 0xff5a5a },
  { name: 'green', colour: 0x5aff7a },
  { name: 'blue', colour: 0x5aa8ff },
] as const;

const MARKER_COLOUR = 0xff3df5;
/** Of the weapon's diagonal, so that it reads on a dagger as on an axe. */
const MARKER_RADIUS_FRAC = 0.03;
const AXIS_LENGTH_FRAC = 0.16;
/** Through the weapon: a point inside a crystal can still be seen. */
const DRAW_ORDER = 9001;
const SEEN_THROUGH = { transparent: true, depthTest: false };

const size = new THREE.Vector3();

/** A dot where the gem glows, and a line along each axis. It hangs on the weapon, and so rides every swing. */
export class GemMarker {
  readonly #group = new THREE.Group();
  readonly #dot = new THREE.Mesh(
    new THREE.SphereGeometry(1, 12, 8),
    new THREE.MeshBasicMaterial({ ...SEEN_THROUGH, color: MARKER_COLOUR, opacity: 0.9 }),
  );
  readonly #lines = AXES.map(({ colour }, axis) => {
    const ends = [new THREE.Vector3(), new THREE.Vector3().setComponent(axis, 1)];
    const material = new THREE.LineBasicMaterial({ ...SEEN_THROUGH, color: colour });
    return new THREE.LineSegments(new THREE.BufferGeometry().setFromPoints(ends), material);
  });
  readonly #pieces = [this.#dot, ...this.#lines];

  constructor() {
    for (const piece of this.#pieces) this.#group.add(Object.assign(piece, { renderOrder: DRAW_ORDER, raycast() {} }));
    this.#group.rayCollisionSkip = true;
  }

  place({ meshes, bounds, point }: HeldWeapon): void {
    if (this.#group.parent !== meshes[0]) meshes[0].add(this.#group);
    const diagonal = bounds.getSize(size).length();
    this.#group.position.fromArray(point).multiply(size).add(bounds.min);
    this.#dot.scale.setScalar(diagonal * MARKER_RADIUS_FRAC);
    for (const line of this.#lines) line.scale.setScalar(diagonal * AXIS_LENGTH_FRAC);
  }

  dispose(): void {
    this.#group.removeFromParent();
    for (const { geometry, material } of this.#pieces) {
      geometry.dispose();
      material.dispose();
    }
  }
}
