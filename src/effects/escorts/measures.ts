/** Radians; things laid at its multiples never line up. */
export const GOLDEN_ANGLE = 2.39996;
export const LAST_CRACK_STAGE = 3;

/** Between 0 and 1; what is no number counts as 0. */
export const toShare = (value: number): number => Math.min(1, Math.max(0, Number(value) || 0));

/** Seconds that an animation moves on: never backwards. */
export const toStep = (delta?: number): number => Math.max(0, delta || 0);

export const toCrackStage = (stage: number): number => Math.min(LAST_CRACK_STAGE, Math.max(0, Math.trunc(stage) || 0));
