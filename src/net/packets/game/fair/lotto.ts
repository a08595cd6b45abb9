import { asMany, bool, list, n64, str, times, u8, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const lottoRequestState = request(0x7e3, 0x10, {});
export const lottoBuyTicket = request(0x7e3, 0x11, { numbers: list(u8, u8) });
export const lottoQuickPick = request(0x7e3, 0x12, {});

/** `picks` says how long the lists below are; `prizePct` is the pot's share for 0, 1, … right numbers. */
export const lottoState = push(0x7e3, 0x01, {
  active: bool,
  type: u8,
  maxNumber: u8,
  picks: u8,
  cost: n64,
  jackpot: n64,
  jackpotCap: n64,
  secondsLeft: u32,
  _ticket: asMany('picks', 'ticket', u8),
  hasDraw: bool,
  _draw: asMany('picks', 'draw', u8),
  _prizes: asMany('picks', 'prizePct', u8, 1),
});

export const LOTTO_RESULT = { OK: 0, NO_ROUND: 1, POOR: 2, HAVE_TICKET: 3, BAD_NUMBERS: 4, ERROR: 5 } as const;

/** Six numbers here and in a draw, whatever `picks` says. */
export const lottoResult = push(0x7e3, 0x02, { result: u8, ticket: times(6, u8) });
export const lottoDraw = push(0x7e3, 0x03, { draw: times(6, u8), matched: u8, prize: n64, pot: n64, winner: str });
