/*
 * Times one frame of the crowded town through the WebGPU renderer against three.js on WebGL, with
 * both prepared once by openBothRenderers.
 */
import type { Comparison } from './measure';
import { drawWith, openBothRenderers } from './support/crowdedTown';

export default [
  {
    name: 'Willowmere with sixty figures on WebGPU / three.js drawing it on WebGL',
    limit: 0.5,
    async prepare() {
      const { wgpu, gl } = await openBothRenderers();
      return { ours: () => drawWith(wgpu), other: () => drawWith(gl), close: () => wgpu.destroy() };
    },
  },
] satisfies Comparison[];
