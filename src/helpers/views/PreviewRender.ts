import type * as THREE from 'three';
import { createElement } from '../../platform/dom';
import { type FramingWish, fitFraming, framingOf, PET_BACKDROP } from './framing';
import { Studio } from './Studio';

/** Radians for each pixel of a drag, and for each second before the first one. */
const YAW_PER_PIXEL = 0.012;
const IDLE_SPIN_RATE = 0.3;
/** A smaller stage is hidden or folded. */
const MIN_STAGE_SIZE = 8;
const COPY_STYLE = 'position:absolute;left:0;top:0;width:100%;height:100%;pointer-events:none';

export interface PreviewPawn {
  readonly rootObj: THREE.Object3D;
  update(delta: number): void;
}

interface Preview {
  readonly studio: Studio;
  readonly host: HTMLElement;
  readonly canvas: HTMLCanvasElement;
  readonly context: CanvasRenderingContext2D | null;
  pawn: PreviewPawn | null;
  /** 0 shows the subject's front; a quarter turn more has it face right. */
  yaw: number;
  spins: boolean;
}

/**
 * One subject that turns inside a window. The world's renderer draws it over the world, at the stage's place, and those
 * pixels are copied into a canvas in the stage: so it shows above other windows, and needs no second drawing context.
 *
 * A window calls `begin`, `setPawn`, `rotateBy` and `end`. The pawn stays the window's own, to destroy.
 */
export class _PreviewRender {
  readonly PET_BACKDROP = PET_BACKDROP;
  readonly fitFraming = fitFraming;
  #studio: Studio | undefined;
  #preview: Preview | null = null;

  /** The host is a positioned element. Whoever had the preview before loses it. */
  begin(host: HTMLElement | null | undefined, framing?: FramingWish): void {
    this.#studio ??= new Studio();
    this.end();
    this.#studio.frame(framingOf(framing));
    if (!host) return;
    const canvas = createElement('canvas', 'preview');
    canvas.style.cssText = COPY_STYLE;
    host.append(canvas);
    const context = canvas.getContext('2d');
    this.#preview = { studio: this.#studio, host, canvas, context, pawn: null, yaw: 0, spins: true };
  }

  /** A window asks this before it turns, fills or ends the preview: another may have taken it meanwhile. */
  isShownIn(host: HTMLElement): boolean {
    return this.#preview?.host === host;
  }

  isActive(): boolean {
    return this.getPawn() !== null;
  }

  getPawn(): PreviewPawn | null {
    return this.#preview?.pawn ?? null;
  }

  setPawn(pawn: PreviewPawn | null): void {
    const preview = this.#preview;
    if (!preview) return;
    preview.pawn?.rootObj.removeFromParent();
    preview.pawn = pawn;
    if (!pawn) return;
    pawn.rootObj.position.set(0, 0, 0);
    preview.studio.scene.add(pawn.rootObj);
    this.setYaw(preview.yaw);
  }

  /** Where the turn starts from: the spin goes on. */
  setYaw(radians = 0): void {
    if (!this.#preview) return;
    this.#preview.yaw = radians;
    this.#preview.pawn?.rootObj.rotation.set(0, 0, radians);
  }

  /** A drag to the right, in CSS pixels. It ends the spin. */
  rotateBy(dxPixels: number): void {
    if (!this.#preview) return;
    this.#preview.yaw -= dxPixels * YAW_PER_PIXEL;
    this.#preview.spins = false;
  }

  end(): void {
    this.setPawn(null);
    this.#preview?.canvas.remove();
    this.#preview = null;
  }

  update(delta: number): void {
    const preview = this.#preview;
    if (!preview?.pawn) return;
    preview.pawn.update(delta);
    // After the pawn, which turns itself to its own heading.
    this.setYaw(preview.yaw + (preview.spins ? IDLE_SPIN_RATE * delta : 0));
  }

  /** Within the frame that drew the world: afterwards the renderer's canvas can't be read. */
  render(): void {
    if (!this.#preview?.pawn || !this.#preview.context) return;
    const { studio, host, canvas, context } = this.#preview;
    const box = host.getBoundingClientRect();
    if (Math.round(box.width) < MIN_STAGE_SIZE || Math.round(box.height) < MIN_STAGE_SIZE) return;
    if (box.right <= 0 || box.bottom <= 0 || box.left >= innerWidth || box.top >= innerHeight) return;

    // Whole pixels of the device for drawing and copy alike, or a line of the world would show at an edge.
    const ratio = renderer.getPixelRatio() || devicePixelRatio || 1;
    const source = renderer.presentCanvas ?? renderer.domElement;
    const left = Math.round(box.left * ratio);
    const top = Math.round(box.top * ratio);
    const width = Math.round(Math.round(box.width) * ratio);
    const height = Math.round(Math.round(box.height) * ratio);
    if (canvas.width !== width) canvas.width = width;
    if (canvas.height !== height) canvas.height = height;

    studio.draw(left / ratio, (source.height - top - height) / ratio, width / ratio, height / ratio);
    try {
      context.clearRect(0, 0, width, height);
      context.drawImage(source, left, top, width, height, 0, 0, width, height);
    } catch {
      // The next frame tries again.
    }
  }
}

declare global {
  var PreviewRender: _PreviewRender;
}
globalThis.PreviewRender = new _PreviewRender();
