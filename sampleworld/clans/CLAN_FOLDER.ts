/** In a world's folder: what a website would hold for the clans. */
export const CLAN_FOLDER = 'CLANS';

/** A list of `{ slot, clan_id, name }`: who flies which flag. */
export const FLAG_LIST = 'flags.json';

export const clanPictureFile = (kind: string, clanId: number | string) => `${kind}-${clanId}.png`;
