/*
 * Runs the shell in a browser page against a fake native bridge and fake game windows, and follows
 * calls both ways: insets and back presses coming in, keep-awake and fullscreen going out. The
 * mocks are shared by the tests, so their calls are cleared before each one. Starting a shell
 * points the global `__tb` hooks at it, so the shell started last answers them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import '../screens/DualClient';
import { _AndroidShell } from './AndroidShell';

/**
 * Parses to 12.5, 0, 0 and 0: the negative inset is raised to zero, and the text that is no number
 * falls back to zero.
 */
const native = { getSafeInsets: () => '12.5,-3,none,0', setKeepAwake: vi.fn(), setFullscreen: vi.fn() };
const windows = { invalidateSafeInsets: vi.fn(), handleBackPress: vi.fn() };
const replaced = vi.fn();

beforeEach(() => {
  vi.resetAllMocks();
  vi.stubGlobal('TorvNative', native);
  vi.stubGlobal('ui', windows);
  addEventListener('tbviewportchange', replaced);
});
afterEach(() => {
  removeEventListener('tbviewportchange', replaced);
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

function start(): _AndroidShell {
  const shell = new _AndroidShell();
  shell.start();
  return shell;
}

const properties = () =>
  ['top', 'right', 'bottom', 'left'].map((side) =>
    document.documentElement.style.getPropertyValue(`--tb-safe-${side}`),
  );

test('the cutouts reach the page, whose windows move only when they changed', () => {
  const shell = start();
  expect([shell.isNativeApp(), shell.insets]).toEqual([true, { top: 12.5, right: 0, bottom: 0, left: 0 }]);
  expect(properties()).toEqual(['12.5px', '0px', '0px', '0px']);
  expect([windows.invalidateSafeInsets.mock.calls.length, replaced.mock.calls.length]).toEqual([1, 1]);

  document.documentElement.style.setProperty('--tb-safe-top', '99px');
  // The same insets as before, one of them as text: the style property is written again, which
  // repairs the 99px, but the windows are not told to move.
  __tbSetSafeInsets(12.5, '0', 0, 0);
  expect([properties()[0], replaced.mock.calls.length]).toEqual(['12.5px', 1]);
  __tbSetSafeInsets(0, 30, 0, 0);
  expect([properties()[1], replaced.mock.calls.length]).toEqual(['30px', 2]);
});

test('the back button leaves the game only when no window of the shown screen takes it', () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  start();
  windows.handleBackPress.mockReturnValueOnce(true).mockReturnValueOnce(false);
  expect([__tbAndroidBack(), __tbAndroidBack()]).toEqual([true, false]);
  windows.handleBackPress.mockImplementationOnce(() => {
    throw new Error('a window that fails');
  });
  expect(__tbAndroidBack()).toBe(true);

  windows.handleBackPress.mockClear();
  vi.spyOn(DualClient, 'guestShown').mockReturnValue(true);
  const guest = vi.spyOn(DualClient, 'guestGlobal').mockReturnValue({ _handleBack: () => false });
  expect(__tbAndroidBack()).toBe(false);
  // With screen 2 shown but its shell out of reach, the press counts as taken, so it neither
  // leaves the game nor reaches the windows of screen 1.
  guest.mockReturnValue(undefined);
  expect([__tbAndroidBack(), windows.handleBackPress.mock.calls]).toEqual([true, []]);
});

test('screen 2 is in the app that hosts screen 1, and leaves the native side to it', () => {
  const host = start();
  host.setInsets(7, 0, 0, 0);
  const own = { setKeepAwake: vi.fn(), setFullscreen: vi.fn() };
  vi.stubGlobal('TorvNative', own);
  vi.spyOn(DualClient, 'hostGlobal').mockReturnValue(host);
  const shell = start();
  // The shell of screen 2 drops its own bridge on starting and passes keep-awake to nobody,
  // whereas fullscreen is handed on to the host, whose bridge then gets the one call.
  shell.keepAwake(true);
  expect([shell.isNativeApp(), shell.insets.top, native.setKeepAwake.mock.calls]).toEqual([true, 7, []]);
  shell.keepAwake(false);
  shell.setFullscreen(false);
  expect(native.setFullscreen.mock.calls).toEqual([[false]]);
  expect([own.setKeepAwake.mock.calls, own.setFullscreen.mock.calls]).toEqual([[], []]);
});

test('the screen stays on in the world, also after the page was hidden', async () => {
  const held = new Set<EventTarget>();
  const request = vi.fn(async () => {
    const lock = Object.assign(new EventTarget(), {
      async release() {
        held.delete(lock);
        lock.dispatchEvent(new Event('release'));
      },
    });
    held.add(lock);
    return lock;
  });
  vi.stubGlobal('navigator', { wakeLock: { request } });
  const settle = () => new Promise((turn) => setTimeout(turn));
  const shell = start();

  // Turned off before the request has been answered: there is no lock to release yet, so the shell
  // must look again at what is wanted once the lock arrives, and give it back. Hence one request
  // and nothing held.
  shell.keepAwake(true);
  shell.keepAwake(false);
  await settle();
  expect([request.mock.calls.length, held.size]).toEqual([1, 0]);

  shell.keepAwake(true);
  await settle();
  expect([native.setKeepAwake.mock.calls, held.size]).toEqual([[[true], [false], [true]], 1]);
  // Releases the lock from outside the shell, as a browser does when it hides the page. The
  // release event makes the shell forget the lock; otherwise the visibility change would find one
  // still in place and request no other.
  for (const lock of held) (lock as EventTarget & { release(): void }).release();
  document.dispatchEvent(new Event('visibilitychange'));
  await settle();
  expect(held.size).toBe(1);
  shell.keepAwake(false);
  // No settling is needed here, as the fake lock leaves the set synchronously, within the call to
  // `release`.
  expect(held.size).toBe(0);
});
