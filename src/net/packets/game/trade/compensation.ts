import { list, str, tail, text, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const CLAIM_STATE = { CAN_CLAIM: 0, ALREADY: 1, LOCKED: 2, NO_REWARDS: 3 } as const;
/** `BAD_LOGIN` is for a wrong name and a wrong password alike. */
export const CLAIM_RESULT = {
  OK: 0,
  BAD_LOGIN: 1,
  BETA_CLAIMED: 2,
  ACCT_CLAIMED: 3,
  NO_ROOM: 4,
  NOT_READY: 5,
  LOCKED_OUT: 6,
  BAD_REQUEST: 7,
} as const;
/** Item types with no item behind them: the purse, and Reward Points. */
export const REWARD_TYPE = { MONEY: 0, POINTS: 255 } as const;

export const compensationStatus = request(0x7f4, 0x01, {});
/** The name and password digest of the beta account, and which of the four rewards. */
export const compensationClaim = request(0x7f4, 0x02, { name: str, digest: text(32), variant: u8 });

const rewards = list(u8, { itemType: u8, itemNo: u16, quantity: u32 });
export type CompensationReward = ReturnType<typeof rewards.read>[number];

export const compensationState = push(0x7f4, 0x01, { state: u8, lockSeconds: u32, claimedName: str, rewards });
export const compensationResult = push(0x7f4, 0x02, {
  result: u8,
  lockSeconds: u32,
  rewards,
  _balance: tail(1, { rewardPoints: u32 }),
});
