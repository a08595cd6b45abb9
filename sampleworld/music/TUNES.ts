import { bell, chime, flute, type Instrument, reed } from '../sounds/instruments';
import { hiss, type Sound, shape, strewn, struck, tone } from '../sounds/synth';

/** Eight bars: the degree of each bar's chord, and the melody. `'` is an octave up, `,` one down; `-` holds, `.` rests. */
export type Strain = [chords: string, melody: string];

export interface Tune {
  /** The key of its first degree, and the half tones of its scale. */
  root: number;
  scale: readonly number[];
  /** Seconds of one step of the melody, by day. */
  step: number;
  /** The harp's bar: which note of the chord each step plays, counted upwards from 0. */
  figure: string;
  strains: { A: Strain; B: Strain };
  /** Who has the melody, and who answers. */
  voices: [Instrument, Instrument];
  /** Seconds that its room rings. */
  hall: number;
  /** What is heard behind it, for so many seconds: by day, and at night where there is one. */
  day?: (seconds: number) => Sound;
  night?: (seconds: number) => Sound;
}

const MAJOR = [0, 2, 4, 5, 7, 9, 11];
const MINOR = [0, 2, 3, 5, 7, 8, 10];
const DORIAN = [0, 2, 3, 5, 7, 9, 10];
const MIXOLYDIAN = [0, 2, 4, 5, 7, 9, 10];

const birds = (seconds: number) =>
  strewn(seconds / 5, seconds, (by) =>
    shape(tone(0.5, [2800 + 900 * by, 3900, 3000 + 1200 * by], [0.5], [0.08, 9 + 9 * by]), [0, 1, 0, 0.8, 0, 0.6, 0]),
  );
const crickets = (seconds: number) =>
  strewn(seconds / 1.5, seconds, (by) => shape(tone(0.24, 4100 + 300 * by, [0.25]), [0, 1, 0, 1, 0, 1, 0, 0.7, 0]));
const surf = (seconds: number) =>
  strewn(seconds / 5, seconds, (by) => shape(hiss(7, [300, 900 + 600 * by, 400], 0.6), [0, 0.4, 1, 0.5, 0.2, 0]));
const leaves = (seconds: number) =>
  strewn(seconds / 10, seconds, (by) => shape(hiss(8, [1500, 3000 + 1500 * by, 1800], 0.8), [0, 0.4, 0.2, 0]));
const drips = (seconds: number) =>
  strewn(seconds / 2.5, seconds, (by) => struck(tone(0.1, [900 + 700 * by, 2000 + 900 * by])));

/** Each land has one tune: awake by day, and slowly, half remembered, at night. */
export const TUNES: Readonly<Record<string, Tune>> = {
  // A rowing song.
  WILLOWMERE: {
    root: 62,
    scale: MAJOR,
    step: 0.31,
    figure: '0 2 3 4 3 2',
    strains: {
      A: ['1 4 1 5 6 4 5 1', "3-55-3 | 4-66-4 | 3-51'-5 | 2----. | 3-66-7 | 1'-64-6 | 5-43-2 | 1----."],
      B: ['4 5 3 6 4 1 2 5', "6--1'76 | 7--5-- | 5--765 | 6--3-- | 4561'-6 | 5-31-3 | 4-32-6, | 2----."],
    },
    voices: [flute, chime],
    hall: 2,
    day: birds,
    night: crickets,
  },
  // A slow dance under falling leaves.
  AMBERHOLT: {
    root: 64,
    scale: DORIAN,
    step: 0.33,
    figure: '0 . 2 3 4 .',
    strains: {
      A: ['1 7 3 4 1 7 4 1', "1-3-5- | 4--32- | 3-5-7- | 6---4- | 5-1'-75 | 4-2-7,- | 1-4-23 | 1----."],
      B: ['3 4 5 1 3 7 4 5', "7--53- | 6--41- | 5-7-2'- | 1'---5- | 7-5-35 | 4--27,- | 124-6- | 5----."],
    },
    voices: [reed, flute],
    hall: 2.4,
    day: leaves,
    night: crickets,
  },
  // Wide steps, for wide water.
  GULLSTEPS: {
    root: 67,
    scale: MIXOLYDIAN,
    step: 0.26,
    figure: '0 2 3 2 4 2 3 2',
    strains: {
      A: [
        '1 7 4 1 1 7 5 1',
        "5,-1-3-5- | 4--27,--- | 6,-1-4-6- | 5-----.. | 5-1'-5-3- | 4-7-4-2- | 2-5-4-2- | 1-----..",
      ],
      B: [
        '6 4 1 7 6 4 7 5',
        "6---3-67 | 1'---6-4- | 5--31-3- | 2---4--- | 3-6-1'-3'- | 1'--64--- | 4-7-2'-7- | 5-----..",
      ],
    },
    voices: [flute, reed],
    hall: 2.2,
    day: surf,
    night: surf,
  },
  // What the abbey's bells still ring under the water.
  UNDERCROFT: {
    root: 57,
    scale: MINOR,
    step: 0.56,
    figure: '0 . 2 .',
    strains: {
      A: ['1 6 4 1 1 6 7 1', "5--. | 6-3- | 4--1 | 3--. | 5-1'- | 1'-6- | 7-42 | 1--."],
      B: ['4 1 6 3 4 6 5 5', "6-4- | 5--. | 3'-1'- | 7--. | 6-1'- | 3-6- | 5-2- | 5,--."],
    },
    voices: [bell, reed],
    hall: 4.5,
    day: drips,
    night: drips,
  },
  // The lanterns are lit.
  TITLE: {
    root: 65,
    scale: MAJOR,
    step: 0.48,
    figure: '0 2 4 3',
    strains: {
      A: ['1 6 4 5 1 3 4 1', "1-35 | 6--5 | 4-61' | 5--. | 1'-75 | 7-53 | 4324 | 3--."],
      B: ['6 3 4 1 2 6 4 5', "3'-1'6 | 7--5 | 6-1'6 | 5-3- | 4-62' | 1'-63 | 4561' | 2'--."],
    },
    voices: [flute, chime],
    hall: 3,
  },
};
