import * as THREE from 'three';
import { AVTBODYPART } from '#src/constants/avatar';
import type { ModelListManager } from '#src/datamanagers/scene/ModelListManager';
import type { MeshGeometry } from '#src/loaders/models/Mesh';
import type { ModelPart } from '#src/loaders/models/ModelList';
import { createSkinnedMesh } from '#src/platform/scene/createSkinnedMesh';
import { loadOwnMesh, loadSharedMesh } from '../../loadPart';
import type { Pawn } from '../../Pawn';
import { fadeMesh } from './fadeMesh';
import type { PartType } from './partTypes';

export type WornMesh = THREE.Mesh<MeshGeometry, THREE.Material>;

/** Hair is cut and wings beat in their own buffers; all else is one geometry for the whole crowd. */
const WRITTEN_INTO: readonly number[] = [AVTBODYPART.Hair, AVTBODYPART.Back];

/** What one slot wears, from the moment it is asked for until it is taken off. What lands after that is dropped. */
export class WornPart {
  /** The item's number; of hair the style, whichever variant is drawn; of a full-body set the flagged number. */
  readonly id: number;
  /** In the order of their arrival. */
  readonly meshes: WornMesh[] = [];
  /** Meshes that have neither come nor failed yet. */
  readonly #awaited = new Set<ModelPart>();
  readonly #ownsGeometry: boolean;
  #isOff = false;

  constructor(slot: number, id: number) {
    this.id = id;
    this.#ownsGeometry = WRITTEN_INTO.includes(slot);
  }

  get isLoading(): boolean {
    return this.#awaited.size > 0;
  }

  /** Around the meshes that have come, each taken in its own space. */
  get bounds(): THREE.Box3 | null {
    const box = new THREE.Box3();
    for (const { geometry } of this.meshes) {
      if (!geometry.boundingBox) geometry.computeBoundingBox();
      box.union(geometry.boundingBox!);
    }
    return box.isEmpty() ? null : box;
  }

  /** Hangs each mesh on the body when it has come. Tells of each that lands, or fails to. */
  putOn(pawn: Pawn, list: ModelListManager, parts: readonly ModelPart[], type: PartType, onNews: () => void): void {
    const load = this.#ownsGeometry ? loadOwnMesh : loadSharedMesh;
    for (const part of parts) {
      const path = list.data.meshes[part.meshIdx];
      if (!path) continue;
      this.#awaited.add(part);
      const settled = () => {
        this.#awaited.delete(part);
        onNews();
      };
      const arrived = (geometry: MeshGeometry) => {
        this.meshes.push(hang(pawn, geometry, list, part, type));
        settled();
      };
      load(path, { isWanted: () => !this.#isOff, arrived, missed: settled });
    }
  }

  takeOff(): void {
    this.#isOff = true;
    this.#awaited.clear();
    for (const mesh of this.meshes.splice(0)) {
      mesh.removeFromParent();
      fadeMesh(mesh, false);
      if (this.#ownsGeometry) mesh.geometry.dispose();
    }
  }
}

/** On a bone, else on a dummy, else skinned to the whole skeleton. */
function hang(pawn: Pawn, geometry: MeshGeometry, list: ModelListManager, part: ModelPart, type: PartType): WornMesh {
  const skel = pawn.skel!;
  const { materialIdx, boneIndex = type.boneIdx, dummyIndex = type.dummyIdx } = part;
  const hanger = skel.bones[boneIndex ?? -1] ?? skel.dummies[dummyIndex ?? -1];
  const isSkinned = !hanger && geometry.hasAttribute('skinWeight');
  const mesh = isSkinned
    ? createSkinnedMesh(geometry, list._createMaterial(materialIdx), skel)
    : new THREE.Mesh(geometry, list._createRigidMaterial(materialIdx));
  // It lies where what it hangs on lies.
  mesh.matrixAutoUpdate = false;
  mesh.matrixWorldNeedsUpdate = true;
  (hanger ?? pawn.rootObj).add(mesh);
  if (isSkinned) pawn._addBoundsGeometry(mesh);
  return mesh as WornMesh;
}
