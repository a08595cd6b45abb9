import * as THREE from 'three';

/** Which way each vertex leaves the body. The copies of one at a seam go together, or the hull would crack there. */
export function _bossGlowPushDirs({ attributes: { position, normal } }: THREE.BufferGeometry): THREE.Vector3[] {
  const sums = new Map<string, THREE.Vector3>();
  const own = new THREE.Vector3();
  const directions = Array.from({ length: position.count }, (_, i) => {
    const place = `${position.getX(i)} ${position.getY(i)} ${position.getZ(i)}`;
    const sum = sums.get(place) ?? new THREE.Vector3();
    sums.set(place, sum);
    return sum.add(own.fromBufferAttribute(normal, i));
  });
  for (const sum of sums.values()) sum.normalize();
  return directions;
}

/** The body, blown up by so much. */
export function _bossGlowHullGeometry(
  body: THREE.BufferGeometry,
  directions: readonly THREE.Vector3[],
  push: number,
): THREE.BufferGeometry {
  const places = new Float32Array(3 * directions.length);
  const place = new THREE.Vector3();
  directions.forEach((direction, i) => {
    place
      .fromBufferAttribute(body.attributes.position, i)
      .addScaledVector(direction, push)
      .toArray(places, 3 * i);
  });
  const hull = new THREE.BufferGeometry().setAttribute('position', new THREE.BufferAttribute(places, 3));
  if (body.index) hull.setIndex(borrow(body.index));
  for (const name of ['skinIndex', 'skinWeight']) hull.setAttribute(name, borrow(body.attributes[name]));
  hull.computeBoundingSphere();
  return hull;
}

/** The same numbers in an attribute of the hull's own: whoever frees an attribute frees its buffer. */
function borrow({ array, itemSize, normalized }: THREE.BufferAttribute | THREE.InterleavedBufferAttribute) {
  return new THREE.BufferAttribute(array, itemSize, normalized);
}
