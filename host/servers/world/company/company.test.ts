/*
 * Plays friendship, clans, chat and a second login through clients against running game servers.
 * The games, ann and bob are shared, so each test starts from what the earlier ones left, and bob
 * is replaced whenever he logs in anew. Most checks go through hear, which sends a request, waits
 * with settle and returns what both were told. Where something happens without a request from
 * these two, the tests poll instead.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import type { GameServers } from '../../startGameServers';
import { joinWorld } from '../../testing/joinWorld';
import { joinZone } from '../../testing/joinZone';
import { startOnTables } from '../../testing/startOnTables';

/**
 * What joinWorld gives a test: the client, its character, and take, which hands over the events
 * heard.
 */
type Citizen = Awaited<ReturnType<typeof joinWorld>>;

let games: GameServers;
let ann: Citizen;
let bob: Citizen;

beforeAll(async () => {
  games = await startOnTables('secret');
  games.accounts.add('bob', 'secret', 0, 'Bob');
  // This account's character is Torv, the name under which ann appears in the checks.
  ann = await joinWorld(games, 'player', 'secret');
  bob = await joinWorld(games, 'bob', 'secret');
});
afterAll(async () => {
  for (const { client } of [ann, bob]) client.end();
  await games.close();
});
// What the last test set off has then arrived before the next one begins.
beforeEach(settle);

/** Both have heard all that was said: the server answers in order. */
async function settle(): Promise<void> {
  // An answer shows that the same client's earlier requests are dealt with. Ann is asked twice
  // because a request of bob's may have sent her something after her first answer; her second
  // comes behind it.
  for (const { client } of [ann, bob, ann]) await new Promise((done) => client.characterList(done));
}

/** What each hears of a request: `ann` and `bob` with their events. */
async function hear(ask: () => void): Promise<Record<'ann' | 'bob', Record<string, object>>> {
  // Both are emptied first, so that only what follows the request is counted.
  ann.take();
  bob.take();
  ask();
  await settle();
  // Events are keyed by name, so of several with one name the last remains. An empty record means
  // that nothing was heard.
  return { ann: Object.fromEntries(ann.take()), bob: Object.fromEntries(bob.take()) };
}

test('two become friends, write to each other, and see each other come and go', async () => {
  // Accepting before anybody has asked must not make a friend.
  expect(await hear(() => bob.client.friendAccept('Torv'))).toMatchObject({
    bob: { friend_not_found: { name: 'Torv' } },
  });
  expect(await hear(() => ann.client.friendAdd('bob'))).toMatchObject({ bob: { friend_request: { name: 'Torv' } } });
  expect(await hear(() => bob.client.friendAccept('Torv'))).toMatchObject({
    ann: { friend_added: { id: bob.character.id, name: 'Bob' } },
    bob: { friend_added: { id: ann.character.id, name: 'Torv' } },
  });
  // The name given by the client is ignored: the line arrives under the name of the sender's
  // character.
  expect(await hear(() => ann.client.messengerChat(bob.character.id, 'Somebody else', 'Hi'))).toMatchObject({
    bob: { messenger_chat: { senderId: ann.character.id, senderName: 'Torv', message: 'Hi' } },
  });

  bob.client.end();
  // Polled, because a closed connection is noticed in its own time and settle can't wait for it.
  await expect
    .poll(() => ann.take())
    .toContainEqual(['friend_status', { action: 8, id: bob.character.id, online: false }]);
  // Bob is needed again by the later tests. The list he gets on arrival shows that the friendship
  // outlasted his connection.
  bob = await joinWorld(games, 'bob', 'secret');
  expect(bob.client.lastFriendList).toEqual([{ id: ann.character.id, name: 'Torv', online: true }]);
});

