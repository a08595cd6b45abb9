/*
 * Holds the plans of effects as plain data, keyed by the name under which each is saved.
 * effectFiles walks the table once: it hands the emitters to emitter(), makes an animation of each
 * ring and of the mesh, and writes one effect file for a key. Lengths are metres, lives and beats
 * are seconds, z is up, and only ring delays are milliseconds. The gem glows are spread in first,
 * so an entry written below them would replace a glow of the same key. Rows borrow the constants
 * above the table by reference, so a change to one reaches all its users.
 */
import type { Paint } from '../palette';
import type { EffectMesh } from './EFFECT_MESHES';
import type { EmitterPlan } from './emitter';
import { GEM_GLOWS } from './gemGlows';

/** An effect: what sparkles, what runs over the ground, and what is solid. */
interface EffectPlan {
  /**
   * Required even when there is nothing to emit, since effectFiles reads its length and maps it
   * without a check. RING gives an empty list: no particle file is written for it, and its effect
   * file lists no particles. Otherwise all the emitters of a plan go into one particle file, in
   * this order.
   */
  emitters: readonly EmitterPlan[];
  /** Rings of light that run out over the ground; delays in milliseconds. */
  rings?: readonly { paint: Paint; height: number; delay?: number; loops?: number }[];
  /** Something solid among the lights. */
  mesh?: EffectMesh;
  /** Goes round for as long as it plays. */
  sound?: string;
}

/**
 * The least and the greatest corner of a range of velocities, in metres a second; emitter()
 * converts them to the particle clock. Sideways drift stays within 0.12 either way while the climb
 * lies between 0.7 and 1.3. With no fall set, the particles never turn back: in MEND, a spark that
 * lives 0.8 to 1.4 s climbs between 0.7 x 0.8 = 0.56 m and 1.3 x 1.4 = 1.82 m.
 */
const UP: EmitterPlan['speed'] = [
  [-0.12, -0.12, 0.7],
  [0.12, 0.12, 1.3],
];
/**
 * Velocities to all sides, with the downward reach halved so that more goes up than down.
 * burst(2.6) spans -2.6 to 2.6 sideways and -1.3 to 2.6 in height. It is a box and not a ball, so
 * a particle near an upper corner moves faster than the number given, up to about 4.5 here. With
 * the fall of 7 in HIT_BLADE, a spark sent up at 2.6 stops rising after 0.37 s, some 0.48 m
 * higher. Keep the number positive, or the least and greatest corners change places.
 */
const burst = (speed: number): EmitterPlan['speed'] => [
  [-speed, -speed, -speed * 0.5],
  [speed, speed, speed],
];

/**
 * Bright at once, and gone at the end. stepsOf() in the emitter reads pairs of a percentage and a
 * value with exactly one space after the percent sign; a pair written otherwise is skipped without
 * an error. The percentages count from the beat, or else from the longest life, and not from the
 * life of each particle. In HIT_BLADE lives run from 0.25 to 0.45 s, so the shortest spark ends at
 * 56 percent of the course, before it has faded out.
 */
const FADE = '0% 1  50% 0.9  100% 0';
/**
 * Starts from nothing, so that particles don't pop into view. With a longest life of 1.4 s, as for
 * the sparks of MEND, it reaches 0.8 after 0.28 s and has sunk to 0.6 after 0.98 s. The stops of
 * an opacity course also carry the colour: where a plan has a second paint in "cools", emitter()
 * mixes it in by the percentage at each stop, so at 20 percent the colour is a fifth of the way
 * there. Moving a stop thus moves the change of colour too.
 */
const SWELL = '0% 0  20% 0.8  70% 0.6  100% 0';

/**
 * A single glow that stays where it begins. One particle and one loop make it play once, and a
 * rate of 60 brings it within about a sixtieth of a second. Both ends of its life are equal, so
 * its length doesn't vary. Paint and size are left out of the type, so whoever spreads this has to
 * give them. Spread it first, because later keys win: LEVEL_UP stretches the life to 0.8 s, swaps
 * the opacity and lays it flat.
 */
