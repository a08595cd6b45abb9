import { drawWith, openBothRenderers } from './crowdedTown';
import type { Comparison } from './measure';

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
