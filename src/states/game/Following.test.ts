/*
 * Runs the follower against a test meadow with a leader called Ann and checks what is sent to the
 * server, what the player is told and where the walk ends. Each test begins with a follow already
 * started and its announcement cleared, so the recorded lines belong to the test itself.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { CharObject } from '../../objects/CharObject';
import { Following } from './Following';
import { type Meadow, meadow, stun } from './testing/meadow';

let land: Meadow;
let ann: CharObject;
let following: Following;
beforeEach(() => {
  land = meadow();
  ann = land.other(4.9);
  following = new Following();
  following.start(ann);
  land.said.length = 0;
});
const pass = (ms: number) => land.pass(ms, (now) => following.update(now));

test('the follower waits within the slack, keeps up at two orders a second, and stops short of the leader', () => {
  pass(1000);
  // At 4.9 metres Ann is within the 5 that distance and slack allow together, so no chase begins.
  expect(land.sent).toEqual([]);
  ann.position.x = 20;
  land.pass(2000, (now) => {
    ann.position.x += 0.25;
    following.update(now);
  });
  // Ann moves in every step, yet 2000 ms hold just four intervals of 500 ms.
  expect(land.requests('moveTo')).toHaveLength(4);
  pass(8000);
  // Ann has come to 30 by now, and the chase ends 3 metres short of her.
  expect(land.player.position.x).toBeCloseTo(27, 1);
  land.sent.length = 0;
  following.stop();
  // The walk is already over, so stopping has no command to halt and sends nothing.
  expect([land.sent, land.said]).toEqual([[], ['You stopped following Ann.']]);
});

test('the follower keeps up when the clock is set back', () => {
  ann.position.x = 20;
  pass(8000);
  // The last order now lies three hours in the future; a plain "has enough time passed" check
  // would hold the follower back for that long.
  vi.setSystemTime(Date.now() - 3 * 3_600_000);
  ann.position.x = 40;
  pass(8000);
  expect(land.player.position.x).toBeCloseTo(37, 1);
});

test('a refused chase says so once, sends nothing, and begins when the player can walk again', () => {
  stun(land.player, 1000);
  ann.position.x = 20;
  land.pass(3900, (now) => {
    ann.position.y += 0.1;
    following.update(now);
  });
  // One line for many frames: after a refusal the follower asks quietly whether it can move before
  // it orders again.
  expect([land.sent, land.said]).toEqual([[], ['You are stunned.']]);
  pass(1500);
  expect(land.player.position.x).toBeGreaterThan(1);
});

test('a wall in the way brings no flood of orders', () => {
  land.map.isMoveBlocked = () => true;
  ann.position.x = 20;
  pass(2000);
  // Blocked chases end at once, but the 500 ms pause also applies between two chases.
  expect(land.requests('moveTo')).toHaveLength(4);
});

test.each<[string, () => unknown, line: string]>([
  ['the leader leaves', () => GZM.removeObject(ann), 'Ann is no longer nearby. Follow cancelled.'],
  [
    "the leader's index goes to another",
    () => {
      // Bo takes over Ann's index, so finding somebody under that number must not count as finding
      // Ann.
      GZM.removeObject(ann);
      land.other(30, { name: 'Bo', serverObjectIdx: ann.serverObjectIdx });
    },
    'Ann is no longer nearby. Follow cancelled.',
  ],
  [
    'a stall opens',
    () => Object.assign(land.player, { myShopOpen: true }),
    'You cannot follow anyone while your shop is open.',
  ],
])('the chase halts when %s', (_, happen, line) => {
  ann.position.x = 20;
  // Lets the chase begin first; otherwise there would be no walk to halt and no stop to send.
  pass(200);
  happen();
  pass(1000);
  expect([land.said, land.requests('stopChar').length, land.player.isIdle()]).toEqual([[line], 1, true]);
});

test('a walk to the leader keeps the follow, any other ends it', () => {
  following.giveUpFor(ann);
  expect(following.isFollowing(ann)).toBe(true);
  // Null stands for a move to the ground, which is never a move to the leader.
  following.giveUpFor(null);
  expect(following.isFollowing(ann)).toBe(false);
});
