import { ByteWriter } from './ByteWriter';

const END = 0;

/** A compiled Lua 4.0 script that defines nothing, for conversations without conditions or actions. */
export const EMPTY_SCRIPT = new ByteWriter()
  .text('\x1bLua\x40')
  // Byte order, then the sizes of the numbers and fields that follow, and a number to try them on.
  .bytes([1, 4, 4, 4, 32, 6, 9, 8])
  .f64(Math.PI * 1e7)
  // The main function: no source, line, parameters or variable arguments; one stack slot.
  .u32(0, 0, 0)
  .u8(0)
  .u32(1)
  // No locals, lines, strings, numbers and inner functions; one instruction.
  .u32(0, 0, 0, 0, 0)
  .u32(1, END)
  .toBytes();
