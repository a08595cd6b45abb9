/*
 * Checks what a second earthquake phase does to a warning that is already shaking the screen.
 */
import { expect, test } from 'vitest';
import '#src/effects/ScreenShake';
import { QUAKE } from '#src/net/packets/game/seasons/earthquake';
import type { ZoneEvents } from '../types';
import { onEarthquake } from './daily';

const tell = (phase: number) => onEarthquake({ phase, warningSeconds: 5 } as ZoneEvents['earthquake_event']);

// Phase 9 matches no branch, so the five-second warning runs on and is over at exactly 5. A strike
// replaces it with its own 0.6 seconds: still shaking at 0.5, still at 0.7.
test.each([
  ['nothing known', 9, 4.9, true],
  ['nothing known', 9, 5, false],
  ['the strike', QUAKE.STRIKE, 0.5, true],
  ['the strike', QUAKE.STRIKE, 0.7, false],
  ['the end', QUAKE.OVER, 0, false],
  ['a calling off', QUAKE.CALLED_OFF, 0, false],
])('a warning of five seconds, then %s (%i): after %d s the ground shakes: %s', (_, phase, seconds, shakes) => {
  tell(QUAKE.WARNING);
  tell(phase);
  ScreenShake.update(seconds);
  expect(ScreenShake.isActive()).toBe(shakes);
});
