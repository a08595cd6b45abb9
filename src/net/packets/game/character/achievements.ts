import { bool, list, str, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

// What the player asks for

export const achievementList = request(0x7f5, 0x01, {});
export const achievementClaim = request(0x7f5, 0x02, { achId: u16 });
export const achievementClaimAll = request(0x7f5, 0x03, {});

// What the server tells

export const ACHIEVEMENT_LOCKED = 0;
export const ACHIEVEMENT_READY = 1;
export const ACHIEVEMENT_CLAIMED = 2;

/** The roster comes in chunks; each repeats the balances. */
export const achievementChunk = push(0x7f5, 0x01, {
  chunk: u8,
  last: bool,
  rewardPoints: u32,
  /** Diamonds. */
  points: u32,
  bestLevel: u16,
  rows: list(u8, {
    id: u16,
    category: str,
    name: str,
    description: str,
    state: u8,
    repeatable: bool,
    reward: u32,
    progress: u32,
    target: u32,
    minLevel: u16,
    rewardRuze: u32,
  }),
});

export const CLAIM = { OK: 0, NOT_CLAIMABLE: 1, UNKNOWN: 2, NOTHING_OWED: 3 } as const;
/** `result` is one of `CLAIM`, `rewardPoints` the new balance. */
export const achievementClaimed = push(0x7f5, 0x02, {
  result: u8,
  achId: u16,
  paid: u32,
  rewardPoints: u32,
  paidRuze: u32,
});
export const achievementsClaimed = push(0x7f5, 0x03, { count: u16, paid: u32, rewardPoints: u32, paidRuze: u32 });
export const achievementUnlocked = push(0x7f5, 0x10, { achId: u16, reward: u32, name: str, rewardRuze: u32 });
export const rewardBalance = push(0x7f5, 0x11, { rewardPoints: u32 });
