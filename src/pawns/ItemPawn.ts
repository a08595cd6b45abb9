import type { Object3D } from 'three';
import { ObjectAnimator } from '../animators/ObjectAnimator';
import type { ModelListManager } from '../datamanagers/scene/ModelListManager';
import type { ItemObject } from '../objects/ItemObject';
import { hangSprite } from './hangSprite';
import { Pawn } from './Pawn';
import { releaseModel } from './releaseModel';

/** Metres above the ground, and window pixels from there. */
const LABEL_HEIGHT = 0.5;
const LABEL_OFFSET_Y = -36;

/** An item, or money, on the ground: its model, which drops once, and its name. */
export class ItemPawn extends Pawn {
  declare owner: ItemObject | null;
  _dropAnim: ObjectAnimator | null = null;
  #model: Object3D | null = null;

  constructor(go?: ItemObject | null) {
    super();
    this.owner = go ?? null;
  }

  /** Takes a number in the list of ground models. */
  setModel(modelIdx: number, callback?: () => void): void {
    GDM.get('fielditem_models', (models) => {
      if (!this._destroyed) this._setModel(models, modelIdx);
      callback?.();
    });
  }

  _setModel(modelMgr: ModelListManager, modelIdx: number): void {
    const model = modelMgr.createForStatic(modelIdx);
    this.#model = model;
    this.rootObj.add(model);
    GDM.get('fielditem_ani', (motion) => {
      if (this._destroyed) return;
      const drop = new ObjectAnimator(model, motion);
      drop.loop = 1;
      drop.on('finish', () => {
        // The step that ends a motion poses nothing, and a slow frame would leave the thing in the air.
        drop.update(0);
        drop.stop();
      });
      drop.play();
      this._dropAnim = drop;
    });
  }

  createNamePlate(): void {
    if (!this.owner) return;
    this.nameTag?.removeFromParent().renderSprite.material.dispose();
    const texture = ui.createNamePlate(this.owner);
    const { width, height } = texture.image as HTMLCanvasElement;
    this.nameTag = hangSprite(this.rootObj, texture, LABEL_HEIGHT, LABEL_OFFSET_Y);
    this.nameTag.scale.set(width, height, 1);
    this.nameTag.plateOwner = this.owner;
    this.nameTag.alwaysShowPlate = true;
  }

  override destroy(): void {
    if (this._destroyed) return;
    this._dropAnim?.stop();
    this._dropAnim = null;
    if (this.#model) releaseModel(this.#model);
    super.destroy();
  }
}

declare global {
  var ItemPawn: typeof import('./ItemPawn').ItemPawn;
}
globalThis.ItemPawn = ItemPawn;
