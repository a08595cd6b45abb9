import { Voice } from './Voice';

/** Seconds in which all else falls silent, and comes back. */
const SOLO_FADE_OUT = 0.25;
const SOLO_FADE_IN = 1;
/** Its end may never be told, and the music must come back all the same. */
const SPARE_SECONDS = 1;

/** One sound that plays alone. */
export class Solo {
  /** How loud all else is meanwhile: 0 to 1. */
  duck = 1;
  #voice: Voice | null = null;
  #timer: ReturnType<typeof setTimeout> | undefined;

  /** It takes the silence over from one that still plays. */
  play(audio: AudioBuffer, output: AudioNode, volume: number): void {
    this.#end();
    this.#voice = new Voice(audio, output, volume, () => this.#end());
    this.#timer = setTimeout(() => this.#end(), (audio.duration + SPARE_SECONDS) * 1000);
  }

  /** Tells whether `duck` has moved. */
  update(delta: number): boolean {
    const before = this.duck;
    this.duck = this.#voice ? Math.max(0, before - delta / SOLO_FADE_OUT) : Math.min(1, before + delta / SOLO_FADE_IN);
    return this.duck !== before;
  }

  #end(): void {
    clearTimeout(this.#timer);
    this.#voice?.stop();
    this.#voice = null;
  }
}
