import * as THREE from 'three';

/** Every other way in which the library gives a node a child, or takes one away, goes through these. */
const OPERATIONS = ['add', 'remove', 'attach'] as const;

/** Tells of each node of the page that gains or loses a child, until the answer is called. */
export function watchChildren(changed: (parent: THREE.Object3D) => void): () => void {
  const { prototype } = THREE.Object3D;
  const { add, remove, attach } = prototype;
  for (const name of OPERATIONS) {
    const stock: (...children: any[]) => THREE.Object3D = prototype[name];
    prototype[name] = function (this: THREE.Object3D, ...children: THREE.Object3D[]) {
      changed(this);
      return stock.apply(this, children);
    };
  }
  return () => Object.assign(prototype, { add, remove, attach });
}
