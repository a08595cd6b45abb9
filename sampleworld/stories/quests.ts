/*
 * Turns the quests into table rows, log texts and the triggers that run them. A quest's own script
 * takes it, handles its spot if it has one, and hands it in, while kills are counted in separate
 * chains by creature. The triggers work together only through state kept on the character: two
 * switches for each quest, the quest's counter, its keepsakes and the episode variable of the
 * tale. What one trigger writes, another checks, so the two sides have to be changed together.
 */
import { ITEMTYPE } from '#src/constants/items';
import { CHECK_OP, CONDITIONS, LOCATION_SCALE, QUEST_VAR_TYPE } from '#src/constants/questCodes';
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import { itemSerial } from '#src/gamedata/quests/itemSerial';
import { QUEST_TABLE } from '#src/loaders/columns';
import type { QuestAction, QuestCondition, StoredQuestTrigger } from '#src/loaders/quests/QuestLogicData';
import { deathTriggerOf } from '../tables/npcs/npcs';
import { layOut } from '../tables/table';
import { CLAN_GRADE_SCRIPTS } from './clanGrades';
import { ERRANDS } from './ERRANDS';
import { TALE } from './TALE';
import type { Quest, Spot } from './types';

export const QUESTS: readonly Quest[] = [...TALE, ...ERRANDS];

/**
 * Only a quest of waiting has minutes; the others carry 0. `STRING_KEY` has to match the `key` in
 * `QUEST_NAMES`, which is how a row finds its texts.
 */
export const LIST_QUEST = layOut(
  QUEST_TABLE,
  Object.fromEntries(
    QUESTS.map(({ id, name, goal }) => [
      id,
      { NAME: name, MINUTES: goal.kind === 'wait' ? goal.minutes : 0, STRING_KEY: `QUEST${id}` },
    ]),
  ),
);

/**
 * With an aim, the aim comes first and the task second. Without one the task moves up and the
 * second text stays empty.
 */
export const QUEST_NAMES = QUESTS.map(({ id, name, story, aim, task }) => ({
  key: `QUEST${id}`,
  text: name,
  comment: story,
  quest1: aim ?? task,
  quest2: aim ? task : '',
}));

/** The episode variable that counts the finished parts of the tale, and the quest variable that counts anything else. */
const TALE_VAR = 0;
const COUNTER = 0;

/** Each quest has two of the character's switches: it is done for good; its spot was reached. */
const doneSwitch = ({ id }: Quest) => 2 * id;
/**
 * Even numbers are for done and odd ones for the spot, so quest 5 has switches 10 and 11, and
 * quests with different ids never share one.
 */
const spotSwitch = ({ id }: Quest) => 2 * id + 1;

/**
 * The counter, the timer and `finishQuest` carry no quest id, so in the triggers that use them
 * this condition is what names the quest. It stands first in each of them.
 */
const holding = ({ id }: Quest): QuestCondition => ({ type: CONDITIONS.SET_ACTIVE_QUEST, questID: id });
const beside = (npcNo: number): QuestCondition => ({ type: CONDITIONS.NPC_VAR, npcNo });
const switchIs = (id: number, op: number): QuestCondition => ({ type: CONDITIONS.QUEST_SWITCH, id, op });
/**
 * Only the coordinates are scaled; the zone and the radius pass through as they are.
 */
const at = ({ x, y, ...spot }: Spot): QuestCondition => ({
  type: CONDITIONS.LOCATION,
  ...spot,
  x: x * LOCATION_SCALE,
  y: y * LOCATION_SCALE,
});
const variable = (varType: number, varNo: number, op: number, value: number): QuestCondition => ({
  type: CONDITIONS.QUEST_VAR,
  vars: [{ varType, varNo, op, value }],
});

/** So many of a keepsake; without one, so much on the quest's counter. */
function tally(op: number, count: number, keepsake?: number): QuestCondition {
  // A keepsake of 0 would count as none, so the rows of keepsakes have to start from 1.
  if (!keepsake) return variable(QUEST_VAR_TYPE.QUEST_VAR, COUNTER, op, count);
  return {
    type: CONDITIONS.QUEST_ITEMS,
    items: [{ itemSn: itemSerial(ITEMTYPE.QUEST, keepsake), where: 0, op, count }],
  };
}

/**
 * It chooses between item and counter by the same test as `tally`, so that what is added is what
 * gets counted.
 */
const oneMore = (keepsake?: number): QuestAction =>
  keepsake
    ? { type: 'giveItem', itemSn: itemSerial(ITEMTYPE.QUEST, keepsake), count: 1 }
    : { type: 'addToVar', varNo: COUNTER, amount: 1 };

function taking(quest: Quest): StoredQuestTrigger {
  const { id, key, giver, goal, part, level } = quest;
  const conditions = [beside(giver), switchIs(doneSwitch(quest), 0)];
  // Part 0 gets no condition here, as nothing comes before it. Part 2 needs the value 2, which
  // handing in part 1 has written.
  if (part) conditions.push(variable(QUEST_VAR_TYPE.EPISODE, TALE_VAR, CHECK_OP.EQUAL, part));
  if (level)
    conditions.push({
      type: CONDITIONS.ABILITY,
      abils: [{ type: ABILTYPE.LEVEL, op: CHECK_OP.AT_LEAST, value: level }],
    });
  const actions: QuestAction[] = [{ type: 'addQuest', questID: id }];
  // A thing to be brought is handed over on taking the quest, and `isReached` asks for it again at
  // the end.
  if (goal.kind === 'bring' && goal.keepsake) actions.push(oneMore(goal.keepsake));
  // Who gave the quest up has to go there again.
  if ('spot' in goal) actions.push({ type: 'setSwitch', id: spotSwitch(quest), value: 0 });
  return { name: `${key}-take`, conditions, actions };
}

