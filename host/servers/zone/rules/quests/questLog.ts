/*
 * Judges quest triggers on the server by handing the shared checks a picture of the player. The
 * path runs from judge through questerOf, which gathers clan, skills, bag and quest state anew on
 * each call, into _checkTrigger. The checks get two ways back into live data: abilityOf for
 * figures such as level or money, and holdsHereAndNow for conditions on place and time. Nothing is
 * kept here between calls.
 */
import { isBagSlot } from '#host/servers/itemRows';
import { ITEMLOC } from '#src/constants/items';
import { CONDITIONS, LOCATION_SCALE, QUEST_TIMER_UNIT_MS } from '#src/constants/questCodes';
import { _checkOp, _checkTrigger, type Quester, QuestParam } from '#src/events/triggers/conditions';
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import { QuestData, timeLeftOf } from '#src/gamedata/quests/QuestData';
import type { QuestCondition, StoredQuestTrigger } from '#src/loaders/quests/QuestLogicData';
import type { QuestState } from '#src/net/packets/game/quests';
import { locationToPackedSlot } from '#src/net/packets/values/packedItem';
import type { Player } from '../../types';
import { standsWith } from '../standsWith';

/** A character's quest state with its timers as they stand now. They run by the zones' clock. */
export function questStateOf({ character, zones }: Player): QuestState {
  // Items come out grouped in the order of the quests, and those whose quest isn't in the list are
  // dropped. Timers are rounded up, so a remainder shorter than one unit still reads 1 and not 0.
  const { vars, quests, items } = character.quests;
  return {
    vars,
    quests: quests.map((quest) => ({
      ...quest,
      expiryTime: Math.ceil(timeLeftOf(quest, zones.now) / QUEST_TIMER_UNIT_MS),
    })),
    items: quests.flatMap(({ id }) => items.filter(({ quest }) => quest === id)),
  };
}

/** Judges a trigger with the client's own checks. If it passes, the answer names the quest that it has selected. */
export function judge(player: Player, trigger: StoredQuestTrigger): QuestParam | null {
  // Each call needs its own QuestParam, since the check records its selection there: a shared one
  // would carry the quest of one trigger into the next.
  const param = new QuestParam(questerOf(player));
  return _checkTrigger(param, trigger) ? param : null;
}

/** The party is left out: no quest of the sample world asks for it. */
function questerOf(player: Player): Quester {
  const { id, bag, skills } = player.character;
  // Slots are picked while the empty ones are still in the array, because the index is the slot
  // number. Dropping the empty ones first would shift it.
  const carried = bag.slots.filter((_, slot) => isBagSlot(slot));
  const { clans } = player.zones;
  const clan = clans.of(player.character);
  return {
    uniqueTag: id,
    clan: clan && { ...clan, exists: true, rank: clans.rankOf(player.character) },
    skills,
    quests: Object.assign(new QuestData(), questStateOf(player)),
    inventory: {
      items: carried.flatMap((item) => (item ? [{ ...item, location: ITEMLOC.INVENTORY }] : [])),
      // This asks the whole bag and not `carried`, so it isn't limited to the slots that isBagSlot
      // lets through.
      findByLocSlot: (location, slotNo) => bag.at(locationToPackedSlot(location, slotNo)),
    },
    getAbilityValue: (type) => abilityOf(player, type),
    judgeOther: (condition, param) => holdsHereAndNow(player, condition, param),
  };
}

function abilityOf({ character }: Player, type: number): number {
  const { gender, job, level, exp, stats, bag } = character;
  const { SEX, CLASS, LEVEL, EXP, MONEY, STR, DEX, INT, CON, CHA, SEN } = ABILTYPE;
  const values: Record<number, number> = {
    [SEX]: gender,
    [CLASS]: job,
    [LEVEL]: level,
    [EXP]: exp,
    [MONEY]: bag.money,
    [STR]: stats.str,
    [DEX]: stats.dex,
    [INT]: stats.int,
    [CON]: stats.con,
    [CHA]: stats.cha,
    [SEN]: stats.sen,
  };
  // A type that the table lacks reads as 0 and doesn't fail.
  return values[type] ?? 0;
}

/** Place and time, which the client takes on trust. What this server can't judge either, it refuses. */
function holdsHereAndNow(player: Player, condition: QuestCondition, { who, questSlot }: QuestParam): boolean {
  const { position } = player;
  const { type, npcNo, zoneNo, x = 0, y = 0, radius = 0, op, value } = condition;
  switch (type) {
    case CONDITIONS.NPC_VAR:
      return npcNo !== undefined && standsWith(player, npcNo);
    case CONDITIONS.LOCATION: {
      const distance = Math.hypot(
        position.x - Math.trunc(x / LOCATION_SCALE),
        position.y - Math.trunc(y / LOCATION_SCALE),
      );
      // A condition without a zone, or with zone 0, holds in any zone. The character's zone number
      // is compared because the player's own also contains the copy number of a map. Without a
      // radius, only the exact spot will do.
      return (!zoneNo || zoneNo === player.character.zoneNo) && distance <= radius;
    }
    case CONDITIONS.QUEST_TIME:
      // Slot 0 is a slot like the others, so the test is against null. With no quest selected
      // there is no timer to compare, and the condition fails.
      return questSlot !== null && _checkOp(op, who.quests.getQuestTimer(questSlot), value);
    default:
      return false;
  }
}
