import { ByteWriter } from '../ByteWriter';

/** A block's type, and what writes its body. */
export type Block = [type: number, write: (out: ByteWriter) => unknown];

/** Writes a directory of blocks, and the blocks behind it. */
export function writeBlocks(blocks: readonly Block[]): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter().u32(blocks.length);
  for (const [type] of blocks) out.u32(type, 0);
  blocks.forEach(([, write], i) => {
    out.setU32(8 + 8 * i, out.length);
    write(out);
  });
  return out.toBytes();
}
