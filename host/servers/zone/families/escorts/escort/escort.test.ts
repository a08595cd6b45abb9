/*
 * Plays whole escort runs against a started server, moving the zones' time by hand instead of
 * waiting for it. All tests share one set of games, so each run is stopped after its test and the
 * server is closed at the end. The helper begin starts a run and skips its countdown, and
 * passUntil then ticks until a condition holds. Some tests also finish phases or clocks directly
 * to reach a state at once.
 */
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { joinZone } from '#host/servers/testing/joinZone';
import { startOnTables } from '#host/servers/testing/startOnTables';
import { TICK_MS } from '#host/servers/zone/const';
import { randomFrom } from '#sampleworld/randomFrom';
import { EGG, ESCORT_DENIED, ESCORT_MAP, EGG_REFUSED as REFUSED } from '#src/net/packets/game/escorts/dragonEgg';
import { escortOf } from '../dragonEgg';
import { LAYOUT } from './terms';

vi.spyOn(console, 'log').mockReturnValue();
/**
 * A seeded random source keeps the rolls repeatable, though tests that share it also depend on the
 * order in which they run.
 */
const games = await startOnTables('secret', { speed: 0, random: randomFrom(1) });
const { zones } = games.zone;
afterEach(() => games.events.stopAll());
afterAll(() => games.close());

/** The zones' time; the company's requests arrive between the ticks. */
async function passUntil(isSo: () => unknown, seconds = 500): Promise<void> {
  for (let ms = 0; !isSo(); ms += TICK_MS) {
    // The limit is in simulated seconds, so a run that gets stuck fails with the condition's
    // source in place of looping forever.
    if (ms > 1000 * seconds) throw new Error(`it never came to ${isSo}`);
    zones.tick();
    // Yields to the event loop after each tick; without it the loop would starve the clients'
    // pending messages.
    await new Promise(setImmediate);
  }
}

async function begin(players: number, hold = false) {
  const { company } = await games.events.start('escort', { players, hold });
  const run = escortOf(company[0].player)!;
  await passUntil(() => run.phases.current === 'countdown');
  run.phases.finish();
  return { company, run, egg: run.egg };
}

test.each([4, 2])('a company of %i brings the egg home by itself, is paid, and goes back', async (players) => {
  const { company, run, egg } = await begin(players);
  const { account, character } = company[0].player;
  // Taken before the run, since the test checks the gain of 5 (TERMS.winTokens) and not the
  // balance.
  const tokens = account.vault.unionTokens;
  await passUntil(() => run.isOver);
  expect([egg.state, account.vault.unionTokens - tokens, character.zoneNo]).toEqual([EGG.DELIVERED, 5, 1]);
  expect(zones.creatures.filter(({ zoneNo }) => zoneNo === run.zoneNo)).toEqual([]);
});

test('a carrier is pulled back from beyond the seal, and gains no ward there', async () => {
  const { egg } = await begin(1, true);
  await passUntil(() => egg.carrier);
  // Puts the egg at the nest directly, without the seal having been opened.
  egg.position.copy(LAYOUT.nest);
  zones.tick();
  zones.tick();
  expect([egg.position.y, egg.wards]).toEqual([5135.5, 1]);
});

test('each thief that gets away weakens the egg, and the third ends the run', async () => {
  const { run, egg } = await begin(1, true);
  // The bars expected after each theft; the last pass leaves none, which ends the run.
  for (const left of [2, 1, 0]) {
    await passUntil(() => egg.carrier);
    while (egg.carrier) egg.crack();
    // The first finish cuts short the wait on the ground and brings the thief, the second lets the
    // thief get away.
    egg.clock.finish();
    expect(egg.state).toBe(EGG.THIEF);
    egg.clock.finish();
    expect(egg.maxBars).toBe(left);
  }
  expect(run.phases.current).toBe('ended');
});

test('requests out of turn, out of reach or for things that are not there are refused', async () => {
  const { company, egg } = await begin(2, true);
  await passUntil(() => egg.carrier);
  // Picks the member who carries the egg, then the one who does not, as either may have taken it
  // up.
  const [carrier, other] = [true, false].map((is) => company.find(({ player }) => (player === egg.carrier) === is)!);
  for (const [{ client }, ask, reason] of [
    [carrier, () => carrier.client.eggPutDown(), REFUSED.NOT_ALONE],
    [carrier, () => carrier.client.eggSwitch(0), REFUSED.HANDS_FULL],
    [other, () => other.client.eggPickup(), REFUSED.TAKEN],
    [other, () => other.client.eggSwitch(0), REFUSED.TOO_FAR],
    [other, () => other.client.eggLure(200), REFUSED.TOO_FAR],
  ] as const) {
    // Listens before asking, so that the answer cannot slip by.
    const refusal = new Promise((done) => client.once('egg_refuse', done));
    ask();
    expect(await refusal).toMatchObject({ reason });
  }
});

test('a run starts only at the master, and whoever is away at its end wakes up outside', async () => {
  const character = games.accounts.add('ann', 'secret', 0, 'Ann');
  const { client } = await joinZone(games, 'ann', 'secret');
  const denial = new Promise((done) => client.once('egg_denied', done));
  client.eggJoin();
  expect(await denial).toMatchObject({ reason: ESCORT_DENIED.FAR_FROM_MASTER });

  const { people } = await games.events.start('escort', { players: 1 });
  expect([people, character.zoneNo]).toEqual([[], ESCORT_MAP]);
  // The player leaves while the run is still on, so the stop has to correct the zone in the
  // character's record.
  zones.dismiss(zones.playerOf(character)!);
  games.events.stop('escort');
  expect(character.zoneNo).toBe(1);
});
