/** Makes the roar of a raging boss, which is the page's own and so is kept as a file. It needs the `lame` encoder. */
import { execFileSync } from 'node:child_process';
import { encodeWave } from '#sampleworld/formats/encodeWave';
import { cry, echo, hiss, mix, peak, RATE, shape, struck, tone } from '#sampleworld/sounds/synth';

/** It draws breath until its frenzy erupts. */
const ERUPTION = 0.9;

const throat = (pitch: number, waver: number) =>
  shape(
    cry(
      2.4,
      [pitch, 1.5 * pitch, 1.35 * pitch, 0.7 * pitch],
      [
        [380, 760, 640, 300],
        [900, 1250, 800],
      ],
      [0.16, waver],
    ),
    [1, 1, 0.85, 0.5, 0],
  );

const roar = mix(
  [peak(shape(hiss(ERUPTION, [180, 900], 2), [0, 0.3, 1]), 1), 0.25],
  [peak(shape(tone(ERUPTION, [38, 60], [1, 0.6, 0.4], [0.1, 14]), [0, 1]), 1), 0.35],
  [peak(struck(tone(1.2, [80, 36, 28], [1, 0.3])), 1), 0.9, ERUPTION],
  [peak(throat(62, 27), 1), 1, ERUPTION],
  [peak(throat(95, 34), 1), 0.6, ERUPTION],
  [peak(shape(hiss(2.2, [1500, 900, 400], 1), [1, 0.6, 0]), 1), 0.3, ERUPTION],
);
const input = encodeWave(peak(mix([peak(roar, 1)], [peak(echo(roar, 1.2), 1), 0.3]), 0.85), RATE);
execFileSync('lame', ['--quiet', '-b', '64', '-', 'public/sounds/boss_rage_mode.mp3'], { input });
