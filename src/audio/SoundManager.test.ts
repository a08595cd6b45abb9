/*
 * Runs the sound manager together with its loops, solo, files and music, against audio globals
 * that mostly just keep notes. `sources` lists the buffers that began to play, `tracks` the audio
 * elements that were made, and `fetched` the data files asked for, each in order. Time moves only
 * as a test moves it: the fake timers for waits, and `update` for fades. A new manager before each
 * test keeps plays, caps and loops from leaking into the next.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventEmitter } from '../util/EventEmitter';
import type { _SoundManager } from './SoundManager';

/** Row 1 has no cap of its own, row 2 a cap of two. */
const TABLE = [[], ['a.wav', ''], ['b.wav', '2'], ['', '3']];
/**
 * The length of every decoded sound; the end of a counted loop and the solo's timer are reckoned
 * from it.
 */
const SECONDS = 2;

/**
 * Enters `sources` only on `start`, and never ends by itself: a test that wants an end calls
 * `onended`.
 */
class Source {
  stage!: { gain: { value: number } };
  onended: (() => void) | null = null;
  stopAt: number | undefined;
  connect = (stage: never) => (this.stage = stage);
  start = () => sources.push(this);
  stop = (at = 0) => (this.stopAt = at);
}

class Track {
  paused = true;
  volume = 1;
  muted = false;
  onerror?: () => void;
  readonly url: string;
  constructor(url: string) {
    this.url = url;
    tracks.push(this);
  }
  /**
   * While the context is suspended a track stays paused, as in a browser before a gesture.
   * `paused` changes at once, before the promise settles.
   */
  play = async () => (this.paused = context.state !== 'running');
  pause = () => (this.paused = true);
  removeAttribute() {}
  load() {}
}

/**
 * The first one is the manager's bus, as `#open` makes it before any voice.
 */
const stages: { gain: { value: number } }[] = [];
const context = {
  state: 'running',
  currentTime: 0,
  // A getter, since `context` can't be read while its own literal is being built.
  get destination() {
    return { context };
  },
  // `push` returns the new length, so one less is the place of the new stage.
  createGain: () => stages[stages.push({ context, gain: { value: 1 }, connect() {}, disconnect() {} } as never) - 1],
  createBufferSource: () => new Source(),
  decodeAudioData: async () => ({ duration: SECONDS }),
  resume: async () => {},
};
let sources: Source[];
let tracks: Track[];
let fetched: string[];
/** What the next fetch fails with. */
let status: number | undefined;
let phase: string;
let sounds: _SoundManager;

const renewToken = vi.fn();
/**
 * Lets pending loads and decodes finish without moving the clock.
 */
const loaded = () => vi.advanceTimersByTimeAsync(0);
/**
 * In per cent. Of the distances used below, 6 gives 100, 15 gives 75, 24 gives 50, 33 gives 25,
 * and 42 or more gives 0.
 */
const gains = () => sources.map(({ stage }) => Math.round(stage.gain.value * 100));
const playing = () => tracks.filter(({ paused }) => !paused).map(({ url, volume }) => `${url} ${volume}`);
const standing = (x: number) => new THREE.Group().translateX(x);
const zone = (day: string, night = '') => sounds.setZone(Object.assign([], { 5: day, 6: night }));

