import { AVTBODYPART } from '#src/constants/avatar';
import type { ModelListManager } from '#src/datamanagers/scene/ModelListManager';
import type { CharPawn } from '../CharPawn';
import { fadeMesh } from './fadeMesh';
import { hairModelFor } from './hairUnderCap';
import { isPartShown } from './hiding';
import { findModel, type PartType } from './partTypes';
import { WornPart } from './WornPart';

const { Hair, Cap } = AVTBODYPART;

/** An avatar's ten slots: what each is asked to wear, and the meshes that have come for it. */
export class Wardrobe {
  /** By `AVTBODYPART`. */
  readonly parts: (WornPart | undefined)[] = [];
  /** Something has come, gone, or been hidden since the avatar's frame last looked. */
  hasChanged = false;
  readonly #pawn: CharPawn;
  /** Each slot's newest request. An older one whose list comes later is dropped. */
  readonly #wanted: ({ id: number; isAnswered: boolean } | undefined)[] = [];
  /** The hair's model: the style, or one of its variants. */
  #hairLoadIdx: number | undefined;

  constructor(pawn: CharPawn) {
    this.#pawn = pawn;
  }

  get isLoading(): boolean {
    return this.#wanted.some((request) => request?.isAnswered === false) || this.parts.some((part) => part?.isLoading);
  }

  /** Needs the skeleton. Calls back when the meshes have been asked for. */
  wear(slot: number, id: number, callback?: () => void): void {
    const request = { id, isAnswered: false };
    this.#wanted[slot] = request;
    const { type, modelIdx } = findModel(this.#pawn.gender, slot, id);
    GDM.get(type.dataName, (list) => {
      if (this.#pawn._destroyed) return;
      request.isAnswered = true;
      if (this.#wanted[slot] === request) this.#setModelPart(list, type, slot, id, modelIdx);
      callback?.();
    });
  }

  /** For a new skeleton: every mesh hung on the old one. */
  wearAllAnew(): void {
    this.takeAllOff();
    this.#wanted.forEach((request, slot) => {
      if (request) this.wear(slot, request.id);
    });
  }

  takeAllOff(): void {
    for (const part of this.parts.splice(0)) part?.takeOff();
  }

  /** Shows, hides and fades the meshes as the avatar's state has it. */
  refresh(): void {
    this.hasChanged = true;
    this.parts.forEach((part, slot) => {
      for (const mesh of part?.meshes ?? []) {
        mesh.visible = isPartShown(this.#pawn, slot);
        fadeMesh(mesh, this.#pawn._stealthFaded);
      }
    });
  }

  #setModelPart(list: ModelListManager, type: PartType, slot: number, id: number, listed: number): void {
    const modelIdx = slot === Hair ? this.#hairModel(id) : listed;
    if (slot === Hair) this.#hairLoadIdx = modelIdx;
    this.parts[slot]?.takeOff();
    const part = new WornPart(slot, id);
    this.parts[slot] = part;

    const model = list.data.models[modelIdx];
    if (model) part.putOn(this.#pawn, list, model.parts, type, () => this.refresh());
    // Nothing worn is no mistake, nor is a variant without any hair.
    else if (modelIdx !== 0 && slot !== Hair) {
      console.warn(`Tried to set avatar part to invalid item (${slot}, ${modelIdx}, ${type.boneIdx})`);
    }
    this.refresh();

    const hair = this.#wanted[Hair];
    if (slot === Cap && hair?.isAnswered && this.#hairModel(hair.id) !== this.#hairLoadIdx) this.wear(Hair, hair.id);
  }

  /** Goes by the cap that is asked for, so that no variant is fetched only to be replaced. */
  #hairModel(style: number): number {
    return hairModelFor(style, this.#wanted[Cap]?.id ?? 0);
  }
}
