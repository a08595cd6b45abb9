/** How the scene library's WebGL renderer goes about a frame, for a renderer that must make the same picture. */
import * as THREE from 'three';

/** A node that is drawn, as its renderer sees it. */
export interface Drawable extends THREE.Object3D {
  geometry: THREE.BufferGeometry;
  material: THREE.Material;
  /** Skinned meshes have bounds of their own. */
  boundingSphere?: THREE.Sphere | null;
  computeBoundingSphere?(): void;
}

/** What the library tells its kinds of nodes by. */
interface NodeKinds {
  isMesh?: boolean;
  isBone?: boolean;
  isSprite?: boolean;
  isPoints?: boolean;
  isLine?: boolean;
  isLight?: boolean;
  isGroup?: boolean;
  isLOD?: boolean;
}

export type SceneNode = THREE.Object3D & NodeKinds;

export function isDrawable(node: SceneNode): node is Drawable {
  return (node.isMesh ?? node.isSprite ?? node.isPoints ?? node.isLine) === true;
}

/** What decides when a thing is drawn. */
export interface Sortable {
  /** The render order of the nearest group above it, and its own. */
  groupOrder: number;
  renderOrder: number;
  materialId: number;
  /** Of the middle of its bounds, in clip space. */
  z: number;
  id: number;
}

/** Whether one solid thing goes before another: by material, from near to far, the older first. */
export function painter(a: Sortable, b: Sortable): boolean {
  if (a.groupOrder !== b.groupOrder) return a.groupOrder < b.groupOrder;
  if (a.renderOrder !== b.renderOrder) return a.renderOrder < b.renderOrder;
  if (a.materialId !== b.materialId) return a.materialId < b.materialId;
  return a.z !== b.z ? a.z < b.z : a.id < b.id;
}

/** The same for see-through things, sprites among them: from far to near, the older first. */
export function reversePainter(a: Sortable, b: Sortable): boolean {
  if (a.groupOrder !== b.groupOrder) return a.groupOrder < b.groupOrder;
  if (a.renderOrder !== b.renderOrder) return a.renderOrder < b.renderOrder;
  return a.z !== b.z ? a.z > b.z : a.id < b.id;
}

/** In the node's own space; it is culled and sorted by them. */
export function boundsOf(node: Drawable): THREE.Sphere {
  const owner = node.boundingSphere === undefined ? node.geometry : node;
  if (!owner.boundingSphere) owner.computeBoundingSphere!();
  return owner.boundingSphere!;
}

/** A level of detail chooses its children when it is shown the camera; they must be read once, right after. */
export function childrenInSight(node: SceneNode, camera: THREE.Camera): readonly SceneNode[] {
  if (node.isLOD && (node as THREE.LOD).autoUpdate) (node as THREE.LOD).update(camera);
  return node.children;
}

/** It covers what lies behind it and leaves an alpha of 1. Any other blending applies, transparent or not. */
export function isSolid(material: THREE.Material): boolean {
  return !material.transparent && material.blending === THREE.NormalBlending;
}

/** Its back faces are drawn first, then its front faces. */
export function takesTwoPasses(material: THREE.Material): boolean {
  return material.transparent && material.side === THREE.DoubleSide && !material.forceSinglePass;
}

/** A mirror image has its faces wound the other way. */
export function isMirrored({ elements: e }: THREE.Matrix4): boolean {
  return (
    e[0] * (e[5] * e[10] - e[6] * e[9]) - e[4] * (e[1] * e[10] - e[2] * e[9]) + e[8] * (e[1] * e[6] - e[2] * e[5]) < 0
  );
}
