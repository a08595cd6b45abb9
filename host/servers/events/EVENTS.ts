import { duel } from './arena/duel';
import { throne } from './arena/throne';
import { tournament } from './arena/tournament';
import { clan, clanEvent, clanWar, invite } from './company/clan';
import { party } from './company/party';
import type { EventScript } from './EventScript';
import { delivery } from './escorts/delivery';
import { escort } from './escorts/escort';
import { redLight, tugOfWar } from './fair/floorGames';
import { daily } from './seasons/daily';
import { earthquake } from './seasons/earthquake';
import { hunt } from './seasons/hunt';
import { outbreak } from './seasons/outbreak';
import { season } from './seasons/season';

/** What the console can start, a line each. */
export const EVENTS: readonly EventScript[] = [
  // arena
  duel,
  tournament,
  throne,
  // company
  party,
  clan,
  clanEvent,
  clanWar,
  invite,
  // escorts
  delivery,
  escort,
  // seasons
  daily,
  hunt,
  season,
  outbreak,
  earthquake,
  // fair
  redLight,
  tugOfWar,
];
