/*
 * Checks the strip's lines against a fixed time, so that clocks and the hold after a run come out
 * the same on each pass.
 */
import { expect, test } from 'vitest';
import type { ClanEvent } from '#src/gamedata/company/clan/ClanHouseData';
import { stripLines } from './runTexts';

const NOW = 100_000;
/**
 * A run that ended `ago` milliseconds before NOW; 7999 still shows and 8000 no longer does.
 */
const ended = (ago: number) => ({ phase: 0, lastEnd: { text: 'Time ran out.', bestCleared: 0, at: NOW - ago } });

// In the first case wave 104 is 4 past the top wave, two of three monsters have fallen (66.7,
// rounded to 67), and 65.2 seconds read as 1:06. The second makes sure that a total of 0 gives 0
// and not NaN.
test.each<[Partial<ClanEvent>, object | null]>([
  [
    { phase: 2, wave: 104, topWave: 100, alive: 1, total: 3, endsAt: NOW + 65_200 },
    { info: '+20% HP, +12% ATK  ·  1 / 3 left', clock: '1:06', progress: 67 },
  ],
  [
    { phase: 2, wave: 4, level: 4, topWave: 0, alive: 0, total: 0, endsAt: 0 },
    { info: 'Lv 4  ·  0 / 0 left', clock: '0:00', progress: 0 },
  ],
  [ended(7999), { info: 'Time ran out.  Best wave: -', clock: '' }],
  [ended(8000), null],
  [{ ...ended(0), phase: 3, wave: 8 }, { phase: 'WAVE 7 CLEARED' }],
])('the strip of %j', (run, lines) => {
  // A null is compared as it is; an object only has to match in the fields it names.
  expect(stripLines(run as ClanEvent, NOW)).toEqual(lines && expect.objectContaining(lines));
});
