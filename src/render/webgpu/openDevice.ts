import { TEXTURE_SLOTS } from './programs/prefixes';
import { DYN_BYTES } from './records/DrawRing';

export interface DeviceDemands {
  /** Refuses an adapter that draws in software. */
  requireHardware?: boolean;
  /** Refuses one that can't take DXT textures as they are. */
  requireBC?: boolean;
}

export const BC_FEATURE = 'texture-compression-bc';

/** The most that the renderer uses of each limit. */
const NEEDED_LIMITS = {
  maxBindGroups: 4,
  maxVertexBuffers: 6,
  maxVertexAttributes: 9,
  maxDynamicUniformBuffersPerPipelineLayout: 1,
  maxDynamicStorageBuffersPerPipelineLayout: 1,
  maxStorageBuffersPerShaderStage: 1,
  maxStorageBuffersInVertexStage: 1,
  maxUniformBufferBindingSize: DYN_BYTES,
  maxSampledTexturesPerShaderStage: TEXTURE_SLOTS,
  maxSamplersPerShaderStage: TEXTURE_SLOTS,
};

/** Rejects with the reason for which this machine is refused. */
export async function openDevice(demands: DeviceDemands): Promise<{ device: GPUDevice; info: GPUAdapterInfo }> {
  const adapter = await navigator.gpu?.requestAdapter();
  if (!adapter) throw new Error('no WebGPU adapter');
  // Older browsers tell it of the adapter itself.
  const isSoftware = adapter.info.isFallbackAdapter || Reflect.get(adapter, 'isFallbackAdapter');
  if (demands.requireHardware && isSoftware) throw new Error('the only WebGPU adapter is software');
  const bc = adapter.features.has(BC_FEATURE);
  if (demands.requireBC && !bc) throw new Error('the adapter has no BC texture compression');
  for (const [name, needed] of Object.entries(NEEDED_LIMITS)) {
    // An adapter that doesn't name a limit doesn't have it.
    const limit: number = Reflect.get(adapter.limits, name) ?? needed;
    if (limit < needed) throw new Error(`the adapter's ${name} is ${limit}, below ${needed}`);
  }
  const device = await adapter.requestDevice({
    requiredFeatures: bc ? [BC_FEATURE] : [],
    // For a window over several large screens.
    requiredLimits: { maxTextureDimension2D: adapter.limits.maxTextureDimension2D },
  });
  return { device, info: adapter.info };
}
