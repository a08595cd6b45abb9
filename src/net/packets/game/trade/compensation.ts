import { list, str, tail, text, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const compensationStatus = request(0x7f4, 0x01, {});
/** The name and password digest of the beta account, and which of the four rewards. */
export const compensationClaim = request(0x7f4, 0x02, { name: str, digest: text(32), variant: u8 });

/** Item type 0 is ruze and 255 Reward Points. */
const rewards = list(u8, { itemType: u8, itemNo: u16, quantity: u32 });

/** `state`: 0 can claim, 1 has claimed, 2 locked out, 3 rewards not set up. */
export const compensationState = push(0x7f4, 0x01, { state: u8, lockSeconds: u32, claimedName: str, rewards });
export const compensationResult = push(0x7f4, 0x02, {
  result: u8,
  lockSeconds: u32,
  rewards,
  _balance: tail(1, { rewardPoints: u32 }),
});