beforeEach(async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Setting `stages.length` to 0 empties the list in place, as `createGain` goes on using it.
  [sources, tracks, fetched, status, phase, context.state, stages.length] = [
    [],
    [],
    [],
    undefined,
    'day',
    'running',
    0,
  ];
  const globals = {
    document: new EventTarget(),
    // A plain function, as `new` yields the object that it returns; an arrow function can't be
    // called with `new`.
    AudioContext: function AudioContext() {
      return context;
    },
    Audio: Track,
    Settings: Object.assign(new EventEmitter(), { get: () => 1 }),
    GZM: { centerObj: { position: { x: 0, y: 0 } } },
    GDM: { get: (_: string, use: (table: object) => void) => use({ row: (row: number) => TABLE[row] ?? [] }) },
    WorldEnv: { getPhaseInfo: () => ({ name: phase }) },
    NativeDataCache: { isAvailable: () => false },
    __tbDataUrl: (url: string) => url.replace('/data/', ''),
    __tbSessionToken: () => 'lapsed',
    __tbAwaitFreshToken: renewToken,
    fetch: async (url: string) => new Response('', { status: url === 'missing' ? 404 : 200 }),
    TORVLoader: {
      // Answers within the call itself, so only decoding leaves something to wait for.
      load(path: string, arrived: (file: object) => void, failed: (status: number) => void) {
        fetched.push(path);
        if (status === undefined) arrived({ buffer: new Uint8Array(1) });
        else failed(status);
      },
      renew() {},
    },
  };
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value);
  // Imported only after the globals are set: loading the module builds a manager at once, whose
  // constructor needs `document` and `Settings`.
  sounds = new (await import('./SoundManager'))._SoundManager();
});

afterEach(() => vi.useRealTimers());

test('a sound is as loud as its distance says, and one out of hearing is not even fetched', async () => {
  // Row 2 is asked for only from out of hearing, so `b.wav` must be missing among the fetched.
  for (const x of [42, Number.NaN]) sounds.play(2, { position: { x, y: 0 } });
  // None of these leads to a file: no number above 0, a row without a path, or a row that isn't
  // there.
  for (const id of [0, '', 'x', 3, 99, undefined]) sounds.play(id);
  for (const x of [6, 24]) sounds.play('1', { position: { x, y: 0 } });
  sounds.play(1, { volume: 0.3 });
  await loaded();
  expect([gains(), fetched]).toEqual([[100, 50, 30], ['a.wav']]);
});

test('plays beyond the cap are dropped until one has ended', async () => {
  // Plays count from the moment of asking, so two of the six are dropped before anything has
  // loaded.
  for (let i = 0; i < 6; i++) sounds.play(1);
  await loaded();
  expect(sources).toHaveLength(4);
  sources[0].onended!();
  for (let i = 0; i < 2; i++) sounds.play(1);
  expect(sources).toHaveLength(5);
});

test.each([
  [404, 1],
  [503, 2],
  [0, 2],
  ['damaged', 2],
] as const)('after %s a file is asked for %i times', async (failure, times) => {
  if (failure === 'damaged') vi.spyOn(context, 'decodeAudioData').mockRejectedValueOnce(new Error('no sound'));
  else status = failure;
  // The second play falls into the rest of 15 seconds and fetches nothing; the third comes after
  // it. Of these failures only the 404 is still remembered then.
  for (const wait of [0, 60_000, 0]) {
    sounds.play(2);
    await vi.advanceTimersByTimeAsync(wait);
    status = undefined;
  }
  expect([fetched.length, sources.length]).toEqual([times, times - 1]);
});

test('what sounds without end begins as soon as its file can be had', async () => {
  status = 503;
  sounds.attachLoop(standing(0), 'fountain.wav', 0);
  sounds.attachLoop(standing(0), 'bell.wav', 2);
  await loaded();
  status = undefined;
  await vi.advanceTimersByTimeAsync(60_000);
  expect([fetched, sources.length]).toEqual([['fountain.wav', 'bell.wav', 'fountain.wav'], 1]);
});

test('nothing piles up before the first press, and the music starts with the first that the browser accepts', async () => {
  context.state = 'suspended';
  zone('day');
  sounds.play(2);
  sounds.attachLoop(standing(0), 'once.wav', 1);
  await loaded();
  document.dispatchEvent(new Event('touchend'));
  // The first press was refused, so these five seconds mustn't count: afterwards one second gives
  // 0.5 of a fade that takes two.
  sounds.update(5);
  context.state = 'running';
  document.dispatchEvent(new Event('touchend'));
  sounds.update(1);
  expect([sources, playing()]).toEqual([[], ['day 0.5']]);
});

