/**
 * Every event that the game hears, with its handler, in the order of subscription. A handler is given the event's record
 * and the session; one that only passes a record on to a model stands here.
 */
import * as contents from './bag/contents';
import * as training from './character/training';
import type { Handlers, WorldEvents, ZoneEvents } from './types';

export const FROM_ZONE: Handlers<ZoneEvents> = {
  // What the player has
  inventory_data: contents.onBag,
  skill_data: training.onSkillList,
  shop_result: contents.onPayment,
  repair_result: contents.onPayment,
  identify_result: ({ combinedSlot }, { player }) => player.inventory.setAppraised(combinedSlot),
  ruze_sync: ({ money }, { player }) => player.inventory.setMoney(money),
  pvm_policy: (policy) => PvmPolicy.applyFromServer(policy),

  // Who is in the zone, and where
  exit: (exit, session) => session.exit(exit),

  // Skills and blows

  // Growth and chat

  // Events, pets and games

  // Quests, gear, company and trade

  // What else the features hear
};

export const FROM_WORLD: Handlers<WorldEvents> = {};
