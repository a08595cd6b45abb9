import * as THREE from 'three';
import { type Accessory, PetCosmetics } from '#src/gamedata/pets/PetCosmetics';
import { LitMaterial } from '#src/platform/scene/LitMaterial';
import { loadOwnMesh } from '../../loadPart';
import type { SkelAnimPawn } from '../../SkelAnimPawn';

type Painted = THREE.Mesh<THREE.BufferGeometry, LitMaterial>;

/** What a pet's pawn wears: accessories on its dummies, and an outfit, which is another texture on its body. */
export class PetDress {
  readonly #pawn: SkelAnimPawn;
  #worn: readonly number[] = [];
  /** A new list for each dressing: a mesh that was asked for with an older one is dropped. */
  #accessories: Painted[] = [];
  /** The materials that all pets of the kind share, by the body meshes that wear a copy for now. */
  readonly #bare = new Map<Painted, LitMaterial>();

  constructor(pawn: SkelAnimPawn) {
    this.#pawn = pawn;
  }

  /** Head, back, accessory and outfit. It waits for the skeleton. */
  wear(worn: readonly number[]): void {
    this.#worn = worn;
    this.#pawn._waitSkeleton(() => this.refit());
  }

  /** Dresses it anew, as when its body has come. */
  refit(): void {
    if (!this.#pawn.skel) return;
    this.takeOff();
    const [head, back, extra, outfit] = this.#worn;
    for (const id of [head, back, extra]) {
      const accessory = PetCosmetics.accessory(id);
      if (accessory) this.#hang(accessory);
    }
    const cloth = PetCosmetics.cloth(outfit);
    if (cloth) this.#paintBody(TextureManager.load(cloth.texture));
  }

  takeOff(): void {
    for (const mesh of this.#accessories) {
      mesh.removeFromParent();
      mesh.geometry.dispose();
      mesh.material.dispose();
    }
    this.#accessories = [];
    for (const [mesh, shared] of this.#bare) {
      mesh.material.dispose();
      mesh.material = shared;
    }
    this.#bare.clear();
  }

  #hang({ name, dummy: dummyIdx, scale, pieces }: Accessory): void {
    const dummy = this.#pawn.skel!.dummies[dummyIdx];
    if (!dummy) {
      console.warn('Pet accessory', name, 'wants dummy', dummyIdx, 'which this skeleton does not have');
      return;
    }
    const meshes = this.#accessories;
    for (const { mesh: path, texture, alphaTest, transparent } of pieces) {
      const map = TextureManager.load(texture);
      const arrived = (geometry: THREE.BufferGeometry) => {
        const material = Object.assign(new LitMaterial(), { map, alphaTest, transparent, side: THREE.DoubleSide });
        const mesh = new THREE.Mesh(geometry, material);
        mesh.scale.setScalar(scale);
        dummy.add(mesh);
        meshes.push(mesh);
      };
      loadOwnMesh(path, { isWanted: () => this.#accessories === meshes, arrived });
    }
  }

  #paintBody(map: THREE.Texture): void {
    for (const child of this.#pawn.rootObj.children) {
      if (!(child instanceof THREE.SkinnedMesh)) continue;
      const body: Painted = child;
      this.#bare.set(body, body.material);
      body.material = Object.assign(body.material.clone(), { map });
    }
  }
}