test('a clan is founded, grows, is led, and ends with its last member', async () => {
  expect(await hear(() => ann.client.clanRequestMembers())).toMatchObject({ ann: { clan_members: { members: [] } } });
  const founding = { name: 'Rowers', slogan: 'Row!', back: 1, logo: 1 };
  // Founded directly on the server's accounts; the message comes from the founded event.
  expect(await hear(() => games.accounts.clans.found(ann.character, founding))).toMatchObject({
    ann: { clan_created: { name: 'Rowers', rank: 6 } },
  });
  expect(await hear(() => ann.client.clanInvite('Bob'))).toMatchObject({
    bob: { clan_invited: { inviterName: 'Torv' } },
  });
  expect(await hear(() => bob.client.clanAcceptInvite('Torv'))).toMatchObject({
    ann: { clan_member_joined: { name: 'Bob', inviterName: 'Torv' } },
    bob: { clan_info: { name: 'Rowers', rank: 1, memberCount: 2 } },
  });

  // A simple member leads nobody, and the master can't leave
  expect(await hear(() => bob.client.clanSetNews('Mine now'))).toEqual({ ann: {}, bob: {} });
  expect(await hear(() => bob.client.clanKick('Torv'))).toEqual({ ann: {}, bob: {} });
  expect(await hear(() => ann.client.clanLeave())).toEqual({ ann: {}, bob: {} });
  expect(await hear(() => ann.client.clanPromote('Bob'))).toMatchObject({
    ann: { clan_member_rank: { member: { name: 'Bob', rank: 2, online: true } } },
    bob: { clan_rank_changed: { rank: 2 } },
  });
  expect(await hear(() => bob.client.chatClan('Ahoy'))).toMatchObject({ ann: { chat_clan: { senderName: 'Bob' } } });
  // Reason 1 is the first in the server's list: a rank below master.
  expect(await hear(() => bob.client.clanPurchaseHouse())).toMatchObject({
    bob: { clan_house_state: { denyReason: 1 } },
  });
  // Passed over while Bob is still a member; once he is kicked, the same request succeeds.
  expect(await hear(() => ann.client.clanDisorganize())).toEqual({ ann: {}, bob: {} });

  expect(await hear(() => ann.client.clanKick('Bob'))).toMatchObject({ bob: { clan_member_kicked: { name: 'Bob' } } });
  expect(await hear(() => ann.client.clanDisorganize())).toMatchObject({ ann: { clan_disorganized: {} } });
});

test("one clan's invitation is refused, and the other's still stands", async () => {
  const { clans } = games.accounts;
  const warden = await joinWorld(games, 'staff', 'secret');
  // Each try takes the events out, so whatever came along with the awaited one is gone for later
  // checks.
  const hears = ({ take }: Citizen, event: string) => expect.poll(() => take().map(([each]) => each)).toContain(event);
  for (const [name, { character, client }] of Object.entries({ Rowers: ann, Herons: warden })) {
    clans.found(character, { name, slogan: '', back: 1, logo: 1 });
    client.clanInvite('Bob');
    // Waiting inside the loop makes sure that Bob holds the first invitation before the second is
    // sent.
    await hears(bob, 'clan_invited');
  }
  bob.client.clanRefuseInvite('Warden');
  await hears(warden, 'clan_invite_refused');
  expect(await hear(() => bob.client.clanAcceptInvite('Torv'))).toMatchObject({
    bob: { clan_info: { name: 'Rowers' } },
  });
  // The later tests expect Torv and Bob to be without a clan.
  for (const clan of clans.all) clans.disband(clan);
  warden.client.end();
});

test('a clan that an event gives is not announced as a founding, for which the client would take the fee', async () => {
  const { client } = await joinZone(games, 'player', 'secret');
  await games.events.start('clanwar', { players: 0, hold: true });
  await settle();
  const heard = Object.fromEntries(ann.take());
  // Stopped before the checks, so that a failing one doesn't leave the event running for the next
  // test.
  games.events.stopAll();
  client.end();
  expect(heard).toMatchObject({ clan_info: { name: 'House Torv' } });
  expect(heard).not.toHaveProperty('clan_created');
});

test('a flood of chat does not get through, and the zone says so', async () => {
  // The warning goes to the zone's chat, so the character that floods must be in a zone as well.
  const { client, heard } = await joinZone(games, 'player', 'secret');
  heard.length = 0;
  for (let i = 0; i < 200; i++) ann.client.chatServer('Eels!');
  await settle();
  // Of 200 lines fewer than 100 may arrive; the exact limit is left open.
  expect(bob.take().length).toBeLessThan(100);
  await expect.poll(() => heard).toContainEqual(['chat_whisper', expect.objectContaining({ senderName: 'Server' })]);
  client.end();
});

test('who logs in elsewhere leaves the game, and reads why', async () => {
  const { heard } = await joinZone(games, 'bob', 'secret');
  bob = await joinWorld(games, 'bob', 'secret');
  await expect.poll(() => heard.at(-1)?.[0]).toBe('exit');
  // The reason has to come just before the exit, or the player would be gone without reading it.
  expect(heard.at(-2)).toEqual([
    'chat_whisper',
    { senderName: 'Server', message: expect.stringContaining('logged in') },
  ]);
});
