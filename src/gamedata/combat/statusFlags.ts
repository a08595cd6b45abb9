import { STATUS_TYPE } from '../../loaders/columns';
import { Int64 } from '../../types/Int64';

type StatusName = keyof typeof STATUS_TYPE;

/** The codes of statuses, and their number. */
export const ING = { ...STATUS_TYPE, MAX: 29 } as const;

/** Each status, the bits that mark it in the servers' bit field, and the row of the status table that stands for it. */
const STATUSES: readonly (readonly [name: StatusName, bits: readonly number[], row: number])[] = [
  ['HP_RECOVERY', [0], 1],
  ['MP_RECOVERY', [1], 2],
  ['POISONED', [2, 3], 7],
  ['MAX_HP', [4], 12],
  ['MAX_MP', [5], 13],
  ['INC_MOV_SPEED', [6], 14],
  ['DEC_MOV_SPEED', [7], 15],
  ['INC_ATK_SPEED', [8], 16],
  ['DEC_ATK_SPEED', [9], 17],
  ['INC_ATTACK', [10], 18],
  ['DEC_ATTACK', [11], 19],
  ['INC_DEFENSE', [12], 20],
  ['DEC_DEFENSE', [13], 21],
  ['INC_MAGIC_DEF', [14], 22],
  ['DEC_MAGIC_DEF', [15], 23],
  ['INC_ACCURACY', [16], 24],
  ['DEC_ACCURACY', [17], 25],
  ['INC_CRITICAL', [18], 26],
  ['DEC_CRITICAL', [19], 27],
  ['INC_DODGE', [20], 28],
  ['DEC_DODGE', [21], 29],
  ['SILENCED', [22], 30],
  ['ASLEEP', [23], 31],
  ['FAINTING', [24], 32],
  ['DISGUISE', [25], 40],
  ['TRANSPARENT', [26], 41],
  ['SHIELD_DAMAGE', [27, 30], 35],
  ['ADDED_DAMAGE', [28], 36],
];

/** The servers mark some statuses with one bit or another, so a flag is there when any of its bits is. */
const flagOf = (bits: readonly number[]): Int64 => new Int64(bits.reduce((all, bit) => all | (1 << bit), 0));

/** The flag of each status. */
export const FLAG_ING = Object.fromEntries(STATUSES.map(([name, bits]) => [name, flagOf(bits)])) as Readonly<
  Record<StatusName, Int64>
>;

/** From the status table's type column to the flag, from the flag to the status' code, and from that to its usual row. */
export const ING_TO_FLAG: Readonly<Record<number, Int64 | undefined>> = Object.fromEntries(
  STATUSES.map(([name]) => [ING[name], FLAG_ING[name]]),
);
export const FLAG_ING_TO_ING: ReadonlyMap<Int64, number> = new Map(
  STATUSES.map(([name]) => [FLAG_ING[name], ING[name]]),
);
export const ING_TO_STB: Readonly<Record<number, number | undefined>> = Object.fromEntries(
  STATUSES.map(([name, , row]) => [ING[name], row]),
);

/** Auras that hang too high or too low: their rows of the effect file table, and by how many metres they move. */
export const AURA_DROP: Readonly<Record<number, number | undefined>> = {};
