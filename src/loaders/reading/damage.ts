/**
 * The rule for damaged files, for every reader: show what is still sound, and say it once.
 *
 * - A broken piece (a record, a triangle, a height, a small level of a texture) is left out, or takes its neighbour's
 *   value where there can be no hole. The rest keeps its numbers. The reader calls `noteDamage` and goes on.
 *   A number that is not finite breaks its piece too: `brokenNumbers.ts` finds those.
 * - A reader throws only when nothing sound is left: the header is wrong, all pieces are lost, or they work only
 *   together, as the bones of a body and the steps of a program do.
 * - No count is believed: time and memory are spent on the bytes that are there. `readRecords` does that for lists.
 * - Whoever loads the file calls `tellDamage`, as `loadRecord` does: one warning a file, however often it is read.
 * - Damage is not kept: `TORVLoader` has the browser fetch such a file anew, for the next time that it is needed.
 *   So a reader that catches its own error notes it too.
 */
import type { BinaryReader } from '../../util/BinaryReader';

export const ENDS_EARLY = 'the file ends early';

/** The first fault of each file; later ones mostly follow from it. */
const faults = new WeakMap<BinaryReader, string>();
const told = new Set<string>();

export function noteDamage(file: BinaryReader, fault: string): void {
  if (!faults.has(file)) faults.set(file, fault);
}

export function damageOf(file: BinaryReader): string | undefined {
  return faults.get(file);
}

/** Unsigned numbers and texts read as empty past the end, so a file that was cut short must be asked about. */
export function isPastEnd(file: BinaryReader): boolean {
  return file.tell() > file.buffer.length;
}

/** For what is of no use unless all that was read so far is whole. */
export function refuseDamage(file: BinaryReader): void {
  const fault = damageOf(file) ?? (isPastEnd(file) ? ENDS_EARLY : undefined);
  if (fault) throw new RangeError(fault);
}

export function tellDamage(file: BinaryReader, path: string): void {
  const fault = damageOf(file);
  if (!fault || told.has(path)) return;
  told.add(path);
  console.warn(`${path} is damaged: ${fault}. What is sound of it is used.`);
}
