import * as THREE from 'three';
import type { Gpu } from '../Gpu';
import { BC_FEATURE } from '../openDevice';
import type { MaterialGroup } from './MaterialGroups';
import { Mipmapper } from './Mipmapper';
import { gpuFormatOf, type Level, PLAIN_FORMAT, writeLevels } from './writeLevels';

/** A texture on the graphics card. */
export interface TextureEntry {
  /** Later entries have higher ones. */
  readonly id: number;
  readonly tex: GPUTexture;
  readonly view: GPUTextureView;
  readonly sampler: GPUSampler;
  /** 1 where the alpha of its texels doesn't count. */
  readonly opaque: number;
  /** The bind groups in which it is the youngest texture: they go with it. */
  readonly groups: MaterialGroup[];
  /** The scene texture's, when it was last uploaded. */
  version: number;
  /** It was replaced or disposed of. */
  retired: boolean;
}

type Picture = HTMLCanvasElement | HTMLImageElement | ImageBitmap | OffscreenCanvas;

const ADDRESS_MODES: Readonly<Record<THREE.Wrapping, GPUAddressMode>> = {
  [THREE.RepeatWrapping]: 'repeat',
  [THREE.MirroredRepeatWrapping]: 'mirror-repeat',
  [THREE.ClampToEdgeWrapping]: 'clamp-to-edge',
};

/** The filter within a level, and the one between levels. */
const MIN_FILTERS: Readonly<Record<THREE.MinificationTextureFilter, [GPUFilterMode, GPUMipmapFilterMode?]>> = {
  [THREE.NearestFilter]: ['nearest'],
  [THREE.LinearFilter]: ['linear'],
  [THREE.NearestMipmapNearestFilter]: ['nearest', 'nearest'],
  [THREE.NearestMipmapLinearFilter]: ['nearest', 'linear'],
  [THREE.LinearMipmapNearestFilter]: ['linear', 'nearest'],
  [THREE.LinearMipmapLinearFilter]: ['linear', 'linear'],
};

/** Uploads each texture of the scene when it is first drawn, and again when it has changed. */
export class Textures {
  /** For a material without a map. */
  readonly WHITE: TextureEntry;
  /** What WebGL reads from a texture that hasn't arrived: one empty texel. */
  readonly BLACK: TextureEntry;
  uploads = 0;
  readonly #gpu: Gpu;
  readonly #entries = new WeakMap<THREE.Texture, TextureEntry>();
  readonly #samplers = new Map<string, GPUSampler>();
  #mipmapper: Mipmapper | undefined;
  #made = 0;

  constructor(gpu: Gpu) {
    this.#gpu = gpu;
    this.WHITE = this.#solid(255);
    this.BLACK = this.#solid(0);
  }

