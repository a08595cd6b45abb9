/*
 * Builds sound effects from a few small instruments of its own, which are stacked out of the
 * noise, tones and layers of synth. RECIPES holds functions, so a sound is computed when its
 * `make` is called, and anew with each call. Loudnesses within a recipe count only against each
 * other, because the finished sound is scaled afterwards until its loudest sample stands at
 * `height`. Noise comes from one random sequence that the recipes share, so the exact samples
 * depend on what was made before. Names that begin with PLACE/ are loops: they are written
 * untrimmed, and their end must run on into their beginning.
 */
import { chime, harp, type Instrument } from './instruments';
import {
  cry,
  echo,
  type Glide,
  hiss,
  type Layer,
  looped,
  mix,
  RATE,
  ring,
  type Sound,
  shape,
  silence,
  strewn,
  struck,
  tone,
} from './synth';

/**
 * Six points make five equal steps, so the peak stands two fifths of the way in: at 0.12 s in a
 * sound of 0.3 s. The curve is stretched over the whole length, so a longer sound also swells more
 * slowly.
 */
const SWELL = [0, 0.25, 1, 0.45, 0.1, 0];

/**
 * The pitch glides in equal times while the swell runs once over it: [500, 2200, 800] in 0.24 s
 * reaches 2200 Hz at 0.12 s, just after the swell's peak at 0.096 s. A higher `sharpness` narrows
 * the noise towards a tone.
 */
const whoosh = (seconds: number, pitch: Glide, sharpness = 2) => shape(hiss(seconds, pitch, sharpness), SWELL);
/**
 * `struck` has halved the loudness after a sixth of the length, here about 4 ms, so the pitch only
 * colours what is heard as a click.
 */
const tick = (pitch: number, seconds = 0.025) => struck(hiss(seconds, pitch, 1.5));
/** Its overtones are all that a phone plays of it. */
const thud = (pitch: number, seconds = 0.16) =>
  struck(tone(seconds, [pitch * 1.8, pitch, pitch * 0.8, pitch * 0.7], [1, 0.6, 0.5, 0.4, 0.3, 0.2]));
/** Two seconds of a kettle's puffs, over the rumble of its wheels. */
const chuffing = (puffs: number, rumble: number) =>
  mix(
    [looped(hiss(2.3, 90, 2), 0.3), rumble],
    ...Array.from({ length: puffs }, (_, n): Layer => {
      // Bright and dull puffs take turns. `puffs` has to be even for that to hold across the joint
      // of the loop, as it does with 6 and 16.
      const puff = mix([struck(hiss(0.11, n % 2 ? 900 : 1300, 1.2)), 0.6], [thud(75, 0.1), 0.3]);
      // The starts are spread evenly over two seconds, the step across the joint included: six
      // puffs begin at 0, 0.33 and so on up to 1.67 s. A puff lasts 0.11 s, so even the last of
      // sixteen, begun at 1.875 s, ends in time. One that ran over would lengthen the mix and
      // leave a hole in the rumble.
      return [puff, n % 2 ? 0.7 : 1, (2 * n) / puffs];
    }),
  );
/**
 * Rises by an octave, most of it in the second half: 210 Hz has become 252 after 0.045 s and nears
 * 420 at the end. It may start at 0.3 of its loudness without a click, because `shape` softens the
 * edges as well.
 */
const bubble = (pitch: number) => shape(tone(0.09, [pitch, pitch * 1.2, pitch * 2]), [0.3, 1, 0.5, 0]);
/**
 * Strews 160 ticks for each second, and a broken count is cut to a whole one: 0.08 s gives 12.8,
 * so 12 ticks. `by` moves each from 0.6 times the pitch upwards, to 1.6 times if it is 1. A tick
 * that starts late still rings out, so the result can be up to 0.03 s longer than `seconds`.
 */
const rustle = (seconds: number, pitch: number) =>
  strewn(seconds * 160, seconds, (by) => tick(pitch * (0.6 + by), 0.03));
/**
 * Turns a list of multiples into something to strike at any pitch. Each further part is weaker, by
 * 1 / (1 + 0.6 n): 1, 0.63, 0.45 and so on, which makes the order of the list matter. `ring` then
 * lets the higher multiples die sooner.
 */
