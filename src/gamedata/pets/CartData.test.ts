/*
 * Checks the rules for cart parts against a small made-up parts table, served afresh before each
 * test, and then the choice of a mount to ride. The parts differ in just the cells that the rules
 * read: model folder, family, motions, effects, sounds and passenger seat.
 */
import { beforeEach, expect, test } from 'vitest';
import { ITEMTYPE } from '../../constants/items';
import { serveTables } from '../testing/serveTables';
import { CartData } from './CartData';
import { pickMountToRide } from './pickMountToRide';

const [CAR, SCOOTER, ENGINE, LEGS, LOOSE, NO_SEAT, ODD_SEAT] = [1, 2, 3, 4, 5, 6, 7];
const [WOODEN_SEAT, STEEL_SEAT, UNKNOWN] = [600, 601, 999];
/**
 * A 0 stands for an empty slot, so positions in the list stay slot numbers.
 */
const fitted = (...itemNos: number[]) => itemNos.map((itemNo) => (itemNo ? { itemNo } : undefined));

beforeEach(() => {
  // The car and the engine share family 23 and the scooter has 40. The legs have none, which fits
  // with any family.
  const parts = {
    [CAR]: { MODEL_PATH: 'PAT\\BODY\\car.txt', PART_TYPE: 23, RIDER_MOTION: -1, VEHICLE_MOTION: 7, IDLE_SOUND: 5 },
    [SCOOTER]: { MODEL_PATH: 'pat/body/scooter.txt', PART_TYPE: 40 },
    [ENGINE]: { MODEL_PATH: 'ENGINE/e.txt', PART_TYPE: 23, POINT_EFFECTS: [0, 0, 0, 9, 9], MOVE_SOUND: 6 },
    [LEGS]: { MODEL_PATH: 'PAT\\LEG\\legs.txt' },
    [LOOSE]: { MODEL_PATH: 'BODY' },
    [NO_SEAT]: { PASSENGER_SEAT: 2 },
    ...Object.fromEntries([ODD_SEAT, WOODEN_SEAT, STEEL_SEAT].map((itemNo) => [itemNo, { PASSENGER_SEAT: 1 }])),
  };
  serveTables({ items: { [ITEMTYPE.RIDE_PART]: parts } });
});

test("finds a part's slot by the folder of its model", () => {
  // Both kinds of slash and either case work. `BODY` alone is a file without a folder, so it has
  // no slot.
  expect([CAR, SCOOTER, ENGINE, LEGS, LOOSE, NO_SEAT, UNKNOWN].map(CartData.slotForPart)).toEqual([
    0, 0, 1, 2, -1, -1, -1,
  ]);
});

test.each([
  [[0, 0, LEGS], 'Your cart needs a Frame.'],
  [[CAR, 0, LEGS], 'Your cart needs an Engine.'],
  [[CAR, ENGINE], 'Your cart needs Wheels.'],
  [[CAR, ENGINE, LEGS, 0, UNKNOWN], 'One of your cart parts is not a valid part.'],
  [[CAR, ENGINE, LEGS], null],
])('says what %j lacks', (parts, reason) => {
  expect(CartData.incompleteReason(fitted(...parts))).toBe(reason);
});

test('takes parts of the fitted family, and of none', () => {
  const takes = (cart: number[]) => [CAR, SCOOTER, LEGS].map((part) => CartData.matchesFamily(fitted(...cart), part));
  expect(takes([0, 0, LEGS])).toEqual([true, true, true]);
  // The first part has no family, so the engine's 23 decides: it turns away the scooter's 40.
  expect(takes([LOOSE, ENGINE])).toEqual([true, false, true]);
});

test('reads motions, effects and sounds', () => {
  // The rider's -1 is read as 0, like an empty cell.
  expect([CartData.riderMotionRow(CAR), CartData.vehicleMotionRow(CAR)]).toEqual([0, 7]);
  expect(CartData.pointEffects(ENGINE)).toEqual([3, 4].map((dummy) => ({ dummy, effect: 9 })));
  expect(CartData.soundRows([CAR, ENGINE, 0, UNKNOWN])).toEqual({ idle: [5], move: [6] });
});

test('seats driver and passenger', () => {
  // In turn: a car with a seat, a family that isn't a car, no frame, a seat cell of 2 instead of
  // 1, and no cart.
  const carts = [[CAR, ODD_SEAT], [SCOOTER, ODD_SEAT], [0, ODD_SEAT], [CAR, NO_SEAT], null];
  expect(carts.map(CartData.canCarryPassenger)).toEqual([true, false, false, false, false]);
  expect(CartData.seatFit(1005)).toMatchObject({ head: -0.1, knee: -0.15 });
  expect(CartData.backSeatFit([CAR])).toBeNull();
  expect(CartData.backSeatFit([CAR, ODD_SEAT])).toBe(CartData.backSeatFit([STEEL_SEAT]));
  // With two seats fitted, the first in the list decides.
  expect(CartData.backSeatFit([WOODEN_SEAT, STEEL_SEAT])).toMatchObject({ dy: 0.03, head: 0 });
});

test.each([
  [150, 2],
  [220, 3],
  [50, 3],
  [0, 3],
])('at level %i the ring calls mount %i', (level, npcId) => {
  // Mount 4 is never owned. At 150, mounts 1 and 2 tie on speed 900 and the higher gate is
  // expected; at 50, no owned mount is within the level, yet the fastest is still expected.
  const MOUNTS = [90, 100, 220, 1].map((gate, i) => ({ npcId: i + 1, level: gate }));
  const stable = { MOUNTS, owns: (id: number) => id < 4, speedFor: (id: number) => (id < 3 ? 900 : 980) };
  expect(pickMountToRide(stable, level)).toBe(npcId);
});
