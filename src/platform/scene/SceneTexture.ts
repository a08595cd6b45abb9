import * as THREE from 'three';

/** A texture of the game's files: levels of DXT blocks, RGBA or RGB pixels, in the rows' stored order. */
export class SceneTexture extends THREE.CompressedTexture {
  /** Where it was loaded from. */
  path?: string;
  override unpackAlignment = 1;
}

const holdsRGB = ({ format }: SceneTexture) => (format as number) === THREE.RGBFormat;

// The scene library takes a compressed texture of any format but RGBA for blocks, so RGB must call itself data.
Object.defineProperties(SceneTexture.prototype, {
  isCompressedTexture: derived((texture) => !holdsRGB(texture)),
  isDataTexture: derived(holdsRGB),
  internalFormat: derived((texture) => (holdsRGB(texture) ? 'RGB8' : null)),
});

/** A property that the library's constructors try to set. */
function derived(get: (texture: SceneTexture) => unknown): PropertyDescriptor & ThisType<SceneTexture> {
  return {
    get() {
      return get(this);
    },
    set() {},
  };
}
