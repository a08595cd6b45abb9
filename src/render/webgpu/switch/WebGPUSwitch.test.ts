/*
 * Plays whole page sessions of the switch under fake timers, with the browser's globals and both
 * renderers faked. `pace` decides how long a frame takes on the renderer that is current, so the
 * outcome of a measurement follows from plain numbers. `session` runs one page to its end, after
 * which a test looks at the mode, the stored verdict, the devices made and the console lines.
 * Storage is new for each test but outlives a session, so a second `session` is the next visit of
 * the same device.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { config } from '#src/config';
import { WGPURenderer } from '../WGPURenderer';
import { VERDICT_KEY } from './Verdicts';
import { _WebGPUSwitch } from './WebGPUSwitch';

const DAY = 86_400_000;

/** Milliseconds that a frame takes: on WebGL, on WebGPU, and on WebGL when it has come back. */
let pace: [number, number, number?];
/**
 * Emptied at the start of each session, so a length of 0 afterwards means that no device was asked
 * for.
 */
let made: WGPURenderer[];
/**
 * Null is what a lost context answers when asked for the card's name.
 */
let gpuName: string | null;
let lines: string[];

function fakeRenderer() {
  return {
    domElement: { style: { opacity: '' } },
    // With no extension to unmask the name, Verdicts falls back to the ordinary parameter, and
    // that gives `gpuName` as it is at that moment.
    getContext: () => ({ getExtension: () => null, getParameter: () => gpuName }),
    supportsCompressedTextureS3TC: () => true,
    getClearColor() {},
    getClearAlpha() {},
    setClearColor() {},
    setSize() {},
  };
}

