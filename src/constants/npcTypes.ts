/** Rows of the NPC table that the client knows by their number. */
export const PET_SHOP_NPC = 3830;
export const CLAN_WAR_MANAGER_NPC = 1121;
export const CLAN_HOUSE_KEEPER_NPC = 1122;
export const UNION_SHOP_NPC = 3840;
export const DRAGON_EGG_MASTER_NPC = 3832;
export const OUTBREAK_NPC = 3841;

/** From first to last. They offer journeys and the like, and no conversation. */
export const SILENT_NPCS = [4008, 4056] as const;
