/** How work at the bench turns out. Both begin in the middle of the worker's body. */
import { around, BURST, burst, type EffectPlan, FADE, SWELL, UP } from './patterns';

// biome-ignore format: a row a line reads as a table
export const OUTCOMES: Readonly<Record<string, EffectPlan>> = {
  WORK_SUCCEEDED: {
    emitters: [
      { ...BURST, paint: 'gold', life: [0.5, 0.5], size: '0% 1.4  35% 3  100% 3.6' },
      { ...BURST, sprite: 'HALO', paint: 'lamp', life: [0.7, 0.7], size: '0% 1  100% 5', opacity: '0% 1  100% 0' },
      {
        sprite: 'SPARK', paint: 'lamp', cools: 'gold', rate: 160, count: 48, loops: 1, life: [0.9, 1.7],
        box: around(0.3, 0, 0.6), speed: burst(4.5), fall: 3, spin: 200,
        size: '0% 0.6  60% 0.4  100% 0.05', opacity: FADE,
      },
    ],
  },
  WORK_FAILED: {
    emitters: [
      {
        sprite: 'SMOKE', paint: 'night', cools: 'ash', rate: 40, count: 14, loops: 1, life: [1.1, 1.8],
        box: around(0.45, -0.1, 0.6), speed: UP, spin: 50, solid: true,
        size: '0% 0.7  100% 2.2', opacity: SWELL,
      },
      {
        sprite: 'SPARK', paint: 'ember', rate: 300, count: 18, loops: 1, life: [0.5, 1],
        box: around(0.3, 0, 0.5), speed: burst(3), fall: 7, spin: 200,
        size: '0% 0.45  100% 0.05', opacity: FADE,
      },
    ],
  },
};
