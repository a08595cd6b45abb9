import { as, i16, list, pad, record, skipRest, tail, times, u8, u16, u32 } from '../../fields';
import { push, request } from '../../PacketType';
import { COMMAND } from '../../protocol';
import { type Item, packedItem } from '../values/packedItem';

/** By the `TYPE_QUEST_REQ` codes; the hash of a trigger's name, or a quest's number. */
export const questRequest = request(0x730, { type: u8, slot: u8, hash: u32 });
/** By the `RESULT_QUEST_REPLY` codes. */
export const questReply = push(0x730, { result: u8, questSlot: u8, triggerHash: u32 });

/** One slot of the quest log; number 0 leaves it empty. */
export interface QuestSlot {
  id: number;
  /** Time left as the state was read, in tens of seconds; 0 for as long as one likes. */
  expiryTime: number;
  /** Then, by the client's clock in milliseconds. */
  expiryReadAt?: number;
  vars: number[];
  /** Eight to a byte. */
  switches: number[];
}

export interface QuestState {
  vars: { episode: number[]; job: number[]; planet: number[]; union: number[]; switches: number[] };
  quests: QuestSlot[];
  /** In the order of the quests. */
  items: { quest: number; item: Item }[];
}

const QUESTS = 10;
const ITEMS_PER_QUEST = 6;
export const WISH_SLOTS = 30;
const PACKED_ITEM_SIZE = 8;

const layout = record({
  episode: times(5, i16),
  job: times(3, i16),
  planet: times(7, i16),
  union: times(10, i16),
  quests: times(QUESTS, {
    id: u16,
    expiryTime: u32,
    vars: times(10, i16),
    switches: times(4, u8),
    items: times(ITEMS_PER_QUEST, { item: packedItem, _reserved: pad(6) }),
  }),
  switches: times(64, u8),
});

/** Log, variables and quest items come all at once, after every change. */
const questState = as(
  layout,
  ({ quests, ...vars }): QuestState => ({
    vars,
    quests: quests.map(({ items, ...quest }) => quest),
    items: quests.flatMap(({ id, items }) => items.flatMap(({ item }) => (id && item ? [{ quest: id, item }] : []))),
  }),
  (state) => ({ ...(state?.vars as QuestState['vars']), quests: withItems(state) }),
);

function withItems({ quests = [], items = [] }: Partial<QuestState> = {}) {
  let next = 0;
  return quests.map((quest) => {
    const first = next;
    while (items[next]?.quest === quest.id && next - first < ITEMS_PER_QUEST) next++;
    return { ...quest, items: items.slice(first, next) };
  });
}

/** The only time that the item mall's wish list is told. */
export const firstQuestState = push(0x71b, {
  state: questState,
  _wishes: tail(WISH_SLOTS * PACKED_ITEM_SIZE, { wishes: times(WISH_SLOTS, packedItem) }),
  _rest: skipRest,
});
export const newQuestState = push(0x723, { state: questState, _rest: skipRest });

/** By the `RESULT_QUEST_REWARD` codes. */
export const questItemReward = push(COMMAND.questItemReward, {
  result: u8,
  questItem: record({ quest: u16, item: packedItem }),
});
export const questCompletion = push(COMMAND.questCompletionData, {
  dailyLog: record({ dailyQuests: u16, quests: list(u8, u16) }),
});
/** Something has died whose death may move a quest on. */
export const questKill = push(0x731, { triggerHash: u32 });
