import { TYPE_QUEST_REQ_DO_TRIGGER } from '../../constants/serverCodes';
import { numberOfSerial, typeOfSerial } from '../../gamedata/quests/itemSerial';
import { QuestData } from '../../gamedata/quests/QuestData';
import { NpcObject } from '../../objects/NpcObject';
import type { LuaValue } from '../lua/Lua4VM';
import { countDeed } from './countDeed';
import type { Talk } from './types';

const { PLAYER_QUESTS } = QuestData.QUEST;

const log = () => MC!.quests;

/** The server would report success and change nothing. */
function lacksRoomFor(trigger: string): boolean {
  const questID = GDM.getNow('quest_scripts').triggers.get(trigger)?.addsQuestID;
  if (questID === undefined || !log().quests) return false;
  return log().findQuestByID(questID) === -1 && log().getQuestCount() >= PLAYER_QUESTS;
}

/** The quests' functions, as scripts call them behind `QF_`. Each gives a list of results; the scripts must be loaded. */
export const QF = {
  checkQuestCondition(trigger: LuaValue): [number] {
    luaConsole.debug('QF_checkQuestCondition', trigger);
    const result = GDM.getNow('quest_scripts').checkOnly(String(trigger)) ? 1 : 0;
    luaConsole.debug('QF_checkQuestCondition', trigger, '=', result);
    return [result];
  },

  /**
   * Gives 1 if the server was asked. What the client fires by itself is checked here first, and fails in silence. What
   * the player asks for is not: right after one step the client's quest state is still the one from before it.
   */
  doQuestTrigger(trigger: LuaValue, auto?: LuaValue | boolean): [number] {
    const name = String(trigger);
    const isAuto = auto === true;
    if (isAuto && QF.checkQuestCondition(name)[0] <= 0) return [0];
    if (!isAuto) countDeed();
    if (lacksRoomFor(name)) {
      if (!isAuto) {
        GCM.system(
          `Your quest log is full (${PLAYER_QUESTS}/${PLAYER_QUESTS}). Abandon a quest before accepting a new one.`,
        );
      }
      return [0];
    }
    netGame!.questRequest(TYPE_QUEST_REQ_DO_TRIGGER, 0, 0, name, isAuto);
    return [1];
  },

  getEpisodeVAR: (id: LuaValue) => [log().getEpisodeVar(Number(id))],
  getJobVAR: (id: LuaValue) => [log().getJobVar(Number(id))],
  getPlanetVAR: (id: LuaValue) => [log().getPlanetVar(Number(id))],
  getUnionVAR: (id: LuaValue) => [log().getUnionVar(Number(id))],
  getUserSwitch: (id: LuaValue) => [log().getSwitch(Number(id))],
  getQuestCount: () => [log().getQuestCount()],
  findQuest: (questID: LuaValue) => [log().findQuestByID(Number(questID))],
  getQuestID: (slot: LuaValue) => [log().getQuestId(Number(slot))],
  getQuestSwitch: (slot: LuaValue, id: LuaValue) => [log().getQuestSwitch(Number(slot), Number(id))],
  getQuestVar: (slot: LuaValue, id: LuaValue) => [log().getQuestVar(Number(slot), Number(id))],

  getQuestItemQuantity(questID: LuaValue, itemSn: LuaValue): [number] {
    return [log().getQuestItemQuantity(Number(questID), typeOfSerial(Number(itemSn)), numberOfSerial(Number(itemSn)))];
  },

  getEventOwner: (talk: LuaValue) => [(talk as Talk).npc.serverObjectIdx],

  getNpcQuestZeroVal(objectIdx: LuaValue): [number] {
    const object = GZM.findByServerObjectIdx(Number(objectIdx));
    return [(object instanceof NpcObject && object.eventVar[0]) || 0];
  },
};

declare global {
  var QF: typeof import('./QF').QF;
}
globalThis.QF = QF;
