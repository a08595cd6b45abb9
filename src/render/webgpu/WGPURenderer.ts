import type * as THREE from 'three';
import type { SceneRenderer } from '../../platform/scene/SceneRenderer';
import { messageOf } from '../../util/text/messageOf';
import { findUnported } from './classify';
import { Gpu } from './Gpu';
import { BC_FEATURE, type DeviceDemands, openDevice } from './openDevice';
import { ScenePass } from './pass/ScenePass';
import { checkPrograms } from './programs/checkPrograms';
import { createStores, type Stores } from './Stores';
import { Surface } from './Surface';

const SMOOTH_SAMPLES = 4;

/**
 * Draws the scenes that the WebGL renderer draws, as they are, into a canvas of its own. What it can't draw it leaves
 * out, and tells its owner.
 */
export class WGPURenderer implements SceneRenderer {
  static readonly findUnported = findUnported;

  readonly isWebGPU = true;
  /** Still WebGL's canvas, which takes all input. */
  readonly domElement: HTMLCanvasElement;
  readonly presentCanvas: HTMLCanvasElement;
  readonly device: GPUDevice;
  readonly adapterInfo: GPUAdapterInfo;
  readonly samples: number;
  /** Whether DXT textures go to the graphics card as they are. */
  readonly bc: boolean;

  onFail: ((reason: string) => void) | undefined;
  /** The last failure, for an owner who comes too late to hear of it. */
  failedReason: string | undefined;

  readonly #stores: Stores;
  readonly #surface: Surface;
  readonly #pass: ScenePass;
  readonly #takesBlocks: boolean;
  #size: [width: number, height: number] = [1, 1];

  /** Rejects with the reason for which this machine is refused. */
  static async create(gl: SceneRenderer, demands: DeviceDemands = {}): Promise<WGPURenderer> {
    const { device, info } = await openDevice(demands);
    try {
      const gpu = new Gpu(device, gl.getContext?.().getContextAttributes()?.antialias ? SMOOTH_SAMPLES : 1);
      await checkPrograms(gpu);
      return new WGPURenderer(gl, gpu, info);
    } catch (error) {
      device.destroy();
      throw error;
    }
  }

  private constructor(gl: SceneRenderer, gpu: Gpu, adapterInfo: GPUAdapterInfo) {
    this.domElement = gl.domElement;
    this.device = gpu.device;
    this.adapterInfo = adapterInfo;
    this.samples = gpu.samples;
    this.bc = gpu.device.features.has(BC_FEATURE);
    this.#takesBlocks = gl.supportsCompressedTextureS3TC();
    gpu.fail = (reason) => {
      this.failedReason = reason;
      this.onFail?.(reason);
    };
    gpu.device.addEventListener('uncapturederror', ({ error }) => this.#trouble('GPU error', error.message));

    this.#stores = createStores(gpu);
    this.#surface = new Surface(gpu, this.#stores.pipelines);
    this.presentCanvas = this.#surface.canvas;
    this.setPixelRatio(gl.getPixelRatio());
    this.#pass = new ScenePass(this.#stores, this.#surface);
  }

  /** Hears of the device's loss, also of one that is past. */
  set onLost(listener: (info: GPUDeviceLostInfo) => void) {
    this.device.lost.then(listener);
  }

  render(root: THREE.Object3D, camera: THREE.Camera): void {
    try {
      this.#pass.renderScene(root, camera);
    } catch (error) {
      this.#trouble('a frame failed', messageOf(error));
    }
  }

  /** Takes effect with the next `render`. */
  clear(color = true, depth = true, _stencil?: boolean): void {
    this.#surface.pending.color ||= color;
    this.#surface.pending.depth ||= depth;
  }

  setSize(width: number, height: number): void {
    this.#size = [width, height];
    this.#surface.resize(width, height);
    // Or what a window gains by growing would take no clicks.
    Object.assign(this.domElement.style, { width: `${width}px`, height: `${height}px` });
  }

  getPixelRatio(): number {
    return this.#surface.pixelRatio;
  }

  setPixelRatio(ratio: number): void {
    this.#surface.pixelRatio = ratio;
    this.#surface.resize(...this.#size);
  }

  getClearColor(target: THREE.Color): THREE.Color {
    return target.copy(this.#surface.clearColor);
  }

  getClearAlpha(): number {
    return this.#surface.clearAlpha;
  }

  setClearColor(color: THREE.ColorRepresentation, alpha = 1): void {
    this.#surface.clearColor.set(color);
    this.#surface.clearAlpha = alpha;
  }

  setViewport(x: number | THREE.Vector4, y = 0, width = 0, height = 0): void {
    if (typeof x === 'number') this.#surface.place(this.#surface.viewport, x, y, width, height);
    else this.setViewport(x.x, x.y, x.z, x.w);
  }

  setScissor(x: number | THREE.Vector4, y = 0, width = 0, height = 0): void {
    if (typeof x === 'number') this.#surface.place(this.#surface.scissor, x, y, width, height);
    else this.setScissor(x.x, x.y, x.z, x.w);
  }

  setScissorTest(on: boolean): void {
    this.#surface.scissorOn = on;
  }

  /** As WebGL answers: should it take over again, it must be able to draw what was loaded meanwhile. */
  supportsCompressedTextureS3TC(): boolean {
    return this.#takesBlocks;
  }

  supportsBlendMinMax(): boolean {
    return true;
  }

  invalidateBundles(): void {
    this.#pass.chunks.invalidateBundles();
  }

  /** For the console: counts since the renderer was made, but for `compiling`, `skins` and what is held. */
  stats() {
    const { gpu, pipelines, textures, groups, skins, ring, slots } = this.#stores;
    const { chunks, encoder } = this.#pass;
    return {
      calls: encoder.calls,
      pipelines: pipelines.count,
      compiling: pipelines.compiling,
      textureUploads: textures.uploads,
      materialGroups: groups.count,
      skins: skins.count,
      dynCapacity: ring.capacity,
      slots: slots.count,
      freeSlots: slots.freeCount,
      chunkBundles: chunks.count,
      chunkRecords: chunks.recorded,
      sweptChunks: chunks.swept,
      staleWhy: { ...chunks.staleWhy },
      warnings: [...gpu.warnings],
    };
  }

  /** WebGL needs no telling what changed meanwhile: it goes by the version of each attribute and texture. */
  destroy(): void {
    this.#pass.chunks.destroy();
    this.presentCanvas.remove();
    this.device.destroy();
  }

  #trouble(kind: string, message: string): void {
    this.#stores.gpu.warnOnce(kind, `${kind}: ${message}`);
    this.#stores.gpu.fail(`${kind}: ${message}`);
  }
}

declare global {
  var WGPURenderer: typeof import('./WGPURenderer').WGPURenderer;
}
globalThis.WGPURenderer = WGPURenderer;
