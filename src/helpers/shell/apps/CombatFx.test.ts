/*
 * Drives the pause of cosmetics by a fake clock, with stubs for the player, the app shell, the
 * zone and the duel.
 */
import { expect, test, vi } from 'vitest';
import { EventEmitter } from '#src/util/EventEmitter';
import './CombatFx';

test('cosmetics pause in the apps alone: while a fight goes on, and for ten seconds after a wound', () => {
  vi.useFakeTimers();
  const state = { isApp: false, isDuel: true };
  const player = Object.assign(new EventEmitter(), { activeCmd: { target: { object: { type: 'npc' } } } });
  vi.stubGlobal('MC', player);
  vi.stubGlobal('AndroidShell', { isNativeApp: () => state.isApp });
  vi.stubGlobal('GC', { isPvpZone: () => false });
  vi.stubGlobal('Duel', { isFighting: () => state.isDuel });
  // `advanceTimersByTime` returns `vi`, which is truthy, so the result is that of `active()` once
  // the time has passed.
  const pausesAfter = (milliseconds: number) => vi.advanceTimersByTime(milliseconds) && CombatFx.active();

  expect(pausesAfter(0)).toBe(false);
  state.isApp = true;
  expect(pausesAfter(0)).toBe(true);
  state.isDuel = false;
  // The end of the duel shows only after 100 milliseconds; until then the earlier answer stands.
  expect([pausesAfter(99), pausesAfter(1)]).toEqual([true, false]);
  player.emit('damage');
  // The steps add up from the wound: still paused at 9900 milliseconds, over at 10000.
  expect([pausesAfter(0), pausesAfter(9900), pausesAfter(100)]).toEqual([true, true, false]);
  player.activeCmd.target.object.type = 'mob';
  expect(pausesAfter(100)).toBe(true);
  vi.useRealTimers();
});
