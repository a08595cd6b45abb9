import * as THREE from 'three';
import type { BinaryReader } from '../../util/BinaryReader';
import { hasSoundNumbers } from '../reading/brokenNumbers';
import { refuseDamage } from '../reading/damage';
import { loadRecord } from '../reading/loadRecord';
import { readPosition } from '../reading/readPosition';
import { readRecords } from '../reading/readRecords';
import type { FailureCallback, LoadOptions } from '../types';

/** A bone or a dummy in its rest pose, relative to its parent; metres. */
export interface Bone {
  /** A bone's number; for dummies, a place in the list of all bones and then all dummies. -1 is the root. */
  parent: number;
  name: string;
  position: THREE.Vector3;
  rotation: THREE.Quaternion;
}

/** A built skeleton, with the nodes that weapons, effects and accessories hang on. */
export interface DummySkeleton extends THREE.Skeleton {
  dummies: THREE.Object3D[];
}

const VERSIONS: Readonly<Record<string, number | undefined>> = { QMD0002: 2, QMD0003: 3 };

/** The bones and attachment points of a body. Everybody who asks for a skeleton shares the record and leaves it as is. */
export class SkeletonData {
  bones: Bone[] = [];
  dummies: Bone[] = [];

  static load(
    path: string,
    callback: (data: SkeletonData) => void,
    errorCallback?: FailureCallback | null,
    options?: LoadOptions,
  ): void {
    loadRecord(path, (file) => SkeletonData._parse(file, path), callback, errorCallback, options);
  }

  static _parse(file: BinaryReader, path: string): SkeletonData {
    const magic = file.readStrLen(7);
    const version = VERSIONS[magic];
    if (!version) throw new Error(`Unexpected QMD magic header ${magic} in ${path}`);

    const data = new SkeletonData();
    data.bones = readRecords(file, file.readUint32(), (_, index) => {
      const parent = file.readUint32();
      return {
        parent: index === 0 ? -1 : parent,
        name: file.readStr(),
        position: readPosition(file),
        rotation: file.readQuatwxyz(),
      };
    });
    // Meshes hang on all of the bones.
    refuseDamage(file);
    data.dummies = readRecords(file, file.readUint32(), () => ({
      name: file.readStr(),
      parent: file.readUint32(),
      position: readPosition(file),
      rotation: version === 3 ? file.readQuatwxyz() : new THREE.Quaternion(),
    }));
    // Motions and meshes name bones by their numbers, so a broken one stays, where its parent is.
    for (const { position, rotation } of [...data.bones, ...data.dummies]) {
      if (!hasSoundNumbers(file, position)) position.set(0, 0, 0);
      if (!hasSoundNumbers(file, rotation)) rotation.identity();
    }
    return data;
  }

  /** Builds a skeleton of its own under the node; where the node stands doesn't matter to the rest pose. */
  create(root: THREE.Object3D): DummySkeleton {
    const rest = new THREE.Group();
    const nodes: THREE.Object3D[] = [];
    const place = <T extends THREE.Object3D>(node: T, { parent, name, position, rotation }: Bone): T => {
      node.name = name;
      node.position.copy(position);
      node.quaternion.copy(rotation);
      // A damaged record may name a parent that isn't there yet: its node hangs on the first bone.
      (nodes[parent] ?? nodes[0] ?? rest).add(node);
      nodes.push(node);
      return node;
    };
    const bones = this.bones.map((bone) => place(new THREE.Bone(), bone));
    const dummies = this.dummies.map((dummy) => place(new THREE.Object3D(), dummy));

    rest.updateMatrixWorld(true);
    const skeleton = Object.assign(new THREE.Skeleton(bones), { dummies });
    if (bones[0]) root.add(bones[0]);
    return skeleton;
  }
}

declare global {
  var SkeletonData: typeof import('./SkeletonData').SkeletonData;
}
globalThis.SkeletonData = SkeletonData;
