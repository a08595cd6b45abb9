import { afterAll, beforeAll, expect, test } from 'vitest';
import { makeConsole } from './console';
import { type GameServers, startGameServers } from './servers/startGameServers';
import { joinZone } from './servers/testing/joinZone';

let games: GameServers;
let run: (line: string) => string;
let torv: Awaited<ReturnType<typeof joinZone>>;

beforeAll(async () => {
  games = await startGameServers('secret');
  run = await makeConsole(games);
  torv = await joinZone(games, 'torv', 'secret');
});
afterAll(async () => {
  torv.client.end();
  await games.close();
});

test.each([
  [
    'bossRage name="Old Ogre" speedPct=300 scene=false',
    'boss_hunt_rage',
    { name: 'Old Ogre', speedPct: 300, scene: false },
  ],
  [
    'tugState {"position": 62.5, "teamsByObjectIdx": {"7": 2}}',
    'tow_state',
    { position: 62.5, teamsByObjectIdx: { 7: 2 } },
  ],
  ['courierFx kind=3 pos={"x":4,"y":-2}', 'courier_fx', { kind: 3, pos: { x: 4, y: -2 } }],
] as const)('"send torv %s" reaches the player', async (line, event, record) => {
  expect(await torv.ask(() => expect(run(`send torv ${line}`)).toBe('Sent to Torv.'), event)).toMatchObject(record);
});
