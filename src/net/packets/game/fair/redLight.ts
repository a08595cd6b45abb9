/*
 * Carries a race under changing lights over 0x7c9. `redLightState` is the full picture, with the
 * player's own standing in the `your` fields, while the other pushes report one change each: a new
 * light, a result, a refusal, or something that befell a single object. `phaseEndsAt` and
 * `serverNow` come together, so the time left can be found without trusting the client's clock.
 */
import { bool, metres, point, tail, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

/** Both floor games are played there, never at the same time. */
export const FAIRGROUND_MAP = 87;
export const RACE_PHASE = { IDLE: 0, REGISTER: 1, COUNTDOWN: 2, ROUND: 3, ENDED: 4 } as const;
export const LIGHT = { NONE: 0, GREEN: 1, RED: 2 } as const;
export const RUNNER = { WAITING: 0, ALIVE: 1, OUT: 2, QUALIFIED: 3 } as const;
export const OUT_REASON = { MOVED: 1, ORDERED: 2, OFF_TRACK: 3, DIED: 4, GONE: 5 } as const;
export const RACE_DENIED = {
  NOT_OPEN: 1,
  STARTED: 2,
  LEVEL: 3,
  FULL: 4,
  DEAD: 5,
  ALREADY_IN: 6,
  MOUNTED: 7,
  IN_MATCH: 8,
} as const;

export const rlglJoin = request(0x7c9, 0x10, {});
export const rlglRequestState = request(0x7c9, 0x11, {});

/** Runners get their own standing, everybody else zeros in its place. */
export const redLightState = push(0x7c9, 0x01, {
  active: bool,
  phase: u8,
  phaseEndsAt: u32,
  serverNow: u32,
  light: u8,
  lightLeftMs: u32,
  lightHoldMs: u32,
  finalRush: bool,
  total: u16,
  aliveCount: u16,
  outCount: u16,
  qualifiedCount: u16,
  minPlayers: u16,
  maxPlayers: u16,
  winnerCap: u16,
  registered: bool,
  yourState: u8,
  yourOutReason: u8,
  yourPlace: u16,
  yourPercent: u16.over(10),
  minProgress: u16,
  _track: tail(24, {
    arenaMap: u16,
    rodidoObjectIdx: u16,
    startLine: point,
    finishLine: point,
    trackHalfWidth: metres,
  }),
});
export const redLightFlip = push(0x7c9, 0x02, { light: u8, holdMs: u32, reactionMs: u32, finalRush: bool });
/**
 * `bestPercent` is sent in tenths, like `yourPercent` in the state: 875 on the wire reads as 87.5.
 */
export const redLightResult = push(0x7c9, 0x03, {
  state: u8,
  outReason: u8,
  placement: u16,
  bestPercent: u16.over(10),
  qualified: u16,
  points: u32,
  ruze: u32,
});
/**
 * `reason` is one of `RACE_DENIED`. The level bounds are part of the packet whatever the reason,
 * so they have to be written for the others too.
 */
export const redLightDenied = push(0x7c9, 0x04, { reason: u8, minLevel: u16, maxLevel: u16 });
export const redLightSnap = push(0x7c9, 0x06, { objectIdx: u16, posTo: point });
export const redLightStop = push(0x7c9, 0x07, { objectIdx: u16 });
/**
 * `reason` takes its codes from `OUT_REASON`.
 */
export const redLightOut = push(0x7c9, 0x08, { objectIdx: u16, reason: u8 });
