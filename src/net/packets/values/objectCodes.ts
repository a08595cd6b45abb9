/** What an object is doing when it comes into view. */
export const NETOBJCMD = {
  STOP: 0x0000,
  /** Players are also announced with it while they stand still. */
  MOVE: 0x0001,
  ATTACK: 0x0002,
  DIE: 0x0003,
  PICKITEM: 0x0004,
  SKILL2SELF: 0x0006,
  SKILL2OBJ: 0x0007,
  SKILL2POS: 0x0008,
  RUNAWAY: 0x8009,
  SIT: 0x000a,
  STORE: 0x000b,
} as const;

/** How an object moves, in the spawn packets. */
export const MOVE_MODE = { WALK: 0, RUN: 1, DRIVE: 2 } as const;

/** Teams of monsters; any other number is a team of players. */
export const TEAM = { FRIENDLY: 0, HOSTILE: 100 } as const;

/** What a blow did, as bits of its flags. Without damage and without the last one it missed. */
export const HIT_FLAG_CRITICAL = 0x0c;
export const HIT_FLAG_DEAD = 0x10;