const struckOf = (multiples: number[]) => (pitch: number, seconds: number) =>
  ring(
    seconds,
    pitch,
    multiples.map((multiple, n) => [multiple, 1 / (1 + 0.6 * n)]),
  );
/**
 * The parts are not whole multiples, unlike those of the harp's strings, so they do not melt into
 * one note: 392 Hz also sounds at about 1007 and 1646 Hz.
 */
const wood = struckOf([1, 2.57, 4.2]);
/**
 * Six parts, the first ones close together, and the last still a quarter as strong as the first.
 * That makes it denser than wood or glass.
 */
const steel = struckOf([1, 1.47, 2.09, 2.56, 3.39, 4.1]);
/**
 * `ring` leaves out a part that reaches half of RATE, 12000 Hz. Above about 2820 Hz glass
 * therefore loses its highest part: at 3136 Hz that would lie at 13328 Hz, and two parts are left.
 */
const glass = struckOf([1, 2.32, 4.25]);

/** Keys one after the other, each left to ring. */
const run = (play: Instrument, keys: number[], gap: number) =>
  mix(...keys.map((key, n): Layer => [play(key, 0.2), 1, n * gap]));
/**
 * The second time is the same samples, a little softer. `gap` counts from start to start, so it
 * has to exceed the length of the sound if there is to be a pause: 0.11 s with a gap of 0.14 s
 * leaves 0.03 s of silence.
 */
const twice = (sound: Sound, gap: number) => mix([sound], [sound, 0.8, gap]);

/**
 * Lays the echo at half strength under the sound, then fades out the last quarter of the whole,
 * since an echo that takes 1.2 s to die may still be heard when the samples end. The fade can
 * reach into the sound itself: 1.68 s of chimes become 2.18 s, and sink from about 1.64 s on.
 */
function inHall(sound: Sound): Sound {
  // `echo` gives back just as many samples as it gets, so room for the ending must be there
  // beforehand. The silent layer adds nothing but length: it starts where the sound stops, and
  // `mix` is as long as its latest layer.
  const dry = mix([sound], [silence(0.5), 0, sound.length / RATE]);
  return shape(mix([dry], [echo(dry, 1.2), 0.5]), [1, 1, 1, 1, 0]);
}

/** Heel, then toe. */
const step = (heel: Sound, ground: Sound, loudness: number) => mix([heel], [ground, loudness], [heel, 0.4, 0.06]);

