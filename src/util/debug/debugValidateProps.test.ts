/*
 * Checks which values draw a warning and which pass in silence. Spies replace the console methods,
 * and `check` answers the lines of its own call.
 */
import { expect, test, vi } from 'vitest';
import { Int64 } from '../../types/Int64';
import { debugValidateProps } from './debugValidateProps';

test('warns about missing values and broken bounds, zero included', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const trace = vi.spyOn(console, 'trace').mockReturnValue();
  const check = (value: unknown, min?: number, max?: number) => {
    debugValidateProps({ level: value }, [['level', min, max]]);
    // Taking the calls out leaves the spy empty for the next check.
    return warn.mock.calls.splice(0).map((line) => line.join(' '));
  };
  const between = 'Expected property level to be between 0 and 255';
  expect([0, 255, new Int64(255)].flatMap((value) => check(value, 0, 255))).toEqual([]);
  expect(check(-1, 0, 255)).toEqual([`${between} (got:-1)`]);
  expect(check(256, 0, 255)).toEqual([`${between} (got:256)`]);
  // The low half, 1, is within bounds; the high half, not being 0, makes the value too large.
  expect(check(new Int64(1, 1), 0, 255)).toEqual([`${between} (got:0x100000001)`]);
  expect(check(-5)).toEqual([]);
  expect(check(undefined)).toEqual(['Expected property to be set: level']);
  // One trace for each of the four failed checks above.
  expect(trace).toBeCalledTimes(4);
  vi.restoreAllMocks();
});
