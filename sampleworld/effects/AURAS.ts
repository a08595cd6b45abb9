import type { Paint } from '../palette';
import type { EmitterPlan } from './emitter';
import { around, type EffectPlan, SWELL, UP } from './patterns';

/** A ring around the feet that breathes. Each has a width of its own, so that several statuses can be told apart. */
const ring = (paint: Paint, width: number): EmitterPlan => ({
  sprite: 'HALO',
  paint,
  rate: 1,
  count: 2,
  life: [1.9, 1.9],
  box: around(0, 0.09),
  flat: true,
  size: `0% ${width * 0.9}  100% ${width}`,
  opacity: '0% 0  50% 0.6  100% 0',
});

const rising = (sprite: EmitterPlan['sprite'], paint: Paint, size: string): EmitterPlan => ({
  sprite,
  paint,
  rate: 4,
  count: 5,
  life: [0.9, 1.2],
  box: around(0.4, 0.1, 0.6),
  speed: UP,
  size,
  opacity: SWELL,
});

const fumes = (paint: Paint): EmitterPlan => ({
  ...rising('SMOKE', paint, '0% 0.25  100% 0.7'),
  opacity: '0% 0  25% 0.5  100% 0',
  spin: 40,
  solid: true,
});

/** What a status shows for as long as it lasts: quiet enough to be worn for minutes, by many. */
// biome-ignore format: a row a line reads as a table
export const AURAS: Readonly<Record<string, EffectPlan>> = {
  AURA_WARD: { emitters: [ring('lake', 1.9), rising('SPARK', 'frost', '0% 0.05  30% 0.22  100% 0.04')] },
  AURA_EDGE: { emitters: [ring('ember', 1.5), rising('STREAK', 'ember', '0% 0.1x0.2  100% 0.08x0.7')] },
  AURA_HASTE: { emitters: [ring('wheat', 1.15), rising('STREAK', 'snow', '0% 0.06x0.2  100% 0.04x0.6')] },
  AURA_HEALTH: { emitters: [{ ...rising('MOTE', 'moss', '0% 0.1x0.16  100% 0.08x0.14'), spin: 140 }] },
  AURA_CURSE: { emitters: [ring('heather', 2.2), fumes('dusk')] },
  AURA_POISON: { emitters: [fumes('leaf'), rising('HALO', 'moss', '0% 0.06  100% 0.2')] },
  AURA_DAZE: {
    emitters: [
      {
        sprite: 'SPARK', paint: 'lamp', rate: 12, count: 8, life: [0.5, 0.7], box: around(0.3, 1.7, 1.85),
        size: '0% 0.1  40% 0.42  100% 0.1', opacity: SWELL, spin: 320,
      },
      { ...ring('gold', 1), rate: 4, count: 3, life: [0.7, 0.7], box: around(0, 1.75) },
    ],
  },
};
