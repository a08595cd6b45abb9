import { twoDigits } from './twoDigits';

/** Minutes and seconds, as in 4:05 or 75:00. Fractions are dropped, and less than nothing is 0:00. */
export function formatClock(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds));
  return `${Math.floor(whole / 60)}:${twoDigits(whole % 60)}`;
}
