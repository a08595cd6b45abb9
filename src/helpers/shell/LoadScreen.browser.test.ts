/*
 * Drives the load screen in the real markup on a fake clock, and reads the bar, the texts and the
 * eyelids back from the page. The tests follow a run from its phases to its completion, cut it
 * short, and check to the millisecond when the screen changes behind the lids.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import markup from '/index.html?raw';
import '../../boot/shell.css';
import { _LoadScreen } from './LoadScreen';

/**
 * The counters that the screen reads; tests change this one object in place while the screen is
 * up.
 */
const loader = {
  started: 0,
  completed: 0,
  bytes: 0,
  inflight: 0,
  current: null as string | null,
  currentSource: 'net',
};

let screen: _LoadScreen;
const part = (id: string) => document.getElementById(id)!;
const barAt = () => Number.parseFloat(part('loadBar').style.width);
const isUp = () => part('loadScreen').checkVisibility();
/**
 * Only fully shut lids have a plain black background; on the way they are painted as a gradient.
 */
const lidsShut = () => part('loadEyelids')?.style.background === 'rgb(0, 0, 0)';

beforeEach(() => {
  // The lids mix `setTimeout`, `requestAnimationFrame` and `performance.now`, so the exact times
  // below need one clock for all three.
  vi.useFakeTimers();
  Object.assign(loader, { started: 0, completed: 0, bytes: 0, inflight: 0, current: null });
  vi.stubGlobal('TORVLoader', loader);
  document.body.innerHTML = new DOMParser().parseFromString(markup, 'text/html').body.innerHTML;
  screen = new _LoadScreen();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('the bar creeps through a wait, never finishes it by itself, and starts over for the next run', () => {
  screen.setPhase(55, 98, 'Loading world…');
  vi.advanceTimersByTime(60_000);
  // However long the wait, the bar stops at 92 % of the phase's range: 55 + 0.92 * 43 = 94.6.
  expect(barAt()).toBeCloseTo(94.6, 1);
  // Progress beyond 1 still ends at the phase's upper bound of 98.
  screen.setProgress(2);
  vi.advanceTimersByTime(5000);
  expect(barAt()).toBe(98);

  const seen: number[] = [];
  screen.complete(() => seen.push(barAt()));
  expect(seen).toEqual([]);
  vi.advanceTimersByTime(5000);
  expect(seen).toEqual([100]);

  screen.setPhase(30, 55);
  // A new run begins at 0, not at the 30 where its phase starts, and then creeps to 30 + 0.92 * 25
  // = 53.
  expect(barAt()).toBe(0);
  vi.advanceTimersByTime(60_000);
  expect(barAt()).toBeCloseTo(53, 1);
  // A phase without a label keeps the one before it.
  expect(part('loadLabel').textContent).toBe('Loading world…');
});

test('a device too busy to draw waits no longer for the bar', () => {
  // At 200 ms a frame, a second holds only about five steps of the bar, yet the callback must come
  // within it.
  vi.stubGlobal('requestAnimationFrame', (frame: FrameRequestCallback) =>
    setTimeout(() => frame(performance.now()), 200),
  );
  const finished = vi.fn();
  screen.complete(finished);
  vi.advanceTimersByTime(1000);
  expect(finished).toHaveBeenCalledOnce();
});

test('a run that is cut short can not finish in a later load', () => {
  const finished = vi.fn(() => screen.hide());
  screen.setPhase(0, 30);
  screen.complete(finished);
  screen.hide();
  vi.advanceTimersByTime(1000);
  screen.show();
  screen.setPhase(30, 55);
  vi.advanceTimersByTime(5000);
  // A leftover completion would show in three ways: the callback runs, the bar passes the phase,
  // and the screen is hidden.
  expect([finished.mock.calls, barAt() < 55, isUp()]).toEqual([[], true, true]);
});

test('the counts begin when the screen comes up', () => {
  Object.assign(loader, { started: 10, completed: 4, bytes: 900, current: 'NPC/TREE.MESH' });
  screen.hide();
  vi.advanceTimersByTime(1000);
  screen.show();
  const lines = () => [part('loadFile').textContent, part('loadStats').textContent];
  // Of the 10 files started 4 were already done, so 6 are left to count. The 900 bytes from before
  // don't show either.
  expect(lines()).toEqual(['TREE.MESH', '0 / 6 files']);

  for (const [bytes, text] of [
    [900 + 1023, '1023 B'],
    [900 + 1536, '2 KB'],
    [900 + 1.5 * 1024 * 1024, '1.5 MB'],
  ] as const) {
    // 16 - 4 gives 12 files. Kilobytes are rounded to whole numbers, so 1.5 KB reads as 2, while
    // megabytes keep one decimal.
    Object.assign(loader, { started: 16, completed: 16, bytes });
    vi.advanceTimersByTime(50);
    expect(lines()[1]).toBe(`12 / 12 files · ${text}`);
  }
  Object.assign(loader, { inflight: 1, currentSource: 'cache' });
  vi.advanceTimersByTime(50);
  expect(lines()[1]).toBe('12 / 12 files · 1.5 MB · cached');
});

test('the screen goes behind closed eyelids, unless it is called back meanwhile', () => {
  screen.hide();
  vi.advanceTimersByTime(200);
  screen.hide();
  // The closing that began 200 ms ago still runs to its end, but must no longer take the screen
  // away.
  screen.show();
  vi.advanceTimersByTime(1000);
  expect(isUp()).toBe(true);

  screen.hide();
  vi.advanceTimersByTime(319);
  expect([isUp(), part('loadEyelids').style.pointerEvents]).toEqual([true, 'auto']);
  vi.advanceTimersByTime(1);
  // Clicks pass again as soon as the opening starts, while the lids stay black until the next
  // animation frame repaints them.
  expect([isUp(), lidsShut(), part('loadEyelids').style.pointerEvents]).toEqual([false, true, 'none']);
  vi.advanceTimersByTime(420);
  expect(part('loadEyelids').checkVisibility()).toBe(false);
});

test('blinks into the themed look share one closing, even from half-open lids', () => {
  const themed = () => isUp() && part('loadScreen').matches('.themed') && !part('loadLogo').checkVisibility();
  screen.hide();
  // 320 ms close the lids and 100 of the 420 ms open them partly: (1 - 100 / 420) ** 3 = 0.44 is
  // still shut.
  vi.advanceTimersByTime(320 + 100);

  const calls: string[] = [];
  screen.blinkInThemed(() => calls.push('one'));
  vi.advanceTimersByTime(50);
  screen.blinkInThemed(() => {
    calls.push(`two ${themed()}`);
    throw new Error('a zone change that fails');
  });
  expect(calls).toEqual([]);
  // Still 44 % shut, they need no more than 179 ms.
  expect(() => vi.advanceTimersByTime(130)).toThrow('a zone change that fails');
  // Both callbacks ran in order in one closing, the second with the themed look already in place.
  // Its error is thrown again from a timer, which is why it surfaces while the clock advances and
  // the lids still open.
  expect(calls).toEqual(['one', 'two true']);
  expect(part('loadScreen').style.backgroundImage).toContain('/public/loading/');

  vi.advanceTimersByTime(420);
  expect([part('loadEyelids').checkVisibility(), themed()]).toEqual([false, true]);
  // Once the themed look is up there is nothing to blink away, so the callback runs at once.
  screen.blinkInThemed(() => calls.push('at once'));
  expect(calls.at(-1)).toBe('at once');
});
