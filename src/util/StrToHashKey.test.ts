/*
 * Pins names to fixed hash keys; both letter cases share one key.
 */
import { expect, test } from 'vitest';
import { StrToHashKey } from './StrToHashKey';

test.each([
  ['', 0],
  ['abc', 0xd7a7e12a],
  ['ABC', 0xd7a7e12a],
])('the key of "%s" is the server\'s', (name, key) => {
  expect(StrToHashKey(name)).toBe(key);
});
