/*
 * Plays the zone's party events into an opened session and checks the party model and the exact
 * lines told, in their order. The small helpers build one event each from a member's tag, and the
 * index is derived from that tag, so both always point at the same member. Most cases start from a
 * party that Ann leads; the last test covers applications in PartyFinder, which outlive a single
 * event but not the session.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { Member } from '#src/gamedata/company/PartyData';
import { serveTables } from '#src/gamedata/testing/serveTables';
import { APPLICATION } from '#src/net/packets/game/company/partyFinder';
import { CharObject } from '#src/objects/CharObject';
import { MobObject } from '#src/objects/MobObject';
import { openSession } from '../testing/openSession';

const [ME, ANN, BOB] = [100, 102, 103];
/**
 * Tag and index differ on purpose of the checks: Ann is tag 102 and index 12, Bob 103 and 13, so a
 * handler that mixes them up finds nobody.
 */
const idxOf = (tag: number) => tag - 90;
const row = (serverTag: number, name = serverTag === ANN ? 'Ann' : 'Bob') =>
  Object.assign(new Member(), { serverTag, serverIdx: idxOf(serverTag), name });

let session: ReturnType<typeof openSession>;
beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue();
  serveTables({ items: { [ITEMTYPE.NATURAL]: { 2: { STRING_KEY: 'Reed' } } } });
  session = openSession();
  // The tag has to be known before any roster comes, because the handler compares the leader's tag
  // with it.
  session.player.uniqueTag = ME;
});
afterEach(() => session.gn.socket.emit('end'));

/**
 * Both the index and the tag are filled in, since some replies are looked up by one and some by
 * the other. Without a subject the index is -90, which belongs to nobody here.
 */
const reply = (code: number, about = 0) =>
  session.tell('party_reply', { reply: code, objectIdx: idxOf(about), objectTag: about });
const roster = (...members: Member[]) => session.tell('party_member', { rule: 0, members });
/**
 * The new leader counts only when the leaver was leading, so Ann as the default does no harm when
 * Bob leaves.
 */
const leaves = (leaverTag: number, newLeaderTag = ANN) =>
  session.tell('party_member', { leaverTag, newLeaderTag, members: [] });
const level = (to: number) => session.tell('party_level', { level: to, xp: 0 });
const loot = (tag: number, itemType: number) =>
  session.tell('party_item', { objectIdx: idxOf(tag), item: { itemType, itemNo: 2, quantity: 20 } });

// The first acceptance makes the player leader before there is a party, hence the leadership line
// comes first. The roster then finds the player's tag in place and doesn't hand the lead to Ann,
// its first row. Bob's acceptance names the same leader again and tells nothing.
test('the inviter leads from the first acceptance on, and hears so once', () => {
  for (const tag of [ANN, BOB]) {
    reply(codes.PARTY_REPLY_ACCEPT_MAKE);
    roster(row(tag));
  }
  expect(session.player.party.isLedByPlayer).toBe(true);
  expect(session.told).toEqual([
    'You have been given party leadership.',
    'New party has formed.',
    'Party options have changed.',
    'Item Earning Priority: Free-For-All',
    'Experience Rate: Equal Share On',
    'Ann has joined the party.',
    'Bob has joined the party.',
  ]);
});

test("a leader in another zone may have the player's own index, and leads all the same", () => {
  // Looked up by index, this row would be the player; the first row's tag, 102, still gives Ann.
  roster(Object.assign(row(ANN), { serverIdx: session.player.serverObjectIdx }));
  expect(session.player.party.leaderTag).toBe(ANN);
});

test.each([
  ['Ann', CharObject],
  ['{Unknown}', MobObject],
])('a refusal names only a player: %s', (name, Kind) => {
  // The object sits at index 12, the one the refusal names. A monster there is called Ann too, yet
  // its name must not be used.
  GZM.objects!.addObject(Object.assign(new Kind(), { name: 'Ann', serverObjectIdx: idxOf(ANN) }));
  reply(codes.PARTY_REPLY_BUSY, ANN);
  expect(session.told).toEqual([`box: Could not invite ${name} to party, target is busy.`]);
});

