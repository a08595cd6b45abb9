/*
 * Describes the looks of casting and striking as rows put together from a few makers: a flash, a
 * growing or shrinking ring, and a shower of particles. Each row spreads a maker's result and then
 * overrides it, so the order of keys matters; GATHER, for one, turns the single ring of wave()
 * into three, six a second. Most emitters play once, but SHOT sets no loops and so goes on for as
 * long as the effect is shown.
 */
import type { Paint } from '../palette';
import type { EmitterPlan } from './emitter';
import { around, BURST, burst, type EffectPlan, FADE, FLASH, SWELL, UP } from './patterns';

/** A skill's hit is hung at the feet of its target; this is high enough not to be lost inside it. */
const CHEST = 1.1;
/**
 * Where the flat rings of CIRCLE and SPLASH begin. TIDE uses heights of its own, 0.25 and 0.5,
 * which keep its two rings apart.
 */
const GROUND = around(0, 0.08);

/** One ring that grows, or shrinks. */
const wave = (paint: Paint, seconds: number, size: string): EmitterPlan => ({
  sprite: 'HALO',
  paint,
  rate: 60,
  count: 1,
  loops: 1,
  life: [seconds, seconds],
  size,
  opacity: '0% 0  15% 1  60% 0.7  100% 0',
});

/** A handful of things, all at once. */
const shower = (sprite: EmitterPlan['sprite'], paint: Paint, count: number, size: number): EmitterPlan => ({
  sprite,
  paint,
  rate: 600,
  count,
  loops: 1,
  life: [0.4, 0.8],
  size: `0% ${size}  100% ${size / 4}`,
  opacity: FADE,
  spin: 240,
});

/**
 * Unlike burst(), even the slowest particle starts upwards, at half the full speed, and it is the
 * fall that brings it down. fountain(1.9, 6) gives 3 to 6 metres a second up and at most 1.9 to
 * each side. With the fall of 10 in SPLASH, the fastest drops rise for 0.6 s to 1.8 m, while the
 * slowest turn after 0.3 s. Without a fall they would just fly off.
 */
const fountain = (out: number, up: number): EmitterPlan['speed'] => [
  [-out, -out, up / 2],
  [out, out, up],
];

/** What is seen while a skill is cast, and where it strikes. */
// biome-ignore format: a row a line reads as a table
export const SPELLS: Readonly<Record<string, EffectPlan>> = {
  GATHER: {
    emitters: [
      { ...FLASH, paint: 'frost', life: [0.75, 0.75], size: '0% 0.1  70% 0.8  100% 0.5', opacity: SWELL },
      { ...wave('frost', 0.35, '0% 1.1  100% 0.1'), rate: 6, count: 3 },
      { ...shower('SPARK', 'snow', 14, 0.2), rate: 30, life: [0.25, 0.4], box: around(0.22, -0.2, 0.2) },
    ],
  },
  CIRCLE: {
    emitters: [
      { ...wave('lake', 0.7, '0% 1.2  30% 2.6  100% 2.8'), box: GROUND, flat: true },
      { ...wave('frost', 0.7, '0% 2.4  40% 1.7  100% 1.6'), box: GROUND, flat: true },
      {
        sprite: 'STREAK', paint: 'frost', rate: 50, count: 12, loops: 1, life: [0.3, 0.45],
        box: around(0.7, 0.3, 0.5), speed: UP, size: '0% 0.1x0.4  100% 0.06x1.2', opacity: SWELL,
      },
    ],
  },
  SPRAY: {
    emitters: [
      { ...FLASH, paint: 'lake', life: [0.9, 0.9], size: '0% 0.2  50% 0.9  100% 0.4', opacity: SWELL },
      { ...shower('SPARK', 'frost', 30, 0.2), rate: 45, life: [0.25, 0.4], speed: burst(0.8), fall: 4 },
    ],
  },
  HIT_LIGHT: { emitters: [{ ...BURST, paint: 'frost' }] },
  SPLINTERS: {
    emitters: [
      { ...BURST, paint: 'lamp', box: around(0, CHEST), size: '0% 1.6  100% 3.2' },
      { ...wave('frost', 0.4, '0% 1.2  100% 3.6'), box: around(0, CHEST) },
      { ...shower('SPARK', 'frost', 26, 0.6), cools: 'lamp', box: around(0.4, CHEST), speed: burst(3.4), fall: 3 },
    ],
  },
  SPLASH: {
    emitters: [
      { ...FLASH, paint: 'frost', box: around(0, CHEST), size: '0% 0.6  100% 1.8' },
      { ...wave('lake', 0.6, '0% 0.6  100% 3.4'), box: GROUND, flat: true },
      { ...shower('SMOKE', 'frost', 6, 0.9), box: around(0.3, 0.3), speed: fountain(0.9, 3), fall: 6, opacity: SWELL },
      { ...shower('GLOW', 'frost', 30, 0.34), box: around(0.6, 0.4), speed: fountain(1.9, 6), fall: 10 },
    ],
  },
  // As wide as the skill reaches.
  TIDE: {
    emitters: [
      { ...wave('lake', 0.7, '0% 1  100% 11'), box: around(0, 0.25), flat: true },
      { ...wave('frost', 0.7, '0% 0.4  100% 8'), box: around(0, 0.5), flat: true },
      { ...shower('GLOW', 'frost', 44, 0.26), life: [0.5, 0.7], box: around(0.4, 0.4), speed: fountain(5, 3), fall: 7 },
    ],
  },
  MUD: {
    emitters: [
      { ...FLASH, paint: 'lamp', box: around(0, 0.35), size: '0% 0.4  100% 1.3' },
      { ...shower('SMOKE', 'earth', 16, 0.7), box: around(0.6, 0.2), speed: fountain(1.3, 3.2), fall: 9, solid: true },
    ],
  },
  SHOT: {
    emitters: [
      { sprite: 'GLOW', paint: 'lamp', rate: 60, count: 1, life: [1, 1], size: '0% 0.35  100% 0.3', opacity: FADE },
    ],
  },
};