test('of the loops of one row the nearest are heard; a counted loop ends, a stopped one never begins', async () => {
  const carts = [33, 24, 50, 15].map(standing);
  // Row 2 allows two. Of the levels 25, 50, 0 and 75 the two highest are heard; the silent cart
  // takes no place in the count.
  for (const cart of carts) sounds.attachLoopIdx(cart, 2);
  sounds.attachLoop(standing(0), 'c.wav', 3);
  sounds.attachLoop(standing(0), 'd.wav', 0).stop();
  await loaded();
  sounds.update(0);
  expect(gains()).toEqual([0, 50, 0, 75, 100]);
  // As the nearest goes out of hearing, the one at 33 moves up.
  carts[3].position.x = 60;
  sounds.update(0);
  expect(gains()).toEqual([25, 50, 0, 0, 100]);
  expect(sources[4].stopAt).toBe(3 * SECONDS);
});

test('music crosses over with the hour, goes on into a land with the same track, and rests on a hidden screen', () => {
  zone('day', 'night');
  sounds.update(2);
  zone('day', 'night');
  phase = 'night';
  // A quarter of the two seconds' crossing, hence 0.75 and 0.25.
  sounds.update(0.5);
  expect(playing()).toEqual(['day 0.75', 'night 0.25']);
  sounds.setDualHidden(true);
  // It names no night music, so its day track must play although the hour is night.
  zone('cave');
  expect(playing()).toEqual([]);
  sounds.setDualHidden(false);
  sounds.update(2);
  tracks.at(-1)!.pause();
  tracks.at(-1)!.onerror!();
  expect(renewToken.mock.lastCall).toContain('lapsed');
  vi.advanceTimersByTime(2000);
  sounds.update(2);
  expect(playing()).toEqual(['cave 1']);
  sounds.clearZone();
  sounds.update(2);
  // The four tracks are day, night, cave, and cave once more after its error.
  expect([playing(), tracks.length]).toEqual([[], 4]);
});

test('music that is turned off is muted too, as phones may keep a track at full volume; one that only fades in is not', () => {
  const setting = vi.spyOn(Settings, 'get').mockReturnValue(0 as never);
  zone('day');
  const mutedAfterFrame = () => {
    sounds.update(0);
    return tracks[0].muted;
  };
  // A frame of 0 seconds leaves the fade at its start, so the volume is 0 both times and only the
  // setting tells them apart.
  expect(mutedAfterFrame()).toBe(true);
  setting.mockReturnValue(0.5 as never);
  expect(mutedAfterFrame()).toBe(false);
});

test("music whose copy on the device doesn't play comes over the network", () => {
  vi.stubGlobal('NativeDataCache', {
    isAvailable: () => true,
    resolve: (path: string, answer: (url: string) => void) => answer(`device/${path}`),
  });
  zone('day');
  tracks[0].onerror!();
  vi.advanceTimersByTime(2000);
  expect(tracks.map(({ url }) => url.toLowerCase())).toEqual(['device/day', 'day']);
});

test('a solo silences the rest, which comes back though its end is never told and the next one is missing', async () => {
  zone('day');
  sounds.update(2);
  sounds.playSolo('roar');
  await vi.waitUntil(() => sources.length);
  // Just the length of the fade-out. The solo keeps its 100 because it goes past the bus.
  sounds.update(0.25);
  expect([stages[0].gain.value, playing(), gains()]).toEqual([0, ['day 0'], [100]]);
  sounds.playSolo('missing');
  // The missing one doesn't stop the roar. The timer does, after two seconds of sound and one to
  // spare.
  await vi.advanceTimersByTimeAsync((SECONDS + 1) * 1000);
  sounds.update(1);
  expect([stages[0].gain.value, playing()]).toEqual([1, ['day 1']]);
});
