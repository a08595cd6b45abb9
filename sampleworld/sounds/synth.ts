/** What sounds and music are made with. Times are seconds, pitches hertz, and a sound is its samples. */

import { TURN } from '../maths';
import { randomFrom } from '../randomFrom';

export const RATE = 24_000;
export type Sound = Float32Array;

/** A value, or several that it glides through in equal times. */
export type Glide = number | readonly number[];

/** Begun or ended faster, a sound clicks. */
const EDGE = 0.002;
const random = randomFrom(21);

export const silence = (seconds: number): Sound => new Float32Array(Math.ceil(seconds * RATE));
export const hertz = (key: number) => 440 * 2 ** ((key - 69) / 12);

function at(glide: Glide, share: number): number {
  if (typeof glide === 'number') return glide;
  const place = share * (glide.length - 1);
  const before = Math.min(Math.floor(place), glide.length - 2);
  return glide[before] + (glide[before + 1] - glide[before]) * (place - before);
}

/** `overtones` are the strengths of the pitch and its multiples; `waver` is a share of the pitch, and how often. */
export function tone(seconds: number, pitch: Glide, overtones: readonly number[] = [1], waver = [0, 0]): Sound {
  const sound = silence(seconds);
  let phase = 0;
  for (let i = 0; i < sound.length; i++) {
    const now = at(pitch, i / sound.length) * (1 + waver[0] * Math.sin((TURN * waver[1] * i) / RATE));
    phase += (TURN * now) / RATE;
    for (let n = 1; n <= overtones.length && n * now < RATE / 2; n++)
      sound[i] += overtones[n - 1] * Math.sin(n * phase);
  }
  return sound;
}

/** Lets through what lies around a pitch; the sharper, the less beside it. */
export function band(sound: Sound, pitch: Glide, sharpness = 1): Sound {
  let [low, middle] = [0, 0];
  return sound.map((sample, i) => {
    const g = Math.tan((Math.PI * at(pitch, i / sound.length)) / RATE);
    const passed = (middle + g * (sample - low)) / (1 + g * (g + 1 / sharpness));
    low += 2 * g * passed;
    middle = 2 * passed - middle;
    return passed;
  });
}

/** Air, water, gravel: noise around a pitch. */
export function hiss(seconds: number, pitch: Glide, sharpness = 1): Sound {
  const noise = silence(seconds).map(() => 2 * random() - 1);
  return peak(band(noise, pitch, sharpness), 1);
}

/** A throat: a buzz through the hollows of a mouth, and as rough as it wavers. */
export function cry(seconds: number, pitch: Glide, hollows: readonly Glide[], waver: number[]): Sound {
  const buzz = tone(
    seconds,
    pitch,
    Array.from({ length: 30 }, (_, n) => 1 / (n + 1)),
    waver,
  );
  const mouth = hollows.map((hollow, n): Layer => [band(buzz, hollow, 5), 1 / (n + 1)]);
  return shape(peak(mix(...mouth), 1), [0, 1, 0.9, 0.7, 0.4, 0]);
}

/** Something struck: each part is a multiple of the pitch and a strength, and the higher ones die first. */
export function ring(seconds: number, pitch: number, parts: readonly (readonly [number, number])[]): Sound {
  const sound = silence(seconds);
  for (const [multiple, strength] of parts) {
    if (pitch * multiple >= RATE / 2) continue;
    const dying = Math.exp((-6 * multiple ** 0.6) / sound.length);
    for (let i = 0, level = strength; i < sound.length; i++, level *= dying) {
      sound[i] += level * Math.sin((TURN * pitch * multiple * i) / RATE);
    }
  }
  return shape(sound, 1);
}

/** Gives a sound its loudness over time, and soft edges. */
export function shape(sound: Sound, loudness: Glide): Sound {
  const edge = (i: number) => Math.min(1, Math.min(i, sound.length - 1 - i) / (EDGE * RATE));
  return sound.map((sample, i) => sample * at(loudness, i / sound.length) * edge(i));
}

/** Loud at once, and then dying away. */
export const struck = (sound: Sound) => shape(sound, [1, 0.5, 0.24, 0.11, 0.05, 0.02, 0]);

export type Layer = [sound: Sound, loudness?: number, delay?: number];

export function addTo(into: Sound, [sound, loudness = 1, delay = 0]: Layer): void {
  const start = Math.max(0, Math.round(delay * RATE));
  const length = Math.min(sound.length, into.length - start);
  for (let i = 0; i < length; i++) into[start + i] += sound[i] * loudness;
}

export function mix(...layers: Layer[]): Sound {
  const all = silence(Math.max(...layers.map(([sound, , delay = 0]) => sound.length / RATE + delay)));
  for (const layer of layers) addTo(all, layer);
  return all;
}

/** So many small sounds, strewn over a time. */
export function strewn(count: number, seconds: number, make: (chance: number) => Sound): Sound {
  return mix(
    ...Array.from({ length: count }, (): Layer => [make(random()), 0.2 + 0.8 * random() ** 2, random() * seconds]),
  );
}

/** Makes its loudest sample that high. */
export function peak(sound: Sound, height: number): Sound {
  const loudest = sound.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  return sound.map((sample) => (sample * height) / loudest);
}

/** Its end fades into its beginning, so that nobody hears the joint. */
export function looped(sound: Sound, overlapSeconds: number): Sound {
  const overlap = Math.round(overlapSeconds * RATE);
  const loop = sound.slice(0, -overlap);
  for (let i = 0; i < overlap; i++) {
    const turn = (Math.PI / 2) * (i / overlap);
    loop[i] = loop[i] * Math.sin(turn) + sound[loop.length + i] * Math.cos(turn);
  }
  return loop;
}

/** Only what a hall gives back, for so long. Two that differ in `size` make a left and a right ear. */
export function echo(sound: Sound, seconds: number, size = 1): Sound {
  const back = new Float32Array(sound.length);
  for (const way of [0.0297, 0.0371, 0.0411, 0.0437, 0.0533, 0.0619]) {
    const line = silence(way * size);
    const kept = 0.001 ** ((way * size) / seconds);
    for (let i = 0, dull = 0; i < sound.length; i++) {
      const heard = line[i % line.length];
      dull += 0.55 * (heard - dull);
      line[i % line.length] = sound[i] + dull * kept;
      back[i] += heard / 6;
    }
  }
  // Smears the single echoes.
  for (const way of [0.0051, 0.0127]) {
    const line = silence(way * size);
    for (let i = 0; i < back.length; i++) {
      const heard = line[i % line.length];
      line[i % line.length] = back[i] + heard * 0.6;
      back[i] = heard - 0.6 * line[i % line.length];
    }
  }
  return back;
}
