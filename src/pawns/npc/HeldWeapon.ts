import * as THREE from 'three';
import { DummyIndex } from '../../constants/avatar';
import { NPC_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { LoadOptions } from '../../loaders/types';
import { loadSharedMesh } from '../loadPart';
import type { Pawn } from '../Pawn';

/** The weapon that a row of the NPC table puts into its creature's hands. */
export class HeldWeapon {
  readonly #pawn: Pawn;
  #meshes: THREE.Mesh[] = [];

  constructor(pawn: Pawn) {
    this.#pawn = pawn;
  }

  /** Takes the place of an earlier one, even of one that is still on its way. */
  attach(charIdx: number, options?: LoadOptions): void {
    for (const mesh of this.#meshes) mesh.removeFromParent();
    const meshes: THREE.Mesh[] = [];
    this.#meshes = meshes;
    const isWanted = () => this.#meshes === meshes && !this.#pawn._destroyed;

    GDM.get('list_npc', 'itm_weapon', (table, weapons) => {
      const weaponNo = cellNumbers(table.row(charIdx))[NPC_DATA.WEAPON_ITEM];
      if (!weaponNo) return;
      for (const { dummyIndex, meshIdx, materialIdx } of weapons.data.models[weaponNo]?.parts ?? []) {
        const dummy = this.#pawn.skel?.dummies[dummyIndex ?? DummyIndex.RightHand];
        const path = weapons.data.meshes[meshIdx];
        if (!dummy || !path) continue;
        const arrived = (geometry: THREE.BufferGeometry) => {
          const mesh = new THREE.Mesh(geometry, weapons._createRigidMaterial(materialIdx));
          dummy.add(mesh);
          meshes.push(mesh);
        };
        loadSharedMesh(path, { options, isWanted, arrived });
      }
    });
  }
}
