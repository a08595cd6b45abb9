/*
 * Checks that each pair of slashes shrinks once, so four slashes leave two.
 */
import { expect, test } from 'vitest';
import { normalizePath } from './normalizePath';

test.each([
  ['3Ddata\\\\NPC\\A.qmd', '3Ddata/NPC/A.qmd'],
  ['a///b', 'a//b'],
  ['a////b', 'a//b'],
])('%s becomes %s', (path, normal) => {
  expect(normalizePath(path)).toBe(normal);
});
