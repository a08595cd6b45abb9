export type Status = [text: string, isOn: boolean];

/** One event's block in the overview. */
export interface Entry {
  title: string;
  isShown?(): boolean;
  schedule?(): string;
  status(): Status;
  /** Asked every second. */
  countdown?(): string;
}

export const HOUR_SECONDS = 3600;
export const NOT_ACTIVE: Status = ['Not active right now.', false];

/** Whole minutes are enough to decide whether to go. */
export function formatTime(seconds: number): string {
  const [hours, minutes] = [Math.floor(seconds / HOUR_SECONDS), Math.floor((seconds % HOUR_SECONDS) / 60)];
  return hours > 0 ? `${hours}h ${minutes}m` : `${minutes}m`;
}
