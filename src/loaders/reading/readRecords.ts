import type { BinaryReader } from '../../util/BinaryReader';
import { ENDS_EARLY, isPastEnd, noteDamage } from './damage';

/** Refuses a count that the bytes left can't hold, before time or memory is spent on it. */
export function checkCount(file: BinaryReader, count: number, smallestRecord: number): number {
  const left = file.buffer.length - file.tell();
  if (count > 0 && count * smallestRecord > left) {
    throw new RangeError(`${count} records of ${smallestRecord} bytes or more don't fit into the ${left} bytes left`);
  }
  return count;
}

/** As many of the records as the bytes left hold, for those that are all of one size. */
export function countPresent(file: BinaryReader, count: number, size: number): number {
  const room = Math.floor((file.buffer.length - file.tell()) / size);
  if (count > room) noteDamage(file, ENDS_EARLY);
  return Math.max(0, Math.min(count, room));
}

/**
 * Reads a list up to its first record that is cut, or for which `read` throws a range error. Nobody knows where
 * anything begins after that: the reader is left past the end, so later lists are empty and a record around this list
 * is lost too. Each record must take at least a byte.
 */
export function readRecords<T>(file: BinaryReader, count: number, read: (file: BinaryReader, index: number) => T): T[] {
  const records: T[] = [];
  try {
    while (records.length < count && !isPastEnd(file)) {
      const record = read(file, records.length);
      if (!isPastEnd(file)) records.push(record);
    }
  } catch (error) {
    if (!(error instanceof RangeError)) throw error;
    noteDamage(file, error.message);
    file.seek(file.buffer.length + 1);
  }
  if (isPastEnd(file)) noteDamage(file, ENDS_EARLY);
  return records;
}
