/** Times the frames of whichever renderer draws, while the game sits still: a login or a load would time itself. */

const PROBE_MS = 3000;
const LEAST_INTERVALS = 20;
const STEADY_MS = 1000;
const CHECK_MS = 100;

/** WebGPU counts as slower above both. */
const SLOWER_BY = 1.25;
const SLOWER_BY_MS = 2;

type GameState = typeof StateManager._activeState;

export interface Measurement {
  /** The median time from frame to frame. */
  ms: number;
  state: GameState;
}

export const sleep = (ms: number) => new Promise<void>((wake) => setTimeout(wake, ms));

export function isSlower(webgpu: Measurement, webgl: Measurement): boolean {
  return webgpu.ms > SLOWER_BY * webgl.ms && webgpu.ms - webgl.ms > SLOWER_BY_MS;
}

export function tellBoth(webgpu: Measurement, webgl: Measurement): string {
  return `frame ${webgpu.ms.toFixed(1)} ms on WebGPU vs ${webgl.ms.toFixed(1)} ms on WebGL`;
}

/** Nothing if the game doesn't sit still in time, or does so in another state than that of the earlier measurement. */
export async function measureWhenSteady(limitMs: number, earlier?: Measurement): Promise<Measurement | undefined> {
  const deadline = performance.now() + limitMs;
  while (performance.now() < deadline && (await waitSteady(deadline))) {
    if (earlier && StateManager._activeState !== earlier.state) return undefined;
    const measurement = await measureFrames();
    if (measurement) return measurement;
  }
}

function isSteady(state: GameState): boolean {
  // The screen behind the other one gets its frames, but draws none.
  const isShown = !document.hidden && !DualClient.isHidden();
  return isShown && StateManager._activeState === state && TORVLoader.inflight === 0;
}

async function waitSteady(deadline: number): Promise<boolean> {
  let state = StateManager._activeState;
  let since: number | undefined;
  for (;;) {
    const now = performance.now();
    if (isSteady(state)) since ??= now;
    else {
      state = StateManager._activeState;
      since = undefined;
    }
    if (since !== undefined && now - since >= STEADY_MS) return true;
    if (now >= deadline) return false;
    await sleep(CHECK_MS);
  }
}

async function measureFrames(): Promise<Measurement | undefined> {
  const state = StateManager._activeState;
  const nextFrame = () => new Promise<number>((shown) => requestAnimationFrame(shown));
  const intervals: number[] = [];
  const first = await nextFrame();
  for (let last = first; last - first < PROBE_MS; ) {
    const now = await nextFrame();
    if (!isSteady(state)) return undefined;
    intervals.push(now - last);
    last = now;
  }
  if (intervals.length < LEAST_INTERVALS) return undefined;
  return { ms: intervals.sort((a, b) => a - b)[intervals.length >> 1], state };
}
