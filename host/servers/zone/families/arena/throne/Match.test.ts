/*
 * Plays whole matches on a running server, with the test itself driving the zones' time. The setup
 * is made once and shared: passUntil ticks until something is so, begin brings four fighters and a
 * spectator into an arena, and mayCast tells whether a skill was accepted. All events are stopped
 * after each test, so that the next can start its own.
 */
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { joinZone } from '#host/servers/testing/joinZone';
import { startOnTables } from '#host/servers/testing/startOnTables';
import { TICK_MS } from '#host/servers/zone/const';
import { cast } from '#host/servers/zone/rules/combat/skills';
import { isInEvent } from '#host/servers/zone/rules/events/eventRules';
import type { Player } from '#host/servers/zone/types';
import { randomFrom } from '#sampleworld/randomFrom';
import { kennelOf } from '../../pets/kennel/Kennel';
import { PET_STOCK } from '../../pets/kennel/PET_STOCK';
import { callPet } from '../../pets/pets';
import { lobbyOf } from './Lobby';

const HOME = 1;
/**
 * Shared by all tests and counted up with each cast, so every skill gets a slot of its own.
 */
let slot = 40;
const [THICK_HIDE, CALL_TO_SHORE, HEARTH_FIRE] = [301, 601, 611];

vi.spyOn(console, 'log').mockReturnValue();
const games = await startOnTables('secret', { speed: 0, random: randomFrom(1) });
const { zones } = games.zone;
/**
 * The lobby the server itself works with, so the matches that the events start are found here.
 */
const lobby = lobbyOf(zones);
afterEach(() => games.events.stopAll());
afterAll(() => games.close());

/** The zones' time; the company's requests arrive between the ticks. */
async function passUntil(isSo: () => unknown): Promise<void> {
  // Counts game time, not real time. With the seconds that begin sets, a match takes at most about
  // 20 + 40 + 20 + 40 + 3 × 5 + 1 + 1 = 137 seconds, far below the limit of 500.
  for (let ms = 0; !isSo(); ms += TICK_MS) {
    if (ms > 500_000) throw new Error(`it never came to ${isSo}`);
    zones.tick();
    await new Promise(setImmediate);
  }
}

/** Four on their towers, and a fifth who watches. */
async function begin(hold: boolean) {
  const stage = await games.events.start('throne', { players: 4, hold, seconds: { battle: 40, sudden: 5, result: 1 } });
  const fighters = stage.company.map(({ player }) => player);
  // There is no match until the ready check is through, hence the question mark. At the countdown
  // the arrivals are settled.
  await passUntil(() => lobby.matchOf(fighters[0])?.record.countdown);
  const match = lobby.matchOf(fighters[0])!;
  const [{ player: watcher }] = await stage.cast(1, { at: { zoneNo: HOME, x: 5200, y: 5200 } });
  lobby.watch(watcher, match.arena);
  // The objectIdx is 0 on the way, so the zone alone wouldn't show that the watcher has arrived.
  await passUntil(() => watcher.objectIdx && watcher.zoneNo === fighters[0].zoneNo);
  return { match, fighters, watcher };
}

/** A cast that the server takes is paid for. */
function mayCast(player: Player, skillIdx: number, target?: Player): boolean {
  // Mana is set to 100 just before the cast, so anything less afterwards means it was accepted.
  // The caster is put on the target's spot to keep distance from being the reason for a refusal.
  const { character } = player;
  character.skills.appendSkills([{ slot: ++slot, skillIdx, expireSec: 0 }]);
  character.mp = 100;
  if (target) player.position.copy(target.position);
  cast(player, slot, target);
  return character.mp < 100;
}

test('four play a match to its end by themselves, and they and their spectator go home', async () => {
  const { match, fighters, watcher } = await begin(false);
  await passUntil(() => !match.isLive);
  expect(match.throne.king).toBeTruthy();
  await passUntil(() => match.isOver);
  for (const player of [...fighters, watcher])
    expect([player.character.zoneNo, isInEvent(player)]).toEqual([HOME, false]);
});

test('a match that is called off during the ready check keeps no player in the queue', async () => {
  const { client, heard } = await joinZone(games, 'player', 'secret');
  await games.events.start('throne', { hold: true });
  await passUntil(() => heard.some(([event]) => event === 'kotd_ready'));
  games.events.stop('throne');
  expect(lobby.queue.size).toBe(0);
  client.end();
});

// The last cast has to succeed: it shows that the refusals come from the skills and not from
// mayCast failing at everything.
test('in an arena nobody summons or helps another, not from a seat either', async () => {
  const { fighters, watcher } = await begin(true);
  const [one, other] = fighters;
  expect(mayCast(one, HEARTH_FIRE)).toBe(false);
  expect(mayCast(one, CALL_TO_SHORE, other)).toBe(false);
  expect(mayCast(watcher, CALL_TO_SHORE, other)).toBe(false);
  expect(mayCast(one, THICK_HIDE)).toBe(true);
});

test('a spectator’s pet stays out of the arena, and is back at home', async () => {
  const { match, watcher } = await begin(true);
  const kennel = Object.assign(kennelOf(watcher), { active: { kind: PET_STOCK[0], name: '', familiarity: 0 } });
  callPet(watcher, true);
  expect(kennel.objectIdx).toBe(0);
  match.dismiss(watcher, true);
  await passUntil(() => watcher.objectIdx && watcher.zoneNo === HOME);
  expect(kennel.objectIdx).not.toBe(0);
});

test.each([
  ['before the battle call it off', false],
  ['in the battle leave the throne to the fourth', true],
])('three who leave %s', async (_, isBattle) => {
  const { match, fighters } = await begin(true);
  if (isBattle) games.events.next('throne');
  // The second fighter is dismissed twice; the second time must change nothing. Before the battle
  // nobody is crowned, in it the one who remains is.
  for (const player of [...fighters.slice(1), fighters[1]]) match.dismiss(player, true);
  expect([match.isLive, match.throne.king?.player === fighters[0]]).toEqual([false, isBattle]);
});
