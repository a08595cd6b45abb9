/*
 * Holds the recipes against the tables that name them, and then listens to what they make. The
 * sounds are computed here and measured as samples, before `writeSounds` would trim or encode
 * them.
 */
import { expect, test } from 'vitest';
import { SND } from '#src/audio/SND';
import { SOUNDS } from '../tables/sounds';
import { RECIPES } from './RECIPES';
import { peak, RATE, type Sound } from './synth';

test('every row of the table has its recipe, and every sound that the client calls for has its row', () => {
  // Both lists are sorted because their order does not matter. A name that stood in two rows would
  // fail too, as a recipe has its key only once.
  expect(Object.keys(RECIPES).sort()).toEqual(
    Object.values(SOUNDS)
      .map(({ NAME }) => NAME)
      .sort(),
  );
  expect(Object.values(SND).filter((row) => !SOUNDS[row])).toEqual([]);
});

test('no sound clicks at its ends, and no loop at its joint', () => {
  for (const [name, [, make]] of Object.entries(RECIPES)) {
    // Scaled to 1, so that the limit below is a share of the loudest sample, whatever height the
    // recipe asks for.
    const sound = peak(make(), 1);
    const [first, last] = [sound[0], sound.at(-1)!];
    // In a loop the last sample is followed by the first, so only the step between them counts.
    // Other sounds start from silence and end in it, so both ends must be near zero.
    const jump = name.startsWith('PLACE/') ? Math.abs(first - last) : Math.abs(first) + Math.abs(last);
    expect(jump, name).toBeLessThan(0.15);
  }
});

test('the hum of a gate is as loud at its joint as elsewhere', () => {
  // The root of the mean square, which follows the loudness of a stretch and not its single
  // highest sample.
  const loudness = (sound: Sound) => Math.sqrt(sound.reduce((sum, sample) => sum + sample ** 2, 0) / sound.length);
  const hum = RECIPES['PLACE/GATE'][1]();
  // One decimal place means less than 0.05 away from 1. The first half second is compared with the
  // whole, as a fade at the joint would change the loudness there.
  expect(loudness(hum.subarray(0, RATE / 2)) / loudness(hum)).toBeCloseTo(1, 1);
});
