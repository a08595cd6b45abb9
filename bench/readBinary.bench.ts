/*
 * Times BinaryReader against direct DataView calls on the same 20,000 records of ten bytes. Both
 * ways return the sum of what they read, so the reads have a result that is used.
 */
import { BinaryReader } from '#src/util/BinaryReader';
import type { Comparison } from './measure';

const RECORDS = 20_000;
const RECORD_BYTES = 10;

export default [
  {
    name: 'read records of a data file / a bare DataView loop',
    limit: 2,
    prepare() {
      // The typed array keeps each value modulo 256, so the bytes vary: index 37 gives 259, stored
      // as 3.
      const block = Uint8Array.from({ length: RECORDS * RECORD_BYTES }, (_, i) => i * 7).buffer;
      return {
        ours() {
          const reader = new BinaryReader(block);
          let sum = 0;
          for (let i = 0; i < RECORDS; i++) sum += reader.readUint16() + reader.readUint32() + reader.readInt32();
          return sum;
        },
        other() {
          const view = new DataView(block);
          let sum = 0;
          for (let at = 0; at < block.byteLength; at += RECORD_BYTES) {
            // The fields lie at 0, 2 and 6 and take 2 + 4 + 4 bytes, little-endian, which has to
            // add up to RECORD_BYTES.
            sum += view.getUint16(at, true) + view.getUint32(at + 2, true) + view.getInt32(at + 6, true);
          }
          return sum;
        },
      };
    },
  },
] satisfies Comparison[];
