/*
 * Carries a slot machine under 0x7e8, paid in Reward Points or Diamonds. The state brings the
 * costs, balances and weighted symbols; each result brings both balances again.
 */
import { bool, list, str, times, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const SLOT_PAY = { RP: 0, DIAMOND: 1 } as const;
export const SLOT_RESULT = {
  OK: 0,
  POOR_RP: 1,
  POOR_DIAMOND: 2,
  NO_ROOM: 3,
  ERROR: 4,
  OFF: 5,
  BUSY: 6,
  BAD_PAYMENT: 7,
} as const;

export const slotMachineRequestState = request(0x7e8, 0x10, {});
/** `payment` is one of `SLOT_PAY`. A spin sent again under its nonce isn't rolled again. */
export const slotMachineSpin = request(0x7e8, 0x11, { payment: u8, nonce: u32 });

export const slotMachineState = push(0x7e8, 0x01, {
  rpCost: u32,
  diamondCost: u32,
  normalReward: u32,
  jackpotReward: u32,
  rewardPoints: u32,
  diamonds: u32,
  reelCount: u8,
  symbols: list(u8, { index: u8, itemType: u16, itemNo: u16, weight: u32, weightTotal: u32, label: str }),
});
/**
 * `reels` is always three bytes, whatever `reelCount` says in the state. `reward` has its own
 * count, so a spin that wins no item can send an empty list.
 */
export const slotMachineResult = push(0x7e8, 0x02, {
  result: u8,
  reels: times(3, u8),
  jackpot: bool,
  payment: u8,
  paymentAmount: u32,
  rewardPoints: u32,
  diamonds: u32,
  reward: list(u8, { itemType: u16, itemNo: u16, quantity: u32 }),
});
