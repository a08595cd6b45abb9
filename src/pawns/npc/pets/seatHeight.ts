import * as THREE from 'three';
import { AVTBODYPART } from '#src/constants/avatar';
import type { CharPawn } from '../../avatar/CharPawn';

/** Under the middle of a pet's haunches and paws, in its own units. Not near the rim, where a pauldron's peak would lift it. */
const SEAT_SAMPLES = [-0.067, 0, 0.067].flatMap((y) => [-0.033, 0.033].map((x) => new THREE.Vector2(x, y)));
const UNDER_THE_SEAT = [AVTBODYPART.Body, AVTBODYPART.Arms];
/** A triangle that covers less than this, seen from above, stands on edge. */
const NO_AREA = 1e-12;

const ORIGIN = new THREE.Vector2();
const seats = SEAT_SAMPLES.map(() => new THREE.Vector2());
const seatBox = new THREE.Box2();
const local = new THREE.Matrix4();
const skinning: THREE.Matrix4[] = [];
const [atRest, moved, sum] = [new THREE.Vector3(), new THREE.Vector3(), new THREE.Vector3()];
const [a, b, c] = [new THREE.Vector3(), new THREE.Vector3(), new THREE.Vector3()];
let posed = new Float32Array(0);

/**
 * How high the owner's clothes reach under a seat, in the space of the owner's root and in this frame's pose; null when
 * nothing is there. It skins every vertex of body and arms: not for every frame.
 */
export function seatHeight(owner: CharPawn, middle: THREE.Vector2Like, turn: number, petScale: number): number | null {
  const { skel } = owner;
  if (!skel || skel.boneInverses.length !== skel.bones.length) return null;
  poseBones(skel, owner.rootObj);
  for (let i = 0; i < seats.length; i++) {
    seats[i].copy(SEAT_SAMPLES[i]).multiplyScalar(petScale).rotateAround(ORIGIN, turn).add(middle);
  }
  seatBox.setFromPoints(seats);

  let highest = -Infinity;
  for (const slot of UNDER_THE_SEAT) {
    for (const mesh of owner.modelParts[slot]?.meshes ?? []) {
      if (!(mesh instanceof THREE.SkinnedMesh) || mesh.skeleton !== skel) continue;
      if (poseVertices(mesh)) highest = Math.max(highest, topOf(mesh.geometry));
    }
  }
  return highest > -Infinity ? highest : null;
}

/** From the bones' own values: their world matrices still hold the last frame's pose. */
function poseBones({ bones, boneInverses }: THREE.Skeleton, root: THREE.Object3D): void {
  for (let i = 0; i < bones.length; i++) {
    skinning[i] ??= new THREE.Matrix4();
    skinning[i].copy(boneInverses[i]);
    for (let node: THREE.Object3D | null = bones[i]; node && node !== root; node = node.parent) {
      skinning[i].premultiply(local.compose(node.position, node.quaternion, node.scale));
    }
  }
}

/** Into `posed`, as the graphics card would; false for a mesh that lacks what it takes. */
function poseVertices({ geometry, bindMatrix, skeleton }: THREE.SkinnedMesh): boolean {
  const { position, skinIndex, skinWeight } = geometry.attributes;
  if (!position || !skinIndex || !skinWeight) return false;
  if (posed.length < 3 * position.count) posed = new Float32Array(3 * position.count);
  for (let vertex = 0; vertex < position.count; vertex++) {
    atRest.fromBufferAttribute(position, vertex).applyMatrix4(bindMatrix);
    sum.set(0, 0, 0);
    let weights = 0;
    for (let i = 0; i < skinWeight.itemSize; i++) {
      const weight = skinWeight.getComponent(vertex, i);
      const bone = skinIndex.getComponent(vertex, i);
      if (weight === 0 || bone >= skeleton.bones.length) continue;
      sum.addScaledVector(moved.copy(atRest).applyMatrix4(skinning[bone]), weight);
      weights += weight;
    }
    sum.divideScalar(weights || 1).toArray(posed, 3 * vertex);
  }
  return true;
}

function topOf({ index, attributes }: THREE.BufferGeometry): number {
  const { min, max } = seatBox;
  let highest = -Infinity;
  for (let i = 0; i + 2 < (index ?? attributes.position).count; i += 3) {
    a.fromArray(posed, 3 * (index?.getX(i) ?? i));
    b.fromArray(posed, 3 * (index?.getX(i + 1) ?? i + 1));
    c.fromArray(posed, 3 * (index?.getX(i + 2) ?? i + 2));
    if (Math.max(a.x, b.x, c.x) < min.x || Math.min(a.x, b.x, c.x) > max.x) continue;
    if (Math.max(a.y, b.y, c.y) < min.y || Math.min(a.y, b.y, c.y) > max.y) continue;
    for (const seat of seats) highest = Math.max(highest, heightInTriangle(seat));
  }
  return highest;
}

function heightInTriangle({ x, y }: THREE.Vector2): number {
  const area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
  if (Math.abs(area) < NO_AREA) return -Infinity;
  const ofB = ((x - a.x) * (c.y - a.y) - (c.x - a.x) * (y - a.y)) / area;
  const ofC = ((b.x - a.x) * (y - a.y) - (x - a.x) * (b.y - a.y)) / area;
  const ofA = 1 - ofB - ofC;
  return ofA >= 0 && ofB >= 0 && ofC >= 0 ? ofA * a.z + ofB * b.z + ofC * c.z : -Infinity;
}
