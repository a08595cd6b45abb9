/** From the data files' centimetres to world metres. */
export const QQ_SCALE_IN = 0.01;
/** From world metres back to the data files' centimetres. */
export const QQ_SCALE_OUT = 100;
/** Rate of the data files' clock. */
export const QQ_TICK_PER_SEC = 4800;

/** Tolerance of float comparisons. */
export const EPSILON = 0.0001;
