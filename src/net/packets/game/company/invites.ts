import { list, str, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const INVITE_STATE = { OFF: 0, OK: 1, UNAVAILABLE: 2 } as const;
/** `CAPPED`: has reached the level, and waits for room under the limit. */
export const FRIEND_STATUS = { PENDING: 0, PAID: 1, REFUSED: 2, CAPPED: 3 } as const;

export const inviteRequest = request(0x831, 0x01, {});

export const inviteInfo = push(0x831, 0x01, {
  state: u8,
  link: str,
  code: str,
  /** Reward Points for each friend who reaches the level. */
  reward: u32,
  level: u16,
  /** At most so many friends are paid for in so many days; 0 for no limit. */
  cap: u16,
  capDays: u16,
  paidWindow: u16,
  invited: u16,
  paid: u16,
  earned: u32,
  rows: list(u8, { name: str, level: u16, status: u8 }, 1),
});
export const invitePaid = push(0x831, 0x02, {});
