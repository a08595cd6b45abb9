/*
 * Drives the floor watch through a staged player and a hand-run clock. Before each test the player
 * is seen on the bridge, then on lower ground, then set down in the pit, so the bridge is the
 * remembered spot when a test begins. The tests then count the hints, or ask for the recall and
 * look at where the player ends up.
 */
import { beforeEach, expect, test } from 'vitest';
import { MyCharacter } from '../objects/MyCharacter';
import { openStage } from '../objects/testing/stage';

let stage: ReturnType<typeof openStage>;
let player: MyCharacter;
let now: number;

/** The player has come down from the bridge and stands in the roofed pit. */
beforeEach(() => {
  stage = openStage();
  player = stage.spawn(new MyCharacter(), 5202, 5202);
  now = 0;
  expect(GZM.map!.recallToSafeGround()).toBe(false);
  watch(1);
  player.setPosition(5170, 5240, 10);
  watch(1);
  player.setPosition(5160, 5240, 3);
});

function watch(seconds: number, meanwhile = () => {}): void {
  for (const end = now + seconds * 1000; now < end; now += 100) {
    meanwhile();
    GZM.map!._checkFloorStuck(now);
  }
}

const bump = (moveBlockedRun: number) => () => Object.assign(player, { moveBlockedRun, lastMoveBlockedAt: now });

test.each([
  ['stands still', 20, 0, () => {}],
  ['has bumped once', 20, 0, bump(1)],
  ['has not tried for long', 5, 0, bump(3)],
  ['fails to get out', 20, 1, bump(3)],
  ['fails for over a minute', 70, 2, bump(3)],
])('a player who %s for %i s gets %i hints, and is never moved', (_, seconds, hints, meanwhile) => {
  // The clock starts at 2000, so the first hint is due at 8000 and the next at 68000: 70 seconds
  // give two, 5 seconds none.
  watch(seconds, meanwhile);
  expect([stage.chat.notice.mock.calls.length, player.position.z]).toEqual([hints, 3]);
});

test('the recall goes to the highest ground of late, ends the walk and tells the server', () => {
  player._moveTo(5161, 5240);
  expect(GZM.map!.recallToSafeGround()).toBe(true);
  stage.play(1);
  expect(player.position.toArray()).toEqual([5202, 5202, expect.closeTo(14.25)]);
  expect(stage.server.stopChar.mock.calls).toEqual([[5202, 5202]]);

  player.setPosition(5170, 5240, 10);
  // By now the bridge was noted more than 30 seconds ago, so the lower ground replaces it.
  watch(30);
  player.setPosition(5160, 5240, 3);
  GZM.map!.recallToSafeGround();
  expect(player.position.x).toBe(5170);
  player._die();
  expect(GZM.map!.recallToSafeGround()).toBe(false);
});
