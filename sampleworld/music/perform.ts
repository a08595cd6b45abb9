import { randomFrom } from '../randomFrom';
import { chime, harp, type Instrument, strings } from '../sounds/instruments';
import { addTo, echo, RATE, type Sound, silence } from '../sounds/synth';
import type { Strain, Tune } from './TUNES';

/** A strain, and which voice has the melody. Without one the ear has a rest. */
type Verse = [strain: 'A' | 'B', voice?: 0 | 1];

const DAY: Verse[] = [['A'], ['A', 0], ['B', 0], ['A', 1], ['B'], ['B', 1], ['A', 0]];
const NIGHT: Verse[] = [['A'], ['A', 0], ['B'], ['B', 0], ['A', 1]];
const NIGHT_PACE = 1.45;
/** The last chord dies away in it, so that nobody hears where the piece begins again. */
const BREATH_SECONDS = 7;
const FADE_SECONDS = 3;
/** The root of the mean square. Music stays behind the game's sounds. */
const LOUDNESS = { day: 0.075, night: 0.055 };
/** Degrees above a chord's root. */
const CHORD = [0, 2, 4, 7, 9];
const OCTAVE = 7;

/** Plays a tune through, for the left and the right ear. */
export function perform(tune: Tune, time: 'day' | 'night'): [Sound, Sound] {
  const verses = time === 'day' ? DAY : NIGHT;
  const stage = new Stage(tune, time, verses.length);
  for (const [number, [strain, voice]] of verses.entries()) {
    stage.accompany(number, tune.strains[strain]);
    if (voice !== undefined) stage.sing(number, tune.strains[strain], voice);
  }
  return stage.finish(verses.length);
}

class Stage {
  readonly #tune: Tune;
  readonly #time: 'day' | 'night';
  readonly #figure: string[];
  readonly #step: number;
  readonly #bar: number;
  readonly #ears: [Sound, Sound];
  readonly #random = randomFrom(7);
  /** Each note is made once. */
  readonly #notes = new Map<Instrument, Map<string, Sound>>();

  constructor(tune: Tune, time: 'day' | 'night', verses: number) {
    this.#tune = tune;
    this.#time = time;
    this.#figure = tune.figure.split(' ');
    this.#step = tune.step * (time === 'night' ? NIGHT_PACE : 1);
    this.#bar = this.#step * this.#figure.length;
    const seconds = this.#startOf(verses) + BREATH_SECONDS;
    this.#ears = [silence(seconds), silence(seconds)];
  }

  accompany(verse: number, [chords]: Strain): void {
    for (const [bar, name] of chords.split(' ').entries()) {
      const start = this.#startOf(verse) + bar * this.#bar;
      // The chords above the fifth lie below the first, so that all stay in one register.
      const root = Number(name) - 1 - (Number(name) > 5 ? 2 : 1) * OCTAVE;
      for (const [step, note] of this.#figure.entries()) {
        if (note === '.' || (this.#time === 'night' && step % 2)) continue;
        this.#play(harp, root + CHORD[Number(note)], start + step * this.#step, 0, step ? 0.28 : 0.42, -0.35);
      }
      if (verse === 0) continue;
      for (const [n, above] of [0, 4, 9].entries())
        this.#play(strings, root + above, start, this.#bar, 0.07, (n - 1) * 0.5);
    }
  }

  sing(verse: number, [, melody]: Strain, voice: 0 | 1): void {
    const instrument = this.#time === 'night' && voice === 0 ? chime : this.#tune.voices[voice];
    for (const [bar, text] of melody.split(' | ').entries()) {
      let step = 0;
      for (const [, name, octave, holds] of text.matchAll(/([1-7.])([',]?)(-*)/g)) {
        const start = this.#startOf(verse) + bar * this.#bar + step * this.#step;
        const degree = Number(name) - 1 + (octave === "'" ? OCTAVE : octave ? -OCTAVE : 0);
        const steps = 1 + holds.length;
        if (name !== '.')
          this.#play(instrument, degree + (instrument === chime ? OCTAVE : 0), start, steps * this.#step, 0.36, 0.2);
        step += steps;
      }
      if (step !== this.#figure.length) throw new RangeError(`The bar "${text}" has ${step} steps.`);
    }
  }

  /** The home chord, the land's own sounds, the room, and silence at both ends. */
  finish(verses: number): [Sound, Sound] {
    const end = this.#startOf(verses);
    for (const [n, above] of CHORD.entries()) this.#play(harp, above - OCTAVE, end + n * 0.09, 0, 0.3, -0.2);
    const { length } = this.#ears[0];
    for (const [side, ear] of this.#ears.entries()) {
      const behind = this.#tune[this.#time]?.(end);
      if (behind) addTo(ear, [behind, 0.09]);
      addTo(ear, [echo(ear, this.#tune.hall, 1.3 + side * 0.17), 0.6]);
    }
    const power = this.#ears[0].reduce((sum, sample) => sum + sample * sample, 0) / length;
    const gain = LOUDNESS[this.#time] / Math.sqrt(power);
    const fade = (i: number) => Math.min(1, (length - i) / (FADE_SECONDS * RATE));
    return this.#ears.map((ear) => ear.map((sample, i) => sample * gain * fade(i))) as [Sound, Sound];
  }

  #startOf(verse: number): number {
    return 0.2 + verse * 8 * this.#bar;
  }

  /** `side` goes from -1, left, to 1. No hand is ever quite even. */
  #play(instrument: Instrument, degree: number, start: number, seconds: number, loudness: number, side: number): void {
    const { root, scale } = this.#tune;
    const octave = Math.floor(degree / OCTAVE);
    const key = root + 12 * octave + scale[degree - octave * OCTAVE];
    const notes = this.#notes.get(instrument) ?? new Map<string, Sound>();
    const name = `${key} ${seconds}`;
    const note = notes.get(name) ?? instrument(key, seconds);
    this.#notes.set(instrument, notes.set(name, note));
    const [touch, late] = [loudness * (0.82 + 0.3 * this.#random()), 0.016 * this.#random()];
    addTo(this.#ears[0], [note, touch * (1 - side), start + late]);
    addTo(this.#ears[1], [note, touch * (1 + side), start + late]);
  }
}
