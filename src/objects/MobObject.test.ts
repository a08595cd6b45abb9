/*
 * Drives mobs on a test stage to check how a table row makes a marker and a name, and which mobs
 * give idle voices.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { serveTables } from '../gamedata/testing/serveTables';
import { MobObject } from './MobObject';
import { openStage } from './testing/stage';

let stage: ReturnType<typeof openStage>;
beforeEach(() => {
  stage = openStage();
});

// Sizes below 5 make a marker: row 1 has 4, row 2 has exactly 5, and row 99 is missing and counts
// as 0.
test.each([
  [1, true],
  [2, false],
  [99, true],
])('row %i is a marker: %s; a name from the server outlasts the table of names', (charIdx, isMarker) => {
  serveTables({ monsters: { 1: { SIZE: 4 }, 2: { SIZE: 5 } } });
  let namesArrive = () => {};
  Object.assign(GDM, {
    get: (_: string, done: (names: object) => void) =>
      (namesArrive = () => done({ getByKey: () => ({ text: 'Crab' }) })),
  });
  const mob = stage.spawn(new MobObject(), 5210, 5170);
  Object.assign(mob.noted, { setScale() {}, setModel() {} });
  mob.setChar(charIdx);
  expect([mob.isMarker, mob.noted.rootObj.visible]).toEqual([isMarker, !isMarker]);
  namesArrive();
  expect(mob.name).toBe('Crab');
  mob.serverName = 'Crystal';
  mob.setChar(charIdx);
  // This runs the first call's callback again, since the second asked for no names; it must leave
  // the server's name alone.
  namesArrive();
  expect(mob.name).toBe('Crystal');
});

test('only the idle raise their voice, and the dead not at all', () => {
  const mobIdleVoice = vi.fn();
  vi.stubGlobal('SoundEvents', { mobIdleVoice });
  const [idle, busy, dead] = [1, 2, 3].map(() => stage.spawn(new MobObject(), 5210, 5170, { moveSpeed: 10 }));
  busy._moveTo(5250, 5170);
  dead._die();
  // A wait lasts less than 25 seconds, so 26 bring every living mob's turn.
  stage.play(26, 2);
  expect([...new Set(mobIdleVoice.mock.calls.flat())]).toEqual([idle]);
});
