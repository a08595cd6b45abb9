/*
 * Times the marker lookup of QuestScriptManager for 60 villagers against a plain loop over the
 * same conditions. Each quest gives two lists of conditions, which go into the manager as triggers
 * and into an array for their villager. One made-up quest log and a fixed level serve both ways:
 * they are set as globals for the manager, while the loop gets the log as an argument. Registering
 * happens in prepare, outside the two functions that are compared.
 */
import { CHECK_OP, CONDITIONS, QUEST_VAR_TYPE } from '#src/constants/questCodes';
import { QuestScriptManager } from '#src/events/triggers/QuestScriptManager';
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import { QuestData } from '#src/gamedata/quests/QuestData';
import type { QuestCondition } from '#src/loaders/quests/QuestLogicData';
import { DebugLogger } from '#src/util/debug/DebugLogger';
import type { Comparison } from './measure';

const VILLAGERS = 60;
const SCRIPTS = 500;
const LEVEL = 12;

const filled = (length: number, value: (at: number) => number) => Array.from({ length }, (_, at) => value(at));

/** Each script offers one quest and takes it back. */
function conditionsOf(questID: number): QuestCondition[][] {
  // The remainder spreads the quests over the villagers: numbers 1 to 20 get nine each, the others
  // eight. Quest 61, for one, belongs to villager 1.
  const npc = { type: CONDITIONS.NPC_VAR, npcNo: questID % VILLAGERS };
  const { AT_LEAST: op } = CHECK_OP;
  const offer = [
    npc,
    { type: CONDITIONS.QUEST_SWITCH, id: questID, op: 0 },
    { type: CONDITIONS.QUEST_VAR, vars: [{ varType: QUEST_VAR_TYPE.EPISODE, varNo: 0, op, value: questID % 7 }] },
    { type: CONDITIONS.ABILITY, abils: [{ type: ABILTYPE.LEVEL, op, value: 1 + (questID % 97) }] },
  ];
  const counted = { type: CONDITIONS.QUEST_VAR, vars: [{ varType: QUEST_VAR_TYPE.QUEST_VAR, varNo: 0, op, value: 5 }] };
  return [offer, [{ type: CONDITIONS.SET_ACTIVE_QUEST, questID }, npc, counted]];
}

function questLog(): QuestData {
  const log = new QuestData();
  // Quest ids up to 500 reach entry 62 at eight switches an entry, so 64 entries are enough. The
  // numbers grow past 255, but testFlat reads only their low eight bits.
  log.setVars({ episode: [3, 0, 0, 0, 0], job: [], planet: [], union: [], switches: filled(64, (at) => at * 37) });
  // The slots hold quests 1, 44, 87 and so on up to 388. Their vars equal the slot number, so a
  // counter of at least 5 is met from slot 5 on, which is quest 216.
  const quest = (slot: number) =>
    Object.assign(new QuestData.Quest(), { id: 1 + slot * 43, vars: filled(10, () => slot) });
  log.setQuests(Array.from({ length: 10 }, (_, slot) => quest(slot)));
  return log;
}

/** The plainest way: a list of conditions, tested straight against the state. */
function testFlat(conditions: QuestCondition[], { quests, vars: own }: QuestData): boolean {
  let questVars: number[] | undefined;
  for (const condition of conditions) {
    if (condition.type === CONDITIONS.SET_ACTIVE_QUEST) {
      // The QUEST_VAR conditions that follow read these vars, so this condition has to stand
      // before them in its list, as conditionsOf arranges.
      questVars = quests!.find(({ id }) => id === condition.questID)?.vars;
      if (!questVars) return false;
    } else if (condition.type === CONDITIONS.QUEST_SWITCH) {
      // Quest 44 looks at bit 4 of entry 5. That entry is 5 * 37 = 185, which has the bit set, so
      // an offer that wants 0 fails.
      if (((own!.switches[condition.id! >> 3] >> (condition.id! & 7)) & 1) !== condition.op) return false;
    } else if (condition.type === CONDITIONS.QUEST_VAR) {
      // The op is not looked at, since conditionsOf gives these variables AT_LEAST alone. With an
      // episode of 3, quests whose id leaves 4, 5 or 6 when divided by 7 fail here.
      for (const { varType, varNo, value } of condition.vars!)
        if ((varType ? own!.episode : questVars!)[varNo] < value) return false;
    } else if (condition.type === CONDITIONS.ABILITY) {
      for (const { value } of condition.abils!) if (LEVEL < value) return false;
    }
  }
  // NPC_VAR has no branch above and so passes: prepare has already sorted the lists by villager.
  return true;
}

export default [
  {
    name: 'quest markers of 60 villagers by 500 scripts / the same conditions from flat lists',
    limit: 1.5,
    prepare() {
      const scripts = new QuestScriptManager();
      const villagers = Array.from({ length: VILLAGERS }, (): QuestCondition[][] => []);
      for (let id = 1; id <= SCRIPTS; id++) {
        for (const [step, conditions] of conditionsOf(id).entries()) {
          const addsQuestID = step === 0 ? id : undefined;
          scripts._registerTrigger({
            name: `${id}-${step}`,
            conditions,
            checkNext: false,
            actionCount: 1,
            addsQuestID,
          });
          villagers[id % VILLAGERS].push(conditions);
        }
      }
      const quests = questLog();
      Object.assign(globalThis, {
        MC: { quests, getAbilityValue: () => LEVEL },
        qsdConsole: new DebugLogger('qsd', false),
      });
      const ours = () => villagers.map((_, npcNo) => scripts.getQuestMarkerState(npcNo));
      // The first look reports that the client takes the villager's presence on trust.
      const { warn } = console;
      console.warn = () => {};
      ours();
      console.warn = warn;
      return { ours, other: () => villagers.map((lists) => lists.filter((each) => testFlat(each, quests)).length) };
    },
  },
] satisfies Comparison[];
