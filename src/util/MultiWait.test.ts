/*
 * Checks when the callback runs as tokens are taken and given back.
 */
import { expect, test, vi } from 'vitest';
import { MultiWait } from './MultiWait';

test('calls back inside the last token, and again for later ones', () => {
  const join = new MultiWait();
  const [first, second] = [join.one(), join.one()];
  const callback = vi.fn();
  first();
  join.wait(callback);
  expect(callback).toBeCalledTimes(0);
  second();
  expect(callback).toBeCalledTimes(1);
  // The count goes from 0 to 1 and back, and the callback is still kept.
  join.one()();
  expect(callback).toBeCalledTimes(2);
  new MultiWait().wait(callback);
  expect(callback).toBeCalledTimes(3);
});
