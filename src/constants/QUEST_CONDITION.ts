/** Codes of the conditions in quest scripts. */
export const QUEST_CONDITION = { HAS_QUEST: 0, AT_NPC: 13, SWITCH_IS: 14 } as const;
