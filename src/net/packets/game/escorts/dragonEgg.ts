/*
 * Describes an egg escort run as it travels under 0x830, with the codes that its fields use.
 * `eggLayout` gives the geometry of the arena, and `eggState` the changing picture of phase,
 * bridge, guard, egg and thief. The smaller pushes report single events, results and refusals.
 * `phaseEndsAt` comes with `serverNow`, so the time left is their difference and doesn't depend on
 * the client's clock. Both state and layout carry `eventId`, by which they can be matched.
 */
import { bool, list, metres, point, str, tail, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const ESCORT_MAP = 100;
export const ESCORT_PHASE = { IDLE: 0, REGISTER: 1, COUNTDOWN: 2, ROUND: 3, ENDED: 4 } as const;
export const EGG = { NONE: 0, RESTING: 1, CARRIED: 2, GROUND: 3, THIEF: 4, DELIVERED: 5 } as const;
/** The Dragon Seal: closed, opening, open. */
export const BRIDGE = { BROKEN: 0, BUILDING: 1, BUILT: 2 } as const;
export const GUARD = { NONE: 0, BLOCKING: 1, DISTRACTED: 2, DEFEATED: 3 } as const;
export const CARRIER_ROLE = 2;
export const MAX_BARS = 3;
// biome-ignore format: codes read best in rows
export const EGG_FX = {
  SPAWN: 1, PICKUP: 2, DROP: 3, CRACK: 4, RESTORE: 5, THIEF_GRAB: 6, THIEF_DEATH: 7, THIEF_ESCAPE: 8,
  WARD: 9, SWITCH_ON: 10, SWITCH_OFF: 11, LURE: 12, BRIDGE_BUILT: 13, GUARD_DISTRACTED: 14, GUARD_DOWN: 15,
  DELIVERED: 16, EGG_RETURN: 17, BRIDGE_START: 18, AMBUSH: 19,
} as const;
/**
 * These equal the sub-numbers of `eggPickup`, `eggSwitch` and `eggLure`, since `eggRefused` names
 * the refused action by that number. Changing one side alone would break the match.
 */
export const EGG_ACT = { PICKUP: 0x11, SWITCH: 0x12, LURE: 0x13 } as const;
/** Why a run doesn't start. */
// biome-ignore format: codes read best in rows
export const ESCORT_DENIED = {
  CLOSED: 1, SET_OFF: 2, LEVEL: 3, NO_ARENA: 4, DEAD: 5, ON_A_RUN: 6, MOUNTED: 7, IN_EVENT: 8, NOT_LEADER: 9,
  NO_PARTY: 10, TOO_FEW: 11, TOO_MANY: 12, COOLDOWN: 13, LOADING: 14, SHOP: 15, COURIER: 16, OFFLINE: 17,
  FAR_FROM_MASTER: 18,
} as const;
/** Why a request of the round fails. */
// biome-ignore format: codes read best in rows
export const EGG_REFUSED = {
  NOT_UNDER_WAY: 1, TOO_FAR: 2, SETTLING: 3, NO_ESCORT: 4, TAKEN: 5, DEAD: 6, HANDS_FULL: 7, NOT_ALONE: 8,
} as const;
/** Bits of a result's `flags`, by the word that the player reads. */
export const ESCORT_BONUS = { delivery: 1, defender: 2, recovery: 4, checkpoints: 8, objectives: 16 } as const;

// What the player asks for. A refusal repeats the action; indexes are places in the layout's lists.

export const eggJoin = request(0x830, 0x10, {});
export const eggPickup = request(0x830, 0x11, {});
export const eggSwitch = request(0x830, 0x12, { index: u8 });
export const eggLure = request(0x830, 0x13, { index: u8 });
export const eggPutDown = request(0x830, 0x14, {});
export const eggRequestState = request(0x830, 0x20, {});
export const eggRequestLayout = request(0x830, 0x21, {});

// What the server tells

export const eggState = push(0x830, 0x01, {
  active: bool,
  phase: u8,
  phaseEndsAt: u32,
  serverNow: u32,
  eventId: u32,
  total: u16,
  minPlayers: u16,
  maxPlayers: u16,
  registered: bool,
  role: u8,
  arenaMap: u16,
  checkpointsDone: u8,
  bridgeState: u8,
  bridgeProgress: u16.over(1000),
  switchMask: u8,
  switchesRequired: u8,
  guardState: u8,
  guardianIdx: u16,
  lureMask: u32,
  luresRequired: u8,
  eggState: u8,
  bars: u8,
  maxBars: u8,
  carrierIdx: u16,
  eggPos: point,
  lockLeftMs: u32,
  groundLeftMs: u32,
  groundTotalMs: u32,
  thiefLeftMs: u32,
  thiefTotalMs: u32,
  thiefIdx: u16,
  recoveryIndex: u8,
  carrySpeedPercent: u8,
  bestS: metres,
  carrierName: str,
  _lobby: tail(
    11,
    {
      open: bool,
      cooldownLeft: u32,
      runsActive: u8,
      runsMax: u8,
      winTokens: u16,
      cooldownMinutes: u16,
      leaderName: str,
    },
    { open: true, cooldownLeft: 0, runsActive: 0, runsMax: 0, winTokens: 0, cooldownMinutes: 0, leaderName: '' },
  ),
});

/**
 * Whole hundredths on the wire, metres once read: 250 becomes 2.5, and 655.35 is the largest
 * length that fits. `guardianAggroRadius` is a plain `u16` and doesn't share this scale.
 */
const centimetres = u16.over(100);

/**
 * The order of `switches` and `lures` matters, because `eggSwitch` and `eggLure` send a place in
 * these lists as their `index`. Sorting or filtering them on the client would make a request point
 * at another object.
 */
export const eggLayout = push(0x830, 0x02, {
  eventId: u32,
  arenaMap: u16,
  route: list(u8, point),
  /** The part of the route that crosses the seal. */
  bridgeSegment: u8,
  bridgeWidth: centimetres,
  bridgeHalfWidth: centimetres,
  landHalfWidth: centimetres,
  /** `s` is how far along the route. */
  checkpoints: list(u8, { s: metres, ward: point }),
  altar: point,
  nest: point,
  nestBarrierRadius: centimetres,
  nestReach: centimetres,
  switches: list(u8, point),
  switchReach: centimetres,
  lures: list(u8, point),
  lureReach: centimetres,
  guardianHome: point,
  pickupReach: centimetres,
  guardianAggroRadius: u16,
});
/**
 * `kind` is one of `EGG_FX`.
 */
export const eggFx = push(0x830, 0x03, { kind: u8, objectIdx: u16, pos: point, value: u32 });
/**
 * `flags` adds up the bits of `ESCORT_BONUS`: 9 is 1 + 8, so delivery and checkpoints. The tail
 * needs 8 bytes for its two `u32` values; a packet that ends after `delivered` reads as 0 for
 * both.
 */
export const eggResult = push(0x830, 0x04, {
  success: bool,
  active: bool,
  points: u32,
  ruze: u32,
  flags: u8,
  carrySeconds: u16,
  mobKills: u16,
  recoveries: u16,
  wards: u8,
  delivered: bool,
  _tokens: tail(8, { tokens: u32, cooldownSeconds: u32 }, { tokens: 0, cooldownSeconds: 0 }),
});
/**
 * The two tails are nested, so the bounds can only follow a name. The inner one takes 8 bytes, a
 * `u32` and two `u16`. The outer defaults repeat the inner ones, because a packet that stops after
 * `maxLevel` never gets to the inner tail, and its fields would otherwise be left unset.
 */
export const eggDenied = push(0x830, 0x05, {
  reason: u8,
  minLevel: u16,
  maxLevel: u16,
  _who: tail(
    1,
    {
      who: str,
      _bounds: tail(8, { secondsLeft: u32, teamMin: u16, teamMax: u16 }, { secondsLeft: 0, teamMin: 0, teamMax: 0 }),
    },
    { who: '', secondsLeft: 0, teamMin: 0, teamMax: 0 },
  ),
});
export const eggSnap = push(0x830, 0x06, { objectIdx: u16, posTo: point });
export const eggStop = push(0x830, 0x07, { objectIdx: u16 });
/**
 * `request` holds the sub-number of the refused action, to compare with `EGG_ACT`, and `reason` is
 * one of `EGG_REFUSED`.
 */
export const eggRefused = push(0x830, 0x08, { request: u8, reason: u8 });