// The player has joined Ann's and Bob's party of level 12, which Ann leads.
test.each<[string, () => unknown, string[], object]>([
  ['nothing', () => {}, [], { level: 12, leaderTag: ANN, isFull: false }],
  ['a replay', () => roster(row(ANN, 'Anne')), [], { members: [{ name: 'Anne' }, { name: 'Bob' }] }],
  ['a new level', () => [level(12), level(13)], ['Party is now level 13!'], { level: 13 }],
  [
    'the leader leaves',
    () => leaves(ANN, ME),
    ['Ann has left the party.', 'You have been given party leadership.'],
    { leaderTag: ME },
  ],
  [
    "the leader's line drops",
    () => reply(codes.PARTY_REPLY_CHANGE_OWNERnDISCONN, BOB),
    ['Ann has disconnected.', 'Bob has been given party leadership.'],
    { leaderTag: BOB, members: { length: 2 } },
  ],
  ['a stranger is to lead', () => reply(codes.PARTY_REPLY_CHANGE_OWNER, 199), [], { leaderTag: ANN }],
  [
    'an own kick lands',
    () => [session.player.party.kick(BOB), leaves(BOB)],
    ['Bob has been kicked from the party.'],
    { members: { length: 1 } },
  ],
  [
    'the player is kicked',
    () => reply(codes.PARTY_REPLY_BAN, ME),
    ['You were kicked from the party.'],
    { exists: false, level: 0 },
  ],
  [
    'two ends',
    () => [reply(codes.PARTY_REPLY_DESTROY), reply(codes.PARTY_REPLY_DESTROY)],
    ['The party has disbanded.'],
    { exists: false },
  ],
  ["another's leaving crosses the player's", () => [session.player.party.leave(), leaves(BOB)], [], { exists: false }],
  [
    'loot, also of a stranger',
    () => [loot(ANN, ITEMTYPE.NATURAL), loot(BOB, ITEMTYPE.MONEY), loot(199, ITEMTYPE.MONEY)],
    ['Ann obtained Reed (20)', 'Bob obtained 20 Zivev.'],
    {},
  ],
  [
    'a refusal from afar',
    () => reply(codes.PARTY_REPLY_BUSY, 199),
    ['box: Could not invite {Unknown} to party, target is busy.'],
    {},
  ],
])('%s', (_name, happen, lines, party) => {
  // The level comes before the roster, as on joining, so 12 isn't announced as a rise. Ann leads
  // because her row is first.
  level(12);
  roster(row(ANN), row(BOB));
  // The lines of joining are dropped, so that each case lists just its own.
  session.told.length = 0;
  // A case with several steps builds an array, whose elements run from left to right; that is the
  // order of its events.
  happen();
  expect(session.told).toEqual(lines);
  expect(session.player.party).toMatchObject(party);
});

test('an application waits from its receipt to its result, and no longer than the session', () => {
  const after = (id: number, result: number) => {
    PartyFinder.applyTo(id);
    session.tell('party_finder_result', { result });
    return PartyFinder.appliedTo;
  };
  const { SENT, PENDING, DECLINED } = APPLICATION;
  // While 7 waits, neither PENDING nor the unknown result 99 puts 8 in its place. DECLINED frees
  // the place, 0, and 9 can take it.
  expect([after(7, SENT), after(8, PENDING), after(8, 99), after(8, DECLINED), after(9, SENT)]).toEqual([
    7, 7, 7, 0, 9,
  ]);
  // The application to 9 is still waiting here, so a remaining time of 0 comes from the session's
  // end.
  session.gn.socket.emit('end');
  expect(PartyFinder.waitingTimeLeft()).toBe(0);
});
