import * as THREE from 'three';
import type { SceneRenderer } from '#src/platform/scene/SceneRenderer';
import { WGPURenderer } from '../WGPURenderer';

/** A pixel differs when one of its channels does by more than this, of 255. */
const TOLERANCE = 12;

export interface Likeness {
  /** Share of the pixels that differ. */
  different: number;
  /** Squares of four such pixels. Single ones come from rounding; these from something that is drawn wrong. */
  patches: number;
  /** How many colours WebGL's picture has: two empty pictures prove nothing. */
  colours: number;
  /** WebGL's picture, WebGPU's, and where they differ, one below the other; a data address. */
  picture: string;
}

const nextFrame = () => new Promise((shown) => requestAnimationFrame(shown));

/** Lets both renderers draw the very same frame, and compares their pictures. */
export class TwinRenderers {
  readonly gl: SceneRenderer;
  readonly wgpu: WGPURenderer;
  /** Passes each call on to both. It draws only when a picture is wanted: software is slow. */
  readonly both: SceneRenderer;
  readonly failures = new Set<string>();
  #drawers: SceneRenderer[] = [];

  static async beside(gl: SceneRenderer): Promise<TwinRenderers> {
    return new TwinRenderers(gl, await WGPURenderer.create(gl));
  }

  constructor(gl: SceneRenderer, wgpu: WGPURenderer) {
    this.gl = gl;
    this.wgpu = wgpu;
    wgpu.onFail = (reason) => this.failures.add(reason);
    wgpu.onLost = ({ message }) => this.failures.add(`device lost: ${message}`);
    wgpu.setClearColor(gl.getClearColor(new THREE.Color()), gl.getClearAlpha());
    wgpu.setSize(gl.domElement.width / gl.getPixelRatio(), gl.domElement.height / gl.getPixelRatio());
    this.both = new Proxy(gl, {
      get: (_, name: keyof SceneRenderer) => {
        if (typeof gl[name] !== 'function') return gl[name];
        const takers = () => (name === 'render' || name === 'clear' ? this.#drawers : [wgpu, gl]);
        return (...given: unknown[]) =>
          takers()
            .map((taker) => Reflect.get(taker, name)?.apply(taker, given))
            .at(-1);
      },
    });
  }

  /** `frame` draws through `both`, and ends in the turn in which it has drawn; the page's own next frame does. */
  async compare(frame: () => unknown = nextFrame): Promise<Likeness> {
    for (;;) {
      this.#drawers = [this.wgpu, this.gl];
      await frame();
      this.#drawers = [];
      const likeness = this.wgpu.stats().compiling === 0 ? this.#compareCanvases() : undefined;
      // Errors of the device are told by then.
      await this.wgpu.device.queue.onSubmittedWorkDone();
      if (likeness) return likeness;
      while (this.wgpu.stats().compiling > 0) await nextFrame();
    }
  }

  #compareCanvases(): Likeness {
    const { width, height } = this.gl.domElement;
    const sheet = Object.assign(document.createElement('canvas'), { width, height: 3 * height });
    const pen = sheet.getContext('2d', { willReadFrequently: true })!;
    pen.fillRect(0, 0, width, 3 * height);
    pen.drawImage(this.gl.domElement, 0, 0);
    pen.drawImage(this.wgpu.presentCanvas, 0, height);
    const [first, second, marks] = [0, 1, 2].map((row) => pen.getImageData(0, row * height, width, height));

    const different = new Set<number>();
    for (let at = 0; at < marks.data.length; at += 4) {
      const gap = Math.max(
        ...[0, 1, 2].map((channel) => Math.abs(first.data[at + channel] - second.data[at + channel])),
      );
      if (gap > TOLERANCE) different.add(at / 4);
      marks.data.set(gap > TOLERANCE ? [255, 0, 0] : [8 * gap, 8 * gap, 8 * gap], at);
    }
    pen.putImageData(marks, 0, 2 * height);
    const colours = new Set(new Uint32Array(first.data.buffer)).size;
    const patches = [...different].filter((i) => [1, width, width + 1].every((next) => different.has(i + next))).length;
    return { different: different.size / (width * height), patches, colours, picture: sheet.toDataURL() };
  }
}
