/*
 * Exercises the crafting requests and replies against an offline client: send collects the packets
 * a call produces, and hear feeds in a packet and returns the events it raises. The replies don't
 * name their request, so the tests check the state the client keeps between the two: what was
 * sent, when it was sent, and when it is cleared.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '../../constants/items';
import * as codes from '../../constants/serverCodes';
import { craftResult, modificationNews, modificationResult } from '../packets/game/craft';
import { encodePackedItem } from '../packets/values/packedItem';
import { TorvPacket } from '../TorvPacket';
import { offlineClient } from '../testing/offlineClient';

const KEPT = 0x99a0;
const FIRST = { slot: 20, amount: 2 };
const THIRD = { slot: 22, amount: 5 };

// The client times its open requests with performance.now, so the fake clock must drive that too
// for the expiry step below to work.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * Only the head is kept, because the gem case sends a data word of 0 and expects a quantity of 1.
 */
const GEM = encodePackedItem({ itemType: ITEMTYPE.GEM, itemNo: 305 })[0];
const SWORD = encodePackedItem({ itemType: ITEMTYPE.WEAPON, itemNo: 8 });

// A marker counts only where an ingredient was sent. In the first row 0x1234 stands at the empty
// second position, so nothing is consumed and the failure is a protected one. In the second,
// 0x1111 and 0x2222 differ from KEPT, so FIRST and THIRD are spent.
test.each([
  [
    'fails under protection',
    { itemType: ITEMTYPE.WEAPON, protectSlot: 30 },
    { result: 1, markers: [KEPT, 0x1234, KEPT, KEPT] },
    { result: 1, consumed: [], protectedFailure: true, newItem: null },
  ],
  [
    'fails and burns its materials',
    { itemType: ITEMTYPE.WEAPON, protectSlot: 30 },
    { result: 1, markers: [0x1111, KEPT, 0x2222, KEPT] },
    { result: 1, consumed: [FIRST, THIRD], protectedFailure: false, newItem: null },
  ],
  [
    'makes a sword',
    { itemType: ITEMTYPE.WEAPON },
    { result: 0, newSlot: 12, markers: [1, 1, 1, 1], head: SWORD[0], data: SWORD[1] },
    { result: 0, newItem: expect.objectContaining({ location: ITEMLOC.INVENTORY, slotNo: 0 }) },
  ],
  [
    'makes a gem whose stack reads 0',
    { itemType: ITEMTYPE.GEM },
    { result: 0, newSlot: 13, markers: [1, 1, 1, 1], head: GEM, data: 0 },
    {
      result: 0,
      newItem: { location: ITEMLOC.INVENTORY, slotNo: 1, item: expect.objectContaining({ itemNo: 305, quantity: 1 }) },
    },
  ],
])('a craft %s', (_name, { itemType, protectSlot }: { itemType: number; protectSlot?: number }, reply, record) => {
  const { hear, send } = offlineClient();
  const [request] = send((client) => client.craft(itemType, 8, [FIRST, null, THIRD, null], protectSlot));
  // A protection slot adds two bytes to the request; without one the field is left out, not sent
  // as 0.
  expect(request.dataLength).toBe(protectSlot ? 15 : 13);
  expect(hear(craftResult.build(reply))).toEqual([['craft_result', expect.objectContaining(record)]]);
});

test('a reply belongs to the one request that is open', () => {
  const { client, hear, send } = offlineClient();
  const tag = () => hear(modificationResult.build({ result: codes.MODIFY_ITEM_DRILL_FAILED }))[0][1];

  // The first call returns true, so the second is tried as well, but it is refused while the first
  // is open: one packet in all.
  expect(send((each) => each.modifyItemDegemPerfect(20, 21) && each.modifyItemDrill(22, 23))).toHaveLength(1);
  expect(tag()).toMatchObject({ action: 'degem' });
  // The first reply cleared the pending action, so a second has nothing to be matched with.
  expect(tag()).toMatchObject({ action: null });

  // The server drops a disassembly that can't be paid without a word
  expect(client.modifyItemDisassemble(20)).toBe(true);
  // Ten seconds exceed the 8000 ms of ANSWER_MS, so the unanswered request no longer blocks the
  // drill.
  vi.advanceTimersByTime(10_000);
  expect(client.modifyItemDrill(22, 23)).toBe(true);
  expect(tag()).toMatchObject({ action: 'drill' });

  expect(client.craft(1, 1, [FIRST])).toBe(true);
  expect(client.craft(1, 2, [THIRD])).toBe(false);
  // News that carries a code closes the open craft just as a result does.
  hear(modificationNews.build({ code: codes.CRAFT_STATUS_NO_SKILL }));
  expect(client.craft(1, 2, [THIRD])).toBe(true);
});

test.each([
  [2, 'craft_status'],
  [3, undefined],
  [4, 'modify_item_done'],
])('news with %i bytes behind the character are %s', (bytes, event) => {
  const packet = new TorvPacket(modificationNews.cmd);
  // The object index takes the first 2 bytes; 2 more are read as a code, 4 as a payload, and 3 as
  // neither, which raises no event.
  packet.dataLength = 2 + bytes;
  expect(offlineClient().hear(packet)[0]?.[0]).toBe(event);
});
