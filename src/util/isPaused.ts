import { isWithin } from './isWithin';

/** Whether a pause of so many milliseconds, which ends at that moment, still lasts. A clock that was set back ends it. */
export const isPaused = (ms: number, until: number): boolean => isWithin(ms, until - ms);
