import * as THREE from 'three';
import { insist } from '../../loaders/transfer/insist';
import { mayStillCome } from '../../loaders/transfer/retryPause';
import { LightmapData } from '../../loaders/zones/LightmapData';
import type { SceneTexture } from '../../platform/scene/SceneTexture';

/** Where a part finds its light: in one cell of a square grid over a texture. */
class Data {
  readonly objectsPerRow: number;
  /** Row by row. */
  readonly objectIndex: number;
  readonly texture: SceneTexture;

  constructor(objectsPerRow: number, objectIndex: number, texture: SceneTexture) {
    this.objectsPerRow = objectsPerRow;
    this.objectIndex = objectIndex;
    this.texture = texture;
  }
}
export type LightmapCell = Data;

/** Tells the buildings or the decorations of a chunk where their baked light lies. */
export class LightmapManager {
  static readonly Data = Data;

  readonly data: LightmapData;
  /** Lights what was built without it; there while the file is late. */
  #unlit: (() => void)[] | null = null;
  /** By their number in the file. */
  readonly textures = new Map<number, SceneTexture>();

  constructor(data: LightmapData) {
    this.data = data;
  }

  /**
   * Calls back with nothing where there is no baked light: the objects are lit like everything else then. So they are
   * while it is late; it is asked for as long as the map is kept.
   */
  static load(path: string, callback: (manager: LightmapManager | null) => void, isKept?: () => boolean): void {
    const manager = new LightmapManager(new LightmapData());
    const arrived = (data: LightmapData) => {
      Object.assign(manager.data, data);
      const unlit = manager.#unlit;
      manager.#unlit = null;
      if (unlit) for (const light of unlit) light();
      else callback(manager);
    };
    const missed = (reason: number | Error) => {
      // The loader tells what is wrong with a file that came.
      const status = typeof reason === 'number' ? reason : 0;
      console.warn(`[LightmapManager] failed to load ${path} (status ${status}), rendering unlit`);
      const isLate = mayStillCome(reason);
      if (isLate) manager.#unlit = [];
      callback(isLate ? manager : null);
    };
    insist({ isKept, arrived, missed }, (done, failed) => LightmapData.load(path, done, failed));
  }

  /** Calls back when late light arrives, and never if it was there in time. */
  whenLate(light: () => void): void {
    this.#unlit?.push(light);
  }

  /** Nothing for a part that the file doesn't list. */
  getDataForPart(objectIdx: number, partIdx: number): LightmapCell | null {
    const part = this.data.objects.get(objectIdx)?.parts.get(partIdx);
    const texture = part && this._getTexture(part.lightmapIndex);
    return texture ? new Data(part.objectsPerRow, part.objectIndex, texture) : null;
  }

  _getTexture(textureIdx: number): SceneTexture | undefined {
    const known = this.textures.get(textureIdx);
    const path = this.data.textures[textureIdx];
    if (known || !path) return known;
    const texture = TextureManager.load(path);
    texture.wrapS = texture.wrapT = THREE.ClampToEdgeWrapping;
    this.textures.set(textureIdx, texture);
    return texture;
  }
}

declare global {
  var LightmapManager: typeof import('./LightmapManager').LightmapManager;
}
globalThis.LightmapManager = LightmapManager;
