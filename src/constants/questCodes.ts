/** What a condition of a quest script asks. */
export const CONDITIONS = {
  /** The quest is in the log; the conditions after it speak of this one. */
  SET_ACTIVE_QUEST: 0,
  QUEST_DATA: 1,
  QUEST_VAR: 2,
  ABILITY: 3,
  QUEST_ITEMS: 4,
  PARTY: 5,
  LOCATION: 6,
  WORLD_TIME: 7,
  QUEST_TIME: 8,
  SKILL: 9,
  RANDOM: 10,
  OBJECT_VAR: 11,
  SELECT_EVENT: 12,
  /** Names the NPC whose business the trigger is. */
  NPC_VAR: 13,
  /** One of the character's own switches, not of a quest's. */
  QUEST_SWITCH: 14,
  PARTY_MEMBERS: 15,
  ZONE_TIME: 16,
  NPC_VAR_COMP: 17,
  LOCAL_DATE_TIME: 18,
  LOCAL_DAY_TIME: 19,
  TEAM: 20,
  CLAN: 23,
  CLAN_POS: 24,
  CLAN_USER_POINTS: 25,
  CLAN_LEVEL: 26,
  CLAN_POINTS: 27,
  CLAN_MONEY: 28,
  CLAN_MEMBERS: 29,
  CLAN_SKILL: 30,
  QUEST_LOG_ACTIVITY: 31,
} as const;

/** How the player's value is held against the stated one. */
export const CHECK_OP = { EQUAL: 0, GREATER: 1, AT_LEAST: 2, LESS: 3, AT_MOST: 4, NOT_EQUAL: 10 } as const;

/** What a check of a variable reads. The first three belong to the selected quest. */
export const QUEST_VAR_TYPE = {
  QUEST_VAR: 0,
  QUEST_SWITCH: 0x100,
  QUEST_TIMER: 0x200,
  EPISODE: 0x300,
  JOB: 0x400,
  PLANET: 0x500,
  UNION: 0x600,
  CLAN_WAR: 0x700,
} as const;

/** Scripts state places in centimetres. */
export const LOCATION_SCALE = 100;

/** Quests' timers count in tens of seconds. */
export const QUEST_TIMER_UNIT_MS = 10_000;
