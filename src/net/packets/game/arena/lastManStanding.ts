/*
 * Lays out the messages of a tournament fought in rounds, all under command 0x7fd, and the numbers
 * that go with them.
 */
import { bool, str, tail, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const lmsJoin = request(0x7fd, 0x10, {});

/**
 * The three groups at the end may be missing from a shorter packet and then take their defaults;
 * their order matters, since each follows the one before. A `u8` can't be -1, so that `stage`
 * means none was sent.
 */
export const tournamentState = push(0x7fd, 0x01, {
  active: bool,
  phase: u8,
  round: u8,
  phaseEndsAt: u32,
  serverNow: u32,
  entrants: u16,
  alive: u16,
  minPlayers: u16,
  maxLevel: u16,
  _entrant: tail(1, { registered: bool }, { registered: false }),
  _floor: tail(2, { minLevel: u16 }, { minLevel: 0 }),
  _stage: tail(1, { stage: u8 }, { stage: -1 }),
});
export const tournamentResult = push(0x7fd, 0x02, { round: u8, tier: u8, winner: str });
export const tournamentDenied = push(0x7fd, 0x03, { reason: u8, maxLevel: u16 });
/** Tier 0 takes the crown off. */
export const tournamentCrown = push(0x7fd, 0x04, { serverId: u16, tier: u8 });
export const tournamentCombatStop = push(0x7fd, 0x06, { objectIdx: u16 });

export const TOURNAMENT_MAP = 84;
export const TOURNAMENT_PHASE = { IDLE: 0, LOBBY: 1, COUNTDOWN: 2, BATTLE: 3, INTERMISSION: 4 } as const;
export const TOURNAMENT_DENIED = {
  NOT_OPEN: 1,
  LEVEL: 2,
  BOOKED: 3,
  FINAL_CLOSED: 4,
  DEAD: 5,
  ALREADY_IN: 6,
  IN_MATCH: 7,
} as const;
