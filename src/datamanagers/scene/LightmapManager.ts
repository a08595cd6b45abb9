import * as THREE from 'three';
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
  /** By their number in the file. */
  readonly textures = new Map<number, SceneTexture>();

  constructor(data: LightmapData) {
    this.data = data;
  }

  /** Calls back with nothing where there is no baked light: the objects are lit like everything else then. */
  static load(path: string, callback: (manager: LightmapManager | null) => void): void {
    LightmapData.load(
      path,
      (data) => callback(new LightmapManager(data)),
      (reason) => {
        // The loader tells what is wrong with a file that came.
        const status = typeof reason === 'number' ? reason : 0;
        console.warn(`[LightmapManager] failed to load ${path} (status ${status}), rendering unlit`);
        callback(null);
      },
    );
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
