/*
 * Plays parties through a running server: shared experience, loot turns, charms, lost connections,
 * invitations and the party finder. One server serves all tests, and each test gets three fresh
 * guests who are dismissed afterwards. Guests act through their clients or directly through the
 * rules, and ask pairs an action with the event it should bring. Time that a test has to wait out
 * is run by ticking the zones in pass.
 */
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { joinZone } from '#host/servers/testing/joinZone';
import { startOnTables } from '#host/servers/testing/startOnTables';
import * as codes from '#src/constants/serverCodes';
import { APPLICATION, PATIENCE_MS } from '#src/net/packets/game/company/partyFinder';
import { makeMoney } from '#src/net/packets/values/foundItem';
import { TICK_MS } from '../../const';
import { shareExp } from '../../rules/character/growth';
import { layDown, pickUp } from '../../rules/combat/loot';
import { cast } from '../../rules/combat/skills';
import { joinParty, PLACE_KEPT_MS, partyOf } from '../../rules/Party';
import { MOST_LEVELS_APART } from './partyFinder';

vi.spyOn(console, 'log').mockReturnValue();
const games = await startOnTables('secret', { speed: 0 });
const { zones } = games.zone;
afterAll(() => games.close());

/**
 * The account is made only at the first call for a name, so calling again with the same name
 * brings the same character back.
 */
async function enter(name: string) {
  if (!games.accounts.find(name)) games.accounts.add(name, 'secret', 0, name).level = 20;
  const guest = await joinZone(games, name, 'secret');
  return { ...guest, player: zones.playerOf(guest.character)! };
}
type Guest = Awaited<ReturnType<typeof enter>>;

/**
 * Runs one tick more than the span holds, because the bound is included; a limit of exactly ms is
 * thus surely reached.
 */
function pass(ms: number): void {
  for (let gone = 0; gone <= ms; gone += TICK_MS) zones.tick();
}

let [ann, bob, cy]: Guest[] = [];
/**
 * Goes into the names, so that no test meets characters, clans or parties of an earlier one.
 */
let round = 0;
beforeEach(async () => {
  round++;
  [ann, bob, cy] = await Promise.all(['Ann', 'Bob', 'Cy'].map((name) => enter(name + round)));
});
// Works on a copy of the players, since dismissing changes the collection that is being walked.
afterEach(() => {
  for (const player of Array.from(zones.players)) zones.dismiss(player);
});

/**
 * Ann leads because she is the one joined; Bob and Cy follow in that order, which the tests on
 * turns and succession rely on.
 */
const formParty = () => {
  for (const { player } of [bob, cy]) joinParty(ann.player, player);
  return partyOf(ann.player)!;
};

// Ann's 200 are halved with Bob, as Cy stands too far off. Under the other rule Bob keeps his 60,
// which makes 100, 160 and 0.
test('those nearby share experience unless each keeps their own, and the party grows by all of it', () => {
  const party = formParty();
  cy.player.position.x += 100;
  shareExp(ann.player, 200, 0);
  party.setRule(codes.PARTY_RULE_EXP_PER_PLAYER);
  shareExp(bob.player, 60, 0);
  expect([ann, bob, cy].map(({ character }) => character.exp)).toEqual([100, 160, 0]);
  expect(party.level).toBe(2);
});

// The two vitality skills together give a tenth more health, and focus a twentieth more magic. Of
// the 300 shared by three, each gets 100, and wisdom makes Ann's 105.
test("a clan's skills add up for its member, and for no other in the party", () => {
  const pools = () => [ann, bob].flatMap(({ player: { reckoned } }) => [reckoned.maxHp, reckoned.maxMp]);
  const [hp, mp, ...others] = pools();
  zones.clans.found(ann.character, { name: 'Herons', slogan: '', back: 1, logo: 1 });
  const [VITALITY_I, VITALITY_II, FOCUS_I, WISDOM_I] = [1, 2, 4, 6];
  zones.clans.of(ann.character)!.skills.push(VITALITY_I, VITALITY_II, FOCUS_I, WISDOM_I);
  expect(pools()).toEqual([Math.round(hp * 1.1), Math.round(mp * 1.05), ...others]);
  formParty();
  shareExp(bob.player, 300, 0);
  expect([ann, bob].map(({ character }) => character.exp)).toEqual([105, 100]);
});

