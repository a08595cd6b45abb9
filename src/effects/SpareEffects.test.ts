/*
 * Checks that a returned effect is reused cleanly for its own row, and that switching effects off
 * or clearing the shelves prevents reuse. Globals are stubbed, while the effects are real.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Effect } from './Effect';
import { SpareEffects } from './SpareEffects';

let showEffects: boolean;

beforeEach(() => {
  showEffects = true;
  vi.stubGlobal('document', { hidden: false });
  vi.stubGlobal('Settings', { get: () => showEffects });
  // Answers at once, which `borrow` below relies on when it reads the first call straight away.
  vi.stubGlobal('EffectManager', {
    loadEffectByIdx: (_row: number, arrived: (effect: Effect | null) => void) =>
      arrived(showEffects ? new Effect() : null),
  });
});
afterEach(() => {
  SpareEffects.clear();
  vi.unstubAllGlobals();
});

function borrow(row = 1): Effect {
  const arrived = vi.fn();
  SpareEffects.borrow(row, arrived);
  return arrived.mock.calls[0][0];
}

test('an effect that was given back is lent again, to one user, with nothing left of the last', () => {
  const [first, finished] = [borrow(), vi.fn()];
  first.on('finish', finished);
  first.rootObj.position.x = first.rootObj.rotation.z = 2;
  SpareEffects.giveBack(first);
  // Row 2 has its own shelf and gets a new effect, row 1 gets the spare, and the third loan finds
  // that shelf empty.
  expect([borrow(2), borrow(), borrow()].map((each) => each === first)).toEqual([false, true, false]);
  first.emit('finish');
  expect([first.rootObj.position.x, first.rootObj.rotation.z, finished.mock.calls]).toEqual([0, 0, []]);
});

test('none is lent while effects are off, and none outlives its map', () => {
  const [spare, flying] = [borrow(), borrow()];
  SpareEffects.giveBack(spare);
  showEffects = false;
  expect(borrow()).toBeNull();
  // `flying` is still lent out here, so its later return must dispose of it instead of shelving
  // it.
  SpareEffects.clear();
  SpareEffects.giveBack(flying);
  expect([spare.isDisposed, flying.isDisposed]).toEqual([true, true]);
});
