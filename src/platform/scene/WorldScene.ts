import * as THREE from 'three';

/** Where a node stood when its world matrix was last computed. */
interface Pose {
  x: number;
  y: number;
  z: number;
  qx: number;
  qy: number;
  qz: number;
  qw: number;
  sx: number;
  sy: number;
  sz: number;
  /** Grows with every world matrix computed; a child remembers its parent's. */
  stamp: number;
  parentStamp: number;
}

type Posed = THREE.Object3D & { __tbPose?: Pose };

const stockUpdate = THREE.Object3D.prototype.updateMatrixWorld;
let stamps = 0;

/**
 * A scene that can keep its world matrices lazily: only under nodes that moved since its last update.
 *
 * The packaged apps run so, frame by frame; a browser recomputes them all.
 */
export class WorldScene extends THREE.Scene {
  static __tbLazyWorld = false;

  /** The renderer walks a scene once per pass as it is; the mark tells which frames count on it. */
  __tbSinglePass = false;

  override updateMatrixWorld(force?: boolean): void {
    if (WorldScene.__tbLazyWorld && !force) refresh(this, 0);
    else super.updateMatrixWorld(force);
  }
}

function refresh(node: Posed, parentStamp: number): void {
  const pose = (node.__tbPose ??= newPose());
  if (node.matrixAutoUpdate && hasMoved(node, pose)) node.updateMatrix();
  if (node.matrixWorldNeedsUpdate || pose.parentStamp !== parentStamp) {
    pose.parentStamp = parentStamp;
    pose.stamp = ++stamps;
    computeWorldMatrix(node);
  }
  const { children } = node;
  for (let i = 0; i < children.length; i++) if (!children[i].__stillIn) refresh(children[i], pose.stamp);
}

function computeWorldMatrix(node: Posed): void {
  node.matrixWorldNeedsUpdate &&= node.matrixWorldAutoUpdate;
  if (!node.matrixWorldAutoUpdate) return;
  // Skinned meshes, cameras and listeners derive more from their world matrix, each in an update of its own.
  if (node.parent && node.updateMatrixWorld !== stockUpdate) node.updateMatrixWorld(true);
  else if (node.parent) node.matrixWorld.multiplyMatrices(node.parent.matrixWorld, node.matrix);
  else node.matrixWorld.copy(node.matrix);
  node.matrixWorldNeedsUpdate = false;
}

function newPose(): Pose {
  return { x: NaN, y: 0, z: 0, qx: 0, qy: 0, qz: 0, qw: 0, sx: 0, sy: 0, sz: 0, stamp: 0, parentStamp: -1 };
}

/** Compares a node with its last pose, and keeps the new one. */
function hasMoved({ position: p, quaternion: q, scale: s }: Posed, pose: Pose): boolean {
  if (
    p.x === pose.x &&
    p.y === pose.y &&
    p.z === pose.z &&
    q.x === pose.qx &&
    q.y === pose.qy &&
    q.z === pose.qz &&
    q.w === pose.qw &&
    s.x === pose.sx &&
    s.y === pose.sy &&
    s.z === pose.sz
  ) {
    return false;
  }
  pose.x = p.x;
  pose.y = p.y;
  pose.z = p.z;
  pose.qx = q.x;
  pose.qy = q.y;
  pose.qz = q.z;
  pose.qw = q.w;
  pose.sx = s.x;
  pose.sy = s.y;
  pose.sz = s.z;
  return true;
}
