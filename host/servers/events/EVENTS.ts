import { duel } from './arena/duel';
import type { EventScript } from './EventScript';

/** What the console can start, a line each. */
export const EVENTS: readonly EventScript[] = [
  // arena
  duel,
  // escorts
  // seasons
  // fair
];
