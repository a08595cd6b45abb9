/*
 * Loads `DualClient` as screen 2 without a browser: the slot and the button are mocked, and the
 * few globals it touches are stubs. The order matters, because the module creates its instance on
 * import and that instance refreshes its button at once.
 */
import { afterEach, expect, test, vi } from 'vitest';

/**
 * Hoisted, because the mock factories below are lifted above ordinary declarations and share this
 * object.
 */
const button = vi.hoisted(() => ({ show: vi.fn(), close: () => {} }));

vi.mock('./screenSlot', () => ({ screenSlot: () => 2 }));
vi.mock('./SwitchButton', () => ({
  SwitchButton: class {
    show = button.show;
    constructor(_onPress: () => void, onClose: () => void) {
      button.close = onClose;
    }
    place() {}
  },
}));

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const stub = (globals: object) => {
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value);
};

test('a screen 2 whose game has not started can be left and closed, and rests if it starts behind', async () => {
  vi.useFakeTimers();
  const first = { status() {}, guestShown: () => false, _close: vi.fn() };
  stub({ config: {}, APPLE_MOBILE: true, innerWidth: 1, innerHeight: 1, document: {}, dispatchEvent() {} });
  stub({ window: { parent: { DualClient: first } } });
  await import('./DualClient');
  expect(button.show.mock.lastCall).toMatchObject([{ otherSlot: 1, closes: true }]);
  // No tick is bound yet, so this closes without a question; there is no `ui` here to ask with.
  button.close();
  expect(first._close).toHaveBeenCalledOnce();

  // Hidden before the game's managers exist, so `bindCore` has to apply the view cap and the
  // silence afterwards.
  DualClient._setHidden(true);
  const setDualHidden = vi.fn();
  stub({ MapManager: {}, TextureManager: {}, SoundManager: { setDualHidden } });
  stub({ devicePixelRatio: 1, MAX_PIXEL_RATIO: 1, renderer: { getPixelRatio: () => 1 } });
  DualClient.bindCore(() => {});
  expect([MapManager.viewDistanceCap, setDualHidden.mock.lastCall]).toEqual([150, [true]]);
});
