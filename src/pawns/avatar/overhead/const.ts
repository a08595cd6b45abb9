/** Metres above the root at which plate, balloon and sticker are anchored. */
export const NAMEPLATE_LOCAL_Z = 2;
/** Metres; a rider whose head is higher lifts them by the difference. */
export const NAMEPLATE_STANDING_HEAD_Z = 1.36;
