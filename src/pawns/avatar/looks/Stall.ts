/*
 * Stands a shop's model under a pawn's root, and swaps or removes it as the shop changes. `putUp`
 * notes the wanted look and builds once the model list is there. `takeDown` sets the index to -1,
 * so a request that still waits no longer matches and builds nothing. The diamond look is the base
 * model in repainted copies of its materials.
 */
import type * as THREE from 'three';
import type { ModelListManager } from '#src/datamanagers/scene/ModelListManager';
import { isDiamondShopType } from '#src/gamedata/trade/stalls/shopTypes';
import { releaseModel } from '../../releaseModel';
import { VENDING_DIAMOND_TEXTURE, VENDING_MODEL_BASE, VENDING_MODEL_COUNT } from './stallModels';

/** The diamond copy of each stall material, for all stalls. */
const _vendingDiamondMaterials = new Map<THREE.Material, THREE.Material>();

/** The model that stands in the place of a player who runs a shop. The last request wins. */
export class Stall {
  vendingObj: THREE.Object3D | null = null;
  /** -1 while there is no stall. */
  _vendingModelIdx = -1;
  _vendingDiamond = false;
  readonly #root: THREE.Object3D;

  constructor(root: THREE.Object3D) {
    this.#root = root;
  }

  get isUp(): boolean {
    return this._vendingModelIdx >= 0;
  }

  putUp(shopType: number): void {
    const isDiamond = isDiamondShopType(shopType);
    // The diamond and types outside 0 to 2 take the base model: 2 gives 20 + 2 = 22, but 77 gives
    // 20.
    const hasLook = !isDiamond && shopType >= 0 && shopType < VENDING_MODEL_COUNT;
    const modelIdx = VENDING_MODEL_BASE + (hasLook ? shopType : 0);
    this._vendingModelIdx = modelIdx;
    this._vendingDiamond = isDiamond;
    GDM.get('fielditem_models', (list) => {
      if (this._vendingModelIdx === modelIdx && this._vendingDiamond === isDiamond) this.#build(list);
    });
  }

  takeDown(): void {
    this._vendingModelIdx = -1;
    this.#removeModel();
  }

  #build(list: ModelListManager): void {
    let modelIdx = this._vendingModelIdx;
    if (!list.data.models[modelIdx]) {
      console.warn(`No vending model at index ${modelIdx}; using the default stall.`);
      modelIdx = VENDING_MODEL_BASE;
    }
    // The old model goes first, as several requests for the same look may all pass the check in
    // `putUp`, and one stall must remain.
    this.#removeModel();
    if (!list.data.models[modelIdx]) return;
    const paint = this._vendingDiamond ? _diamondStallMaterial : undefined;
    this.vendingObj = list.createForStatic(modelIdx, null, 0, undefined, paint);
    this.#root.add(this.vendingObj);
  }

  #removeModel(): void {
    if (this.vendingObj) releaseModel(this.vendingObj.removeFromParent());
    this.vendingObj = null;
  }
}

/**
 * The source is cloned and not repainted, since usual stalls may wear it too.
 */
function _diamondStallMaterial(source: THREE.Material): THREE.Material {
  let copy = _vendingDiamondMaterials.get(source);
  if (!copy) {
    copy = Object.assign(source.clone(), { map: TextureManager.load(VENDING_DIAMOND_TEXTURE) });
    _vendingDiamondMaterials.set(source, copy);
  }
  return copy;
}
