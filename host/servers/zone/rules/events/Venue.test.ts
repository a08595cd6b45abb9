/*
 * Checks where a character ends up when an event closes: after a second event has fetched it,
 * after it left by itself, after a new login, and after its connection is gone. Most tests use a
 * Venue directly, and the tournament test goes through real clients. The characters are shared
 * between the tests, so each has to leave them where the next expects them.
 */
import { afterEach, expect, test } from 'vitest';
import { joinZone } from '#host/servers/testing/joinZone';
import { openVillage } from '#host/servers/testing/openVillage';
import { Venue } from './Venue';

const [HOME, RING, FAIRGROUND] = [1, 84, 87];
const SPOT = { x: 5200, y: 5200 };

const { games, ann, bob } = await openVillage({ speed: 0 });
const { zones } = games.zone;
const { character } = ann;
/**
 * Cloned, because sendHome may set the position in place and the expected value would move along
 * with it.
 */
const home = [HOME, character.position.clone()];
const whereabouts = () => [character.zoneNo, character.position];
/**
 * Looked up at each call, since a new login brings a new player for the same character.
 */
const player = () => zones.playerOf(character)!;
afterEach(() => games.events.stopAll());

test('who is fetched from one event to another stays to the end of the second, and then goes home', () => {
  const [first, second] = [new Venue(zones, RING), new Venue(zones, FAIRGROUND)];
  first.fetch(player(), SPOT);
  second.fetch(player(), SPOT);
  // The first venue still lists the guest, but the trip now belongs to the second, so closing does
  // nothing.
  first.close();
  expect(character.zoneNo).toBe(FAIRGROUND);
  second.close();
  expect(whereabouts()).toEqual(home);
});

test('who has left by another way is not sent home', () => {
  const venue = new Venue(zones, RING);
  venue.fetch(zones.playerOf(bob.character)!, SPOT);
  // The character's zone no longer matches the venue's map, so the trip doesn't count any more.
  zones.send(zones.playerOf(bob.character)!, 2);
  venue.close();
  expect(bob.character.zoneNo).toBe(2);
});

test('who enters a tournament again after a new login counts once, and is taken home on the new line', async () => {
  await games.events.start('tournament', { players: 0 });
  for (const isLast of [false, true]) {
    const { client, ask } = await joinZone(games, 'player', 'secret');
    expect(whereabouts()).toEqual(home);
    expect(await ask(() => client.lmsJoin(), 'lms_state')).toMatchObject({ entrants: 1, alive: 1 });
    // Stopped in the second round alone, while that client is connected, so the teleport has to
    // reach the new line.
    if (isLast) expect(await ask(() => games.events.stop('tournament'), 'teleport')).toMatchObject({ zoneNo: HOME });
    client.end();
  }
});

test('a place that is kept outlasts the line, but not the event', async () => {
  await joinZone(games, 'player', 'secret');
  const venue = new Venue(zones, RING, { keepsPlaces: true });
  venue.fetch(player(), SPOT);
  zones.dismiss(player());
  expect(character.zoneNo).toBe(RING);
  // No player is connected now, so the home place is written straight into the character.
  venue.close();
  expect(whereabouts()).toEqual(home);
});
