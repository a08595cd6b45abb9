/*
 * Carries out the actions of a quest trigger on a player's quest log, variables, bag and standing.
 * canCarryOut checks beforehand that new quests fit, and carryOut relies on that when it looks for
 * an empty slot. While the actions run in order, one quest is the current one, and actions on
 * quest variables, quest items and completion apply to it. Log slots are positions in an array, so
 * removing a quest changes the slots of those behind it.
 */
import { numberAt } from '#host/servers/data/rows';
import { itemOfCell } from '#host/servers/itemRows';
import { ITEMTYPE } from '#src/constants/items';
import { QUEST_TIMER_UNIT_MS } from '#src/constants/questCodes';
import * as codes from '#src/constants/serverCodes';
import { QuestData } from '#src/gamedata/quests/QuestData';
import { QUEST_TABLE } from '#src/loaders/columns';
import type { QuestAction } from '#src/loaders/quests/QuestLogicData';
import { type QuestSlot, questItemReward, questReply } from '#src/net/packets/game/quests';
import type { Item } from '#src/net/packets/values/packedItem';
import type { Player } from '../../types';
import { giveItem, giveMoney } from '../belongings';
import { noteDeed } from '../character/achievements';
import { gainExp } from '../character/growth';
import { layDown } from '../combat/loot';
import { moveUnionPoints } from '../union';

const MINUTE_MS = 60_000;

/** No quest is held twice, and none finds room in a full log. */
export function canCarryOut({ character }: Player, actions: readonly QuestAction[]): boolean {
  // Empty slots have the id 0 and drop out here.
  const held = character.quests.quests.map(({ id }) => id).filter(Boolean);
  const added = actions.flatMap((action) => (action.type === 'addQuest' ? [action.questID] : []));
  // A quest that the same actions would finish still counts as held, and frees no room.
  return held.length + added.length <= QuestData.QUEST.PLAYER_QUESTS && !added.some((id) => held.includes(id));
}

/** Does what a trigger says, beginning with the quest that its conditions have selected. */
export function carryOut(player: Player, actions: readonly QuestAction[], questID: number | null): void {
  const { quests, vars } = player.character.quests;
  // Undefined if no quest was selected; actions that need one then do nothing.
  let quest = quests.find(({ id }) => id === questID);
  for (const action of actions) {
    switch (action.type) {
      case 'addQuest':
        // The new quest becomes the current one, so later actions in the list change its variables
        // and not those of the quest selected before.
        quest = addQuest(player, action.questID);
        break;
      case 'finishQuest':
        if (quest) finishQuest(player, quest);
        break;
      case 'addToVar':
        if (quest) quest.vars[action.varNo] += action.amount;
        break;
      case 'setEpisode':
        vars.episode[action.varNo] = action.value;
        break;
      case 'setSwitch': {
        // Eight switches share a byte: id 21 is bit 5 of byte 2.
        const [byte, mask] = [action.id >> 3, QuestData.SwitchBitMask[action.id & 7]];
        vars.switches[byte] = action.value ? vars.switches[byte] | mask : vars.switches[byte] & ~mask;
        break;
      }
      case 'giveItem':
        give(player, itemOfCell(action.itemSn, action.count), quest);
        break;
      case 'giveMoney':
        giveMoney(player, action.amount);
        break;
      case 'giveUnionPoints':
        moveUnionPoints(player, action.amount);
        break;
      case 'raiseClan':
        player.zones.clans.raise(player.character, action.cost);
        break;
      case 'giveExp':
        gainExp(player, action.amount);
        break;
    }
  }
}

/** Its items go with it, and the quests behind it move up. False if the slot holds none. */
export function removeQuest({ character: { quests: state } }: Player, slot: number): boolean {
  // This also covers a slot number outside the log.
  if (!state.quests[slot]?.id) return false;
  const [{ id }] = state.quests.splice(slot, 1);
  // An empty quest at the end keeps the log at its full length, so addQuest still finds a free
  // slot.
  state.quests.push(new QuestData.Quest());
  state.items = state.items.filter(({ quest }) => quest !== id);
  return true;
}

function addQuest(player: Player, id: number): QuestSlot {
  // Minutes become timer units by way of milliseconds: 5 minutes are 300,000 ms, divided by the
  // length of a unit.
  const expiryTime = (numberAt('list_quest', id, QUEST_TABLE.MINUTES) * MINUTE_MS) / QUEST_TIMER_UNIT_MS;
  // The slot is filled in place, so the log keeps its order. There must be an empty one, which
  // canCarryOut has to establish first.
  const quest = player.character.quests.quests.find((each) => each.id === 0)!;
  // The time left is stored together with the moment at which it was right.
  Object.assign(quest, { id, expiryTime, expiryReadAt: player.zones.now });
  announce(player, codes.RESULT_QUEST_REPLY_ADD_SUCCESS, quest);
  return quest;
}

function finishQuest(player: Player, quest: QuestSlot): void {
  // Announced before the removal, because the message looks up the quest's slot, and afterwards it
  // would be -1.
  announce(player, codes.RESULT_QUEST_REPLY_COMPLETE, quest);
  removeQuest(player, player.character.quests.quests.indexOf(quest));
  noteDeed(player, 'quests');
}

function announce(player: Player, result: number, quest: QuestSlot): void {
  player.push(questReply, { result, questSlot: player.character.quests.quests.indexOf(quest), triggerHash: quest.id });
}

/** What a full bag can't take is laid at the player's feet. */
function give(player: Player, item: Item | null, quest?: QuestSlot): void {
  // Without an item nothing is given and nothing is told.
  if (!item) return;
  const { character, zones } = player;
  if (item.itemType !== ITEMTYPE.QUEST) {
    // Laid down under the character's id.
    if (!giveItem(player, item)) layDown(zones, player, item, character.id);
  } else if (quest) {
    // Quest items stay out of the bag and are kept with their quest. The same item for two quests
    // makes two stacks, so removing one quest leaves the other's alone.
    const { items } = character.quests;
    const stack = items.find((each) => each.quest === quest.id && each.item.itemNo === item.itemNo);
    if (stack) stack.item.quantity += item.quantity;
    else items.push({ quest: quest.id, item });
  }
  // Tells what was just given and not the stack's total: 2 added to 3 makes a stack of 5, but the
  // message says 2.
  player.push(questItemReward, {
    result: codes.RESULT_QUEST_REWARD_ADD_ITEM,
    questItem: { quest: quest?.id ?? 0, item },
  });
}
