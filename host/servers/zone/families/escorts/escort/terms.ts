/** What an escort takes and pays, and how long each of its waits lasts. */
import type { Figures } from '#host/servers/zone/types';
import { ESCORT_ROUTE } from '#sampleworld/tables/zones/escortRoute';
import { measure } from '#src/gamedata/escorts/eggRoute';
import { ESCORT_MAP } from '#src/net/packets/game/escorts/dragonEgg';

export const ESCORT = {
  name: 'escort',
  phases: {
    register: 30,
    countdown: 5,
    round: 420,
    ended: 10,
    /** Within the round: a dropped egg, a thief, the time between raids, and how long company leaves the egg to a person. */
    ground: 15,
    thief: 45,
    ambush: 16,
    patience: 10,
  },
};
export type PhaseName = keyof typeof ESCORT.phases;

export const LAYOUT = measure({ ...ESCORT_ROUTE, eventId: 0, arenaMap: ESCORT_MAP });

export const TERMS = { minPlayers: 1, maxPlayers: 4, runsMax: 8, winTokens: 5, cooldownMinutes: 3 };
export const PAY = { pointsPerWard: 3, ruze: 5000 };

/** What everybody fights with, whatever they wear. */
export const EQUAL_FIGURES: Partial<Figures> = {
  level: 10,
  attack: 110,
  defense: 40,
  magicDefense: 40,
  accuracy: 30,
  dodge: 10,
  critical: 30,
};