  /** A texture that is painted anew in the same size keeps its entry, and so its bind groups. */
  texEntry(texture: THREE.Texture): TextureEntry {
    const old = this.#entries.get(texture);
    if (old?.version === texture.version) return old;
    // The library shows nothing of a texture that was never marked for upload.
    const entry = texture.version > 0 ? this.#upload(texture, old) : undefined;
    if (!entry) return old ?? this.BLACK;
    entry.version = texture.version;
    if (entry === old) return entry;

    this.uploads++;
    this.#entries.set(texture, entry);
    if (old) retire(old);
    else texture.addEventListener('dispose', this.#onTextureDispose);
    return entry;
  }

  readonly #onTextureDispose = ({ target }: { target: THREE.Texture }): void => {
    target.removeEventListener('dispose', this.#onTextureDispose);
    retire(this.#entries.get(target)!);
    this.#entries.delete(target);
  };

  #upload(texture: THREE.Texture, old?: TextureEntry): TextureEntry | undefined {
    const { device, queue } = this.#gpu;
    const stored = texture.mipmaps as Level[] | undefined;
    const image = texture.image as Level | Picture | null;
    const levels = stored?.[0]?.data ? stored : image && 'data' in image && image.data ? [image] : undefined;
    const source = levels?.[0] ?? (imageReady(image) ? image : undefined);
    if (!source?.width || !source.height) return undefined;

    const { width, height } = source;
    const format = levels ? gpuFormatOf(texture.format, levels[0], device.features.has(BC_FEATURE)) : PLAIN_FORMAT;
    const makesLevels = levels !== stored && texture.generateMipmaps && MIN_FILTERS[texture.minFilter].length > 1;
    const levelCount = makesLevels ? 1 + Math.floor(Math.log2(Math.max(width, height))) : (levels?.length ?? 1);
    const sampler = this.#samplerFor(texture);
    const opaque = texture.format === THREE.RGB_S3TC_DXT1_Format ? 1 : 0;
    const fits =
      old?.tex.width === width &&
      old.tex.height === height &&
      old.tex.format === format &&
      old.tex.mipLevelCount === levelCount &&
      old.sampler === sampler &&
      old.opaque === opaque;
    const entry = fits ? old : this.#newEntry(source, format, levelCount, sampler, opaque);

    if (levels) writeLevels(queue, entry.tex, levels, texture.format);
    else {
      queue.copyExternalImageToTexture(
        { source: source as Picture, flipY: texture.flipY },
        { texture: entry.tex, premultipliedAlpha: texture.premultiplyAlpha },
        [width, height],
      );
    }
    if (makesLevels) (this.#mipmapper ??= new Mipmapper(this.#gpu)).fill(entry.tex);
    return entry;
  }

  #newEntry(
    { width, height }: Level | Picture,
    format: GPUTextureFormat,
    mipLevelCount: number,
    sampler: GPUSampler,
    opaque: number,
  ): TextureEntry {
    const { TEXTURE_BINDING, COPY_DST, RENDER_ATTACHMENT } = GPUTextureUsage;
    // Pictures and smaller levels are drawn into it.
    const usage = TEXTURE_BINDING | COPY_DST | (format === PLAIN_FORMAT ? RENDER_ATTACHMENT : 0);
    const tex = this.#gpu.device.createTexture({ size: [width, height], format, mipLevelCount, usage });
    return { id: this.#made++, tex, view: tex.createView(), sampler, opaque, groups: [], version: 0, retired: false };
  }

  #samplerFor({ magFilter, minFilter, wrapS, wrapT }: THREE.Texture): GPUSampler {
    const key = `${magFilter} ${minFilter} ${wrapS} ${wrapT}`;
    let sampler = this.#samplers.get(key);
    if (!sampler) {
      const [within, between] = MIN_FILTERS[minFilter];
      sampler = this.#gpu.device.createSampler({
        magFilter: magFilter === THREE.NearestFilter ? 'nearest' : 'linear',
        minFilter: within,
        mipmapFilter: between,
        lodMaxClamp: between ? undefined : 0,
        addressModeU: ADDRESS_MODES[wrapS],
        addressModeV: ADDRESS_MODES[wrapT],
      });
      this.#samplers.set(key, sampler);
    }
    return sampler;
  }

  #solid(byte: number): TextureEntry {
    const texel = { data: new Uint8Array(4).fill(byte), width: 1, height: 1 };
    const entry = this.#newEntry(texel, PLAIN_FORMAT, 1, this.#gpu.device.createSampler(), 0);
    writeLevels(this.#gpu.queue, entry.tex, [texel], THREE.RGBAFormat);
    return entry;
  }
}

function imageReady(image: unknown): image is Picture {
  if (image instanceof HTMLImageElement) return image.complete && image.naturalWidth > 0;
  return image instanceof HTMLCanvasElement || image instanceof ImageBitmap || image instanceof OffscreenCanvas;
}

function retire(entry: TextureEntry): void {
  entry.retired = true;
  entry.groups.length = 0;
  entry.tex.destroy();
}
