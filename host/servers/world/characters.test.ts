/*
 * Sends requests for new characters through the game's own client and compares the result codes.
 * All cases share one server and one logged-in player, whose account already has Torv.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import * as codes from '#src/constants/serverCodes';
import type { GameServers } from '../startGameServers';
import { joinWorld } from '../testing/joinWorld';
import { startOnTables } from '../testing/startOnTables';

let games: GameServers;
let guest: Awaited<ReturnType<typeof joinWorld>>;

beforeAll(async () => {
  games = await startOnTables('secret');
  guest = await joinWorld(games, 'player', 'secret');
});
afterAll(async () => {
  guest.client.end();
  await games.close();
});

// Rows leave out what should be valid, and the defaults below fill it in. Order matters: a refused
// request creates nothing, so 'Cleo' is still free for the last row. Were that row first, the
// later ones with this name would be answered as duplicates.
test.each([
  ['the name of another, in other letters', codes.RESULT_CREATE_CHAR_DUP_NAME, 'tORV'],
  ['the name from which notices come', codes.RESULT_CREATE_CHAR_DUP_NAME, 'Server'],
  ['the name from which news come, in other letters', codes.RESULT_CREATE_CHAR_DUP_NAME, 'crier'],
  ['a third gender', codes.RESULT_CREATE_CHAR_FAILED, 'Cleo', 2],
  ['a face from a gap in the choice', codes.RESULT_CREATE_CHAR_FAILED, 'Cleo', 1, 148],
  ['a hair style beyond the last', codes.RESULT_CREATE_CHAR_FAILED, 'Cleo', 1, 218, 105],
  ['the last of all that may be chosen', codes.RESULT_CREATE_CHAR_OK, 'Cleo'],
])('a new character with %s is answered with %i', async (_what, expected, name, gender = 1, face = 218, hair = 100) => {
  const answer = new Promise((done) => guest.client.createCharacter(name, gender, face, hair, 1, done));
  expect(await answer).toEqual({ result: expected });
});
