import { twoDigits } from './twoDigits';

/** Minutes and seconds, as in 4:05 or 75:00. Fractions are dropped, and less than nothing is 0:00. */
export function formatClock(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds));
  return `${Math.floor(whole / 60)}:${twoDigits(whole % 60)}`;
}
/** The same of milliseconds that are left; it reads 0:00 only when they have run out. */
export const formatTimeLeft = (ms: number): string => formatClock(Math.ceil(ms / 1000));
