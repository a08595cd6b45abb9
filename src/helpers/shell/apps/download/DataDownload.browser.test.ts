/*
 * Drives one `_DataDownload` per test against a fake plugin, with fake timers and a page that
 * holds only a load screen. The fake shares one `status` object with the tests: start and pause
 * change its state in place, and `push` plays the plugin's own reports. What the player sees is
 * read from the ring in the page, what the plugin was told from `status.state`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { DownloadStatus } from '#src/platform/TorvDataCache';
import { EventEmitter } from '#src/util/EventEmitter';
import { _DataDownload } from './DataDownload';

const GB = 2 ** 30;

let download: _DataDownload;
let status: DownloadStatus;
let push: (status: DownloadStatus) => void;
let question: EventEmitter;
let loadScreen: HTMLElement;

const ring = () => document.querySelector<HTMLElement>('.data-download-ring:not([hidden])');
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms);
/**
 * Answers with the same object that it changes, so `status.state` shows the last call that reached
 * the plugin.
 */
const become = (state: string) => async () => Object.assign(status, { state });

beforeEach(async () => {
  vi.useFakeTimers();
  localStorage.clear();
  document.body.innerHTML = '<div id="loadScreen" hidden></div>';
  loadScreen = document.getElementById('loadScreen')!;
  status = { state: 'paused', doneBytes: 0, totalBytes: 2.5 * GB };
  const TorvDataCache = {
    prefetchStatus: async () => status,
    prefetchStart: become('running'),
    prefetchPause: become('paused'),
    addListener: (_: string, listener: typeof push) => (push = listener),
  };
  vi.stubGlobal('TorvBridge', { Plugins: { TorvDataCache } });
  vi.stubGlobal('DualClient', { isGuest: () => false });
  vi.stubGlobal('NativeDataCache', { isAvailable: () => true });
  vi.stubGlobal('ui', { messageBox: () => (question = new EventEmitter()), _element: document.body });
  download = new _DataDownload();
  download.start();
  // Lets the first `prefetchStatus` answer arrive; before that there is neither a ring nor a
  // watch.
  await pass();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

// One byte short of 1 GB still counts as MB and rounds to 1024. Twice the total is held at 99%, as
// only the state "done" brings the tick.
test.each([
  ['paused', 0, 2.5 * GB, '0%▶', 'Game data: 1 MB / 2.50 GB (tap to download)'],
  ['running', GB - 1, GB, '99%', 'Game data: 1024 MB / 1.00 GB (tap to pause)'],
  ['running', 2 * GB, GB, '99%', 'Game data: 2.00 GB / 1.00 GB (tap to pause)'],
  ['done', GB, GB, '✓', 'All game data downloaded'],
  ['checking', 0, GB, undefined, undefined],
  ['paused', 0, 0, undefined, undefined],
])('%s at %i of %i', (state, doneBytes, totalBytes, text, title) => {
  push({ state, doneBytes, totalBytes });
  expect([ring()?.textContent.trim(), ring()?.title]).toEqual([text, title]);
});

test('a wanted download rests for a load screen and a logout; one that the player paused stays so', async () => {
  const states: string[] = [];
  const after = async (step: () => unknown) => {
    step();
    // One poll of the load screen, so each step has taken effect when its state is noted.
    await pass(1000);
    states.push(status.state);
  };
  const toggleLoadScreen = () => loadScreen.toggleAttribute('hidden');
  await after(() => ring()!.click());
  await after(() => question.emit('download'));
  for (const step of [toggleLoadScreen, toggleLoadScreen, () => download.stop(), () => download.start()])
    await after(step);
  expect(states.splice(0)).toEqual(['paused', 'running', 'paused', 'running', 'paused', 'running']);
  // The tap forgets the wish for the data, so neither the load screen's end nor the next login
  // starts it again.
  for (const step of [
    () => ring()!.click(),
    toggleLoadScreen,
    toggleLoadScreen,
    () => download.stop(),
    () => download.start(),
  ])
    await after(step);
  expect(new Set(states)).toEqual(new Set(['paused']));
});

test('quick logins leave one watch, and the tick fades unless there is more to fetch', async () => {
  for (const step of ['stop', 'start', 'stop', 'start'] as const) download[step]();
  await pass();
  expect(vi.getTimerCount()).toBe(1);
  push({ ...status, state: 'done' });
  // The tick begins to fade at 4000 ms and would be gone at 4400, so this report comes in mid-fade
  // and must call it off.
  await pass(4200);
  push(status);
  await pass(1000);
  expect(ring()).not.toBeNull();
  push({ ...status, state: 'done' });
  await pass(4400);
  expect(ring()).toBeNull();
});
