/*
 * Drives the clan, compensation and invite events through an opened session, then checks the
 * player's models, the requests sent and the lines told. Clan events go through hear, straight to
 * the session's wn; the others go through session.tell. Each test gets a session of its own, which
 * its end signal closes again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { serveTables } from '#src/gamedata/testing/serveTables';
import { CLAIM_RESULT, CLAIM_STATE } from '#src/net/packets/game/trade/compensation';
import { openSession } from '../testing/openSession';

const HERONS = { clanId: 3, name: 'Herons', grade: 7, rank: 6, cp: 9, memberCount: 2 };
const member = (name: string, online = true, rank = 1) => ({ name, rank, channel: online ? 1 : 255, level: 5, online });

let session: ReturnType<typeof openSession>;
const asked = vi.fn();
const hear = (event: string, record = {}) => session.wn.emit(event, record);

// The clock is faked before the session opens, so that a wait begun in it can be run out by hand.
beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockReturnValue();
  asked.mockClear();
  serveTables({});
  session = openSession();
  // The requests are replaced on this session's own wn, so each leaves its name in asked, which
  // all tests share and which is therefore cleared above.
  for (const what of ['Members', 'Skills', 'Quest', 'House']) {
    Object.assign(session.wn, { [`clanRequest${what}`]: () => asked(what) });
  }
});
afterEach(() => {
  session.gn.socket.emit('end');
  vi.useRealTimers();
});

test('a clan that becomes known is asked for the rest, once; a partial record keeps what it lacks', () => {
  hear('clan_info', HERONS);
  // The same id means no second round of requests. Empty name, missing grade, 0xcc and 0xcccccccc
  // must leave the old values standing, while cp goes from 9 to 10.
  hear('clan_info', { clanId: 3, name: '', rank: 0xcc, memberCount: 0xcccccccc, cp: 10 });
  expect(asked.mock.calls.flat()).toEqual(['Members', 'Skills', 'Quest', 'House']);
  expect(session.player.clan).toMatchObject({ name: 'Herons', rank: 6, memberCount: 2, grade: 7, cp: 10 });
});

test.each([
  ['clan_member_kicked', { name: 'Torv' }],
  ['clan_disorganized', {}],
  ['clan_info', { ...HERONS, clanId: 4 }],
])("house and roster don't outlast the clan: %s", (event, record) => {
  hear('clan_info', HERONS);
  hear('clan_members', { members: [member('Torv')] });
  hear('clan_skills', { skills: [{ id: 1, level: 1 }] });
  hear('clan_house_state', { owned: true });
  // A kick empties the house only if the clan is gone afterwards, so the one of Torv has to end
  // the player's own membership.
  hear(event, record);
  expect(session.player).toMatchObject({
    clan: { members: [], skills: [], skillsEnabled: true },
    clanHouse: { owned: false },
  });
});

test('only what has changed is news', () => {
  hear('clan_info', HERONS);
  // The first report has nothing before it, so even a completed quest stays silent.
  hear('clan_quest', { progress: 9, goal: 9, completed: true });
  hear('clan_house_state', { owned: true });
  for (const online of [true, true, false]) hear('clan_member_status', { member: member('Ann', online) });
  hear('clan_member_left', { name: 'ANN' });
  expect(session.told).toEqual(['Ann has gone offline.', 'ANN has left the clan.']);
  // Two less one leaver would be 1; the count follows the roster instead, where Ann was alone.
  expect(session.player.clan.memberCount).toBe(0);
});

test.each([
  [6, 200],
  [5, 700],
])('the house costs a member of rank %i what leaves %i Diamonds', (rank, points) => {
  // Without pointsKnown the balance would be left alone even for rank 6, who pays 500 of the 700.
  Object.assign(session.player.itemMall, { points: 700, pointsKnown: true });
  hear('clan_info', { ...HERONS, rank });
  hear('clan_house_state', { owned: true, justBought: true });
  expect(session.player.itemMall.points).toBe(points);
});

test.each([
  [CLAIM_RESULT.BAD_LOGIN, CLAIM_STATE.CAN_CLAIM],
  [CLAIM_RESULT.LOCKED_OUT, CLAIM_STATE.LOCKED],
  [CLAIM_RESULT.ACCT_CLAIMED, CLAIM_STATE.ALREADY],
  [9, CLAIM_STATE.CAN_CLAIM],
])('a claim with the result %i leaves the state %i', (result, state) => {
  // Pending is set first, or its being false afterwards would prove nothing.
  session.player.compensation.setPending(true);
  session.tell('compensation_result', { result });
  expect(session.player.compensation).toMatchObject({ state, pending: false });
});

test('a claim that is never answered frees the form, and asks for the state', () => {
  const { compensation } = session.player;
  const status = vi.spyOn(session.gn, 'compensationStatus');
  compensation.setStatus();
  compensation.setPending(true);
  vi.advanceTimersByTime(10_000);
  expect([compensation.canClaim(), status.mock.calls.length]).toEqual([true, 1]);
});

test.each([
  ['https://a.example/j?c=1', true],
  ['https://a.example/"x', false],
  ['javascript:alert(1)', false],
])('the invite link %s is taken: %s', (link, isTaken) => {
  // The state is OK in every row, so the link alone decides; a level of 0 reads as 250.
  session.tell('invite_info', { state: InviteData.OK, link, level: 0 });
  expect([InviteData.isReady(), InviteData.level]).toEqual([isTaken, 250]);
});
