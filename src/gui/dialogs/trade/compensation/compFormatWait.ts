import { counted } from '#src/util/text/counted';

/** A wait in words; a part of a minute counts as a whole one. */
export function compFormatWait(seconds = 0): string {
  if (seconds < 60) return 'less than a minute';
  const allMinutes = Math.ceil(Math.floor(seconds) / 60);
  const [hours, minutes] = [Math.floor(allMinutes / 60), allMinutes % 60];
  return [hours > 0 && counted(hours, 'hour'), minutes > 0 && counted(minutes, 'minute')].filter(Boolean).join(' ');
}
