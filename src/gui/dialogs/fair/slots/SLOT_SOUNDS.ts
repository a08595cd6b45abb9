/*
 * Holds the slot machine's sounds as lists of tones for the synthesiser: fixed ones by name, and a
 * stop sound worked out for each reel.
 */
import { arpeggio, type Tone } from '#src/audio/Synthesiser';

const CHORD = [523.25, 659.25, 783.99];
/**
 * The same three notes one octave up, at twice the frequency.
 */
const HIGH_CHORD = [1046.5, 1318.51, 1567.98];

/**
 * With satisfies the tones are checked while the names stay known, so a misspelt sound does not
 * compile.
 */
export const SLOT_SOUNDS = {
  tick: [{ hz: 1180, length: 0.045, peak: 0.02, wave: 'square' }],
  lever: [
    ...arpeggio([620, 560, 500, 440], 0.05, { length: 0.04, peak: 0.03, wave: 'square' }),
    { hz: 140, at: 0.24, length: 0.16, peak: 0.12, wave: 'sine', slideTo: 70 },
  ],
  anticipation: [{ hz: 330, length: 0.95, peak: 0.035, wave: 'sawtooth', slideTo: 880 }],
  win: arpeggio(CHORD, 0.11, { length: 0.42, peak: 0.09 }),
  jackpot: [
    ...arpeggio([...CHORD, ...HIGH_CHORD], 0.09, { length: 0.3, peak: 0.1 }),
    ...arpeggio(HIGH_CHORD, 0, { at: 0.62, length: 1.1, peak: 0.07 }),
  ],
} satisfies Record<string, Tone[]>;

/** Each reel lands a little higher. */
export const stopSound = (reel: number): Tone[] => [
  { hz: 220 + 55 * reel, length: 0.12, peak: 0.09, slideTo: 150 + 40 * reel },
];
