/** What holds for the standard cart. Lengths are metres in its own space. */
export const CART_MOTION_IDLE = '3DDATA/MOTION/PAT/CART01_STOP.QMO';
export const CART_MOTION_MOVE = '3DDATA/MOTION/PAT/CART01_MOVE.QMO';
/** The row of the motion-type table that names those two. */
export const CART_MOTION_ROW = 281;

/** Rows of the sound table. */
export const CART_SOUND_IDLE = 751;
export const CART_SOUND_MOVE = 752;

/** The seats' points, and where they are until the skeleton has come. */
export const CART_SEAT_DUMMY = 0;
export const CART_SEAT_FALLBACK = [0, 0.05, 0.88] as const;
export const BACK_SEAT_DUMMY = 11;
export const BACK_SEAT_NAME = 'p_cart12';
export const BACK_SEAT_FALLBACK = [0, 0.95, 0.88] as const;
