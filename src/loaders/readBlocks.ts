import type { BinaryReader } from '../util/BinaryReader';
import { readRecords, refuseCutFile } from './readRecords';

/**
 * Walks the block directory at the start of a zone file: `read` is called at the start of each block's body.
 * Blocks may lie in any order, but not on top of each other, which only a damaged file has.
 */
export function readBlocks(file: BinaryReader, read: (type: number) => void): void {
  const directory = readRecords(file, file.readUint32(), 8, () => ({
    type: file.readUint32(),
    offset: file.readUint32(),
  }));
  refuseCutFile(file);
  let bytesRead = 0;
  for (const { type, offset } of directory) {
    file.seek(offset);
    read(type);
    const size = file.tell() - offset;
    if (size > 0) refuseCutFile(file);
    bytesRead += size;
    if (bytesRead > file.buffer.length) throw new RangeError('the blocks of the file overlap');
  }
}
