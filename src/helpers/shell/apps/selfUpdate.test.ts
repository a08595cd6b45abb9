/*
 * Checks which notices `selfUpdate` shows, in order, for each way the native update can end. The
 * overlay is a spy, and fake timers skip the pause before the native call.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { selfUpdate } from './selfUpdate';

const OUTDATED = ['A new version of the app is available. Please update to continue.', false];
const UPDATING = ['Updating the game…'];
const show = vi.fn();
vi.stubGlobal('ConnectionOverlay', { show });
vi.stubGlobal('LoadScreen', { hide() {} });
vi.useFakeTimers();

beforeEach(() => show.mockClear());

test.each([
  ['no native update', undefined, [OUTDATED]],
  ['an update that starts', () => true, [UPDATING]],
  ['an update that starts later', async () => true, [UPDATING]],
  ['a refusal', async () => false, [UPDATING, OUTDATED]],
  ['a failure', () => Promise.reject(new Error('offline')), [UPDATING, OUTDATED]],
  ['a call that throws', () => JSON.parse('{'), [UPDATING, OUTDATED]],
  ['screen 2', () => true, [OUTDATED]],
])('%s leaves the right notice', async (name, applyUpdate, notices) => {
  vi.stubGlobal('DualClient', { isGuest: () => name === 'screen 2' });
  // Without an `applyUpdate` the whole global is undefined, as in a plain browser.
  vi.stubGlobal('TorvNative', applyUpdate && { applyUpdate });
  selfUpdate();
  await vi.runAllTimersAsync();
  expect(show.mock.calls).toEqual(notices);
});
