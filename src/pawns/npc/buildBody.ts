import type { ModelListManager } from '../../datamanagers/scene/ModelListManager';
import type { Character, CharacterList } from '../../loaders/models/CharacterList';
import type { ModelPart } from '../../loaders/models/ModelList';
import type { LoadOptions } from '../../loaders/types';
import { createSkinnedMesh } from '../../platform/scene/createSkinnedMesh';
import { MultiWait } from '../../util/MultiWait';
import { loadSharedMesh, loadSkeleton } from '../loadPart';
import type { NpcPawn } from './NpcPawn';

/** Ahead of the land: a monster strikes whether it has a body yet or not. */
export const NPC_LOAD: LoadOptions = { priority: true, npc: true };

/**
 * Gives a pawn the skeleton, meshes, effects and weapon of its record. `whenComplete` hears when skeleton and meshes
 * have come or failed, and again whenever one that failed has come after all.
 */
export function buildBody(
  pawn: NpcPawn,
  record: Character,
  list: CharacterList,
  models: ModelListManager,
  whenComplete: () => void,
): void {
  const path = list.skeletons[record.skeletonIdx];
  if (!path) {
    whenComplete();
    return;
  }
  loadSkeleton(path, {
    options: NPC_LOAD,
    isWanted: () => !pawn._destroyed,
    missed: whenComplete,
    arrived(skeleton) {
      pawn._setSkeleton(skeleton);
      const allParts = new MultiWait();
      for (const model of record.models) {
        for (const part of models.data.models[model]?.parts ?? []) addPart(pawn, part, models, allParts, whenComplete);
      }
      for (const { boneIdx, effectIdx } of record.effects) addEffect(pawn, boneIdx, list.effects[effectIdx]);
      pawn._attachWeapon(pawn.charIdx, NPC_LOAD);
      allParts.wait(whenComplete);
    },
  });
}

function addPart(pawn: NpcPawn, part: ModelPart, models: ModelListManager, all: MultiWait, whenLate: () => void): void {
  if (part.position || part.rotation || part.scale || part.axisRotation) {
    console.warn('NPC Character part has invalid transform data.');
  }
  const path = models.data.meshes[part.meshIdx];
  if (!path) return;
  const material = models._createMaterial(part.materialIdx);
  let done = all.one();
  loadSharedMesh(path, {
    options: NPC_LOAD,
    isWanted: () => !pawn._destroyed,
    missed() {
      done();
      done = whenLate;
    },
    arrived(geometry) {
      if (geometry.hasAttribute('skinWeight')) {
        const mesh = createSkinnedMesh(geometry, material, pawn.skel!);
        pawn.rootObj.add(mesh);
        pawn._addBoundsGeometry(mesh);
      } else {
        models._attachRigidPart(part, geometry, pawn.skel!, pawn.rootObj);
      }
      done();
    },
  });
}

/** It loops for as long as the pawn lasts. */
function addEffect(pawn: NpcPawn, dummyIdx: number, path: string | undefined): void {
  const { bones, dummies } = pawn.skel!;
  if (!dummies[dummyIdx])
    console.warn('Attempted to add effect to invalid dummy ', dummyIdx, bones.length, dummies.length);
  else if (path) pawn.effects.play(path, dummies[dummyIdx]);
}
