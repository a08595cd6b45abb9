import { hertz, hiss, mix, ring, type Sound, shape, tone } from './synth';

/** Plays a key (60 is middle C) that is held for so long. What is struck rings as long as it likes. */
export type Instrument = (key: number, seconds: number) => Sound;

const STRING = [1, 0.5, 0.22, 0.14, 0.06, 0.04].map((strength, n) => [n + 1, strength] as const);
const BOWED = [1, 0.45, 0.25, 0.12, 0.06];

export const harp: Instrument = (key) => ring(2.8, hertz(key), STRING);

/** Small bars of steel, as in a musical box. */
export const chime: Instrument = (key, seconds) =>
  ring(Math.min(3, 1 + 2 * seconds), hertz(key), [
    [1, 1],
    [2, 0.12],
    [4, 0.16],
    [5.4, 0.04],
  ]);

/** A large one, far away. */
export const bell: Instrument = (key) =>
  ring(5, hertz(key), [
    [0.5, 0.4],
    [1, 1],
    [1.003, 0.4],
    [2, 0.4],
    [3, 0.15],
    [4.07, 0.08],
  ]);

export const flute = blown([1, 0.22, 0.08, 0.02]);
/** Hollow, like all that is played on a reed. */
export const reed = blown([0.9, 0.05, 0.4, 0.05, 0.16, 0.02, 0.05]);

/** Two players, never quite in tune; each chord swells and gives way to the next. */
export const strings: Instrument = (key, seconds) => {
  const player = (tuning: number, waver: number) => tone(seconds * 1.4, hertz(key) * tuning, BOWED, [0.002, waver]);
  return shape(mix([player(0.998, 4.3), 0.6], [player(1.002, 5.1), 0.4]), [0, 0.7, 1, 1, 0.9, 0.5, 0]);
};

function blown(overtones: number[]): Instrument {
  return (key, seconds) => {
    const length = seconds + 0.08;
    const breath = shape(hiss(length, hertz(key) * 2, 4), [1, 0.4, 0.3, 0.3, 0.3]);
    // In steps of about 50 ms, whatever its length: in, a slow sinking, out.
    const steps = Math.max(4, Math.round(length / 0.05));
    const loudness = Array.from({ length: steps + 1 }, (_, i) => Math.min(i, (steps - i) / 2, 1 - (0.3 * i) / steps));
    return shape(
      mix([tone(length, hertz(key), overtones, [seconds > 0.5 ? 0.004 : 0.001, 5])], [breath, 0.08]),
      loudness,
    );
  };
}
