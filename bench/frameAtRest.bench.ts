import { openGame } from '../journeys/support/openGame';
import type { Measurement } from './measure';

/** Until the engine has compiled the code, each fraction that it passes on is an object. */
const WARM_FRAMES = 2000;
const FRAMES = 500;
/** The middle one counts: the first also holds what the engine does besides. */
const ROUNDS = 3;
const ALL_GARBAGE = {
  samplingInterval: 64,
  includeObjectsCollectedByMinorGC: true,
  includeObjectsCollectedByMajorGC: true,
};

interface Allocator {
  selfSize: number;
  children: Allocator[];
}

const bytesOf = ({ selfSize, children }: Allocator): number =>
  children.reduce((sum, it) => sum + bytesOf(it), selfSize);

export default [
  {
    name: 'bytes that a WebGPU frame at rest allocates / its draws',
    // A single number for each draw would come to 12. What WebGPU itself makes is stubbed.
    limit: 0.5,
    async measure() {
      const { page, close } = await openGame({ path: '/appversion' });
      try {
        await page.evaluate(`import('/bench/support/crowdedTown.ts').then(async ({ openBothRenderers, drawWith }) => {
          const { wgpu } = await openBothRenderers();
          // The journeys' watch over materials is no part of a frame.
          WGPURenderer.findUnported = () => [];
          globalThis.countDraws = (frames) => {
            const { calls } = wgpu.stats();
            for (let i = 0; i < frames; i++) drawWith(wgpu);
            return wgpu.stats().calls - calls;
          };
          countDraws(${WARM_FRAMES});
        })`);
        const inspector = await page.context().newCDPSession(page);
        const ratios: number[] = [];
        while (ratios.length < ROUNDS) {
          await inspector.send('HeapProfiler.startSampling', ALL_GARBAGE);
          const draws = await page.evaluate<number>(`countDraws(${FRAMES})`);
          const { profile } = await inspector.send('HeapProfiler.stopSampling');
          ratios.push(bytesOf(profile.head) / draws);
        }
        return ratios.sort((a, b) => a - b)[ROUNDS >> 1];
      } finally {
        await close();
      }
    },
  },
] satisfies Measurement[];
