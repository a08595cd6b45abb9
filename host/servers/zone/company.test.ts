/*
 * Takes two players through what they do together, such as parties, rides, duels and trades, and
 * then checks single requests for their answers. The usual step is one player's ask, which runs a
 * request, often the other player's, and waits for the named event. The tests share both players
 * and one server and build on each other's state, so parties are left and zones joined again
 * before a test ends. Time is moved by hand, through tick for the zones and next for events.
 */
import { expect, test, vi } from 'vitest';
import { ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { FIRST_CART_SLOT, makeItem } from '../itemRows';
import { joinZone } from '../testing/joinZone';
import { openVillage } from '../testing/openVillage';
import { MILESTONES } from './rules/character/MILESTONES';

// Time stands still, so that nothing is heard but what these tests ask for
const { games, ann, bob } = await openVillage({ speed: 0 });

const heardBy = (player: typeof ann, event: string) =>
  player.heard.filter(([each]) => each === event).map(([, data]) => data);

test('two players form a party, hand it over and leave it', async () => {
  // Bob does the waiting while Ann acts: ask belongs to whoever is to hear the event, not to
  // whoever sends the request.
  const asked = await bob.ask(() => ann.client.partyRequest(codes.PARTY_REQ_MAKE, bob.objectIdx), 'party_req');
  expect(asked).toMatchObject({ request: codes.PARTY_REQ_MAKE, objectIdx: ann.objectIdx });
  const roster = await ann.ask(
    () => bob.client.partyReply(codes.PARTY_REPLY_ACCEPT_MAKE, ann.objectIdx),
    'party_member',
  );
  // Ann's roster names Bob alone; she is not listed in it herself.
  expect(roster.members).toEqual([expect.objectContaining({ serverTag: bob.character.id, name: bob.character.name })]);
  const told = ann.heard.map(([event]) => event).filter((event) => event.startsWith('party'));
  expect(told).toEqual(['party_reply', 'party_member']);

  await ann.ask(() => ann.client.partyOption(codes.PARTY_RULE_ITEM_TO_ORDER), 'party_rule');
  await bob.ask(() => ann.client.partyRequest(codes.PARTY_REQ_CHANGE_OWNER, bob.objectIdx), 'party_reply');
  // Who no longer leads can't kick
  ann.client.partyRequest(codes.PARTY_REQ_BAN, bob.character.id);
  // The kick gets no wait of its own. The next party_reply Bob hears must already be the one that
  // ends the party, which a party of two doesn't survive when one leaves.
  const end = await bob.ask(() => ann.client.partyRequest(codes.PARTY_REQ_LEFT, 0), 'party_reply');
  expect(end.reply).toBe(codes.PARTY_REPLY_DESTROY);
});

test('an advert brings an applicant into a party', async () => {
  await ann.ask(() => ann.client.partyFinderPublish(true, 'Hoppers, anyone?'), 'party_finder_state');
  const { listings } = await bob.ask(() => bob.client.partyFinderRequest(0), 'party_finder_list');
  expect(listings).toMatchObject([{ name: ann.character.name, comment: 'Hoppers, anyone?', canJoin: true }]);
  // The first argument picks the action: 0 above brought the list, 2 applies to the advert with
  // the given id.
  const applicant = await ann.ask(() => bob.client.partyFinderRequest(2, listings[0].id), 'party_finder_applicant');
  await bob.ask(() => ann.client.partyFinderAnswer(applicant.charId, true), 'party_finder_result');
  expect(heardBy(bob, 'party_member')).toHaveLength(1);
  // Bob leaves again so that the party doesn't last into the next tests.
  await ann.ask(() => bob.client.partyRequest(codes.PARTY_REQ_LEFT, 0), 'party_reply');
});

test('a passenger travels along until the driver gets out', async () => {
  const { zones } = games.zone;
  // The server's own player object, through which the test can change what no client request here
  // would.
  const driver = zones.playerOf(ann.character)!;
  const offer = () => ann.client.rideRequest(ann.objectIdx, bob.objectIdx);
  // On foot there is no back seat to offer; the storage's answer shows that the server has read as far
  offer();
  await ann.ask(() => ann.client.storageOpen(), 'storage_list');
  // Fills five slots in a row: FIRST_CART_SLOT gets part 1, the next ones 2, 3 and 0, and the
  // fifth 601.
  for (const [slot, itemNo] of [1, 2, 3, 0, 601].entries()) {
    ann.character.bag.slots[FIRST_CART_SLOT + slot] = makeItem(ITEMTYPE.RIDE_PART, itemNo);
  }
  driver.isDriving = true;
  const { riderIdx } = await bob.ask(offer, 'ride_request');
  expect(heardBy(bob, 'ride_request')).toHaveLength(1);
  await ann.ask(() => bob.client.rideReply(codes.RIDE_ACTION_ACCEPT, riderIdx, bob.objectIdx), 'ride_accepted');
  // Ann is moved on the server directly, and Bob catches up with the next tick.
  ann.character.position.x += 20;
  zones.tick();
  expect(bob.character.position).toEqual(ann.character.position);
  driver.isDriving = false;
  const pair = { driverIdx: ann.objectIdx, passengerIdx: bob.objectIdx };
  // Getting out is noticed in the tick, so the tick itself is the request that brings ride_ended.
  expect(await bob.ask(() => zones.tick(), 'ride_ended')).toMatchObject(pair);
});

test('a duel closes a stall, and costs whoever leaves it the stake', async () => {
  // Object.assign returns the character, which is why its bag can be reached in the same
  // statement.
  for (const { character } of [ann, bob]) Object.assign(character, { level: 1 }).bag.money = 60_000;
  const money = [ann, bob].map(({ character }) => character.bag.money);
  // A stake of 1 is too low, and the refusal names the least one allowed, which the next challenge
  // uses.
  const { minStake } = await ann.ask(() => ann.client.duelChallenge(bob.objectIdx, 1), 'duel_denied');
  const { fromIdx, stake } = await bob.ask(() => ann.client.duelChallenge(bob.objectIdx, minStake), 'duel_invite');
  const openStall = () => ann.client.openShop('Odds', [], []);
  // The stall opens while the challenge is still unanswered; once the duel is accepted, the same
  // request gets a whisper instead.
  await ann.ask(openStall, 'shop_open');
  const duel = await ann.ask(() => bob.client.duelAccept(fromIdx), 'duel_state');
  expect(duel).toMatchObject({ phase: 1, stake, opponentIdx: bob.objectIdx });
  expect((await ann.ask(openStall, 'chat_whisper')).message).toContain('Finish what you are taking part in');
  // Moves the duel on by hand, since the clock won't do it.
  games.events.next('duel');
  games.events.next('duel');
  const travel = () => {
    const { zones } = games.zone;
    // Bob is sent to where he already stands: leaving the zone is what counts, not the distance.
    zones.send(zones.playerOf(bob.character)!, bob.character.zoneNo, bob.character.position);
    // Joining again gives Bob a new index, and later tests would address the wrong one without
    // this.
    bob.client.joinZone(0, ({ objectIdx }) => (bob.objectIdx = objectIdx));
  };
  await ann.ask(travel, 'duel_result');
  // The stake changes hands once: with 60,000 each and a stake of 1000, Ann ends with 61,000 and
  // Bob with 59,000.
  expect([ann, bob].map(({ character }) => character.bag.money)).toEqual([money[0] + stake, money[1] - stake]);
});

test('no trade begins with one who is on the way to another land', async () => {
  const { zones } = games.zone;
  await ann.ask(() => bob.client.tradeReply(codes.TRADE_ACTION_REQUEST, ann.objectIdx), 'trade_action');
  // Sent off between request and accept, Ann is in no zone when her accept arrives, so it is
  // answered with a cancel.
  zones.send(zones.playerOf(ann.character)!, ann.character.zoneNo, ann.character.position);
  const accept = () => ann.client.tradeReply(codes.TRADE_ACTION_ACCEPT, bob.objectIdx);
  expect(await ann.ask(accept, 'trade_action')).toMatchObject({ action: codes.TRADE_ACTION_CANCEL });
  // Waits until Ann is back in a zone under her new index, which the tests after this one rely on.
  await new Promise<void>((done) =>
    ann.client.joinZone(0, ({ objectIdx }) => {
      ann.objectIdx = objectIdx;
      done();
    }),
  );
});

test.each([
  ['achievementList', 'achievement_list', { achievements: expect.objectContaining({ length: MILESTONES.length }) }],
  ['compensationStatus', 'compensation_status', {}],
  ['inviteRequest', 'invite_info', { state: 1 }],
  ['clanStorageOpen', 'clan_storage_denied', {}],
  ['clanEventStatus', 'clan_event_status', { phase: 0 }],
  ['clanWarRequestState', 'clan_war_state', { active: false }],
  ['petRequestState', 'pet_state', { owned: false }],
  ['petBag', 'pet_pouch', {}],
  ['mountRequestState', 'mount_state', {}],
  ['pvpProfileRequest', 'pvp_profile', { level: 1 }],
  ['seasonRequestState', 'season_quest', { running: false }],
  ['rlglRequestState', 'rlgl_state', { active: false }],
  ['towRequestState', 'tow_state', { position: 50 }],
  ['eggRequestState', 'egg_state', { active: false, open: true }],
  ['eggPickup', 'egg_refuse', { request: 0x11 }],
  ['courierSync', 'courier_peers', { carried: [] }],
  ['lmsJoin', 'lms_denied', {}],
  ['kotdRequestState', 'kotd_queue', { yourState: 0 }],
  ['kotdWatchAsk', 'kotd_watch_list', { matches: [] }],
  ['lottoQuickPick', 'lotto_state', { ticket: expect.objectContaining({ length: 6 }) }],
  ['luckySpin', 'luckyspin_result', { result: 0 }],
  ['luckySpinRequestState', 'luckyspin_state', { slots: 8 }],
  ['slotMachineRequestState', 'slotmachine_state', { reelCount: 3 }],
] as const)('%s is answered with %s', async (request, event, expected) => {
  // Only the named fields are compared, so a row with {} asks for no more than that the event
  // comes with an object.
  expect(await ann.ask(() => ann.client[request](), event)).toMatchObject(expected);
});

test('what was paid for once is answered again under its nonce', async () => {
  // With chance fixed at 0 the reels stop at 0, 0, 0, which makes the jackpot certain.
  vi.spyOn(Math, 'random').mockReturnValue(0);
  const { vault, character } = { vault: ann.account.vault, character: ann.character };
  const before = vault.rewardPoints;
  const first = await ann.ask(() => ann.client.slotMachineSpin(0, 77), 'slotmachine_result');
  expect(first).toMatchObject({ result: 0, reels: [0, 0, 0], jackpot: true, rewardPoints: before - 10 });
  // Kept as text, because the slots themselves would change along with the bag and always equal
  // themselves.
  const carried = JSON.stringify(character.bag.slots);
  // The same nonce, 77, brings the first answer again, down to its rewardPoints: from 100 points
  // both answers say 90, not 90 and then 80.
  expect(await ann.ask(() => ann.client.slotMachineSpin(0, 77), 'slotmachine_result')).toEqual(first);
  expect(JSON.stringify(character.bag.slots)).toBe(carried);
});

test('who leaves the game keeps the ticket, but not the place in a queue', async () => {
  await ann.ask(() => ann.client.partyFinderPublish(true, ''), 'party_finder_state');
  await ann.ask(() => bob.client.partyFinderRequest(2, ann.character.id), 'party_finder_applicant');
  const { ticket } = await bob.ask(() => bob.client.lottoQuickPick(), 'lotto_state');
  // Bob's exit makes the server write to Ann: her advert stays published, but nobody is waiting
  // any more.
  expect(await ann.ask(() => bob.client.exit(), 'party_finder_state')).toMatchObject({
    published: true,
    waiting: false,
  });
  // Joins anew on Bob's account, so the ticket must have been kept apart from the connection that
  // ended.
  const back = await joinZone(games, 'staff', 'secret');
  expect(await back.ask(() => back.client.lottoRequestState(), 'lotto_state')).toMatchObject({ ticket });
  back.client.end();
});
