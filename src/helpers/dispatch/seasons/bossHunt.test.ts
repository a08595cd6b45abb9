/*
 * Drives the Boss Hunt and daily-event handlers against the shared BossHunt and EventState
 * objects, then checks both the lines told to the player and the state left behind. Chat lines are
 * captured in one array through a stubbed GCM, and the daily tests send message boxes to the same
 * array. Before each test BossHunt is reset and given a roster of two bosses, whose fields a test
 * may override. EventState gets no such reset, so the daily tests depend on their order.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import '#src/gamedata/seasons/BossHunt';
import '#src/gamedata/seasons/EventState';
import type { BossRanking, BossResult, BossRoster } from '#src/gamedata/seasons/BossHunt';
import type { ZoneEvents } from '../types';
import { onRanking, onResult } from './bossHunt';
import { onDailyEvents } from './daily';

// An empty class replaces the mob module, so that importing the handlers does not load the real
// one.
vi.mock('#src/objects/MobObject', () => ({ MobObject: class {} }));

let said: string[];
/**
 * The two level brackets meet without overlapping: 1 to 29 is the Troll's, 30 to 50 the Ogre's,
 * and 51 is nobody's.
 */
const OGRE = { mapId: 7, npcId: 6, name: 'Ogre', killed: false, bracketMin: 30, bracketMax: 50 };
const TROLL = { mapId: 8, npcId: 9, name: 'Troll', killed: false, bracketMin: 1, bracketMax: 29 };

/**
 * The bosses are copied on each call, so a change made to a roster's boss cannot leak into the
 * constants.
 */
const roster = (fields: Partial<BossRoster> = {}) =>
  BossHunt.updateState({
    active: true,
    startedAt: 0,
    endsAt: 2 ** 32 - 1,
    bosses: [{ ...OGRE }, { ...TROLL }],
    schedule: null,
    minDamagePercent: 0,
    minDamagePermille: 1,
    levelGate: true,
    topN: 10,
    randomWinners: 0,
    randomPoints: 0,
    ...fields,
  });
/**
 * One hit point above a million makes the rounding of the damage floor visible: 0.1% is 1000.001
 * and must give 1001.
 */
const fight = { ...OGRE, maxHp: 1_000_001, requiredDamage: 0, myDamage: 12_431_908, myRank: 4 };

beforeEach(() => {
  said = [];
  vi.stubGlobal('GCM', { notice: (line: string) => said.push(line) });
  BossHunt.reset();
  roster();
});

// Rank 12 is outside from the start and 0 is no rank, so neither speaks. The fall from 9 to 11
// does, the second 11 does not. The Troll's 15 is silent because no paid place was held there
// before.
test('a fall out of the paid places is told once, and each boss has places of its own', () => {
  for (const myRank of [12, 8, 0, 9, 11, 11, 3]) onRanking({ ...fight, myRank } as unknown as BossRanking);
  onRanking({ ...fight, ...TROLL, myRank: 15 } as unknown as BossRanking);
  expect(said).toEqual(['[Boss Hunt] You have dropped to #11 -- out of the Top 10 reward places.']);
});

test.each([
  [{ minDamagePermille: 1 }, '0.1%', 1001],
  [{ minDamagePermille: 0, minDamagePercent: 2 }, '2%', 20_001],
  // The oldest servers: a flat floor, which the reader has taken for percents too.
  [{ minDamagePermille: 500_000, minDamagePercent: 50_000 }, '', 50_000],
])('the floor of %j', (fields, label, floor) => {
  roster(fields);
  expect([BossHunt.minDamageLabel(), BossHunt.requiredDamageFor(fight)]).toEqual([label, floor]);
});

// The map wins over the level: level 10 on map 7 tracks the Ogre, although its bracket starts at
// 30. On a map without a boss the bracket decides.
test.each([
  [7, 10, 'Ogre'],
  [1, 10, 'Troll'],
  [1, 50, 'Ogre'],
  [1, 51, undefined],
])('on map %i, level %i tracks %s', (zoneNo, level, name) => {
  vi.stubGlobal('MC', { zoneNo });
  expect(BossHunt.trackingBoss(level)?.name).toBe(name);
});

// Both mobs share the boss's npcId. The roster puts the boss at x 100, so the one at 95 is taken,
// 5 away and not 90.
test('the tracker leads to the hunted boss, and not to one of its kind that lives on the same map', () => {
  const ogreAt = (x: number) => ({ type: 'mob', isBoss: true, charIdx: OGRE.npcId, position: { x, y: 0 } });
  vi.stubGlobal('MC', { zoneNo: OGRE.mapId });
  vi.stubGlobal('GZM', { objects: { objects: [ogreAt(10), ogreAt(95)] } });
  roster({ bosses: [{ ...OGRE, x: 100, y: 0 }] });
  expect(BossHunt.trackingTarget()).toMatchObject({ x: 95, live: true });
});

test.each([
  [
    { wonDraw: true, rewardPoints: 5, drawWinners: ['Me'] },
    'but you WON the random participation draw: 5 Reward Points!',
  ],
  [{ rewardPoints: 5 }, '#4 with 12.4M damage -- 5 Reward Points earned.'],
  [{ ruzePaid: 250, cappedOut: true }, "250 Ruze earned (today's Boss Hunt Reward Point cap is already used up)."],
  [{ underMinDamage: true }, 'but 1.0K damage (0.1% of this boss) is required to earn anything.'],
  [{ missedDraw: true, drawWinners: ['Ann', 'Bob'] }, 'Random participation winners: Ann, Bob.'],
  [{ myRank: 0 }, 'Ogre has been defeated.'],
])('the last word on %j', (fields, words) => {
  // The winners' line comes after the main one, hence the look at the last line only. The result
  // also counts the Ogre as dead, which leaves the Troll.
  onResult({ ...fight, rewardPoints: 0, ruzePaid: 0, drawWinners: [], ...fields } as unknown as BossResult);
  expect(said.at(-1)).toContain(words);
  expect(BossHunt.aliveCount()).toBe(1);
});

test("only the page's first snapshot of the day's events is announced", () => {
  vi.stubGlobal('ui', { messageBox: (message: string) => said.push(message) });
  vi.stubGlobal('StateManager', { get: () => ({ gameUI: { afterNews: (greet: () => void) => greet() } }) });
  // A bonus of 50 reads as x1.5, and 5400 seconds are 1.5 hours, rounded to 2.
  const rush = { expRushActive: true, expRushExpBonus: 50, expRushRotateInterval: 5400 } as ZoneEvents['event_state'];
  onDailyEvents(rush);
  onDailyEvents(rush);
  expect(said).toEqual(["Today's active events:\n\n[EXP Rush] x1.5 EXP in one map -- the bonus map changes every 2h."]);
});

test("a newcomer is spared the day's events", () => {
  vi.stubGlobal('ui', { messageBox: (message: string) => said.push(message) });
  vi.stubGlobal('MC', { level: 1 });
  // The test before has left this true, which would silence the greeting whatever the level.
  EventState.greeted = false;
  onDailyEvents({ motdMapName: 'Amberholt' } as ZoneEvents['event_state']);
  expect([said, EventState.motdMapName]).toEqual([[], 'Amberholt']);
});
