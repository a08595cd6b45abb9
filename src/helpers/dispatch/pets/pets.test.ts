/*
 * Drives the pet handlers through an opened session: `tell` plays the server's event, and `told`
 * collects the lines that the player reads. Timers are faked, so the waits of a trip pass at once.
 * The pet models and the trip timer live outside the session, so what one test leaves in them is
 * there for the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { serveTables } from '#src/gamedata/testing/serveTables';
import { clearSession } from '../clearing';
import { openSession } from '../testing/openSession';
import { PET_TRIP_RETRY_MS } from './pets';

let session: ReturnType<typeof openSession>;

beforeEach(() => {
  vi.useFakeTimers();
  serveTables({ statuses: {} });
  session = openSession();
});
afterEach(() => void vi.useRealTimers());

test('tells what the pet picked up and brought home', () => {
  const { tell, told } = session;
  // Item 0 has an empty name, which stands for an item that cannot be named.
  const names = { getName: (_: number, itemNo: number) => ['', 'Driftwood'][itemNo] };
  vi.spyOn(GDM, 'getIfLoaded').mockReturnValue(names as never);
  const found = (itemNo: number, quantity: number) => ({ itemType: 12, itemNo, quantity });
  // Five pick-ups give three lines: the nameless item and `null` are passed over in silence.
  for (const pickedUp of [{ ruze: 1_234_567 }, found(1, 1), found(1, 5), found(0, 1), null]) {
    tell('pet_pouch_slot', { slotNo: 0xffff, pickedUp });
  }
  // A homecoming is told even without a name, with "something" in its place.
  tell('pet_explore_result', { itemType: 12, itemIdx: 0, quantity: 2 });
  expect(told).toEqual([
    'Your pet picked up 1,234,567 ruze',
    'Your pet picked up Driftwood',
    'Your pet picked up Driftwood (5)',
    '[Pet] Your pet came home with 2x something.',
  ]);
});

test('asks about a trip a second after its end, and again while it lasts', () => {
  const ask = vi.spyOn(session.gn, 'petRequestState').mockReturnValue();
  // `advanceTimersByTime` returns `vi`, which is truthy, so the expression gives the number of
  // questions so far.
  const askedAfter = (ms: number) => vi.advanceTimersByTime(ms) && ask.mock.calls.length;
  const trip = (tripRemain: number) => session.tell('pet_state', { exploreNpc: 3804, tripRemain });
  trip(120);
  // 120 seconds and the one more make 121,000 ms: nothing at 120,999, the first question a
  // millisecond later.
  expect([askedAfter(120_999), askedAfter(1)]).toEqual([0, 1]);
  trip(1);
  expect([askedAfter(PET_TRIP_RETRY_MS - 1), askedAfter(1)]).toEqual([1, 2]);
  trip(1);
  // A state without a trip clears the waiting timer, so the count stays at 2.
  session.tell('pet_state', {});
  expect(askedAfter(PET_TRIP_RETRY_MS)).toBe(2);
});

test('drops the catalogue of older servers, and leaves nothing to the next character', () => {
  // Without `ownedMask` the record is ignored.
  session.tell('pet_shop', { ownsPet: false, pets: [{ npcIdx: 3804, price: 5 }] });
  expect(PetShop.loaded).toBe(false);
  session.tell('pet_shop', { ownedMask: 1 });
  session.tell('pet_state', { owned: true });
  session.tell('pet_pouch', { heldRuze: 9 });
  const known = () => [PetShop.ownsColour(3804), Pet.owned, Pet.mayClaim()];
  expect(known()).toEqual([true, true, true]);
  clearSession();
  expect(known()).toEqual([false, false, false]);
});
