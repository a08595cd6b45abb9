import type { BinaryReader } from '../util/BinaryReader';

/** Unsigned numbers and texts read as empty past the end, so a file that was cut short must be asked about. */
export function refuseCutFile(file: BinaryReader): void {
  if (file.tell() > file.buffer.length) throw new RangeError('the file ends early');
}

/** Refuses a count that the bytes left can't hold, before time or memory is spent on it. */
export function checkCount(file: BinaryReader, count: number, smallestRecord: number): number {
  const left = file.buffer.length - file.tell();
  if (count > 0 && count * smallestRecord > left) {
    throw new RangeError(`${count} records of ${smallestRecord} bytes or more don't fit into the ${left} bytes left`);
  }
  return count;
}

/** Reads a list whose records take at least so many bytes each. */
export function readRecords<T>(
  file: BinaryReader,
  count: number,
  smallestRecord: number,
  read: (file: BinaryReader, index: number) => T,
): T[] {
  checkCount(file, count, smallestRecord);
  const records: T[] = [];
  for (let i = 0; i < count; i++) records.push(read(file, i));
  if (count > 0) refuseCutFile(file);
  return records;
}
