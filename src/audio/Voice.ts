/** One playing of a decoded sound, with a volume of its own. */
export class Voice {
  readonly source: AudioBufferSourceNode;
  readonly #stage: GainNode;

  /** It starts at once. `ended` isn't called for one that was stopped. */
  constructor(audio: AudioBuffer, output: AudioNode, volume: number, ended: () => void, loop = false) {
    this.#stage = output.context.createGain();
    this.#stage.connect(output);
    this.volume = volume;
    this.source = Object.assign(output.context.createBufferSource(), { buffer: audio, loop });
    this.source.connect(this.#stage);
    this.source.onended = () => {
      this.#stage.disconnect();
      ended();
    };
    this.source.start();
  }

  set volume(volume: number) {
    if (this.#stage.gain.value !== Math.fround(volume)) this.#stage.gain.value = volume;
  }

  stop(): void {
    this.source.onended = null;
    this.source.stop();
    this.#stage.disconnect();
  }
}