beforeEach(() => {
  // The clock has to be faked along with the timers: frames get their time from performance.now(),
  // and verdicts are dated with Date.now().
  vi.useFakeTimers({ toFake: ['setTimeout', 'performance', 'Date'] });
  const stored = new Map<string, string>();
  [pace, made, gpuName, lines] = [[16, 16], [], 'Card', []];
  config.webgl = config.webgpu = false;
  // These are assigned anew before each test, which undoes what a test changed in them, such as
  // `inflight` or `hidden`.
  Object.assign(globalThis, {
    document: { hidden: false, body: { prepend() {} } },
    localStorage: { getItem: stored.get.bind(stored), setItem: stored.set.bind(stored) },
    innerWidth: 640,
    innerHeight: 360,
    APPLE_MOBILE: false,
    StateManager: { _activeState: {} },
    TORVLoader: { inflight: 0 },
    DualClient: { isHidden: () => false },
  });
  vi.stubGlobal('navigator', { gpu: {}, userAgent: 'Chrome/150.0' });
  vi.stubGlobal('requestAnimationFrame', (show: FrameRequestCallback) => {
    // The third pace counts once a WebGPU renderer has been made and WebGL is current again. If it
    // is left out, WebGL runs at its first pace.
    const ms = renderer.isWebGPU ? pace[1] : ((made.length > 0 ? pace[2] : undefined) ?? pace[0]);
    setTimeout(() => show(performance.now()), ms);
  });
  // The fake has no onLost or onFail of its own, so a test can tell from them what the switch has
  // attached.
  vi.spyOn(WGPURenderer, 'create').mockImplementation(async () => {
    const parts = { isWebGPU: true, presentCanvas: { style: {} }, adapterInfo: {}, destroy() {} };
    made.push({ ...fakeRenderer(), ...parts } as unknown as WGPURenderer);
    return made.at(-1)!;
  });
  for (const kind of ['info', 'warn'] as const) vi.spyOn(console, kind).mockImplementation((line) => lines.push(line));
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** A new page, whose renderer comes a little after its session; `meanwhile` happens while WebGPU settles. */
async function session(meanwhile?: () => void): Promise<_WebGPUSwitch> {
  // A new switch remembers nothing by itself; what it knows of earlier sessions comes from
  // storage.
  const webGPUSwitch = new _WebGPUSwitch();
  made = [];
  Object.assign(globalThis, { renderer: undefined });
  setTimeout(() => Object.assign(globalThis, { renderer: fakeRenderer() }), 120);
  if (meanwhile) setTimeout(meanwhile, 5000);
  webGPUSwitch.auto();
  // Long enough in fake time for the measurements to end. The async form also lets promises settle
  // between the timers.
  await vi.advanceTimersByTimeAsync(200_000);
  // `active` is empty while WebGL draws, so the global renderer must then be `gl`. The WebGL
  // canvas is transparent exactly when WebGPU shows the picture.
  expect(webGPUSwitch.active ?? webGPUSwitch.gl).toBe(renderer);
  expect(webGPUSwitch.gl!.domElement.style.opacity).toBe(renderer.isWebGPU ? '0' : '');
  return webGPUSwitch;
}

/**
 * Undefined if nothing was stored, which is how the tests recognise a session without a verdict.
 */
function verdict(): string | undefined {
  const { result, reason } = JSON.parse(localStorage.getItem(VERDICT_KEY) ?? '{}');
  return result && `${result}: ${reason}`;
}

const lose = (which: WGPURenderer, reason: GPUDeviceLostReason) => which.onLost({ reason, message: 'reset' });

// 6 ms against 4 passes although it is half as slow again, so the ratio alone doesn't decide. At
// 21 against 16 WebGL is measured a second time: 15 confirms the refusal, and its reason quotes
// the 15, while 20 brings WebGPU back and stores nothing.
test.for([
  [[16, 20], 'webgpu', 'webgpu: frame 20.0 ms on WebGPU vs 16.0 ms on WebGL'],
  [[4, 6], 'webgpu', 'webgpu: frame 6.0 ms on WebGPU vs 4.0 ms on WebGL'],
  [[16, 21, 15], 'webgl', 'webgl: slower here: frame 21.0 ms on WebGPU vs 15.0 ms on WebGL'],
  // WebGL had a good moment.
  [[16, 21, 20], 'webgpu', undefined],
  // Too few frames to tell anything, at each of the three measurements.
  [[200, 16], 'webgpu', undefined],
  [[16, 200], 'webgpu', undefined],
  [[16, 21, 200], 'webgpu', undefined],
] as const)('frames of %j ms end on %s', async ([frames, mode, remembered]) => {
  pace = [...frames];
  expect([(await session()).mode, verdict()]).toEqual([mode, remembered]);
});

// The first three disturb the measurement but say nothing against the device: WebGPU stays and no
// verdict is stored. The last two are failures of the renderer itself, which send the page back to
// WebGL and are remembered. A new empty object is enough for a changed screen, as it is a
// different one.
test.for([
  ['the screen changes', () => Object.assign(StateManager, { _activeState: {} }), 'webgpu', undefined],
  ['files keep loading', () => Object.assign(TORVLoader, { inflight: 1 }), 'webgpu', undefined],
  ['the page is hidden', () => Object.assign(document, { hidden: true }), 'webgpu', undefined],
  ['the renderer fails', () => made[0].onFail!('no twin'), 'webgl', 'webgl: no twin'],
  ['the device is lost', () => lose(made[0], 'unknown'), 'webgl', 'webgl: device lost: reset'],
] as const)('when %s during the probe', async ([, happen, mode, remembered]) => {
  expect([(await session(happen)).mode, verdict()]).toEqual([mode, remembered]);
});

test('a pass is remembered for good, and spares the probe', async () => {
  await session();
  vi.setSystemTime(Date.now() + 400 * DAY);
  // Measured at this pace WebGPU would be refused, so ending on it shows that the stored pass was
  // used. The 400 days don't matter, because Verdicts lets only refusals expire.
  pace = [16, 50];
  expect((await session()).mode).toBe('webgpu');
});

// Refusals last 14 days, so 13 and 15 lie on either side of the limit. The card's name and the
// browser's version are part of the key, and a change in either voids the verdict. The text 'null'
// is valid JSON, but reading a field of it throws, which counts as no verdict.
test.for<[string, () => unknown, string]>([
  ['after 13 days', () => vi.setSystemTime(Date.now() + 13 * DAY), 'webgl'],
  ['after 15 days', () => vi.setSystemTime(Date.now() + 15 * DAY), 'webgpu'],
  ['with another card', () => (gpuName = 'Other'), 'webgpu'],
  ['with a newer browser', () => Object.assign(navigator, { userAgent: 'Chrome/151.0' }), 'webgpu'],
  ['with a damaged record', () => localStorage.setItem(VERDICT_KEY, 'null'), 'webgpu'],
  ['when a developer insists', () => (config.webgpu = true), 'webgpu'],
])('a device that was refused, %s', async ([, change, mode]) => {
  // Rejects once, so the second session would get a working device if it asked for one.
  vi.mocked(WGPURenderer.create).mockRejectedValueOnce(new Error('too old'));
  await session();
  expect(verdict()).toBe('webgl: too old');
  change();
  expect((await session()).mode).toBe(mode);
  expect(lines.includes('[webgpu] staying on WebGL: turned away on this device before (too old)')).toBe(
    mode === 'webgl',
  );
});

test.for<[string, () => unknown]>([
  ['asked for WebGL (#webgl)', () => (config.webgl = true)],
  ['iPhone/iPad: WebGL only (the iOS memory budget)', () => (globalThis.APPLE_MOBILE = true)],
  ['this browser has no WebGPU', () => Object.assign(navigator, { gpu: undefined })],
])('no device is asked for, even after a pass: %s', async ([reason, change]) => {
  // Stores a pass first, to show that these reasons outweigh a good verdict.
  await session();
  change();
  expect([(await session()).mode, made.length]).toEqual(['webgl', 0]);
  expect(lines.at(-1)).toBe(`[webgpu] staying on WebGL: ${reason}`);
});

test('a forced try asks for nothing, is not guarded, and leaves no verdict', async () => {
  config.webgpu = true;
  const { mode } = await session(() => lose(made[0], 'unknown'));
  // No onFail was attached, since nothing guards a forced try. The loss still leads back to WebGL,
  // but isn't held against the device.
  expect([mode, verdict(), made[0].onFail]).toEqual(['webgl', undefined, undefined]);
  expect(vi.mocked(WGPURenderer.create).mock.calls[0][1]).toMatchObject({ requireHardware: false, requireBC: false });
});

test('a loss that takes WebGL along is remembered under the name that the card had', async () => {
  await session(() => {
    // The name goes before the loss is reported, so the verdict can be stored under 'Card' only if
    // the name was learnt earlier. The next session then finds it and asks for no device.
    gpuName = null;
    lose(made[0], 'unknown');
  });
  gpuName = 'Card';
  expect([(await session()).mode, made.length]).toEqual(['webgl', 0]);
});

test('the late word of an older device is nothing to the newer one', async () => {
  // These paces go to WebGPU, back to WebGL and to WebGPU again, which takes two devices: made[0]
  // is the old one and made[1] the current one.
  pace = [16, 21, 20];
  const webGPUSwitch = await session();
  lose(made[0], 'destroyed');
  made[0].onFail!('too late');
  await vi.advanceTimersByTimeAsync(1);
  expect([webGPUSwitch.active === made[1], verdict()]).toEqual([true, undefined]);
});

test('a failure from before the guard counts all the same, but not within the frame', async () => {
  const failed = await WGPURenderer.create(globalThis.renderer);
  // The reason is already set when the switch receives the renderer, so no onFail call will
  // announce it.
  vi.mocked(WGPURenderer.create).mockResolvedValueOnce(Object.assign(failed, { failedReason: 'early' }));
  Object.assign(globalThis, { renderer: fakeRenderer() });
  const webGPUSwitch = new _WebGPUSwitch();
  await webGPUSwitch.enable({ guard: true });
  // The verdict is stored at once, but the renderer is swapped by a later timer, so `enable` still
  // ends on WebGPU. One fake millisecond is enough for the change.
  expect([webGPUSwitch.mode, verdict()]).toEqual(['webgpu', 'webgl: early']);
  await vi.advanceTimersByTimeAsync(1);
  expect(webGPUSwitch.mode).toBe('webgl');
});
