import { MODIFY_ITEM_REFINE_SUCCESS } from '#src/constants/serverCodes';
import { type Part, pad, skipRest, tail, times, u8, u16, u32, when } from '../../fields';
import { push, request } from '../../PacketType';
import { slotUpdates } from '../values/slotUpdates';

// What the player asks for. Every slot is a place of the servers' item array, 0 for none.

export const craft = request(0x7af, {
  _zero: pad(2),
  itemType: u8,
  itemNo: u16,
  slots: times(4, u16),
  _protection: tail(2, { protectSlot: u16 }),
});

const tool = { toolSlot: u8, _zero: pad(1), itemSlot: u8 };
export const insertGem = request(0x7bc, 0x01, { itemSlot: u8, gemSlot: u8 });
export const openChest = request(0x7bc, 0x02, tool);
export const disassemble = request(0x7bc, 0x03, tool);
export const refine = request(0x7bc, 0x05, { ...tool, materialSlots: times(4, u8), materialCounts: times(4, u16) });
export const drill = request(0x7bc, 0x06, tool);
export const degem = request(0x7bc, 0x08, tool);
export const degemPerfect = request(0x7bc, 0x09, tool);

/** For the players nearby: bits 0 to 4 the item's type, bits 5 to 23 its number, bits 24 to 31 what they see. */
export const modificationDone = request(0x7d8, { payload: u32 });

// What the server tells

/** The marker of a material that wasn't touched. */
export const MATERIAL_KEPT = 0x99a0;

export const craftResult = push(0x7af, {
  result: u8,
  newSlot: u16,
  markers: times(4, u16),
  _filler: pad(8),
  _made: when('result', 0, { head: u32, data: u32, _zeros: pad(6) }),
  _rest: skipRest,
});

/** A code when a craft was refused before the roll, else what to show for someone's finished one. */
const news: Part<{ code?: number; payload?: number }> = {
  readInto(packet, record) {
    const left = packet.dataLength - packet.readPos;
    if (left >= 4) record.payload = packet.readUint32();
    else if (left === 2) record.code = packet.readUint8();
    skipRest.read(packet);
  },
  writeFrom(packet, { code, payload }) {
    if (code === undefined) packet.addUint32((payload ?? 0) as number);
    else packet.addUint16(code as number);
  },
};
export const modificationNews = push(0x7d8, { objectIdx: u16, _news: news });

export const modificationResult = push(0x7bc, {
  result: u8,
  updates: slotUpdates,
  _gauge: when('result', MODIFY_ITEM_REFINE_SUCCESS, { _old: tail(1, { _gauge: pad(11) }) }),
});
