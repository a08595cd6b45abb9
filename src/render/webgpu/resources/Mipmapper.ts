/*
 * Fills the smaller levels of a texture by drawing each from the one before it, in a single
 * submission. The first level must already be written, and the texture must have PLAIN_FORMAT and
 * allow rendering.
 */
import type { Gpu } from '../Gpu';
import { HALVE } from '../programs/Programs';
import { PLAIN_FORMAT } from './writeLevels';

/** Draws the smaller levels of painted textures, as WebGL does by itself. */
export class Mipmapper {
  readonly #gpu: Gpu;
  readonly #pipeline: GPURenderPipeline;
  readonly #sampler: GPUSampler;

  constructor(gpu: Gpu) {
    const module = gpu.moduleFor(HALVE);
    this.#gpu = gpu;
    this.#sampler = gpu.device.createSampler({ minFilter: 'linear', magFilter: 'linear' });
    this.#pipeline = gpu.device.createRenderPipeline({
      layout: 'auto',
      vertex: { module, entryPoint: 'vs' },
      fragment: { module, entryPoint: 'fs', targets: [{ format: PLAIN_FORMAT }] },
    });
  }

  fill(texture: GPUTexture): void {
    const level = (baseMipLevel: number) => texture.createView({ baseMipLevel, mipLevelCount: 1 });
    const encoder = this.#gpu.device.createCommandEncoder();
    // The order matters: level 2 samples what the pass for level 1 has just drawn. Views of a
    // single level let one pass read and write the same texture, since the two levels differ. With
    // one level nothing is drawn.
    for (let i = 1; i < texture.mipLevelCount; i++) {
      const pass = encoder.beginRenderPass({
        colorAttachments: [{ view: level(i), loadOp: 'clear', storeOp: 'store' }],
      });
      pass.setPipeline(this.#pipeline);
      pass.setBindGroup(0, this.#gpu.bindGroup(this.#pipeline.getBindGroupLayout(0), this.#sampler, level(i - 1)));
      pass.draw(3);
      pass.end();
    }
    this.#gpu.queue.submit([encoder.finish()]);
  }
}