test("members pick up each other's loot, and get it in turns where that is the rule", async () => {
  const party = formParty();
  const before = [ann, bob, cy].map(({ character }) => character.bag.money);
  const find = (money: number) => {
    layDown(zones, ann.player, makeMoney(money), ann.character.id);
    // Takes the highest key to be the drop just laid down. It is laid for Ann, yet Cy picks it up.
    pickUp(cy.player, Math.max(...zones.drops.keys()));
  };
  expect(await ann.ask(() => find(1), 'party_item')).toMatchObject({ objectIdx: cy.objectIdx, item: { money: 1 } });
  party.setRule(codes.PARTY_RULE_ITEM_TO_ORDER);
  // The turns go by membership: 10 to Ann, 100 to Bob and 1000 to Cy, who already had 1 from
  // before the rule.
  [10, 100, 1000].forEach(find);
  expect([ann, bob, cy].map(({ character }, i) => character.bag.money - before[i])).toEqual([10, 100, 1001]);
});

test("a party's charm blesses the members within its circle, and no stranger", async () => {
  const [CHORUS, WORD] = [5557, 986];
  const stranger = await enter('Stranger');
  formParty();
  // Puts Cy outside the circle though in the party, while the stranger is near but no member. Each
  // thus lacks one of the two conditions.
  cy.player.position.x += 20;
  ann.character.skills.setSkills([CHORUS, WORD].map((skillIdx, slot) => ({ slot, skillIdx, expireSec: 0 })));
  ann.character.mp = 100;
  cast(ann.player, 0);
  pass(1000);
  expect([ann, bob, cy, stranger].map(({ player }) => player.statuses.length)).toEqual([1, 1, 0, 0]);
});

// Bob leads as soon as Ann is gone. She returns in time and keeps her place behind him, while Cy
// stays away for the whole span and loses his.
test('a dropped line costs the lead at once, and the place only after a while', async () => {
  const party = formParty();
  const told = await cy.ask(() => zones.dismiss(ann.player), 'party_reply');
  expect(told).toMatchObject({ reply: codes.PARTY_REPLY_CHANGE_OWNERnDISCONN, objectIdx: bob.objectIdx });
  const back = await enter(ann.account.name);
  // The roster that Ann hears on her return names the others but not herself.
  const roster = back.heard.find(([event]) => event === 'party_member')![1];
  expect(roster).toMatchObject({ members: [{ name: bob.character.name }, { name: cy.character.name }] });
  zones.dismiss(cy.player);
  pass(PLACE_KEPT_MS);
  expect(party.members.map(({ character }) => character.name)).toEqual([bob.character.name, ann.character.name]);
});

test('whoever inherits the lead on the way to another land is named again on arrival', async () => {
  formParty();
  for (const { player } of [ann, bob]) zones.send(player, 2);
  // Awaited so that this first notice is not mistaken for the one that Bob's arrival brings, which
  // carries his new index.
  await cy.ask(() => zones.dismiss(ann.player), 'party_reply');
  const told = await cy.ask(() => zones.join(bob.player), 'party_reply');
  expect(told).toMatchObject({ reply: codes.PARTY_REPLY_CHANGE_OWNER, objectIdx: bob.player.objectIdx });
});

