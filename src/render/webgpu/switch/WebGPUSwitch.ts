import * as THREE from 'three';
import { config } from '#src/config';
import type { SceneRenderer } from '#src/platform/scene/SceneRenderer';
import { messageOf } from '#src/util/text/messageOf';
import type { DeviceDemands } from '../openDevice';
import { WGPURenderer } from '../WGPURenderer';
import { isSlower, type Measurement, measureWhenSteady, sleep, tellBoth } from './speedProbe';
import { type Mode, Verdicts } from './Verdicts';

/** The session may open before the page has its renderer. */
const RENDERER_CHECK_MS = 50;
const RENDERER_CHECKS = 601;
/** How long a steady game is waited for: a cold cache keeps the title loading for half a minute. */
const FIRST_LIMIT_MS = 60_000;
const LATER_LIMIT_MS = 30_000;
/** Pipelines compile and textures go up before a renderer shows its speed. */
const SETTLE_MS = 2500;
const SETTLE_BACK_MS = 1500;

const BEHIND_THE_PAGE = { position: 'fixed', left: '0', top: '0', zIndex: '-1', pointerEvents: 'none' };

export interface SwitchOptions extends DeviceDemands {
  /** Any failure brings WebGL back, and is remembered. */
  guard?: boolean;
}

/**
 * Decides whether this device draws with WebGPU, and puts that renderer in WebGL's place. The WebGL renderer stays
 * alive: its canvas, unseen, takes all input, and it takes over again as soon as anything goes wrong.
 */
export class _WebGPUSwitch {
  /** While it draws. */
  active: WGPURenderer | undefined;
  gl: SceneRenderer | undefined;
  /** Why the last renderer couldn't be made. */
  lastError: string | undefined;
  /** Nothing until it is decided. */
  mode: Mode | undefined;
  readonly #verdicts = new Verdicts();

  /** The whole decision, once for each page. Answers the WebGPU renderer if the game ends up with one. */
  async auto(): Promise<WGPURenderer | undefined> {
    for (let i = 0; i < RENDERER_CHECKS && !globalThis.renderer; i++) await sleep(RENDERER_CHECK_MS);
    const gl = this.#noteWebGL();
    if (!gl) return undefined;
    const skipReason = this.skipReason();
    if (skipReason) {
      this.mode = 'webgl';
      console.info(`[webgpu] staying on WebGL: ${skipReason}`);
      return undefined;
    }

    const isFree = !config.webgpu;
    const options = { requireHardware: isFree, requireBC: isFree && gl.supportsCompressedTextureS3TC(), guard: isFree };
    const probes = isFree && this.#verdicts.read()?.result !== 'webgpu';
    const onWebGL = probes ? await measureWhenSteady(FIRST_LIMIT_MS) : undefined;
    const made = await this.enable(options);
    if (!made) {
      this.mode = 'webgl';
      if (isFree) this.#verdicts.remember('webgl', this.lastError ?? 'no device');
    } else if (onWebGL) await this.#checkSpeed(made, onWebGL, options);
    return this.active;
  }

  /** Why this page doesn't even try, if it doesn't. */
  skipReason(): string | undefined {
    if (config.webgl) return 'asked for WebGL (#webgl)';
    if (config.webgpu) return undefined;
    if (!navigator.gpu) return 'this browser has no WebGPU';
    if (APPLE_MOBILE) return 'iPhone/iPad: WebGL only (the iOS memory budget)';
    const verdict = this.#verdicts.read();
    return verdict?.result === 'webgl' ? `turned away on this device before (${verdict.reason})` : undefined;
  }

  async enable(options: SwitchOptions = {}): Promise<WGPURenderer | undefined> {
    const gl = this.#noteWebGL();
    if (this.active || !gl) return this.active;
    let made: WGPURenderer;
    try {
      made = await WGPURenderer.create(gl, options);
    } catch (error) {
      this.lastError = messageOf(error);
      console.info(`[webgpu] staying on WebGL: ${this.lastError}`);
      return undefined;
    }
    // Another call may have been quicker.
    if (this.active) made.destroy();
    else this.#install(made, gl, options.guard ?? false);
    return this.active;
  }

