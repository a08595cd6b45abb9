import * as codes from '#src/constants/serverCodes';
import { timeLeftOf } from '#src/gamedata/quests/QuestData';
import * as packets from '#src/net/packets/game/quests';
import { serve } from '../../PacketServer';
import { canCarryOut, carryOut, removeQuest } from '../rules/quests/questActions';
import { linksFor } from '../rules/quests/questKills';
import { judge, questStateOf } from '../rules/quests/questLog';
import type { Player, ZoneFamily } from '../types';

const tellState = (player: Player) => player.push(packets.newQuestState, { state: questStateOf(player) });

/** The first link whose conditions hold is the one that is meant. */
function stepOf(player: Player, hash: number) {
  for (const link of linksFor(player, hash)) {
    const passed = judge(player, link);
    if (passed) return canCarryOut(player, link.actions) ? { actions: link.actions, questID: passed.questID } : null;
  }
  return null;
}

/** The steps of quests are taken here; the client only asks for them. Each answer goes before the new state. */
export const quests: ZoneFamily = {
  greet: (player) =>
    player.push(packets.firstQuestState, { state: questStateOf(player), wishes: player.character.wishes }),

  answers: [
    serve(packets.questRequest, (player, { type, slot, hash }) => {
      const answer = (result: number) =>
        player.push(packets.questReply, { result, questSlot: slot, triggerHash: hash });
      if (type === codes.TYPE_QUEST_REQ_DEL) {
        if (!removeQuest(player, slot)) return answer(codes.RESULT_QUEST_REPLY_DEL_FAILED);
        answer(codes.RESULT_QUEST_REPLY_DEL_SUCCESS);
      } else if (type === codes.TYPE_QUEST_REQ_DO_TRIGGER) {
        const step = stepOf(player, hash);
        if (!step) return answer(codes.RESULT_QUEST_REPLY_TRIGGER_FAILED);
        answer(codes.RESULT_QUEST_REPLY_TRIGGER_SUCCESS);
        carryOut(player, step.actions, step.questID);
      } else return answer(codes.RESULT_QUEST_REPLY_ADD_FAILED);
      tellState(player);
    }),
  ],

  /** The client's checks read a timer as it was last told, so it hears when one runs out. */
  tick({ players, now }) {
    for (const player of players) {
      for (const quest of player.character.quests.quests) {
        if (quest.expiryTime === 0 || timeLeftOf(quest, now) > 0) continue;
        quest.expiryTime = 0;
        tellState(player);
      }
    }
  },
};
