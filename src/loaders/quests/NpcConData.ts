import { BinaryReader } from '../../util/BinaryReader';
import { checkCount } from '../reading/readRecords';

export const MESSAGE_TYPE = { CLOSE: 0, NEXT_MESSAGE: 1, SHOW_MESSAGE: 2, PLAYER_SELECT: 3, JUMP_SELECT: 4 } as const;

/** What an NPC says or the player may answer. */
export interface ConMessage {
  id: number;
  /** A `MESSAGE_TYPE`. */
  type: number;
  /** The menu that the message leads to. */
  value: number;
  /** Names of the script's functions; empty for none. */
  condition: string;
  action: string;
  /** Row of the conversation language table. */
  stringId: number;
}

export interface ConMenu {
  messages: ConMessage[];
}

const EVENT_FUNCTIONS = 16;
const NAME_WIDTH = 32;
const MESSAGE_SIZE = 80;
const MENU_HEADER = 8;
const LUA_SIGNATURE = '\x1bLua';

/** An NPC's conversation (CON): menus of messages, and the compiled script whose functions they name. */
export class NpcConData {
  /** Null where the event has no function. */
  readonly eventFunctions: (string | null)[];
  readonly initialMessages: ConMessage[];
  readonly menus: ConMenu[];
  readonly scriptBinary: Uint8Array<ArrayBuffer>;

  constructor(rh: BinaryReader) {
    const mask = rh.readUint16();
    this.eventFunctions = Array.from({ length: EVENT_FUNCTIONS }, (_, event) => {
      const name = rh.readStrLen(NAME_WIDTH);
      return (mask >> event) & 1 ? name : null;
    });
    rh.skip(2);

    const file = new ScrambledFile(rh);
    const [conversation, script, messageCount, messageTable, menuCount, menuTable] = file.words(rh.tell(), 6);
    this.initialMessages = file
      .entries(conversation + messageTable, messageCount)
      .map((offset) => file.readMessage(offset, 0));
    this.menus = file.entries(conversation + menuTable, menuCount).map((offset) => file.readMenu(offset));
    this.scriptBinary = file.readScript(script);
  }

  /** Takes the opened file, whose first bytes its caller has looked at. */
  static load(rh: BinaryReader, callback: (data: NpcConData) => void): NpcConData {
    const data = new NpcConData(rh);
    callback(data);
    return data;
  }
}

/**
 * The file's scrambled parts: an exclusive or with one byte, for each menu and for the script. The byte is the low one
 * of either of two counts; the one that makes sense of the data is taken.
 */
class ScrambledFile {
  readonly #bytes: Uint8Array<ArrayBuffer>;
  readonly #view: DataView;
  readonly #rh: BinaryReader;
  #messagesLeft: number;

  constructor(rh: BinaryReader) {
    this.#rh = rh;
    this.#bytes = rh.buffer;
    this.#view = rh.view;
    this.#messagesLeft = rh.buffer.length / 4;
  }

  words(at: number, count: number): number[] {
    return Array.from({ length: count }, (_, index) => this.#view.getUint32(at + 4 * index, true));
  }

  /** A table of offsets from its own beginning. */
  entries(table: number, count: number): number[] {
    this.#rh.seek(table);
    checkCount(this.#rh, count, 4);
    return this.words(table, count).map((offset) => table + offset);
  }

  readMenu(at: number): ConMenu {
    const [size, count] = this.words(at, 2);
    this.#messagesLeft -= count;
    if (this.#messagesLeft < 0) throw new RangeError(`A menu of ${count} messages can't lie in the file`);
    const stored = this.words(at + MENU_HEADER, count);
    for (const key of [count & 0xff, size & 0xff]) {
      // The wrong byte sets the offsets' high bits, far beyond any file.
      const offsets = stored.map((offset) => at + ((offset ^ repeated(key)) >>> 0));
      const fit = offsets.every((offset) => offset + MESSAGE_SIZE <= this.#bytes.length);
      if (fit) return { messages: offsets.map((offset) => this.readMessage(offset, key)) };
    }
    throw new Error(`The messages of the menu at ${at} lie outside the file`);
  }

  readMessage(at: number, key: number): ConMessage {
    const word = (offset: number) => this.#view.getUint32(at + offset, true) ^ repeated(key);
    return {
      id: word(0) >>> 0,
      type: word(4) >>> 0,
      value: word(8),
      condition: this.#readName(at + 12, key),
      action: this.#readName(at + 12 + NAME_WIDTH, key),
      stringId: word(12 + 2 * NAME_WIDTH) >>> 0,
    };
  }

  readScript(at: number): Uint8Array<ArrayBuffer> {
    const [size] = this.words(at, 1);
    const start = at + 4;
    if (start + size > this.#bytes.length) throw new RangeError(`A script of ${size} bytes passes the file's end`);
    if (size === 0) return new Uint8Array();
    for (const key of [size & 0xff, this.#bytes.length & 0xff]) {
      const script = this.#bytes.slice(start, start + size).map((byte) => byte ^ key);
      if (new BinaryReader(script.buffer).readStrLen(LUA_SIGNATURE.length) === LUA_SIGNATURE) return script;
    }
    throw new Error('The script is no compiled Lua');
  }

  #readName(at: number, key: number): string {
    const name = this.#bytes.slice(at, at + NAME_WIDTH).map((byte) => byte ^ key);
    return new BinaryReader(name.buffer).readStrLen(NAME_WIDTH);
  }
}

/** The key in all four bytes of a word. */
function repeated(key: number): number {
  return key * 0x01010101;
}

declare global {
  var NpcConData: typeof import('./NpcConData').NpcConData;
}
globalThis.NpcConData = NpcConData;
