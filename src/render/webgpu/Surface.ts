import * as THREE from 'three';
import { DEPTH_FORMAT, type Gpu } from './Gpu';
import type { Pipelines } from './resources/Pipelines';

/** In the canvas's own pixels, from its top left corner. */
interface PixelRect {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** The canvas with its depth and its samples, and where and how the next pass begins on it. */
export class Surface {
  readonly canvas = document.createElement('canvas');
  /** Takes effect with the next size. */
  pixelRatio = 1;
  /** In the canvas's own pixels. */
  width = 1;
  height = 1;
  /** Either may reach beyond the canvas. */
  readonly viewport: PixelRect = { x: 0, y: 0, w: 1, h: 1 };
  readonly scissor: PixelRect = { x: 0, y: 0, w: 1, h: 1 };
  scissorOn = false;
  readonly clearColor = new THREE.Color();
  clearAlpha = 1;
  /** What the next pass clears. */
  readonly pending = { color: false, depth: false };

  readonly #gpu: Gpu;
  readonly #pipelines: Pipelines;
  readonly #context: GPUCanvasContext;
  #targets: GPUTexture[] = [];
  /** What the canvas gives to draw into, for all passes of one frame. */
  #frame: GPUTexture | undefined;

  readonly #clearValue = [0, 0, 0, 1];
  readonly #clearData = new Float32Array(4);
  readonly #clearBuffer: GPUBuffer;
  readonly #clearGroup: GPUBindGroup;
  /** Their views come with the size and with the frame. */
  readonly #colour = { clearValue: this.#clearValue, storeOp: 'store' } as GPURenderPassColorAttachment;
  readonly #depth = { depthClearValue: 1, depthStoreOp: 'store' } as GPURenderPassDepthStencilAttachment;
  readonly #descriptor = { colorAttachments: [this.#colour], depthStencilAttachment: this.#depth };
  readonly #clipped: PixelRect = { x: 0, y: 0, w: 0, h: 0 };

  constructor(gpu: Gpu, pipelines: Pipelines) {
    this.#gpu = gpu;
    this.#pipelines = pipelines;
    const context = this.canvas.getContext('webgpu');
    if (!context) throw new Error('a canvas gives no WebGPU context');
    // As WebGL's canvas: a picture that is cleared to nothing lets the page show through.
    context.configure({ device: gpu.device, format: gpu.format, alphaMode: 'premultiplied' });
    this.#context = context;
    this.#clearBuffer = gpu.buffer(this.#clearData.byteLength, GPUBufferUsage.UNIFORM);
    this.#clearGroup = gpu.bindGroup(gpu.layouts.uniform, { buffer: this.#clearBuffer });
  }

  /** Takes pixels of the page. The viewport becomes the whole canvas again. */
  resize(pageWidth: number, pageHeight: number): void {
    const { device, format, samples } = this.#gpu;
    const width = (this.canvas.width = this.width = Math.max(1, Math.floor(pageWidth * this.pixelRatio)));
    const height = (this.canvas.height = this.height = Math.max(1, Math.floor(pageHeight * this.pixelRatio)));
    this.canvas.style.width = `${pageWidth}px`;
    this.canvas.style.height = `${pageHeight}px`;
    Object.assign(this.viewport, { x: 0, y: 0, w: width, h: height });

    for (const target of this.#targets) target.destroy();
    const formats: GPUTextureFormat[] = samples > 1 ? [DEPTH_FORMAT, format] : [DEPTH_FORMAT];
    const shape = { size: [width, height], sampleCount: samples, usage: GPUTextureUsage.RENDER_ATTACHMENT };
    this.#targets = formats.map((format) => device.createTexture({ ...shape, format }));
    this.#depth.view = this.#targets[0].createView();
    if (samples > 1) this.#colour.view = this.#targets[1].createView();
  }

  /** Takes pixels of the page, counted from the bottom left corner. */
  place(rect: PixelRect, x: number, y: number, width: number, height: number): void {
    rect.x = Math.round(x * this.pixelRatio);
    rect.w = Math.round(width * this.pixelRatio);
    rect.h = Math.round(height * this.pixelRatio);
    rect.y = this.height - Math.round(y * this.pixelRatio) - rect.h;
  }

  /** Begins a pass, with what is pending cleared. Nothing if none of it would land on the canvas. */
  beginPass(commands: GPUCommandEncoder): GPURenderPassEncoder | undefined {
    const { color, depth } = this.pending;
    this.pending.color = this.pending.depth = false;
    if (color) this.#mixClearValue();
    this.#colour.loadOp = color && !this.scissorOn ? 'clear' : 'load';
    this.#depth.depthLoadOp = depth && !this.scissorOn ? 'clear' : 'load';
    const frame = this.#context.getCurrentTexture();
    if (frame !== this.#frame) this.#colour[this.#gpu.samples > 1 ? 'resolveTarget' : 'view'] = frame.createView();
    this.#frame = frame;

    const pass = commands.beginRenderPass(this.#descriptor);
    if ((!this.scissorOn || this.#enterScissor(pass, color, depth)) && this.#clip(this.viewport)) {
      // Whole, so that a window that is partly off the canvas keeps its scale.
      const { x, y, w, h } = this.viewport;
      pass.setViewport(x, y, w, h, 0, 1);
      return pass;
    }
    pass.end();
    return undefined;
  }

  #enterScissor(pass: GPURenderPassEncoder, color: boolean, depth: boolean): boolean {
    const box = this.#clip(this.scissor);
    if (!box) return false;
    pass.setScissorRect(box.x, box.y, box.w, box.h);
    if (!color && !depth) return true;
    this.#clearData.set(this.#clearValue);
    this.#gpu.queue.writeBuffer(this.#clearBuffer, 0, this.#clearData);
    pass.setPipeline(this.#pipelines.clearPipeline(color, depth));
    pass.setBindGroup(0, this.#clearGroup);
    pass.draw(3);
    return true;
  }

  #mixClearValue(): void {
    const { clearColor, clearAlpha } = this;
    this.#clearValue[0] = clearColor.r * clearAlpha;
    this.#clearValue[1] = clearColor.g * clearAlpha;
    this.#clearValue[2] = clearColor.b * clearAlpha;
    this.#clearValue[3] = clearAlpha;
  }

  /** What lies on the canvas of a rectangle, if anything does. */
  #clip({ x, y, w, h }: PixelRect): PixelRect | undefined {
    const clipped = this.#clipped;
    clipped.x = Math.max(0, x);
    clipped.y = Math.max(0, y);
    clipped.w = Math.min(this.width, x + w) - clipped.x;
    clipped.h = Math.min(this.height, y + h) - clipped.y;
    return clipped.w > 0 && clipped.h > 0 ? clipped : undefined;
  }
}
