/*
 * Drives the daily events on a faked clock that starts at zero, and follows the common goal from
 * untouched to reached to reset on the next day.
 */
import { expect, test, vi } from 'vitest';
import { openVillage } from '#host/servers/testing/openVillage';
import { todayIn } from './Today';

const { games } = await openVillage({ speed: 0 });

test('the common goal counts only its creature, and then rewards everybody', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: 0 });
  await games.events.start('daily');
  const { zones } = games.zone;
  const [today, [player]] = [todayIn(zones)!, zones.players];
  const stranger = 999;
  const before = today.noteKill(player, stranger).expFactor;
  expect(today.snapshot.goalsProgress).toBe(0);
  // Forty rounds overshoot the goal, which shows that counting stops at 30.
  for (let i = 0; i < 40; i++) for (const { npcNo } of zones.creatures) today.noteKill(player, npcNo);
  expect(today.snapshot).toMatchObject({ goalsProgress: 30, goalsCompleted: true });
  // The clock hasn't moved since the first reading, so the goal's reward accounts for the whole
  // difference.
  expect(today.noteKill(player, stranger).expFactor).toBe(before + 0.25);
  vi.setSystemTime(24 * 3600 * 1000);
  expect(today.snapshot).toMatchObject({ goalsProgress: 0, goalsCompleted: false });
  vi.useRealTimers();
});