/** How each sound is made, by the name of its file, and how high its loudest sample stands. */
export const RECIPES: Readonly<Record<string, [height: number, make: () => Sound]>> = {
  'UI/REFUSED': [0.3, () => mix([wood(392, 0.2)], [wood(311, 0.3), 1, 0.1])],
  'UI/HOVER': [0.08, () => wood(1500, 0.05)],
  'UI/CLICK': [0.22, () => mix([wood(880, 0.07)], [tick(3000), 0.5])],
  'UI/WINDOW_OPEN': [0.22, () => mix([whoosh(0.16, [700, 2400], 1), 0.6], [wood(520, 0.12), 0.6, 0.09])],
  'UI/WINDOW_CLOSE': [0.2, () => mix([whoosh(0.12, [2000, 600], 1), 0.6], [wood(350, 0.12), 0.7, 0.08])],
  'UI/TALK': [0.22, () => run(chime, [74, 81], 0.09)],
  'UI/QUEST_START': [0.4, () => inHall(run(harp, [62, 69, 74, 76], 0.11))],
  'UI/QUEST_END': [
    0.45,
    () => inHall(mix([run(harp, [57, 62, 66, 69], 0.09)], [run(chime, [78, 81, 86], 0.14), 0.8, 0.36])),
  ],
  'UI/LEVEL_UP': [
    0.55,
    () =>
      inHall(
        mix(
          [run(harp, [50, 57, 62, 64, 66, 69, 71, 74, 78, 81], 0.055)],
          [run(chime, [86, 90, 93, 98], 0.12), 1.1, 0.6],
          [whoosh(1.2, [2000, 7000], 3), 0.25],
        ),
      ),
  ],

  'FIGHT/MISS_BLADE': [0.3, () => whoosh(0.3, [1800, 1400, 500], 3)],
  'FIGHT/MISS_ARROW': [0.25, () => whoosh(0.32, [4200, 3600, 1500], 9)],
  'FIGHT/MISS_SPELL': [0.25, () => mix([struck(hiss(0.4, [5000, 1200], 2))], [struck(tone(0.35, [900, 300])), 0.4])],
  'FIGHT/MISS_BEAST': [0.3, () => mix([whoosh(0.22, [900, 350])], [wood(700, 0.05), 0.5, 0.14])],
  'FIGHT/SWING_HANDS': [0.25, () => whoosh(0.17, [350, 900, 450], 1.5)],
  'FIGHT/SWING_BLADE': [
    0.35,
    () => mix([whoosh(0.24, [500, 2200, 800], 3)], [whoosh(0.24, [3000, 5200, 3500], 12), 0.2]),
  ],
  'FIGHT/SHOOT_BOW': [
    0.4,
    () =>
      mix(
        [struck(tone(0.26, [190, 150, 146], [1, 0.7, 0.5, 0.3, 0.2]))],
        [whoosh(0.2, [3800, 2000], 5), 0.7],
        [tick(1800)],
      ),
  ],
  'FIGHT/SHOOT_GUN': [
    0.6,
    () => mix([tick(2400, 0.07)], [struck(hiss(0.5, [900, 200, 120], 0.7)), 0.9], [thud(70, 0.25), 0.8]),
  ],
  'FIGHT/CAST': [
    0.3,
    () =>
      mix([whoosh(0.5, [600, 1500, 4200], 8)], [shape(tone(0.5, [440, 660, 880], [1, 0.3], [0.02, 18]), SWELL), 0.4]),
  ],
  'FIGHT/HIT_SHELL': [0.5, () => mix([steel(620, 0.32), 0.4], [tick(3600, 0.05)], [thud(130), 0.7])],
  'FIGHT/HIT_FUR': [0.55, () => mix([thud(95)], [struck(hiss(0.12, [2400, 600], 1)), 0.8])],
  'FIGHT/HIT_WOOD': [0.5, () => mix([wood(330, 0.2)], [tick(2200, 0.04), 0.9], [rustle(0.08, 3000), 0.2, 0.02])],
  'FIGHT/THUMP_SHELL': [0.55, () => mix([steel(310, 0.25), 0.35], [tick(1400, 0.06), 0.8], [thud(100)])],
  'FIGHT/THUMP_FUR': [0.6, () => mix([thud(72, 0.2)], [struck(hiss(0.1, [900, 300], 1)), 0.7])],
  'FIGHT/THUMP_WOOD': [0.55, () => mix([wood(220, 0.22)], [thud(90), 0.7], [tick(1100), 0.6])],

  'SKILL/GATHER': [
    0.3,
    () => inHall(mix([whoosh(0.7, [400, 900, 3000], 10)], [run(chime, [81, 86, 88], 0.13), 0.25, 0.15])),
  ],
  'SKILL/BOLT': [
    0.35,
    () => mix([struck(tone(0.35, [1500, 700, 500], [1, 0.4], [0.05, 40])), 0.6], [whoosh(0.3, [5000, 1800], 3)]),
  ],
  'SKILL/BURST': [
    0.5,
    () =>
      mix(
        [thud(110, 0.25)],
        [struck(hiss(0.4, [4000, 900], 1)), 0.7],
        [strewn(7, 0.2, (by) => glass(1800 + 2000 * by, 0.25)), 0.2],
      ),
  ],
  'SKILL/WAVE': [
    0.55,
    () =>
      mix(
        [thud(80, 0.25)],
        [struck(hiss(0.7, [600, 2600, 1500], 0.7)), 0.9],
        [strewn(10, 0.4, (by) => bubble(500 + 900 * by)), 0.25, 0.1],
      ),
  ],
  'SKILL/MEND': [0.35, () => inHall(run(chime, [74, 78, 81, 86, 90], 0.07))],
  'SKILL/BLESS': [0.35, () => inHall(mix([run(harp, [55, 62, 67, 74], 0.03)], [whoosh(0.8, [1200, 5000], 6), 0.5]))],

  'VOICE/CHIRP': [0.25, () => twice(shape(tone(0.11, [1300, 2300, 1900], [1, 0.2], [0.04, 45]), SWELL), 0.14)],
  'VOICE/CHIRP_HURT': [
    0.32,
    () => shape(tone(0.26, [2400, 2700, 1700, 1100], [1, 0.4, 0.15], [0.07, 38]), [0.5, 1, 0.6, 0]),
  ],
  'VOICE/GRUNT': [
    0.4,
    () => twice(mix([cry(0.2, [85, 105, 70], [[380, 520], 1100], [0.25, 31])], [whoosh(0.2, 700), 0.3]), 0.24),
  ],
  'VOICE/GRUNT_HURT': [0.42, () => cry(0.45, [420, 760, 680, 330], [[1100, 1500, 900], 2600], [0.08, 52])],
  'VOICE/CROAK': [0.36, () => cry(0.34, [190, 230, 150], [[900, 1250, 800], 2100], [0.3, 63])],
  'VOICE/CROAK_HURT': [0.4, () => cry(0.45, [330, 400, 260, 170], [[1400, 1000], 2500], [0.28, 71])],
  'VOICE/MEW': [0.16, () => cry(0.42, [720, 980, 920, 700], [[2300, 1900, 1100], 3300], [0.02, 9])],
  'VOICE/CLACK': [
    0.3,
    () => mix(...[0, 0.07, 0.12, 0.26].map((delay, n): Layer => [wood(1250 + 170 * n, 0.05), 1, delay])),
  ],
  'VOICE/FLUTTER': [
    0.22,
    () =>
      shape(
        mix(...Array.from({ length: 9 }, (_, n): Layer => [whoosh(0.06, [300, 800], 1), 1, n * 0.05])),
        [0.4, 1, 0.3],
      ),
  ],
  'VOICE/GROAN': [
    0.55,
    () =>
      inHall(
        mix(
          [cry(1, [52, 68, 60, 44], [[260, 520, 300], 800], [0.12, 17])],
          [strewn(12, 0.9, (by) => bubble(140 + 260 * by)), 0.3],
        ),
      ),
  ],

  'ITEM/PICKUP': [
    0.3,
    () => mix([rustle(0.1, 1800), 0.4], [glass(1976, 0.25), 0.5, 0.05], [glass(2637, 0.35), 0.5, 0.11]),
  ],
  'ITEM/WEAR': [
    0.28,
    () => mix([whoosh(0.25, [700, 1600], 0.8)], [rustle(0.2, 2400), 0.3], [steel(1700, 0.14), 0.25, 0.2]),
  ],
  'ITEM/USE': [0.26, () => mix([shape(rustle(0.3, 3200), SWELL)], [chime(86, 0), 0.2, 0.18])],
  'ITEM/DRINK': [
    0.35,
    () => mix([wood(620, 0.06), 0.6], ...[210, 240, 280].map((pitch, n): Layer => [bubble(pitch), 1, 0.16 + n * 0.19])),
  ],
  'ITEM/CRYSTAL': [
    0.35,
    () => inHall(mix([glass(1568, 0.9)], [glass(2349, 0.9), 0.7, 0.07], [glass(3136, 0.9), 0.5, 0.15])),
  ],

  'STEP/GRASS': [0.13, () => step(thud(70, 0.07), shape(rustle(0.14, 3000), [1, 0.7, 0]), 2.5)],
  'STEP/PLANKS': [0.2, () => step(wood(210, 0.13), tick(900), 0.5)],
  'STEP/STONE': [0.16, () => step(mix([tick(1500, 0.04)], [thud(110, 0.05), 0.8]), whoosh(0.1, 3200, 1), 0.12)],
  'STEP/SAND': [0.13, () => step(thud(60, 0.07), shape(rustle(0.18, 1300), [0.6, 1, 0.4, 0]), 2.5)],

  'PLACE/FIRE': [
    0.22,
    () => looped(mix([hiss(5, 180, 0.7), 0.5], [strewn(70, 4.9, (by) => tick(1200 + 4000 * by, 0.012))]), 0.5),
  ],
  'PLACE/ENGINE': [0.08, () => chuffing(6, 0.05)],
  'PLACE/WHEELS': [0.13, () => chuffing(16, 0.5)],
  // Its tones end where they begin, after whole waves. Faded into themselves they would swell.
  'PLACE/GATE': [
    0.06,
    () =>
      mix(
        [tone(4, 147, [1, 0.3, 0.4], [0.004, 0.5])],
        [tone(4, 220.5), 0.5],
        [looped(hiss(4.5, [1400, 2100, 1400], 14), 0.5), 0.5],
      ),
  ],
};
