import { afterEach, expect, test, vi } from 'vitest';
import { _DualClient } from './DualClient';

afterEach(() => vi.useRealTimers());

test('a hidden screen moves on every 80 ms, whatever its game throws', () => {
  vi.useFakeTimers();
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const screen = new _DualClient();
  const first = vi.fn();
  const second = vi.fn(() => {
    throw new Error('a frame that fails');
  });
  screen.bindCore(first);
  vi.advanceTimersByTime(800);
  expect(first).not.toHaveBeenCalled();

  screen._setHidden(true);
  vi.advanceTimersByTime(160);
  screen.bindCore(second);
  vi.advanceTimersByTime(240);
  expect([first.mock.calls.length, second.mock.calls.length, log.mock.calls.length]).toEqual([2, 3, 3]);
  screen._setHidden(false);
  vi.advanceTimersByTime(800);
  expect(second).toHaveBeenCalledTimes(3);
});

test('the page in the marked frame is screen 2, and each screen reaches the other', async () => {
  const frame = document.createElement('iframe');
  frame.setAttribute('data-tb-dual', '2');
  frame.srcdoc = '<script type="module" src="/src/helpers/shell/DualClient.ts"></script>';
  document.body.append(frame);
  await new Promise((loaded) => frame.addEventListener('load', loaded));
  const guest = (frame.contentWindow as Window & typeof globalThis).DualClient;
  expect([DualClient.guestGlobal('DualClient'), DualClient.hasGuest(), DualClient.isGuest()]).toEqual([
    undefined,
    false,
    false,
  ]);
  expect([guest.isGuest(), guest.hostGlobal('DualClient') === DualClient, guest.topWindow() === window]).toEqual([
    true,
    true,
    true,
  ]);

  DualClient.frame = frame;
  expect([DualClient.guestGlobal('DualClient') === guest, DualClient.guestShown()]).toEqual([true, false]);
  DualClient.active = 2;
  expect(DualClient.guestShown()).toBe(true);
  DualClient.setAccount('Player');
  expect([guest.otherScreenWithAccount('PLAYER'), guest.otherScreenWithAccount('staff')]).toEqual([1, 0]);
  guest.setAccount('Staff');
  expect([DualClient.otherScreenWithAccount('staff'), DualClient.otherScreenWithAccount('player')]).toEqual([2, 0]);
  guest.setAccount(null);
  expect(DualClient.otherScreenWithAccount('staff')).toBe(0);
  frame.remove();
  expect(DualClient.guestGlobal('DualClient')).toBeUndefined();
});
