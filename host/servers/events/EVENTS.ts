import { duel } from './arena/duel';
import { tournament } from './arena/tournament';
import { clan, clanEvent, clanWar, invite } from './company/clan';
import { party } from './company/party';
import type { EventScript } from './EventScript';
import { hunt } from './seasons/hunt';

/** What the console can start, a line each. */
export const EVENTS: readonly EventScript[] = [
  // arena
  duel,
  tournament,
  // company
  party,
  clan,
  clanEvent,
  clanWar,
  invite,
  // escorts
  // seasons
  hunt,
  // fair
];
