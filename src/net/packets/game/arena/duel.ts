/*
 * Lays out the messages of a duel for a stake, which share command 0x7ff and differ by their
 * second number: 0x10 to 0x12 go to the server, 0x01 to 0x04 come from it. Each deadline travels
 * with the server's own time, so what is left is the difference of the two, whatever the local
 * clock says.
 */
import { str, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const duelChallenge = request(0x7ff, 0x10, { targetIdx: u16, stake: u32 });
export const duelAccept = request(0x7ff, 0x11, { fromIdx: u16 });
export const duelDecline = request(0x7ff, 0x12, { fromIdx: u16 });

export const duelState = push(0x7ff, 0x01, {
  phase: u8,
  opponentIdx: u16,
  stake: u32,
  phaseEndsAt: u32,
  serverNow: u32,
  opponentName: str,
});
/** Stake 0 takes the challenge back. */
export const duelInvite = push(0x7ff, 0x02, {
  fromIdx: u16,
  stake: u32,
  expiresAt: u32,
  serverNow: u32,
  fromName: str,
});
/** `outcome` for the receiver: 0 a draw or called off, 1 won, 2 lost. */
export const duelResult = push(0x7ff, 0x03, { outcome: u8, reason: u8, pot: u32, winnerName: str });
export const duelDenied = push(0x7ff, 0x04, { reason: u8, minStake: u32, maxStake: u32 });

export const DUEL_PHASE = { IDLE: 0, PREPARE: 1, COUNTDOWN: 2, BATTLE: 3 } as const;
/**
 * Not to be mixed with `DUEL_OUTCOME`: a draw is 2 here and 0 there.
 */
export const DUEL_END = { KILL: 1, DRAW: 2, FORFEIT: 3, CANCELLED: 4 } as const;
export const DUEL_OUTCOME = { DRAW: 0, WON: 1, LOST: 2 } as const;
export const DUEL_DENIED = {
  DISABLED: 1,
  GONE: 2,
  SELF: 3,
  BUSY: 4,
  THEY_ARE_BUSY: 5,
  STAKE: 6,
  POOR: 7,
  THEY_ARE_POOR: 8,
  DEAD: 9,
  THEY_ARE_DEAD: 10,
  DECLINED: 11,
  EXPIRED: 12,
  THEY_ARE_ASKED: 13,
  LEVEL_GAP: 14,
} as const;