  disable(reason?: string): void {
    const { active, gl } = this;
    if (!active || !gl) return;
    this.active = undefined;
    this.mode = 'webgl';
    globalThis.renderer = gl;
    gl.domElement.style.opacity = '';
    gl.setSize(innerWidth, innerHeight);
    active.destroy();
    console.warn(`[webgpu] back on WebGL${reason ? ` (${reason})` : ''}`);
  }

  /** The WebGL renderer, if it is the one that draws. */
  #noteWebGL(): SceneRenderer | undefined {
    if (!globalThis.renderer || renderer.isWebGPU) return undefined;
    this.#verdicts.learnGpuName(renderer);
    return (this.gl = renderer);
  }

  #install(made: WGPURenderer, gl: SceneRenderer, guard: boolean): void {
    Object.assign(made.presentCanvas.style, BEHIND_THE_PAGE);
    document.body.prepend(made.presentCanvas);
    gl.domElement.style.opacity = '0';
    made.setClearColor(gl.getClearColor(new THREE.Color()), gl.getClearAlpha());
    made.setSize(innerWidth, innerHeight);

    // What a renderer says after it was put aside is nothing to the one that came after it.
    made.onLost = (loss) => {
      if (this.active !== made) return;
      const reason = loss.message ? `device lost: ${loss.message}` : 'device lost';
      if (guard && loss.reason !== 'destroyed') this.#verdicts.remember('webgl', reason);
      this.disable(reason);
    };
    if (guard) {
      made.onFail = (reason) => {
        if (this.active !== made) return;
        this.#verdicts.remember('webgl', reason);
        // Not now: a frame may be using the device.
        setTimeout(() => this.active === made && this.disable(reason));
      };
    }

    this.active = globalThis.renderer = made;
    this.mode = 'webgpu';
    const { vendor, architecture, description } = made.adapterInfo;
    const adapter = [vendor, architecture, description].filter(Boolean).join(' / ');
    console.info(
      `[webgpu] rendering with WebGPU (${adapter}, MSAA ${made.samples}, BC textures ${made.bc ? 'yes' : 'no'})`,
    );
    if (made.failedReason) made.onFail?.(made.failedReason);
  }

  /** One bad moment must not turn a device away: WebGL has to prove itself quicker twice. */
  async #checkSpeed(made: WGPURenderer, onWebGL: Measurement, options: SwitchOptions): Promise<void> {
    await sleep(SETTLE_MS);
    if (this.active !== made) return;
    const onWebGPU = await measureWhenSteady(LATER_LIMIT_MS, onWebGL);
    // A failure has its verdict already, also while the way back is still to come.
    if (this.active !== made || made.failedReason) return;
    if (!onWebGPU) {
      console.info('[webgpu] staying on WebGPU (speed check skipped: the game was busy loading or changed screen)');
      return;
    }
    const first = tellBoth(onWebGPU, onWebGL);
    if (!isSlower(onWebGPU, onWebGL)) {
      this.#verdicts.remember('webgpu', first);
      console.info(`[webgpu] staying on WebGPU (${first})`);
      return;
    }

    this.disable(`checking: ${first}`);
    await sleep(SETTLE_BACK_MS);
    const again = await measureWhenSteady(LATER_LIMIT_MS, onWebGL);
    const second = again ? tellBoth(onWebGPU, again) : 'the game got busy';
    if (again && isSlower(onWebGPU, again)) {
      this.#verdicts.remember('webgl', `slower here: ${second}`);
      console.warn(`[webgpu] staying on WebGL (slower on this device: ${second})`);
      return;
    }
    console.info(`[webgpu] speed check not confirmed (${second}); back to WebGPU`);
    await this.enable(options);
  }
}

declare global {
  var WebGPUSwitch: _WebGPUSwitch;
}
globalThis.WebGPUSwitch = new _WebGPUSwitch();