test.each([
  ['has left', () => zones.dismiss(ann.player)],
  ['is in another party', () => joinParty(cy.player, ann.player)],
])('whoever accepts an invitation from one who %s hears that nothing comes of it', async (_, happen) => {
  // The index comes from the invitation as Bob received it, before anything happens to Ann.
  const { objectIdx } = await bob.ask(() => ann.client.partyRequest(codes.PARTY_REQ_MAKE, bob.objectIdx), 'party_req');
  happen();
  const answer = await bob.ask(() => bob.client.partyReply(codes.PARTY_REPLY_ACCEPT_MAKE, objectIdx), 'party_reply');
  expect(answer).toMatchObject({ reply: codes.PARTY_REPLY_NOT_FOUND });
});

// Each visitor leaves traces in an invitation, a trade and a party, then goes. Only weak
// references are kept, so a visitor that can still be reached points to a leak.
test('those who stay forget who has gone', async () => {
  setFlagsFromString('--expose-gc');
  const collectGarbage = runInNewContext('gc');
  const gone: WeakRef<object>[] = [];
  // The guest lives in a function of its own, so that the test itself holds no strong reference
  // afterwards.
  const visit = async (name: string) => {
    const guest = await enter(name);
    await cy.ask(() => guest.client.partyRequest(codes.PARTY_REQ_MAKE, cy.objectIdx), 'party_req');
    await guest.ask(() => cy.client.tradeReply(codes.TRADE_ACTION_REQUEST, guest.objectIdx), 'trade_action');
    joinParty(ann.player, guest.player);
    gone.push(new WeakRef(guest.player));
    zones.dismiss(guest.player);
  };
  joinParty(ann.player, bob.player);
  await visit('Dee');
  await visit('Eve');
  // The party keeps the place of whoever left for this long, so looking earlier would find them
  // still held.
  pass(PLACE_KEPT_MS);
  const remembered = () => {
    collectGarbage();
    return gone.filter((player) => player.deref());
  };
  // Reading a weak reference keeps its target until the current job ends, so the look is repeated.
  await expect.poll(remembered).toEqual([]);
});

test('an application hides the advert from others, bars a second one, and lapses', async () => {
  const apply = async (who: Guest, to: Guest) =>
    (await who.ask(() => who.client.partyFinderRequest(2, to.character.id), 'party_finder_result')).result;
  const board = async (who: Guest) =>
    (await who.ask(() => who.client.partyFinderRequest(0), 'party_finder_list')).listings;
  await ann.ask(() => ann.client.partyFinderPublish(true, ''), 'party_finder_state');
  // The calls run one after another, and their order matters: Cy has no advert, Ann takes Bob's
  // application, his second meets the first, and Cy finds her taken.
  expect([await apply(bob, cy), await apply(bob, ann), await apply(bob, ann), await apply(cy, ann)]).toEqual([
    APPLICATION.GONE,
    APPLICATION.SENT,
    APPLICATION.PENDING,
    APPLICATION.BUSY,
  ]);
  expect(await board(cy)).toEqual([]);
  expect(await bob.ask(() => pass(PATIENCE_MS), 'party_finder_result')).toMatchObject({ result: APPLICATION.DECLINED });
  // One level beyond the limit, as both began at 20. The advert is still listed, but can't be
  // joined.
  cy.character.level += MOST_LEVELS_APART + 1;
  expect(await board(cy)).toMatchObject([{ canJoin: false }]);
  expect(await apply(cy, ann)).toBe(APPLICATION.LEVEL);
});

test("the console's companions advertise, also from afar, and take in whoever asks", async () => {
  const stage = await games.events.start('party');
  const board = async () => (await ann.ask(() => ann.client.partyFinderRequest(0), 'party_finder_list')).listings;
  // The companions come in their own time, so the board is asked until both adverts are there.
  await expect.poll(board, { timeout: 20_000 }).toHaveLength(2);
  const { id } = (await board()).find(({ map }) => map !== ann.character.zoneNo)!;
  const { members } = await ann.ask(() => ann.client.partyFinderRequest(2, id), 'party_member');
  expect(members).toMatchObject([{ serverTag: id }]);
  stage.end();
});
