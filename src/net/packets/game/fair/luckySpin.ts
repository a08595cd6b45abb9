import { bool, list, str, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const luckySpinRequestState = request(0x7e6, 0x10, {});
export const luckySpin = request(0x7e6, 0x11, {});
export const luckySpinPaid = request(0x7e6, 0x12, {});

/** How many spins are left to buy, where nobody counts. */
export const PAID_UNLIMITED = 0xffffffff;
/** Item types of a prize in ruze and in Reward Points; in these, a quantity of 0 wins nothing. */
export const PRIZE_RUZE = 0;
export const PRIZE_POINTS = 255;

export const WHEEL_RESULT = {
  OK: 0,
  COOLDOWN: 1,
  NO_PRIZES: 2,
  NO_ROOM: 3,
  ERROR: 4,
  POOR: 5,
  PAID_OFF: 6,
  PAID_CAP: 7,
} as const;

export const luckySpinState = push(0x7e6, 0x01, {
  secondsLeft: u32,
  cooldownSecs: u32,
  diamondCost: u32,
  paidRemaining: u32,
  slots: u8,
  prizes: list(u8, {
    slot: u8,
    itemType: u16,
    itemNo: u16,
    quantity: u32,
    refine: u8,
    weight: u32,
    label: str,
  }),
});
/** `rewardPoints` is 0 when the prize left them alone; `diamonds` only counts for a paid spin. */
export const luckySpinResult = push(0x7e6, 0x02, {
  result: u8,
  slot: u8,
  itemType: u16,
  itemNo: u16,
  quantity: u32,
  label: str,
  secondsLeft: u32,
  rewardPoints: u32,
  paid: bool,
  diamonds: u32,
  paidRemaining: u32,
});
