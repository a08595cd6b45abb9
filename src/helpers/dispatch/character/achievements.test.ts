/*
 * Sends achievement packets through an opened session and checks the badge count, the stored
 * balances and the chat lines. The first test follows one player through unlocks, a roster and
 * claims; the table then checks the wording of each claim reply.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Achievement } from '#src/gamedata/character/AchievementData';
import { serveTables } from '#src/gamedata/testing/serveTables';
import { openSession } from '../testing/openSession';

let session: ReturnType<typeof openSession>;
beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue();
  serveTables({});
  session = openSession();
});
afterEach(() => session.gn.socket.emit('end'));

/**
 * The position serves as the id, so `list(0, 1, 1, 2)` makes ids 0 to 3.
 */
const list = (...states: number[]) => {
  const achievements = states.map((state, id) => ({ id, state }) as Achievement);
  session.tell('achievement_list', { achievements, points: 7, rewardPoints: 3 });
};

test('the badge counts unlocks until a roster comes, and then what can be claimed', () => {
  const { achievements } = session.player;
  const unlock = () => session.tell('achievement_unlocked', { name: 'Ace', reward: 5, rewardRuze: 0 });
  const claim = () => session.tell('achievement_claimed', { result: 0, achId: 1 });
  const claimAll = () => session.tell('achievement_claimed_all', { count: 1 });
  // Three unlocks count 1, 2, 3. The roster replaces that with its two entries in state 1, and a
  // further unlock leaves it at 2. Claiming id 1 leaves 1, claiming all leaves 0.
  const counts = [unlock, unlock, unlock, () => list(0, 1, 1, 2), unlock, claim, claimAll].map((happen) => {
    happen();
    return achievements.badgeCount();
  });
  expect(counts).toEqual([1, 2, 3, 2, 2, 1, 0]);
  // State 0 stays untouched by claiming all. The claims name no balance, so the roster's 7 and 3
  // remain.
  expect(achievements).toMatchObject({
    diamonds: 7,
    points: 3,
    achievements: [0, 2, 2, 2].map((state) => ({ state })),
  });
  expect(session.told[0]).toBe('Achievement unlocked -- Ace (5 Reward Points to claim).');
});

test.each([
  ['achievement_claimed', { result: 0, paid: 5, paidRuze: 20 }, 'Claimed 5 Reward Points and 20 Ruze.'],
  ['achievement_claimed', { result: 0, paid: 0 }, 'Achievement claimed.'],
  ['achievement_claimed', { result: 1 }, 'That achievement cannot be claimed right now.'],
  ['achievement_claimed_all', { count: 0 }, 'There was nothing to claim.'],
  ['achievement_claimed_all', { count: 1 }, 'Claimed 1 achievement.'],
  ['achievement_claimed_all', { count: 2, paidRuze: 9 }, 'Claimed 2 achievements for 9 Ruze.'],
] as const)('%s %o is told, and brings its balance', (event, record, line) => {
  // A balance of 0 must count as known, and a refused claim brings it too.
  session.tell(event, { ...record, rewardPoints: 0 });
  expect(session.told).toEqual([line]);
  expect(session.player.achievements).toMatchObject({ points: 0, pointsKnown: true });
});
