import * as THREE from 'three';
import { config } from '../../config';
import { insist, type Wish } from '../../loaders/transfer/insist';
import type { SceneTexture } from '../../platform/scene/SceneTexture';
import { normalizePath } from '../../util/normalizePath';
import { shrinkTexture } from './shrinkTexture';

type TextureCallback = (texture?: SceneTexture) => void;

/**
 * One texture for each path, shared by all materials. It is handed out at once and empty, and filled when its file has
 * arrived; devices of the low tier get a smaller copy of the file where the host has one.
 */
export class _TextureManager {
  /** By normalised path. A map that is torn down takes out what only it used. */
  readonly _cachedTextures = new Map<string, SceneTexture>();
  /** While two screens share the memory of a phone, new textures come out one size smaller. */
  shrinkNewTextures = false;
  readonly #awaited = new Set<string>();

  /** Whether a texture that was handed out still waits for its file. */
  get isLoading(): boolean {
    return this.#awaited.size > 0;
  }

  /** A known texture calls back within the call, with nothing: it may still be empty. */
  load(path: string, callback?: TextureCallback): SceneTexture {
    const key = normalizePath(path);
    const known = this._cachedTextures.get(key);
    if (known) {
      callback?.();
      return known;
    }

    const shrink = this.shrinkNewTextures;
    this.#awaited.add(key);
    const settle = () => void this.#awaited.delete(key);
    const finish = (source?: SceneTexture) => {
      settle();
      if (source && shrink) shrinkTexture(source);
      if (source && source !== texture) adoptTexture(texture, source);
      callback?.(source && texture);
    };
    const wish = {
      isKept: () => this._cachedTextures.get(key) === texture,
      arrived: finish,
      missed: (reason: number | Error) => (typeof reason === 'number' ? settle() : finish()),
    };
    const lowPath = LowTextures.lowPathFor(key);
    let fellBack = false;
    const fallBack = () => {
      if (fellBack) return;
      fellBack = true;
      LowTextures.reportFailure(key);
      loadInFull(path, wish);
    };
    const texture: SceneTexture = lowPath
      ? DDS.load(lowPath, (copy) => (copy ? finish(copy) : fallBack()), true, fallBack)
      : loadInFull(path, wish);
    applyDefaults(texture);
    if (APPLE_MOBILE && !config.webgpu) texture.onUpdate = releasePixels;
    this._cachedTextures.set(key, texture);
    return texture;
  }
}

/** Answers the texture of the first try; a later one arrives in a texture of its own. */
function loadInFull(path: string, wish: Wish<SceneTexture>): SceneTexture {
  const tries: SceneTexture[] = [];
  insist(wish, (done, failed) => {
    const read = (texture?: SceneTexture) => (texture ? done(texture) : failed(new Error(`${path} can't be shown`)));
    const texture = DDS.load(path, read, undefined, failed);
    applyDefaults(texture);
    tries.push(texture);
  });
  return tries[0];
}

function applyDefaults(texture: SceneTexture): void {
  texture.minFilter = THREE.LinearFilter;
  texture.magFilter = THREE.LinearFilter;
  texture.wrapS = THREE.RepeatWrapping;
  texture.wrapT = THREE.RepeatWrapping;
}

/** Moves a file's pixels into the texture that the materials hold, and leaves what its users have set on it. */
function adoptTexture(texture: SceneTexture, source: SceneTexture): void {
  texture.image = source.image;
  texture.mipmaps = source.mipmaps;
  texture.format = source.format;
  texture.path = source.path;
  if (source.minFilter !== THREE.LinearFilter) texture.minFilter = source.minFilter;
  if (source.wrapS !== THREE.RepeatWrapping) {
    texture.wrapS = source.wrapS;
    texture.wrapT = source.wrapT;
  }
  texture.needsUpdate = true;
}

/** Lets go of pixels that the graphics card has; nothing on these devices uploads a texture twice. */
function releasePixels(texture: THREE.Texture): void {
  texture.mipmaps = [];
}

declare global {
  var TextureManager: _TextureManager;
}
globalThis.TextureManager = new _TextureManager();
