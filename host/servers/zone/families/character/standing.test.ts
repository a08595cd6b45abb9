/*
 * Tests milestones and leaderboards through the clients of an opened village, on a clock that
 * stands still until a test moves it. The tests share the village and its accounts, so deeds and
 * claims carry over from one to the next; balances are therefore compared with one read shortly
 * before.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { openVillage } from '#host/servers/testing/openVillage';
import {
  ACHIEVEMENT_CLAIMED,
  ACHIEVEMENT_LOCKED,
  ACHIEVEMENT_READY,
  CLAIM,
} from '#src/net/packets/game/character/achievements';
import { BOARD, METRIC, VIEW } from '#src/net/packets/game/character/rankings';
import { noteDeed } from '../../rules/character/achievements';

// Only Date is faked, so timers go on running. It is set before the village opens, because the
// first season is read from the clock at that moment.
vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 15) });
const { games, ann, bob } = await openVillage({ speed: 0 });
const { zones } = games.zone;
const player = zones.playerOf(ann.character)!;
afterEach(() => vi.setSystemTime(new Date(2027, 0, 15)));

const [CHECK_IN, FEW_KILLS, MANY_KILLS] = [2, 30, 31];
const stateOf = async (id: number) =>
  (await ann.ask(() => ann.client.achievementList(), 'achievement_list')).achievements.find((row) => row.id === id)!
    .state;
const claim = (id: number) => ann.ask(() => ann.client.achievementClaim(id), 'achievement_claimed');
const fetchBoard = (board: number, view: number, metric: number = METRIC.KILLS) =>
  ann.ask(() => ann.client.rankingsFetch(board, metric, view), 'rankings_board');

test('a milestone is announced, pays once, and waits for its level', async () => {
  expect((await claim(FEW_KILLS)).result).toBe(CLAIM.NOT_CLAIMABLE);
  // These 500 kills are enough for the first kill milestone; the last check shows that the next
  // one stays locked.
  expect(await ann.ask(() => noteDeed(player, 'kills', 500), 'achievement_unlocked')).toMatchObject({
    achId: FEW_KILLS,
  });
  const { rewardPoints } = ann.account.vault;
  // The second claim is sent only after the first is answered, and the balance must not rise
  // again.
  expect([await claim(FEW_KILLS), await claim(FEW_KILLS)]).toMatchObject([
    { result: CLAIM.OK, paid: 15, rewardPoints: rewardPoints + 15 },
    { result: CLAIM.NOT_CLAIMABLE, paid: 0, rewardPoints: rewardPoints + 15 },
  ]);
  expect(await stateOf(MANY_KILLS)).toBe(ACHIEVEMENT_LOCKED);
});

test('the check-in can be claimed again the next day', async () => {
  await claim(CHECK_IN);
  expect(await stateOf(CHECK_IN)).toBe(ACHIEVEMENT_CLAIMED);
  vi.setSystemTime(new Date(2027, 0, 16));
  expect(await stateOf(CHECK_IN)).toBe(ACHIEVEMENT_READY);
});

test("three wins over a rival score; a season's end pays its prizes, and empties only its own boards", async () => {
  // Four wins and a loss make 80 percent, yet only three wins score, as the fourth is over the
  // same rival.
  for (const hasWon of [true, true, true, true, false]) ann.account.deeds.noteDuel('staff', hasWon);
  bob.account.deeds.noteDuel('player', true);
  bob.account.deeds.note('bossDamage', 900);
  const duels = [{ value: 3, secondary: 80 }, { value: 1 }];
  expect(await fetchBoard(BOARD.PVP, VIEW.SEASON)).toMatchObject({ myRank: 1, rows: duels });
  expect(await fetchBoard(BOARD.OVERALL, VIEW.SEASON)).toMatchObject({
    myRank: 2,
    rows: [{ name: bob.character.name, value: 180, secondary: 2 }, { value: 100 }],
  });

  const { rewardPoints } = ann.account.vault;
  vi.setSystemTime(new Date(2027, 1, 1));
  // The tick notices the new month and pays for the closed season: second place overall earns 300.
  expect(await ann.ask(() => zones.tick(), 'reward_balance')).toMatchObject({ rewardPoints: rewardPoints + 300 });
  // The seasonal board starts empty, with rank 0, while the all-time board keeps its rows.
  expect(await fetchBoard(BOARD.PVP, VIEW.SEASON)).toMatchObject({ season: 202702, myRank: 0, rows: [] });
  expect(await fetchBoard(BOARD.PVP, VIEW.ALLTIME)).toMatchObject({ rows: duels });
});
