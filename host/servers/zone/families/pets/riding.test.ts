/*
 * Checks who may mount, drive or take a back seat, and what being carried forbids. Ann drives and
 * Bob rides throughout. Requests go through their clients, while the starting state is set
 * directly on the server's players. Each test begins on foot, with an empty back seat and a
 * complete cart, but stalls and sitting aren't reset, so tests that touch them clear them
 * themselves.
 */
import { beforeEach, expect, test } from 'vitest';
import { FIRST_CART_SLOT, makeItem } from '#host/servers/itemRows';
import { joinZone } from '#host/servers/testing/joinZone';
import { openVillage } from '#host/servers/testing/openVillage';
import { ITEMTYPE } from '#src/constants/items';
import { RIDE_ACTION_ACCEPT } from '#src/constants/serverCodes';
import { putUnder, release } from '../../rules/events/eventRules';
import { ON_FOOT, passengers, ride } from '../../rules/riding';
import { closeStall } from '../trade/stalls/stalls';

const { games, ann, bob } = await openVillage({ speed: 0 });
/**
 * The server's own objects for the two, to set and read what no packet shows.
 */
const [driver, rider] = [ann, bob].map(({ character }) => games.zone.zones.playerOf(character)!);

const [HORSE, DRAGON, NO_MOUNT] = [3826, 3880, 1];
const HEALING_SLOT = 1;

/** Waits until the server has read all that Bob has sent. */
const hasRead = () => bob.ask(() => bob.client.storageOpen(), 'storage_list');

beforeEach(() => {
  ride(rider, ON_FOOT);
  passengers.delete(driver);
  driver.isDriving = true;
  // Puts part 1 into the first cart slot, 2 into the second, and so on up to 601 in the fifth.
  // This also restores the part that one case below takes out.
  for (const [slot, itemNo] of [1, 2, 3, 0, 601].entries()) {
    ann.character.bag.slots[FIRST_CART_SLOT + slot] = makeItem(ITEMTYPE.RIDE_PART, itemNo);
  }
});

test.each([
  ['an own creature', bob, HORSE, HORSE],
  ['one above the level', bob, DRAGON, ON_FOOT],
  ['what is no mount', bob, NO_MOUNT, ON_FOOT],
  ["somebody else's", ann, HORSE, ON_FOOT],
])('the stable answers a wish to ride %s', async (_, who, wish, mountNpcId) => {
  // `beforeEach` has put Ann on the cart, which is itself a reason for refusing a mount.
  driver.isDriving = false;
  expect(await who.ask(() => who.client.mountRide(wish), 'mount_state')).toMatchObject({ mountNpcId });
});

test.each([
  ['anywhere', () => {}, undefined],
  ['in an event that is walked', () => putUnder(driver, { keepsOnFoot: true }), 'You cannot drive right now.'],
  ['behind a counter', () => ann.client.openShop('Nothing yet', []), 'You cannot drive right now.'],
  ['with a part missing', () => (ann.character.bag.slots[FIRST_CART_SLOT] = null), 'Your cart needs a Frame.'],
])('the cart is asked for %s', async (_, prepare, refusal) => {
  driver.isDriving = false;
  prepare();
  await ann.ask(() => {
    ann.client.toggleMount();
    // The storage list is the sign that the toggle before it has been handled. Toggling has no
    // answer here that would come in every case.
    ann.client.storageOpen();
  }, 'storage_list');
  // Undone before the checks, so that a failing case doesn't leave its event or stall to the next
  // one.
  release(driver);
  closeStall(driver);
  expect(driver.isDriving).toBe(!refusal);
  if (refusal) expect(ann.heard).toContainEqual(['chat_whisper', expect.objectContaining({ message: refusal })]);
});

test('nobody takes a back seat that was not offered', async () => {
  // Ann has sent no request, so there is nothing that Bob could accept.
  bob.client.rideReply(RIDE_ACTION_ACCEPT, ann.objectIdx, bob.objectIdx);
  await hasRead();
  expect(passengers.has(driver)).toBe(false);
});

test('a back seat that is offered to two is free for whoever answers first', async () => {
  games.accounts.add('cy', 'secret', 0, 'Cy');
  const cy = await joinZone(games, 'cy', 'secret');
  const offerBoth = () => [bob, cy].map(({ objectIdx }) => ann.client.rideRequest(ann.objectIdx, objectIdx));
  // Bob is asked first, so once Cy has heard the offer, both have been made.
  await cy.ask(offerBoth, 'ride_request');
  bob.client.rideReply(RIDE_ACTION_ACCEPT, ann.objectIdx, bob.objectIdx);
  await hasRead();
  // The later offer to Cy hasn't cancelled Bob's.
  expect(passengers.get(driver)?.objectIdx).toBe(bob.objectIdx);
  cy.client.end();
});

test('who is carried casts nothing and opens no stall, and a passenger goes nowhere', async () => {
  const { client, character } = bob;
  const slot = character.bag.add(makeItem(ITEMTYPE.NATURAL, 1)!);
  const wares = [{ slot, item: character.bag.at(slot)!, count: 1, price: 1 }];
  async function tryAll() {
    const { mp, position } = character;
    // Cleared first, so that a goal found afterwards can only come from the move just asked for.
    rider.goal = null;
    client.useSkillOnSelf(HEALING_SLOT);
    client.moveTo(position.x + 1, position.y, 0);
    await hasRead();
    const moves = rider.goal !== null;
    // The stall comes last, because an open one could get in the way of the skill and the step.
    client.openShop('Driftwood', wares);
    await hasRead();
    return { casts: character.mp < mp, moves, sells: Boolean(rider.stallSign) };
  }

  // A rider steers the creature and so still moves, unlike the passenger below.
  ride(rider, HORSE);
  expect(await tryAll()).toEqual({ casts: false, moves: true, sells: false });
  ride(rider, ON_FOOT);
  // Keyed by the driver, with the passenger as the value.
  passengers.set(driver, rider);
  expect(await tryAll()).toEqual({ casts: false, moves: false, sells: false });
  passengers.delete(driver);
  // The counterpart: on foot all three succeed, so the refusals above were due to being carried.
  // It leaves Bob's stall open.
  expect(await tryAll()).toEqual({ casts: true, moves: true, sells: true });
});

test.each([
  ['walked off', () => bob.client.moveTo(rider.position.x + 1, rider.position.y, 0)],
  ['fallen', () => rider.fall(driver)],
  ['arrived anew', () => rider.zones.join(rider)],
])('who sat and has %s sits no more, and may mount', async (_, happen) => {
  // The test before may have left a stall open, and its sign would also refuse the ride.
  closeStall(rider);
  rider.isSitting = true;
  happen();
  await hasRead();
  // `refusalOf` turns away whoever sits, so getting the horse proves that `isSitting` was cleared.
  expect(await bob.ask(() => bob.client.mountRide(HORSE), 'mount_state')).toMatchObject({ mountNpcId: HORSE });
});
