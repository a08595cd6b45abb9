/*
 * Writes a conversation as a chain of blocks: the instructions, one block of strings for each
 * language, the Lua data and an empty end block. Each goes through writeBlock, which puts type and
 * length in front of whatever its callback appends.
 */
import { CXEBLOCKTYPE } from '#src/loaders/quests/chatCodes';
import { type Instruction, type NpcChatData, OPERANDS } from '#src/loaders/quests/NpcChatData';
import { ByteWriter } from '../ByteWriter';

type ChatSource = Pick<NpcChatData, 'strings' | 'luaData'> & { instructions: Omit<Instruction, 'typeName'>[] };

/** Encodes a precompiled conversation (CXE1000). */
export function encodeChat({ instructions, strings, luaData }: ChatSource): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter().str('CXE1000');
  writeBlock(out, CXEBLOCKTYPE.INSTRUCTIONS, () => {
    out.u32(instructions.length);
    for (const instruction of instructions) {
      out.u16(instruction.type);
      // OPERANDS fixes which operands a type has and in what order; one that the instruction lacks
      // is written as 0.
      for (const name of OPERANDS[instruction.type]) {
        const operand = instruction[name] ?? 0;
        if (typeof operand === 'string') out.u32Str(operand);
        else out.u32(operand);
      }
    }
  });
  for (const [language, texts] of strings) {
    writeBlock(out, CXEBLOCKTYPE.STRINGS, () => {
      out.u32Str(language).u32(texts.size);
      for (const [id, text] of texts) out.u32(id).u32Str(text);
    });
  }
  writeBlock(out, CXEBLOCKTYPE.LUADATA, () => out.u32Str(luaData));
  writeBlock(out, CXEBLOCKTYPE.END, () => {});
  return out.toBytes();
}

/**
 * The length is known only after the body, so a 0 holds its place and is overwritten. For a block
 * at 0 with a body of 10 bytes, length is 2, start is 6, and 16 - 6 = 10 is stored.
 */
function writeBlock(out: ByteWriter, type: number, writeBody: () => void): void {
  const length = out.u16(type).length;
  const start = out.u32(0).length;
  writeBody();
  out.setU32(length, out.length - start);
}
