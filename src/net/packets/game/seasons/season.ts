import { bool, type Field, list, type Part, str, tail, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const QUEST_OP = { ASK: 0, ACCEPT: 1, CLAIM: 2 } as const;
export const EXCHANGE_OP = { LIST: 0, BUY: 1 } as const;

// From 10 on they are refusals.
export const QUEST_RESULT = {
  ...({ STATE: 0, ACCEPTED: 1, PROGRESS: 2, CLAIMED: 3 } as const),
  ...({ NOT_RUNNING: 10, TOO_FAR: 11, ALREADY: 12, NOT_DONE: 13, NOT_ACTIVE: 14, FAILED: 15 } as const),
};
export const EXCHANGE_RESULT = {
  LIST: 0,
  BOUGHT: 1,
  POOR: 10,
  TOO_FAR: 11,
  NO_ROOM: 12,
  UNKNOWN: 13,
  FAILED: 15,
} as const;

export const seasonRequestState = request(0x835, 0x01, {});
export const seasonQuest = request(0x835, 0x03, { eventId: u8, op: u8 });
export const seasonExchange = request(0x835, 0x04, { eventId: u8, op: u8, _item: tail(2, { itemNo: u16 }) });
export const seasonBoard = request(0x835, 0x05, { eventId: u8 });

/** A total of points that isn't told. */
export const POINTS_UNKNOWN = 0xffffffff;

/** Points are only in the answer to a player's own question. */
export const seasonState = push(0x835, 0x01, {
  personal: bool,
  events: list(u8, { id: u8, running: bool, map: u16, points: u32, perKill: u32 }),
});
export const seasonPoints = push(0x835, 0x02, { id: u8, total: u32, gained: u32 });
export const seasonQuestState = push(0x835, 0x03, {
  id: u8,
  result: u8,
  active: bool,
  kills: u16,
  need: u16,
  reward: u16,
  running: bool,
});

export interface Reward {
  itemType: number;
  itemNo: number;
  cost: number;
  /** Comes with the contents below. */
  isBox?: boolean;
  setItems?: { itemType: number; itemNo: number }[];
}

const rewards: Field<Reward[]> = list(u8, { itemType: u16, itemNo: u16, cost: u32 });
const contents = list(u8, { itemType: u8, itemNo: u16 }, 3);
/** What is in each reward that is a box, behind all of them. */
const boxes: Part<object> = {
  readInto(packet, record) {
    for (const reward of record.rewards as Reward[]) {
      if (packet.isReadEof()) return;
      const isBox = packet.getUint8(packet.readPos) > 0;
      const setItems = contents.read(packet);
      if (isBox) Object.assign(reward, { isBox, setItems });
    }
  },
  writeFrom(packet, record) {
    for (const { setItems } of (record.rewards ?? []) as Reward[]) contents.write(packet, setItems ?? []);
  },
  wanted: (record) => ((record.rewards ?? []) as Reward[]).some(({ isBox }) => isBox),
};
/** The item is the reward just bought or refused; zeros for a list. */
export const seasonRewards = push(0x835, 0x04, {
  id: u8,
  result: u8,
  balance: u32,
  itemType: u16,
  itemNo: u16,
  rewards,
  _boxes: boxes,
});
export const seasonRanks = push(0x835, 0x05, {
  id: u8,
  ok: bool,
  total: u16,
  myRank: u16,
  myPoints: u32,
  rows: list(u8, { rank: u16, points: u32, name: str }),
});
