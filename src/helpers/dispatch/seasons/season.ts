/*
 * Applies the season event's state, quest and exchange answers to SeasonEvent, then tells the
 * player the outcome with a fitting sound. The texts are asked of SeasonEvent after the answer has
 * been applied.
 */
import { SND } from '#src/audio/SND';
import { EXCHANGE_RESULT, QUEST_RESULT } from '#src/net/packets/game/seasons/season';
import type { ZoneEvents } from '../types';

/** A broadcast of an event's start brings no points. */
export function onState(state: ZoneEvents['season_state']): void {
  SeasonEvent.applyState(state);
  // The player's own state is requested only if points are still needed; a personal answer never
  // asks again, which keeps this from looping.
  if (!state.personal && SeasonEvent.needsPoints()) netGame?.seasonRequestState();
}

export function onQuest(answer: ZoneEvents['season_quest']): void {
  SeasonEvent.applyQuest(answer);
  const { id, result } = answer;
  const text = SeasonEvent.questResultText(id, result);
  // A plain STATE answer is silent. Codes not named here count as refusals and get the forbidden
  // sound.
  if (result === QUEST_RESULT.ACCEPTED) tell('quest', text, SND.QUEST_START);
  else if (result === QUEST_RESULT.PROGRESS) tell('quest', text);
  else if (result === QUEST_RESULT.CLAIMED) tell('questReward', text, SND.QUEST_END);
  else if (result !== QUEST_RESULT.STATE) tell('system', text, SND.CLICK_FORBIDDEN);
}

export function onExchange(answer: ZoneEvents['season_exchange']): void {
  SeasonEvent.applyExchange(answer);
  const { id, result, itemType, itemNo } = answer;
  const text = SeasonEvent.exchangeResultText(id, result, itemType, itemNo);
  if (result === EXCHANGE_RESULT.BOUGHT) tell('questReward', text, SND.ITEM_PICKUP);
  else if (result !== EXCHANGE_RESULT.LIST) tell('system', text, SND.CLICK_FORBIDDEN);
}

/**
 * The kind is the name of the GCM method to call. With an empty text the sound still plays.
 */
function tell(kind: 'quest' | 'questReward' | 'system', text: string, sound?: number): void {
  if (sound) SoundEvents.ui(sound);
  if (text) GCM[kind](`[Halloween] ${text}`);
}
