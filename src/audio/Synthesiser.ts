/** One note. Times are seconds. */
export interface Tone {
  hz: number;
  /** From now. */
  at?: number;
  length: number;
  peak: number;
  /** Until the peak; without it, quickly. */
  rise?: number;
  wave?: OscillatorType;
  slideTo?: number;
}

/** An exponential ramp reaches neither from nor to 0. */
const SILENT = 0.0001;
const QUICK_RISE = 0.02;
const TAIL = 0.02;

/** The same note at several pitches, one after the other. */
export const arpeggio = (pitches: number[], step: number, tone: Omit<Tone, 'hz'>): Tone[] =>
  pitches.map((hz, i) => ({ ...tone, hz, at: (tone.at ?? 0) + i * step }));

/** Plays sounds that need no file. Its owner closes it, for a page may hold only a few audio contexts. */
export class Synthesiser {
  /** Null where there is no sound to be had. */
  #context?: AudioContext | null;

  /** Call it inside a click: a context that is made later stays silent. */
  wake(): AudioContext | null {
    if (this.#context === undefined) {
      try {
        this.#context = new AudioContext();
      } catch {
        this.#context = null;
      }
    }
    if (this.#context?.state === 'suspended') this.#context.resume().catch(() => {});
    return this.#context;
  }

  play(tones: readonly Tone[]): void {
    const volume = Settings.get('soundVolume');
    const context = volume > 0 && this.wake();
    if (context) for (const tone of tones) schedule(context, tone, volume);
  }

  close(): void {
    this.#context?.close().catch(() => {});
    this.#context = null;
  }
}

function schedule(context: AudioContext, tone: Tone, volume: number): void {
  const { hz, at = 0, length, peak, rise = Math.min(QUICK_RISE, length / 4), wave = 'triangle', slideTo } = tone;
  const start = context.currentTime + at;
  const oscillator = new OscillatorNode(context, { type: wave });
  oscillator.frequency.setValueAtTime(hz, start);
  if (slideTo) oscillator.frequency.exponentialRampToValueAtTime(slideTo, start + length);
  const envelope = new GainNode(context, { gain: SILENT });
  envelope.gain.setValueAtTime(SILENT, start);
  envelope.gain.exponentialRampToValueAtTime(peak * volume, start + rise);
  envelope.gain.exponentialRampToValueAtTime(SILENT, start + length);
  oscillator.connect(envelope).connect(context.destination);
  oscillator.start(start);
  oscillator.stop(start + length + TAIL);
}
