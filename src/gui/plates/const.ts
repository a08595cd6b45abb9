/** All in pixels. y is 0 at the top of the name area, so that what stands above it lies at negative heights. */

/** Room for a name, on every plate. */
export const NAME_AREA_HEIGHT = 64;
/** Below it, on the plates of those who can be hurt: the bar of a target, or a boss's. */
export const GAUGE_AREA_HEIGHT = 18;
/** Above it, for the board of a player's stall; and for the crest of a player who wears one, with its sparks. */
export const PLATE_TOP_EXTRA = 24;
export const STAFF_PLATE_TOP_EXTRA = 88;

export const PLATE_WIDTH = 128;
/** Room for twenty wide letters with crown, badge and darts; stall boards and a crest's rays need less. */
export const CHAR_PLATE_WIDTH = 320;
export const BOSS_PLATE_WIDTH = 240;

/** The name's row: its reference line, from which its own height is taken off. */
export const NAME_LINE = 74;

export const HP_BAR_WIDTH = 72;
export const HP_BAR_HEIGHT = 7;
export const MP_BAR_WIDTH = 72;
export const MP_BAR_HEIGHT = 5;
/** The bar of a targeted monster, which holds its name. */
export const SEL_BAR_WIDTH = 104;
export const SEL_BAR_HEIGHT = 15;
/** Between a target and the tips of its darts. */
export const SEL_ARROW_GAP = 3;

/** Between a crest and the row below it. */
export const STAFF_BANNER_GAP = 2;
export const STAFF_BANNER_H = 50;
