/*
 * Checks the device rule against made-up navigators.
 */
import { afterAll, expect, test, vi } from 'vitest';
import { isAppleMobile } from './isAppleMobile';

afterAll(() => vi.unstubAllGlobals());

// The two Macs differ only in touch points. In the last row `iPhone` stands inside a longer word,
// so the word boundaries keep it from matching.
test.each([
  [true, 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X)', 'iPhone', 5],
  [true, 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', 'MacIntel', 5],
  [false, 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', 'MacIntel', 0],
  [false, 'Mozilla/5.0 (Linux; Android 15) MyiPhoneSkin/2', 'Linux armv8l', 5],
])('small memory budget %s for %s', (expected, userAgent, platform, maxTouchPoints) => {
  vi.stubGlobal('navigator', { userAgent, platform, maxTouchPoints });
  expect(isAppleMobile()).toBe(expected);
});
