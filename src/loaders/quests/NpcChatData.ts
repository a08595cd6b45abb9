/*
 * Turns a binary conversation into a list of instructions, string tables by language and Lua
 * source. `load` reads the 8-byte magic and passes the reader on to the constructor, which takes
 * block after block until the end block. The table of operands drives the reading of instructions,
 * so their layout is defined in one place. Another format is reported through the same callback
 * path as a result, while bytes that make no sense inside a block throw.
 */
import type { BinaryReader } from '../../util/BinaryReader';
import { enumToName } from '../../util/debug/enumToName';
import { ENDS_EARLY, isPastEnd, noteDamage, refuseDamage } from '../reading/damage';
import { loadRecord } from '../reading/loadRecord';
import { readRecords } from '../reading/readRecords';
import type { FailureCallback } from '../types';
import { CXEBLOCKTYPE, CXEINSTYPE } from './chatCodes';

/**
 * The optional fields are present only where `OPERANDS` lists them for the type.
 */
export interface Instruction {
  type: number;
  /** Its name in `CXEINSTYPE`. */
  typeName: string;
  jumpTarget?: number;
  condValue?: number;
  stringId?: number;
  optionId?: number;
  luaFuncName?: string;
  qsdTriggerName?: string;
}

/** The operands of each instruction, in the order in which they are stored. */
export const OPERANDS: Readonly<Record<number, readonly Exclude<keyof Instruction, 'type' | 'typeName'>[]>> = {
  [CXEINSTYPE.NOP]: [],
  [CXEINSTYPE.CLOSE]: [],
  [CXEINSTYPE.JUMP]: ['jumpTarget'],
  [CXEINSTYPE.JUMPIF]: ['condValue', 'jumpTarget'],
  [CXEINSTYPE.SETMESSAGE]: ['stringId'],
  [CXEINSTYPE.SETOPTION]: ['optionId', 'stringId'],
  [CXEINSTYPE.CLEAROPTIONS]: [],
  [CXEINSTYPE.OPTCONDITION]: [],
  [CXEINSTYPE.LUACONDITION]: ['luaFuncName'],
  [CXEINSTYPE.QSDCONDITION]: ['qsdTriggerName'],
  [CXEINSTYPE.LUAACTION]: ['luaFuncName'],
  [CXEINSTYPE.QSDACTION]: ['qsdTriggerName'],
};

/**
 * One character shorter than the 8 bytes that `load` reads for it.
 */
const MAGIC = 'CXE1000';

/** A precompiled conversation: a small program with its strings and the Lua source that it calls. */
export class NpcChatData {
  /**
   * Grows with each instruction block, in file order.
   */
  readonly instructions: Instruction[] = [];
  /** By language, then by number. */
  readonly strings = new Map<string, Map<number, string>>();
  /**
   * Stays empty without a Lua block; a later block replaces an earlier one.
   */
  luaData = '';

  /** Reads what follows the magic. */
  constructor(reader: BinaryReader) {
    // Half a program would do something else than the whole.
    while (this.#readBlock(reader)) refuseDamage(reader);
    // A file that ends its blocks properly but holds no instruction is no conversation either.
    if (this.instructions.length === 0) refuseDamage(reader);
    if (isPastEnd(reader)) noteDamage(reader, ENDS_EARLY);
  }

  static load(path: string, callback: (data: NpcChatData) => void, errorCallback?: FailureCallback): void {
    const read = (reader: BinaryReader) => {
      const magic = reader.readStrLen(8);
      // The error is returned, not thrown, so that `answer` can decide where it goes.
      return magic === MAGIC ? new NpcChatData(reader) : unsupported(magic, path);
    };
    // Receives either outcome of `read`. An unsupported format must not reach the data callback;
    // with nobody listening for errors it becomes a console warning.
    const answer = (data: NpcChatData | Error) => {
      if (data instanceof NpcChatData) callback(data);
      else if (errorCallback) errorCallback(data);
      else console.warn(data.message);
    };
    loadRecord(path, read, answer, errorCallback);
  }

  /** Blocks are read by their own counts, whatever length they state. */
  #readBlock(reader: BinaryReader): boolean {
    const type = reader.readUint16();
    // Passes over the stated length, which nothing here uses.
    reader.skip(4);
    switch (type) {
      case CXEBLOCKTYPE.END:
        return false;
      case CXEBLOCKTYPE.INSTRUCTIONS:
        for (const instruction of readRecords(reader, reader.readUint32(), readInstruction)) {
          // Appending lets several blocks form one program.
          this.instructions.push(instruction);
        }
        return true;
      case CXEBLOCKTYPE.STRINGS: {
        const language = reader.readUint32Str();
        // A second block for the same language replaces the first table; within a table the last
        // text of a repeated number stays.
        this.strings.set(language, new Map(readRecords(reader, reader.readUint32(), readString)));
        return true;
      }
      case CXEBLOCKTYPE.LUADATA:
        this.luaData = reader.readUint32Str();
        return true;
      default:
        // Since the stated length is not relied on, there is no known place to go on from after an
        // unknown block.
        throw new Error('Unexpected CXE block type.');
    }
  }
}

/**
 * The pair goes straight into a Map, and its parts are evaluated in stored order: number, then
 * text.
 */
function readString(reader: BinaryReader): [id: number, text: string] {
  return [reader.readUint32(), reader.readUint32Str()];
}

function readInstruction(reader: BinaryReader): Instruction {
  const type = reader.readUint16();
  const operands = OPERANDS[type];
  // Without its operands the size of an instruction is unknown, and so is the start of the next.
  if (!operands) throw new Error('Unexpected CXE instruction type.');
  const instruction: Instruction = { type, typeName: enumToName(CXEINSTYPE, type) };
  // The table's order is the byte order: a JUMPIF takes `condValue` and then `jumpTarget`, 10
  // bytes with its type.
  for (const name of operands) {
    if (name === 'luaFuncName' || name === 'qsdTriggerName') instruction[name] = reader.readUint32Str();
    else instruction[name] = reader.readUint32();
  }
  return instruction;
}

/**
 * Builds the error without throwing it; `load` passes it on as an answer.
 */
function unsupported(magic: string, path: string): Error {
  return new Error(
    `Unsupported conversation format (got \`${magic}\`, expected ${MAGIC}) in \`${path}\` -- ` +
      'raw .CON files need a converter the client does not have yet.',
  );
}

declare global {
  var NpcChatData: typeof import('./NpcChatData').NpcChatData;
}
// Makes the class reachable without an import, as declared above.
globalThis.NpcChatData = NpcChatData;
