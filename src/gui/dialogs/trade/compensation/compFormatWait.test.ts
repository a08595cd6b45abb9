/*
 * Checks that waits round up to whole minutes: 3541 seconds make 60, read as one hour.
 */
import { expect, test } from 'vitest';
import { compFormatWait } from './compFormatWait';

test.each([
  [59, 'less than a minute'],
  [60, '1 minute'],
  [61, '2 minutes'],
  [3541, '1 hour'],
  [3661, '1 hour 2 minutes'],
  [7200, '2 hours'],
])('%i seconds are %s', (seconds, words) => expect(compFormatWait(seconds)).toBe(words));
