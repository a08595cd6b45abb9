/** Seconds. `capture` and `respawn` are no phases, but are set like them. */
export const THRONE_MATCH = {
  name: 'throne',
  phases: {
    ready: 20,
    arrival: 40,
    countdown: 20,
    battle: 180,
    sudden: 30,
    result: 14,
    cleanup: 1,
    capture: 5,
    respawn: 5,
  },
};
export type PhaseName = keyof typeof THRONE_MATCH.phases;

export const MATCH_SIZE = 4;
export const ARENAS = 4;
/** The arenas are copies of one map from this number on; the lower ones are the egg escort's. */
export const FIRST_COPY = 50;
export const SEATS = 8;
export const WIN_SCORE = 60;
export const SUDDEN_DEATH_ROUNDS = 3;
/** Metres. */
export const THRONE_RADIUS = 7;
export const LEASH_RADIUS = 5;
export const PROTECTION_MS = 3000;
/** A fighter who has been silent for so long doesn't count on the throne. */
export const SILENCE_MS = 15_000;
