/*
 * Lays out a conversation as a mask and names of event functions, a header of six numbers, the
 * initial messages, the menus and the script. Header fields are filled in as each section's place
 * becomes known, so sections must be written in this order. Menus and script are XORed with a key
 * that the caller's rule picks from a count and a size.
 */
import type { ConMenu, ConMessage, NpcConData } from '#src/loaders/quests/NpcConData';
import { ByteWriter } from '../ByteWriter';

const NAME_WIDTH = 32;
const MENU_HEADER = 8;
const MESSAGE_SIZE = 80;

/** Which of its two counts scrambles a menu or script; readers find out by themselves. */
export type KeyRule = (count: number, size: number) => number;

/** Encodes an NPC's conversation (CON), with its script already compiled. */
export function encodeConversation(
  { eventFunctions, initialMessages, menus, scriptBinary }: Pick<NpcConData, keyof NpcConData>,
  chooseKey: KeyRule = (count) => count,
): Uint8Array<ArrayBuffer> {
  // Bit n is set where function n has a name: a list of name, null, name gives 1 + 4 = 5. A null
  // still takes up its name field below.
  const out = new ByteWriter().u16(
    eventFunctions.reduce((mask, name, bit) => mask | (Number(name !== null) << bit), 0),
  );
  for (const name of eventFunctions) out.strLen(name ?? '', NAME_WIDTH);
  out.zeros(2);

  const header = out.length;
  // This is the position after the 24 header bytes. The offsets of messages and menus count from
  // here, those of the conversation and the script from the start of the file.
  const conversation = out.zeros(24).length;
  out.setU32(header, conversation);
  out.setU32(header + 8, initialMessages.length).setU32(header + 12, out.length - conversation);
  writeTable(out, initialMessages, (message) => out.bytes(encodeMessage(message)));
  out.setU32(header + 16, menus.length).setU32(header + 20, out.length - conversation);
  writeTable(out, menus, (menu) => out.bytes(encodeMenu(menu, chooseKey)));

  out.setU32(header + 4, out.length);
  // The 4 is the script's length field, which isn't written yet but belongs to the size.
  const fileSize = out.length + 4 + scriptBinary.length;
  return out
    .u32(scriptBinary.length)
    .bytes(scramble(scriptBinary, chooseKey(scriptBinary.length, fileSize)))
    .toBytes();
}

/** Offsets from the table's own beginning, then what they point to. */
function writeTable<T>(out: ByteWriter, items: readonly T[], write: (item: T) => void): void {
  const table = out.length;
  out.zeros(4 * items.length);
  items.forEach((item, index) => {
    out.setU32(table + 4 * index, out.length - table);
    write(item);
  });
}

function encodeMenu({ messages }: ConMenu, chooseKey: KeyRule): Uint8Array {
  // Offsets count from the menu's start, header included. With two messages the first lies at 8 +
  // 8 = 16 and the second at 96.
  const first = MENU_HEADER + 4 * messages.length;
  const body = new ByteWriter().u32(...messages.map((_, index) => first + MESSAGE_SIZE * index));
  for (const message of messages) body.bytes(encodeMessage(message));
  const size = MENU_HEADER + body.length;
  const key = chooseKey(messages.length, size);
  // Size and count stay unscrambled, since the key is derived from them.
  return new ByteWriter().u32(size, messages.length).bytes(scramble(body.toBytes(), key)).toBytes();
}

/**
 * The fields must add up to MESSAGE_SIZE, on which the menu offsets rely: 12 + 32 + 32 + 4 = 80.
 */
function encodeMessage({ id, type, value, condition, action, stringId }: ConMessage): Uint8Array {
  const out = new ByteWriter().u32(id, type, value);
  return out.strLen(condition, NAME_WIDTH).strLen(action, NAME_WIDTH).u32(stringId).toBytes();
}

/**
 * Just the low byte of the key counts, so 300 works as 44. A second pass with the same key
 * restores the bytes.
 */
function scramble(bytes: Uint8Array, key: number): Uint8Array {
  return bytes.map((byte) => byte ^ (key & 0xff));
}
