import type { BinaryReader } from '../../util/BinaryReader';
import { noteDamage } from './damage';

/** Whether all numbers of a record are finite, however deep they lie. If not, the file's damage is noted. */
export function hasSoundNumbers(file: BinaryReader, record: unknown): boolean {
  if (allFinite(record)) return true;
  noteDamage(file, 'some numbers are broken');
  return false;
}

/** For lists in which nobody counts on a record's place. */
export function withSoundNumbers<T>(file: BinaryReader, records: T[]): T[] {
  return records.filter((record) => hasSoundNumbers(file, record));
}

function allFinite(value: unknown): boolean {
  if (typeof value === 'number') return Number.isFinite(value);
  return typeof value !== 'object' || !value || Object.values(value).every(allFinite);
}
