/** What effects are put together from. */
import type { Paint } from '../palette';
import type { EffectMesh } from './EFFECT_MESHES';
import type { EmitterPlan } from './emitter';

/** An effect: what sparkles, what runs over the ground, and what is solid. */
export interface EffectPlan {
  emitters: readonly EmitterPlan[];
  /** Rings of light that run out over the ground; delays in milliseconds. */
  rings?: readonly { paint: Paint; height: number; delay?: number; loops?: number }[];
  /** Something solid among the lights. */
  mesh?: EffectMesh;
  /** Goes round for as long as it plays. */
  sound?: string;
}

export const UP: EmitterPlan['speed'] = [
  [-0.12, -0.12, 0.7],
  [0.12, 0.12, 1.3],
];
export const burst = (speed: number): EmitterPlan['speed'] => [
  [-speed, -speed, -speed * 0.5],
  [speed, speed, speed],
];

export const FADE = '0% 1  50% 0.9  100% 0';
export const SWELL = '0% 0  20% 0.8  70% 0.6  100% 0';

export const FLASH: Omit<EmitterPlan, 'paint' | 'size'> = {
  sprite: 'GLOW',
  rate: 60,
  count: 1,
  loops: 1,
  life: [0.22, 0.22],
  opacity: '0% 0.9  100% 0',
};

/** A square of so many metres to each side, between two heights. */
export const around = (reach: number, low: number, high = low): EmitterPlan['box'] => [
  [-reach, -reach, low],
  [reach, reach, high],
];

/** Sparks of a hit begin at the surface of a stout body: in its middle it would hide them. */
export const SKIN = around(0.45, -0.1, 0.5);

/** Where a blow lands; wide enough to be seen around a boar. */
export const BURST: Omit<EmitterPlan, 'paint'> = {
  ...FLASH,
  sprite: 'BURST',
  rate: 600,
  life: [0.26, 0.26],
  size: '0% 1.1  35% 1.8  100% 2.2',
  opacity: FADE,
  spin: 20,
};
