import { duel } from './arena/duel';
import { party } from './company/party';
import type { EventScript } from './EventScript';

/** What the console can start, a line each. */
export const EVENTS: readonly EventScript[] = [
  // arena
  duel,
  // company
  party,
  // escorts
  // seasons
  // fair
];
