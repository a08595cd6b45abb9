/*
 * Carries a tug of war between two teams under 0x7e9. `tugState` is the full picture, and
 * `tugPush` and `tugModifier` report changes during play. Lane, teams and rounds end the state as
 * nested tails: a packet may stop before any of them, but rounds can't come without teams, nor
 * teams without the lane. `teamsByObjectIdx` maps each object index to a team code, at three bytes
 * an entry.
 */
import { bool, byNumber, i16, point, skipRest, str, tail, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const TUG_PHASE = { IDLE: 0, REGISTER: 1, PREPARE: 2, BATTLE: 3, OVERTIME: 4, ENDED: 5 } as const;
export const TUG_TEAM = { NONE: 0, RED: 1, BLUE: 2 } as const;
/** The `kind` of a `tugModifier`. */
export const TUG_NEWS = { MODIFIER: 0, SLAM: 1, KNOCKBACK: 2 } as const;
/** Those that some code must tell apart. */
export const MODIFIER = { NONE: 0, WEAK_POINT: 2, PUSH_SHIELD: 3, CRITICAL_WINDOW: 4, ROLE_SWAP: 5, REST: 6 } as const;
export const TUG_DENIED = {
  NOT_OPEN: 1,
  LEVEL: 2,
  FULL: 3,
  DEAD: 4,
  ALREADY_IN: 5,
  MOUNTED: 6,
  STARTED: 7,
  SITTING_OUT: 8,
  IN_MATCH: 9,
} as const;

export const towJoin = request(0x7e9, 0x10, {});
export const towRequestState = request(0x7e9, 0x11, {});

/**
 * A percent with one decimal, sent as a whole number: a `position` of 505 reads as 50.5, just past
 * the middle towards the Blue goal.
 */
const tenths = u16.over(10);

/** Places on the lane are percents: 0 is the Red goal, 100 the Blue one. */
export const tugState = push(0x7e9, 0x01, {
  active: bool,
  phase: u8,
  phaseEndsAt: u32,
  serverNow: u32,
  position: tenths,
  goalPercent: tenths,
  total: u16,
  redCount: u16,
  blueCount: u16,
  redAlive: u16,
  blueAlive: u16,
  minPlayers: u16,
  maxPlayers: u16,
  modifier: u8,
  modifierTeam: u8,
  modifierEndsAt: u32,
  registered: bool,
  yourTeam: u8,
  yourPush: u32,
  yourActive: u16,
  minActive: u16,
  winner: u8,
  redScore: u32,
  blueScore: u32,
  _lane: tail(18, {
    arenaMap: u16,
    redGoal: point,
    blueGoal: point,
    _teams: tail(2, {
      teamsByObjectIdx: byNumber(u16, u16, u8, 3),
      _rounds: tail(3, { round: u8, rounds: u8, sittingOut: bool }),
    }),
  }),
});
/** `movedCm` is positive towards the Blue goal. */
export const tugPush = push(0x7e9, 0x02, {
  red: u32,
  blue: u32,
  advantage: u16,
  tier: u8,
  movedCm: i16,
  position: tenths,
});
/**
 * `kind` is one of `TUG_NEWS`, so this packet also reports slams and knockbacks. Check it before
 * taking `modifier` as a new modifier.
 */
export const tugModifier = push(0x7e9, 0x03, {
  kind: u8,
  modifier: u8,
  modifierTeam: u8,
  modifierEndsAt: u32,
  count: u16,
});
export const tugResult = push(0x7e9, 0x04, {
  winner: u8,
  yourTeam: u8,
  position: tenths,
  pushTotal: u32,
  pushDamage: u32,
  pushSupport: u32,
  rawDamage: u32,
  deaths: u16,
  activeSeconds: u16,
  points: u32,
  tokens: u32,
  ruze: u32,
  box: bool,
  mvpAttack: str,
  mvpSupport: str,
  mvpDefend: str,
});
/**
 * `reason` is one of `TUG_DENIED`; the level bounds are sent with every reason.
 */
export const tugDenied = push(0x7e9, 0x05, { reason: u8, minLevel: u16, maxLevel: u16 });
/** Says nothing that a client needs. */
export const tugUnused = push(0x7e9, 0x06, { _all: skipRest });
export const tugSnap = push(0x7e9, 0x08, { objectIdx: u16, posTo: point });
export const tugCombatStop = push(0x7e9, 0x09, { objectIdx: u16 });
