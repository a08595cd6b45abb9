import { TEXTURE_SLOTS } from './programs/prefixes';

export const DEPTH_FORMAT = 'depth24plus';

/** The number of each bind group, in every program that draws a scene. */
export const GROUP = { FRAME: 0, OBJECT: 1, MATERIAL: 2, BONES: 3 } as const;

/** What all parts of the renderer share: the device, the shapes of its bind groups, and the way to complain. */
export class Gpu {
  readonly device: GPUDevice;
  readonly queue: GPUQueue;
  readonly format = navigator.gpu.getPreferredCanvasFormat();
  /** For each pixel: 1 or 4. */
  readonly samples: number;
  readonly layouts: Record<'uniform' | 'ring' | 'material' | 'bones', GPUBindGroupLayout>;
  /** The keys of the warnings given. */
  readonly warnings = new Set<string>();
  /** Hears of whatever leaves the picture incomplete. */
  fail: (reason: string) => void = () => {};
  readonly #modules = new Map<string, GPUShaderModule>();

  constructor(device: GPUDevice, samples: number) {
    this.device = device;
    this.queue = device.queue;
    this.samples = samples;

    const { VERTEX, FRAGMENT } = GPUShaderStage;
    const layout = (visibility: number, ...entries: Partial<GPUBindGroupLayoutEntry>[]) =>
      device.createBindGroupLayout({ entries: entries.map((entry, binding) => ({ binding, visibility, ...entry })) });
    const slots = Array.from({ length: TEXTURE_SLOTS }, () => [{ sampler: {} }, { texture: {} }]).flat();
    this.layouts = {
      uniform: layout(VERTEX | FRAGMENT, { buffer: {} }),
      ring: layout(VERTEX | FRAGMENT, { buffer: { hasDynamicOffset: true } }),
      material: layout(FRAGMENT, { buffer: {} }, ...slots),
      bones: layout(VERTEX, { buffer: { type: 'read-only-storage', hasDynamicOffset: true } }),
    };
  }

  moduleFor(code: string): GPUShaderModule {
    let module = this.#modules.get(code);
    if (!module) this.#modules.set(code, (module = this.device.createShaderModule({ code })));
    return module;
  }

  /** An empty one, to be written to. */
  buffer(size: number, usage: number): GPUBuffer {
    return this.device.createBuffer({ size, usage: usage | GPUBufferUsage.COPY_DST });
  }

  /** One that holds the array's bytes, made up to whole words. */
  newBuffer({ buffer, byteOffset, byteLength }: ArrayBufferView, usage: number): GPUBuffer {
    const size = Math.max(4, Math.ceil(byteLength / 4) * 4);
    const made = this.device.createBuffer({ size, usage: usage | GPUBufferUsage.COPY_DST, mappedAtCreation: true });
    new Uint8Array(made.getMappedRange()).set(new Uint8Array(buffer, byteOffset, byteLength));
    made.unmap();
    return made;
  }

  bindGroup(layout: GPUBindGroupLayout, ...resources: GPUBindingResource[]): GPUBindGroup {
    return this.device.createBindGroup({
      layout,
      entries: resources.map((resource, binding) => ({ binding, resource })),
    });
  }

  warnOnce(key: string, text: string): void {
    if (this.warnings.has(key)) return;
    this.warnings.add(key);
    console.warn(`[webgpu] ${text}`);
  }
}
