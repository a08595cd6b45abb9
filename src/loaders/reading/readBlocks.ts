import { BinaryReader } from '../../util/BinaryReader';
import { damageOf, ENDS_EARLY, isPastEnd, noteDamage, refuseDamage } from './damage';
import { readRecords } from './readRecords';

/**
 * Walks the block directory at the start of a zone file. Blocks may lie in any order. `read` gets each one alone, up
 * to where the next begins, so that a damaged block can't take its neighbour's bytes for its own.
 */
export function readBlocks(file: BinaryReader, read: (block: BinaryReader, type: number) => void): void {
  const directory = readRecords(file, file.readUint32(), () => ({
    type: file.readUint32(),
    offset: file.readUint32(),
  }));
  refuseDamage(file);
  const starts = [...new Set(directory.map(({ offset }) => offset))].sort((a, b) => a - b);
  const ends = new Map(starts.map((start, i) => [start, starts[i + 1]]));
  let bytesRead = 0;
  for (const { type, offset } of directory) {
    const block = new BinaryReader(file.buffer.buffer.slice(offset, ends.get(offset)));
    try {
      read(block, type);
    } catch (error) {
      if (!(error instanceof RangeError)) throw error;
      noteDamage(block, error.message);
    }
    const fault = damageOf(block) ?? (isPastEnd(block) && ENDS_EARLY);
    if (fault) noteDamage(file, `${fault} (block ${type})`);
    // An empty block shares its place with the next one, which is counted twice then
    bytesRead += block.buffer.length;
    if (bytesRead > 2 * file.buffer.length) throw new RangeError('the blocks of the file overlap');
  }
}
