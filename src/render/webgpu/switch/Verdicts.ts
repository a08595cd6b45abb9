/** What was found out about WebGPU on this device, kept from one session to the next. */
import type { SceneRenderer } from '#src/platform/scene/SceneRenderer';

export const VERDICT_KEY = 'tbWebGPUVerdict';
/** A new number voids every verdict. */
const GENERATION = 2;
/** A device that was turned away gets another try after so many. */
const RETRY_DAYS = 14;
const DAY_MS = 86_400_000;

export type Mode = 'webgl' | 'webgpu';

interface Verdict {
  /** The device and the browser that it was made for. */
  key: string;
  result: Mode;
  reason: string;
  at: number;
}

export class Verdicts {
  #gpuName: string | undefined;

  /** A device that is lost takes WebGL's context along, and then nobody can tell its name: so it is asked early. */
  learnGpuName(gl: SceneRenderer): void {
    try {
      const context = gl.getContext?.();
      const unmasked = context?.getExtension('WEBGL_debug_renderer_info')?.UNMASKED_RENDERER_WEBGL;
      this.#gpuName ||= context?.getParameter(unmasked ?? context.RENDERER);
    } catch {}
  }

  read(): Verdict | undefined {
    try {
      const verdict: Verdict = JSON.parse(localStorage.getItem(VERDICT_KEY) ?? '');
      const isVoid = verdict.result === 'webgl' && !(Date.now() - verdict.at <= RETRY_DAYS * DAY_MS);
      return verdict.key === this.#deviceKey() && !isVoid ? verdict : undefined;
    } catch {
      return undefined;
    }
  }

  remember(result: Mode, reason: string): void {
    const verdict: Verdict = { key: this.#deviceKey(), result, reason, at: Date.now() };
    try {
      localStorage.setItem(VERDICT_KEY, JSON.stringify(verdict));
    } catch {
      // Without storage each session judges anew.
    }
  }

  #deviceKey(): string {
    const browser = navigator.userAgent.match(/(Chrome|Firefox|Version)\/\d+/)?.[0] ?? '';
    return `${GENERATION}|${this.#gpuName || 'unknown'}|${browser}`;
  }
}
