/*
 * Turns the server's replies about quests into sounds, events on the quest log, chat lines and
 * dialogs. A reply first passes the independent checks for sound and events, then a switch that
 * does the rest by result. The log itself is changed here only after an abandoned quest.
 */
import { SND } from '../../audio/SND';
import * as codes from '../../constants/serverCodes';
import { QuestData } from '../../gamedata/quests/QuestData';
import type { Session } from './Session';
import type { ZoneEvents } from './types';

/**
 * Both kinds of reset give the same `reset` event.
 */
const RESETS: readonly number[] = [codes.RESULT_QUEST_REPLY_RESET, codes.RESULT_QUEST_REPLY_DAILY_RESET];

/** What a step has changed comes with the quest state behind its reply. */
export function onReply(reply: ZoneEvents['quest_reply'], { player }: Session): void {
  const { result, questSlot, autoTrigger, luaFunction } = reply;
  if (result === codes.RESULT_QUEST_REPLY_ADD_SUCCESS) SoundEvents.ui(SND.QUEST_START);
  if (result === codes.RESULT_QUEST_REPLY_COMPLETE) SoundEvents.ui(SND.QUEST_END);
  // A refused abandonment has two effects: this event, with the hash that names the quest step,
  // and the refusal told in the switch below.
  if (result === codes.RESULT_QUEST_REPLY_DEL_FAILED) player.quests.emit('abandon-refused', reply.triggerHash);
  if (RESETS.includes(result)) player.quests.emit('reset');

  switch (result) {
    case codes.RESULT_QUEST_REPLY_ADD_FAILED:
    case codes.RESULT_QUEST_REPLY_DEL_FAILED:
    case codes.RESULT_QUEST_REPLY_TRIGGER_FAILED:
      // A step that the client fired was not the player's doing, so its refusal is not told.
      if (!autoTrigger) GCM.system(refusalOf(player.quests));
      break;
    case codes.RESULT_QUEST_REPLY_DEL_SUCCESS:
      closeUp(player.quests, questSlot);
      break;
    case codes.RESULT_QUEST_REPLY_ADD_SUCCESS:
    case codes.RESULT_QUEST_REPLY_TRIGGER_SUCCESS:
    case codes.RESULT_QUEST_REPLY_UPDATE:
    case codes.RESULT_QUEST_REPLY_COMPLETE:
    case codes.RESULT_QUEST_REPLY_RESET:
    case codes.RESULT_QUEST_REPLY_DAILY_RESET:
      // These results share one follow-up, and without a function name, or outside the game state,
      // nothing opens.
      if (luaFunction) StateManager.get('game')?.openLuaEventDialog(luaFunction);
      break;
    default:
      console.warn(`Unimplemented quest reply result ${result}`);
  }
}

/**
 * Guesses the reason from the log as it stands, since only the count of quests is looked at. With
 * 10 of 10 the log is called full; with 9, or before a list has come, the general line is used.
 */
function refusalOf(log: QuestData): string {
  const most = QuestData.QUEST.PLAYER_QUESTS;
  return log.quests && log.getQuestCount() >= most
    ? `Your quest log is full (${most}/${most}). Abandon a quest and try again.`
    : 'The server refused that quest step -- its requirements are not met.';
}

/** As the server has done; it may send no new state after an abandoned quest. */
function closeUp(log: QuestData, slot: number): void {
  if (!log.quests?.[slot]) return;
  // Sent before the list is replaced, while the slot still holds the abandoned quest.
  log.emit('dropped', log.quests[slot].id);
  // `toSpliced` copies, so the old list stays untouched. The empty quest at the end keeps the
  // number of slots the same.
  log.setQuests([...log.quests.toSpliced(slot, 1), new QuestData.Quest()]);
}

/** Only the telling: the list of quest items comes with the state. */
export function onItemReward({ result, questItem: { item } }: ZoneEvents['questitem_reward']): void {
  if (!item) return;
  // The line is put together in the callback, because the name needs the item table. Results other
  // than these two are not told.
  GDM.get('item_data', (items) => {
    const what = `${items.getName(item.itemType, item.itemNo)} (${item.quantity})`;
    if (result === codes.RESULT_QUEST_REWARD_ADD_ITEM) GCM.questReward(`You have earned ${what}.`);
    else if (result === codes.RESULT_QUEST_REWARD_REMOVE_ITEM) GCM.questReward(`You have lost ${what}.`);
  });
}
