import { Int64 } from '#src/types/Int64';
import { as, given, point, u16, u32 } from '../../fields';

/** Where an object is, where it is going, and what it is doing, by `NETOBJCMD`: how each comes into view. */
export const sighting = { objectIdx: u16, position: point, posTo: point, command: u16, targetObj: u16 };

/** The statuses on an object, one bit each. Only the low half travels. */
export const statusFlags = as(
  u32,
  (low) => new Int64(low),
  (flags) => flags?.lo ?? 0,
);
/** No packet says how long they last. */
export const statuses = { statusFlags, statusTimers: given((): number[] => []) };
