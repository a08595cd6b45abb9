/*
 * Checks, by the identity of the buffers, that a copy is shared and which one is dropped first.
 */
import { expect, test } from 'vitest';
import { CompressedCopies } from './CompressedCopies';

test('a copy is made once, until newer ones need its room', async () => {
  const { length } = await new CompressedCopies().get('package.json', 'a', 'gzip');
  // Room for exactly two: the versions differ in their key, not in their bytes.
  const copies = new CompressedCopies(2 * length);
  const get = (version: string) => copies.get('package.json', version, 'gzip');

  const [a, atOnce] = await Promise.all([get('a'), get('a')]);
  expect(atOnce).toBe(a);
  const b = await get('b');
  // Moves a behind b, so that c pushes out b.
  await get('a');
  await get('c');
  expect(await get('a')).toBe(a);
  expect(await get('b')).not.toBe(b);
});
