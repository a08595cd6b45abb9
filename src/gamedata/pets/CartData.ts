import { ITEMTYPE } from '../../constants/items';
import type { SKELETON_PATHS } from '../../datamanagers/dataPaths';
import { RIDE_PART_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { CART_SLOT } from '../bag/CarriedItems';
import * as fits from './seatFits';

/** What lies in each slot of the cart. */
export type FittedParts = readonly ({ itemNo: number } | null | undefined)[];
/** The same as item numbers, 0 for an empty slot. */
type PartNumbers = readonly number[];

interface VehicleSkeleton {
  /** A data key. */
  skel: keyof typeof SKELETON_PATHS;
  /** What the rider's motion hangs on: a dummy, the root bone as it is posed, or the vehicle's origin. */
  seat: number | 'root' | 'origin';
  /** Where that is, in metres, until the skeleton has come. */
  fallback: readonly [x: number, y: number, z: number];
  /** A suit: it takes over the rider's bones, and runs no motions of its own. */
  mirror: boolean;
}

const NO_SLOT = -1;
const POINT_EFFECT_COUNT = 8;

/** The table has no column for the slot: the folder of a part's model tells. Walkers have legs and a weapon. */
const FOLDER_TO_SLOT: Readonly<Record<string, number>> = {
  BODY: CART_SLOT.FRAME,
  ENGINE: CART_SLOT.ENGINE,
  WHEEL: CART_SLOT.WHEELS,
  LEG: CART_SLOT.WHEELS,
  ARMS: CART_SLOT.WEAPON,
  WEAPON: CART_SLOT.WEAPON,
  ABILITY: CART_SLOT.ABILITY,
};

/** The families that aren't built on the cart's skeleton. */
const VEHICLE_SKELETON: Readonly<Record<number, VehicleSkeleton>> = {
  151: { skel: 'aero_skel', seat: 0, fallback: [-0.23, 0.87, 1.45], mirror: false },
  163: { skel: 'tank_skel', seat: 0, fallback: [0, -0.12, 1.39], mirror: false },
  171: { skel: 'carpet_skel', seat: 'root', fallback: [0, 0, 0.49], mirror: false },
  188: { skel: 'ride_skel', seat: 'origin', fallback: [0, 0, 0], mirror: true },
};

/** Only these carry a passenger. The server has the same list. */
const GROUND_CAR_FAMILIES: readonly number[] = [
  21, 22, 23, 24, 25, 122, 123, 124, 125, 126, 127, 128, 129, 141, 168, 169,
];

function patRow(itemNo: number): readonly string[] | null {
  return (itemNo && GDM.getIfLoaded('item_data')?.getData(ITEMTYPE.RIDE_PART, itemNo)) || null;
}

/** 0 for a cell that is missing, empty or below 0. */
function cell(itemNo: number, column: number): number {
  const row = patRow(itemNo);
  return Math.max(0, (row && cellNumbers(row)[column]) || 0);
}

const isPassengerSeat = (itemNo: number): boolean => cell(itemNo, RIDE_PART_DATA.PASSENGER_SEAT) === 1;

/** What the table of vehicle parts says. A part that it lacks has no slot, no family and nothing else. */
export const CartData = {
  SLOT: CART_SLOT,
  SLOT_NAMES: ['Frame', 'Engine', 'Wheels', 'Weapon', 'Ability'],
  FOLDER_TO_SLOT,
  VEHICLE_SKELETON,
  GROUND_CAR_FAMILIES,
  ...fits,
  patRow,

  /** -1 for none. */
  slotForPart(itemNo: number): number {
    const folder = patRow(itemNo)?.[RIDE_PART_DATA.MODEL_PATH]?.split(/[\\/]/).at(-2) ?? '';
    return FOLDER_TO_SLOT[folder.toUpperCase()] ?? NO_SLOT;
  },

  /** The family of vehicles that a part belongs to. */
  partType: (itemNo: number): number => cell(itemNo, RIDE_PART_DATA.PART_TYPE),

  riderMotionRow: (frameNo: number): number => cell(frameNo, RIDE_PART_DATA.RIDER_MOTION),

  /** Of the vehicle at rest; the next row has it moving. */
  vehicleMotionRow: (frameNo: number): number => cell(frameNo, RIDE_PART_DATA.VEHICLE_MOTION),

  /** What the part lights on the vehicle's dummies, such as the smoke of an engine. */
  pointEffects(itemNo: number): { dummy: number; effect: number }[] {
    const at = (dummy: number) => ({ dummy, effect: cell(itemNo, RIDE_PART_DATA.POINT_EFFECTS + dummy) });
    return Array.from({ length: POINT_EFFECT_COUNT }, (_, dummy) => at(dummy)).filter(({ effect }) => effect);
  },

  /** Of all parts, for vehicles differ in which part names them. */
  soundRows(parts: PartNumbers): { idle: number[]; move: number[] } {
    const rowsOf = (column: number) => parts.map((itemNo) => cell(itemNo, column)).filter(Boolean);
    return { idle: rowsOf(RIDE_PART_DATA.IDLE_SOUND), move: rowsOf(RIDE_PART_DATA.MOVE_SOUND) };
  },

  /** The family that further parts must be of; 0 while any will do. */
  fittedType: (fitted: FittedParts): number =>
    fitted.map((part) => CartData.partType(part?.itemNo ?? 0)).find(Boolean) ?? 0,

  incompleteReason(fitted: FittedParts): string | null {
    if (!fitted[CART_SLOT.FRAME]) return 'Your cart needs a Frame.';
    if (!fitted[CART_SLOT.ENGINE]) return 'Your cart needs an Engine.';
    if (!fitted[CART_SLOT.WHEELS]) return 'Your cart needs Wheels.';
    const hasStranger = fitted.some((part) => part && CartData.slotForPart(part.itemNo) === NO_SLOT);
    return hasStranger ? 'One of your cart parts is not a valid part.' : null;
  },

  isComplete: (fitted: FittedParts): boolean => CartData.incompleteReason(fitted) === null,

  /** All parts of a cart are of one family. */
  matchesFamily(fitted: FittedParts, itemNo: number): boolean {
    const [family, own] = [CartData.fittedType(fitted), CartData.partType(itemNo)];
    return !family || !own || family === own;
  },

  isLocked: (slot: number, isDriving: boolean): boolean => isDriving && slot !== CART_SLOT.ABILITY,

  seatFit: (frameNo: number): fits.SeatFit => fits.SEAT_FIT.get(frameNo) ?? fits.SEAT_FIT_DEFAULT,

  vehicleSkeleton: (family: number): VehicleSkeleton | null => VEHICLE_SKELETON[family] ?? null,

  hasPassengerSeat: (parts: PartNumbers): boolean => parts.some(isPassengerSeat),

  isCarFrame: (frameNo: number): boolean => GROUND_CAR_FAMILIES.includes(CartData.partType(frameNo)),

  canCarryPassenger: (parts: PartNumbers | null | undefined): boolean =>
    Boolean(parts && CartData.isCarFrame(parts[CART_SLOT.FRAME]) && CartData.hasPassengerSeat(parts)),

  backSeatFit(parts: PartNumbers): fits.SeatFit | null {
    const seat = parts.find(isPassengerSeat);
    return seat ? (fits.BACK_SEAT_FIT.get(seat) ?? fits.BACK_SEAT_FIT_DEFAULT) : null;
  },
};

declare global {
  var CartData: typeof import('./CartData').CartData;
}
globalThis.CartData = CartData;
