/** In the list of things on the ground: the usual stall, which the other looks follow. */
export const VENDING_MODEL_BASE = 20;
export const VENDING_MODEL_COUNT = 3;
/** What a diamond stall wears instead of the usual one's texture: a green roof. */
export const VENDING_DIAMOND_TEXTURE = '3DDATA/ITEM/STALL_DIAMOND.DDS';