/** The steps that happen at a quest's spot. */
function visiting(quest: Quest): StoredQuestTrigger[] {
  const { key, goal } = quest;
  // Goals without a spot have no steps between taking and handing in, or are counted in `hunts`.
  if (!('spot' in goal)) return [];
  const arrival: StoredQuestTrigger = {
    name: `${key}-reach`,
    conditions: [holding(quest), at(goal.spot), switchIs(spotSwitch(quest), 0)],
    actions: [{ type: 'setSwitch', id: spotSwitch(quest), value: 1 }, oneMore(goal.keepsake)],
  };
  if (goal.kind === 'find') return [arrival];

  // The map fires the first, the speaker's talk the second; the gift then follows by itself.
  const unasked = [holding(quest), tally(CHECK_OP.EQUAL, 0)];
  // For an `ask` goal the counter goes from 0 to 1 when the speaker is asked nicely. That shuts
  // off `-wake` and `-please` and opens the arrival, which gives the keepsake once and then shuts
  // itself off by the spot's switch.
  arrival.conditions.push(tally(CHECK_OP.EQUAL, 1));
  return [
    { name: `${key}-wake`, conditions: unasked, actions: [{ type: 'runLua', name: goal.speaker }] },
    { name: `${key}-please`, conditions: unasked, actions: [oneMore()] },
    arrival,
  ];
}

function isReached(quest: Quest): QuestCondition[] {
  const { goal } = quest;
  // A find is proved by the switch and not by the keepsake, so holding the thing isn't enough
  // without having been there.
  if (goal.kind === 'find') return [switchIs(spotSwitch(quest), 1)];
  if (goal.kind === 'wait') return [variable(QUEST_VAR_TYPE.QUEST_TIMER, 0, CHECK_OP.EQUAL, 0)];
  if (goal.kind === 'beat') return [tally(CHECK_OP.AT_LEAST, goal.count, goal.keepsake)];
  // Left over are `bring` and `ask`. A `bring` without a keepsake adds no condition: standing
  // beside the taker with the quest is enough.
  return goal.keepsake ? [tally(CHECK_OP.AT_LEAST, 1, goal.keepsake)] : [];
}

function handingIn(quest: Quest): StoredQuestTrigger {
  const { key, giver, taker = giver, part, returns, reward } = quest;
  const actions: QuestAction[] = [{ type: 'finishQuest' }, { type: 'giveExp', amount: reward.exp }];
  if (reward.money) actions.push({ type: 'giveMoney', amount: reward.money });
  if (reward.unionPoints) actions.push({ type: 'giveUnionPoints', amount: reward.unionPoints });
  if (reward.item) {
    const [itemType, itemNo, count] = reward.item;
    actions.push({ type: 'giveItem', itemSn: itemSerial(itemType, itemNo), count });
  }
  // A quest that returns leaves its switch at 0, which is what `taking` requires, so it can be
  // taken again.
  if (!returns) actions.push({ type: 'setSwitch', id: doneSwitch(quest), value: 1 });
  // The comparison with undefined matters here: part 0 has to write 1, or part 1 would never be
  // offered.
  if (part !== undefined) actions.push({ type: 'setEpisode', varNo: TALE_VAR, value: part + 1 });
  return { name: `${key}-deliver`, conditions: [holding(quest), beside(taker), ...isReached(quest)], actions };
}

/** For each kind of creature a chain that begins with its death trigger: a link for each quest that counts it. */
function hunts(): StoredQuestTrigger[][] {
  const chains = new Map<number, StoredQuestTrigger[]>();
  for (const quest of QUESTS) {
    const { key, goal } = quest;
    if (goal.kind !== 'beat') continue;
    const chain = chains.get(goal.npcNo) ?? [];
    chains.set(goal.npcNo, chain);
    // A chain is entered by its first link, so each earlier link must pass the check on for the
    // later quests to get their turn.
    if (chain.length > 0) chain.at(-1)!.checkNext = true;
    // Only the first link bears the creature's death trigger name; later ones are named after
    // their quest. The check is for less than the goal, so with a goal of 10 the tenth kill still
    // passes at 9 and the eleventh adds nothing.
    chain.push({
      name: chain.length > 0 ? `${key}-count` : deathTriggerOf(goal.npcNo),
      conditions: [holding(quest), tally(CHECK_OP.LESS, goal.count, goal.keepsake)],
      actions: [oneMore(goal.keepsake)],
    });
  }
  return [...chains.values()];
}

const scriptOf = (quest: Quest) => [taking(quest), ...visiting(quest), handingIn(quest)];

/** Scripts by the path of their file. */
export const QUEST_SCRIPTS: Readonly<Record<string, StoredQuestTrigger[][]>> = {
  '3DDATA/QUESTDATA/TALE.QSD': TALE.map(scriptOf),
  '3DDATA/QUESTDATA/ERRANDS.QSD': ERRANDS.map(scriptOf),
  '3DDATA/QUESTDATA/HUNTS.QSD': hunts(),
  '3DDATA/QUESTDATA/CLANS.QSD': CLAN_GRADE_SCRIPTS,
};

/** The scripts to load; one with anything in its second column is left out. */
export const LIST_QUESTDATA = Object.keys(QUEST_SCRIPTS).map((path) => [path, '']);
