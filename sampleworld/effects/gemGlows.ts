/** What gems show on weapons: eight elements, each in tiers. Crowds wear them, so each has only a few particles. */
import { GROUPS_PER_ELEMENT, groupEffectIdx } from '#src/helpers/looks/gems/gemEffects';
import type { Paint } from '../palette';
import type { EmitterPlan } from './emitter';

interface Element {
  /** Of the light around the gem. Deep paints: added to a bright day, pale ones are white. */
  heart: Paint;
  /** What leaves the gem, and how wide it is in metres. */
  sheds: Pick<EmitterPlan, 'sprite' | 'paint' | 'cools' | 'spin' | 'fall'>;
  width: number;
  /** Metres a second: upwards, and at most to each side. */
  rise: number;
  scatter: number;
}

/** In the order of the gem table's groups. */
export const ELEMENTS: Readonly<Record<string, Element>> = {
  fire: {
    heart: 'ember',
    sheds: { sprite: 'FLAME', paint: 'lamp', cools: 'ember' },
    width: 0.26,
    rise: 0.35,
    scatter: 0.04,
  },
  water: {
    heart: 'irisBlue',
    sheds: { sprite: 'HALO', paint: 'frost', cools: 'irisBlue' },
    width: 0.1,
    rise: 0.3,
    scatter: 0.12,
  },
  sun: { heart: 'amber', sheds: { sprite: 'SPARK', paint: 'lamp', spin: 60 }, width: 0.3, rise: 0.05, scatter: 0.16 },
  leaf: {
    heart: 'leaf',
    sheds: { sprite: 'MOTE', paint: 'willow', cools: 'leaf', spin: 160, fall: 0.3 },
    width: 0.14,
    rise: 0.3,
    scatter: 0.2,
  },
  frost: {
    heart: 'steel',
    sheds: { sprite: 'SPARK', paint: 'frost', cools: 'snow', spin: -40 },
    width: 0.22,
    rise: -0.2,
    scatter: 0.14,
  },
  petal: {
    heart: 'rose',
    sheds: { sprite: 'MOTE', paint: 'blossom', cools: 'rose', spin: -120, fall: 0.4 },
    width: 0.13,
    rise: 0.25,
    scatter: 0.22,
  },
  tide: { heart: 'lake', sheds: { sprite: 'HALO', paint: 'lake' }, width: 0.32, rise: 0, scatter: 0.02 },
  dusk: {
    heart: 'irisViolet',
    sheds: { sprite: 'SPARK', paint: 'charm', cools: 'irisViolet', spin: 140 },
    width: 0.22,
    rise: 0.28,
    scatter: 0.1,
  },
};

const LIFE = 1;
/** Metres to each side of the gem. */
const NEAR = 0.05;

function glow({ heart, sheds, width, rise, scatter }: Element, tier: number): EmitterPlan[] {
  const [light, size, count] = [0.45 + 0.14 * tier, width * (0.85 + 0.15 * tier), 1 + tier];
  return [
    {
      sprite: 'GLOW',
      paint: heart,
      rate: 60,
      count: 1,
      // The burst of a gem that has just been set is this, played once.
      loops: 1,
      life: [1.6, 1.6],
      size: `0% ${0.85 * light}  50% ${light}  100% ${0.85 * light}`,
      opacity: '0% 0.75  50% 1  100% 0.75',
    },
    {
      ...sheds,
      rate: count / LIFE,
      count,
      loops: 1,
      life: [0.8 * LIFE, LIFE],
      box: [
        [-NEAR, -NEAR, -NEAR],
        [NEAR, NEAR, NEAR],
      ],
      speed: [
        [-scatter, -scatter, 0.6 * rise],
        [scatter, scatter, 1.4 * rise],
      ],
      size: `0% ${0.4 * size}  40% ${size}  100% ${sheds.sprite === 'HALO' ? 1.3 * size : 0.4 * size}`,
      opacity: '0% 0  15% 1  60% 0.9  100% 0',
    },
  ];
}

/** With the row of the effect file table at which the client looks for each. Higher tiers share the row before them. */
export const GEM_GLOWS = Object.entries(ELEMENTS).flatMap(([name, element], index) => {
  const rows = Array.from({ length: GROUPS_PER_ELEMENT }, (_, i) => groupEffectIdx(GROUPS_PER_ELEMENT * index + i + 1));
  return [...new Set(rows)]
    .filter((row) => row >= 0)
    .map((row, tier) => ({ row, file: `GEM_${name.toUpperCase()}${tier + 1}`, emitters: glow(element, tier) }));
});
