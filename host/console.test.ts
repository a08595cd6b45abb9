/*
 * Drives the console against running servers with one player joined to both world and zone,
 * checking the text of the answers and the packets that reach the player. The steps depend on
 * their order: connections and accounts are shared, and the account made for Ann is the reason why
 * `ann` is refused afterwards.
 */
import { expect, test } from 'vitest';
import { passwordDigest } from '#src/platform/passwordDigest';
import { makeConsole } from './console';
import { joinWorld } from './servers/testing/joinWorld';
import { joinZone } from './servers/testing/joinZone';
import { startOnTables } from './servers/testing/startOnTables';

test('whoever sits at the host sees the players, and sends them any packet by name', async () => {
  const games = await startOnTables('secret');
  const run = await makeConsole(games);
  expect(run('players')).toBe('Nobody is connected.');
  const world = await joinWorld(games, 'player', 'secret');
  const zone = await joinZone(games, 'player', 'secret');
  expect(run('players')).toBe(`player: Torv, in zone ${zone.character.zoneNo} as object ${zone.objectIdx}`);
  expect(run('packets teleport')).toContain('teleport {"zoneNo":0,');

  // The command runs inside `ask`, which then waits for the packet named last. `torv` in small
  // letters must find Torv.
  const moved = zone.ask(() => run('send torv teleport {"zoneNo": 9, "position": {"x": 5, "y": 6}}'), 'teleport');
  expect(await moved).toMatchObject({ zoneNo: 9, position: { x: 5, y: 6 } });
  // The console goes by the name of the export, `bossRage`, while the player's side waits for the
  // packet's own name, `boss_hunt_rage`.
  const rage = zone.ask(() => run('send torv bossRage name=Ogre speedPct=300 scene=false'), 'boss_hunt_rage');
  expect(await rage).toMatchObject({ name: 'Ogre', speedPct: 300, scene: false });
  // Takes away what has arrived so far, so that the list compared below holds the chat line alone.
  world.take();
  expect(run('send all chatServerLine worldName=Lakeside senderName="Old Ann" message="Good \\"evening\\""')).toBe(
    'Sent to Torv.',
  );
  await expect
    .poll(() => world.take())
    .toEqual([['chat_server', { worldName: 'Lakeside', senderName: 'Old Ann', message: 'Good "evening"' }]]);

  expect(run('send Bo teleport')).toContain('Nobody called "Bo"');
  expect(run('send Torv telepord')).toContain('no packet "telepord"');
  expect(run('send Torv teleport {oops')).toContain('That did not work');

  // The answer holds exactly two quoted strings, the login and the password, and the pattern picks
  // them in that order.
  const [, login, password] = /"(.+)".*"(.+)"/.exec(run('account Ann'))!;
  expect(games.accounts.find(login)).toMatchObject({ digest: passwordDigest(password), accessLevel: 0 });
  for (const name of ['ann', 'server']) expect(run(`account ${name}`)).toContain('already');
  expect(run('account A-n')).toContain('letters and digits');
  // `Ann` is padded to the five characters of `Ann11`, and 12 random bytes make 24 hexadecimal
  // digits.
  expect([login.length, password.length]).toEqual([5, 24]);

  expect(run('next duel')).toContain('No phase');
  expect(run('stop duet')).toContain('no event "duet"');
  // `start` answers with an empty string at once, so the invitation itself shows that the event
  // runs. Its 90 seconds come from `challenge=90`.
  const invite = await zone.ask(() => run('start duel challenge=90'), 'duel_invite');
  expect(invite.expiresAt - invite.serverNow).toBe(90);
  expect(await zone.ask(() => run('next duel'), 'duel_invite')).toMatchObject({ stake: 0 });
  run('stop duel');
  // Stopping the event must also take away the scripted player who sent the invitation.
  expect(games.accounts.hasCharacter(invite.fromName)).toBe(false);
  for (const { client } of [world, zone]) client.end();
  await games.close();
});
