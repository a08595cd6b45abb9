/** Rows of the effect file table that play on a body. */
export const LEVELUP_EFFECT_IDX = 160;
export const MODIFY_SUCCESS_EFFECT_IDX = 1503;
export const MODIFY_FAILED_EFFECT_IDX = 1504;
