import { QUEST_CONDITION } from '#src/constants/QUEST_CONDITION';
import * as codes from '#src/constants/serverCodes';
import type { QuestAction, QuestCondition } from '#src/loaders/quests/QuestLogicData';
import * as packets from '#src/net/packets/game/quests';
import { triggerChain } from '../../data/openWorld';
import { emptyQuest } from '../../makeCharacter';
import { serve } from '../../PacketServer';
import type { Player, ZoneFamily } from '../types';

/** Switches lie eight to a byte. */
const switchAt = (id: number) => ({ byte: id >> 3, mask: 1 << (id & 7) });

function holds({ character, zones, zoneNo }: Player, { type, ...operands }: QuestCondition): boolean {
  const { quests, vars } = character.quests;
  switch (type) {
    case QUEST_CONDITION.HAS_QUEST:
      return quests.some(({ id }) => id === operands.questID);
    case QUEST_CONDITION.AT_NPC:
      return [...zones.villagers.values()].some((each) => each.npcNo === operands.npcNo && each.zoneNo === zoneNo);
    case QUEST_CONDITION.SWITCH_IS: {
      const { byte, mask } = switchAt(Number(operands.id));
      return Boolean(vars.switches[byte] & mask) === Boolean(operands.op);
    }
    default:
      return true;
  }
}

/** False when there is no room for another quest. */
function act({ character }: Player, action: QuestAction): boolean {
  const { quests, vars } = character.quests;
  if (action.type === 'addQuest') {
    const free = quests.find(({ id }) => id === 0);
    if (free) free.id = action.questID;
    return free !== undefined;
  }
  if (action.type === 'setSwitch') {
    const { byte, mask } = switchAt(action.id);
    vars.switches[byte] = action.value ? vars.switches[byte] | mask : vars.switches[byte] & ~mask;
  }
  return true;
}

function trigger(player: Player, hash: number): boolean {
  const chain = triggerChain(hash);
  const passing = chain.find(({ conditions }) => conditions.every((condition) => holds(player, condition)));
  return passing?.actions.every((action) => act(player, action)) ?? false;
}

/** Those behind it move up. */
function abandon({ character }: Player, slot: number): boolean {
  const { quests } = character.quests;
  if (!quests[slot]?.id) return false;
  const [{ id }] = quests.splice(slot, 1);
  quests.push(emptyQuest());
  character.quests.items = character.quests.items.filter(({ quest }) => quest !== id);
  return true;
}

/** The steps of quests are taken here; the client only asks for them. */
export const quests: ZoneFamily = {
  greet: (player) => player.push(packets.firstQuestState, { state: player.character.quests }),

  answers: [
    serve(packets.questRequest, (player: Player, { type, slot, hash }) => {
      const answer = (result: number) =>
        player.push(packets.questReply, { result, questSlot: slot, triggerHash: hash });
      let isDone = false;
      if (type === codes.TYPE_QUEST_REQ_DEL) {
        isDone = abandon(player, slot);
        answer(isDone ? codes.RESULT_QUEST_REPLY_DEL_SUCCESS : codes.RESULT_QUEST_REPLY_DEL_FAILED);
      } else if (type === codes.TYPE_QUEST_REQ_DO_TRIGGER) {
        isDone = trigger(player, hash);
        answer(isDone ? codes.RESULT_QUEST_REPLY_TRIGGER_SUCCESS : codes.RESULT_QUEST_REPLY_TRIGGER_FAILED);
      } else answer(codes.RESULT_QUEST_REPLY_ADD_FAILED);
      if (isDone) player.push(packets.newQuestState, { state: player.character.quests });
    }),
  ],
};