const FLASH: Omit<EmitterPlan, 'paint' | 'size'> = {
  sprite: 'GLOW',
  rate: 60,
  count: 1,
  loops: 1,
  life: [0.22, 0.22],
  opacity: '0% 0.9  100% 0',
};

/** Effects by the name of their file. */
export const EFFECTS: Readonly<Record<string, EffectPlan>> = {
  ...Object.fromEntries(GEM_GLOWS.map(({ file, emitters }) => [file, { emitters }])),
  HIT_BLADE: {
    emitters: [
      { ...FLASH, paint: 'lamp', size: '0% 0.3  100% 0.9' },
      {
        sprite: 'SPARK',
        paint: 'lamp',
        rate: 300,
        count: 12,
        loops: 1,
        life: [0.25, 0.45],
        speed: burst(2.6),
        fall: 7,
        size: '0% 0.24  100% 0.05',
        opacity: FADE,
        spin: 200,
      },
    ],
  },
  HIT_GREAT: {
    emitters: [
      { ...FLASH, paint: 'lamp', size: '0% 0.6  100% 1.8' },
      {
        sprite: 'HALO',
        paint: 'ember',
        rate: 60,
        count: 1,
        loops: 1,
        life: [0.35, 0.35],
        size: '0% 0.4  100% 2.2',
        opacity: '0% 1  100% 0',
      },
      {
        sprite: 'SPARK',
        paint: 'lamp',
        rate: 600,
        count: 26,
        loops: 1,
        life: [0.3, 0.7],
        speed: burst(4),
        fall: 8,
        size: '0% 0.34  100% 0.06',
        opacity: FADE,
        spin: 260,
      },
    ],
  },
  ARROW: {
    mesh: 'ARROW',
    emitters: [
      {
        sprite: 'GLOW',
        paint: 'snow',
        rate: 30,
        count: 8,
        life: [0.12, 0.2],
        size: '0% 0.12  100% 0.03',
        opacity: '0% 0.3  100% 0',
      },
    ],
  },
  BOLT: {
    emitters: [
      {
        sprite: 'GLOW',
        paint: 'frost',
        rate: 24,
        count: 4,
        life: [0.16, 0.2],
        size: '0% 0.5  100% 0.7',
        opacity: '0% 0.9  100% 0.3',
      },
      {
        sprite: 'SPARK',
        paint: 'frost',
        rate: 60,
        count: 24,
        life: [0.2, 0.45],
        speed: burst(0.6),
        size: '0% 0.26  100% 0.04',
        opacity: FADE,
        spin: 300,
      },
    ],
  },
  MEND: {
    rings: [{ paint: 'moss', height: 0.05 }],
    emitters: [
      {
        sprite: 'SPARK',
        paint: 'wheat',
        rate: 26,
        count: 26,
        loops: 1,
        life: [0.8, 1.4],
        box: [
          [-0.45, -0.45, 0],
          [0.45, 0.45, 0.7],
        ],
        speed: UP,
        size: '0% 0.05  30% 0.2  100% 0.02',
        opacity: SWELL,
        spin: 90,
      },
      {
        sprite: 'MOTE',
        paint: 'moss',
        rate: 14,
        count: 12,
        loops: 1,
        life: [1, 1.5],
        box: [
          [-0.5, -0.5, 0.1],
          [0.5, 0.5, 0.9],
        ],
        speed: UP,
        size: '0% 0.1x0.16  100% 0.08x0.14',
        opacity: SWELL,
        spin: 140,
      },
    ],
  },
  RING: {
    rings: [
      { paint: 'frost', height: 0.05 },
      { paint: 'frost', height: 0.7, delay: 160 },
      { paint: 'frost', height: 1.35, delay: 320 },
    ],
    emitters: [],
  },
  LEVEL_UP: {
    rings: [
      { paint: 'lamp', height: 0.05 },
      { paint: 'gold', height: 0.05, delay: 300 },
    ],
    emitters: [
      {
        sprite: 'STREAK',
        paint: 'lamp',
        rate: 40,
        count: 34,
        loops: 1,
        life: [0.7, 1.2],
        box: [
          [-0.5, -0.5, 0.5],
          [0.5, 0.5, 1.1],
        ],
        speed: [
          [0, 0, 0.9],
          [0, 0, 1.8],
        ],
        size: '0% 0.1x0.6  40% 0.14x2.2  100% 0.04x2.6',
        opacity: SWELL,
      },
      {
        sprite: 'SPARK',
        paint: 'gold',
        rate: 50,
        count: 46,
        loops: 1,
        life: [0.9, 1.7],
        box: [
          [-0.6, -0.6, 0],
          [0.6, 0.6, 1.2],
        ],
        speed: UP,
        size: '0% 0.06  30% 0.28  100% 0.03',
        opacity: SWELL,
        spin: 160,
      },
      {
        ...FLASH,
        paint: 'lamp',
        life: [0.8, 0.8],
        box: [
          [0, 0, 0.07],
          [0, 0, 0.07],
        ],
        size: '0% 1  30% 3  100% 3.6',
        opacity: '0% 0  20% 0.55  100% 0',
        flat: true,
      },
    ],
  },
  CLICK: {
    emitters: [
      {
        sprite: 'HALO',
        paint: 'lamp',
        rate: 60,
        count: 1,
        loops: 1,
        life: [0.45, 0.45],
        box: [
          [0, 0, 0.06],
          [0, 0, 0.06],
        ],
        size: '0% 0.9  100% 0.2',
        opacity: '0% 0  25% 1  100% 0.2',
        flat: true,
      },
      {
        sprite: 'SPARK',
        paint: 'lamp',
        rate: 60,
        count: 3,
        loops: 1,
        life: [0.3, 0.5],
        box: [
          [-0.1, -0.1, 0.1],
          [0.1, 0.1, 0.1],
        ],
        speed: UP,
        size: '0% 0.16  100% 0.02',
        opacity: FADE,
      },
    ],
  },
  GATE: {
    sound: 'PLACE/GATE',
    emitters: [
      {
        sprite: 'HALO',
        paint: 'frost',
        rate: 2.2,
        count: 6,
        life: [1.8, 2.2],
        size: '0% 3.4  100% 0.6',
        opacity: '0% 0  30% 0.7  100% 0',
        spin: 60,
      },
      {
        sprite: 'GLOW',
        paint: 'lake',
        rate: 4,
        count: 8,
        life: [1.4, 2],
        box: [
          [-0.3, -0.3, -0.4],
          [0.3, 0.3, 0.4],
        ],
        size: '0% 1.4  100% 2.4',
        opacity: '0% 0  40% 0.5  100% 0',
      },
      {
        sprite: 'SPARK',
        paint: 'frost',
        rate: 22,
        count: 50,
        life: [1.2, 2.2],
        box: [
          [-1.1, -1.1, -1.4],
          [1.1, 1.1, -0.6],
        ],
        speed: [
          [-0.1, -0.1, 0.8],
          [0.1, 0.1, 1.6],
        ],
        size: '0% 0.05  30% 0.24  100% 0.03',
        opacity: SWELL,
        spin: 120,
      },
      {
        sprite: 'MOTE',
        paint: 'charm',
        rate: 6,
        count: 14,
        life: [1.6, 2.4],
        box: [
          [-1, -1, -1.2],
          [1, 1, 0],
        ],
        speed: [
          [-0.2, -0.2, 0.4],
          [0.2, 0.2, 0.9],
        ],
        size: '0% 0.08x0.14  100% 0.05x0.1',
        opacity: SWELL,
        spin: 200,
      },
    ],
  },
  CAMPFIRE: {
    sound: 'PLACE/FIRE',
    mesh: 'LOGS',
    emitters: [
      {
        sprite: 'SMOKE',
        paint: 'ash',
        cools: 'night',
        rate: 3,
        count: 14,
        life: [2.6, 3.8],
        box: [
          [-0.1, -0.1, 0.9],
          [0.1, 0.1, 1.1],
        ],
        speed: [
          [0.05, -0.05, 0.5],
          [0.25, 0.1, 0.8],
        ],
        size: '0% 0.4  100% 1.9',
        opacity: '0% 0  20% 0.22  100% 0',
        spin: 25,
        solid: true,
      },
      {
        sprite: 'GLOW',
        paint: 'ember',
        rate: 9,
        count: 1,
        life: [60, 60],
        box: [
          [0, 0, 0.06],
          [0, 0, 0.06],
        ],
        beat: 0.7,
        size: '0% 5  30% 5.6  55% 4.9  80% 5.4  100% 5',
        opacity: '0% 0.42  30% 0.52  55% 0.4  80% 0.5  100% 0.42',
        flat: true,
      },
      {
        sprite: 'FLAME',
        paint: 'snow',
        rate: 5,
        count: 6,
        life: [0.9, 1.2],
        box: [
          [-0.16, -0.16, 0.5],
          [0.16, 0.16, 0.6],
        ],
        size: '0% 0.6x0.9  40% 0.8x1.2  100% 0.5x1.3',
        opacity: '0% 0  25% 0.75  70% 0.6  100% 0',
        upright: true,
      },
      {
        sprite: 'GLOW',
        paint: 'lamp',
        cools: 'ember',
        rate: 9,
        count: 16,
        life: [0.9, 1.9],
        box: [
          [-0.2, -0.2, 0.4],
          [0.2, 0.2, 0.8],
        ],
        speed: [
          [-0.25, -0.25, 0.7],
          [0.35, 0.25, 1.6],
        ],
        size: '0% 0.07  60% 0.05  100% 0.01',
        opacity: '0% 1  70% 0.9  100% 0',
      },
    ],
  },
  CHIMNEY: {
    emitters: [
      {
        sprite: 'SMOKE',
        paint: 'snow',
        cools: 'steel',
        rate: 3.5,
        count: 24,
        life: [4, 6],
        box: [
          [-0.08, -0.08, 0],
          [0.08, 0.08, 0.1],
        ],
        speed: [
          [0.12, -0.02, 0.5],
          [0.3, 0.08, 0.75],
        ],
        size: '0% 0.35  100% 2.6',
        opacity: '0% 0  12% 0.42  50% 0.24  100% 0',
        spin: 18,
        solid: true,
      },
    ],
  },
  FIREFLIES: {
    emitters: [
      {
        sprite: 'GLOW',
        paint: 'wheat',
        cools: 'moss',
        rate: 3,
        count: 14,
        life: [9, 14],
        box: [
          [-2.4, -2.4, 0.3],
          [2.4, 2.4, 1.6],
        ],
        speed: [
          [-0.35, -0.35, -0.12],
          [0.35, 0.35, 0.12],
        ],
        beat: 1.7,
        size: '0% 0.05  50% 0.2  100% 0.05',
        opacity: '0% 0  35% 1  60% 0.9  100% 0',
      },
    ],
  },
  _RUNASTON_01: {
    mesh: 'CRYSTAL',
    rings: [{ paint: 'charm', height: 0.05, loops: 0 }],
    emitters: [
      {
        sprite: 'GLOW',
        paint: 'charm',
        rate: 9,
        count: 1,
        life: [60, 60],
        box: [
          [0, 0, 1.2],
          [0, 0, 1.2],
        ],
        beat: 2.4,
        size: '0% 1.6  50% 2.3  100% 1.6',
        opacity: '0% 0.3  50% 0.5  100% 0.3',
      },
      {
        sprite: 'SPARK',
        paint: 'charm',
        cools: 'frost',
        rate: 12,
        count: 24,
        life: [1.2, 2],
        box: [
          [-0.6, -0.6, 0.1],
          [0.6, 0.6, 0.6],
        ],
        speed: UP,
        size: '0% 0.03  30% 0.2  100% 0.02',
        opacity: SWELL,
        spin: 120,
      },
    ],
  },
};
