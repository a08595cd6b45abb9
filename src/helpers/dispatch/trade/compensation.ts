/*
 * Hands the server's answers about beta compensation to the player's compensation state and puts
 * the result of a claim into words.
 */
import { CLAIM_RESULT } from '#src/net/packets/game/trade/compensation';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';
import { setAccountBalances } from './setAccountBalances';

/**
 * A code without an entry here falls back to the general line in onResult.
 */
const RESULT_LINES: Readonly<Record<number, string>> = {
  [CLAIM_RESULT.OK]: 'Beta compensation claimed -- check your bag.',
  [CLAIM_RESULT.BAD_LOGIN]: 'Those beta account details were not recognised.',
  [CLAIM_RESULT.BETA_CLAIMED]: 'That beta account has already been compensated.',
  [CLAIM_RESULT.ACCT_CLAIMED]: 'This account has already claimed its compensation.',
  [CLAIM_RESULT.NO_ROOM]: 'Make room in your bag first, then claim again.',
  [CLAIM_RESULT.NOT_READY]: 'The compensation rewards are not ready yet.',
  [CLAIM_RESULT.LOCKED_OUT]: 'Too many failed attempts -- try again later.',
};

export function onStatus(status: ZoneEvents['compensation_status'], { player }: Session): void {
  player.compensation.setStatus(status.state, status.claimedName, status.lockSeconds, status.rewards);
}

/** The items come as ordinary updates of the bag. */
export function onResult(reply: ZoneEvents['compensation_result'], { player }: Session): void {
  // Failures are stored as well, since a refusal can carry the seconds of a lockout.
  player.compensation.setResult(reply.result, reply.lockSeconds, reply.rewards);
  // Zero points leave the balances untouched. The first argument stays undefined because this
  // reply brings no figure for the other balance.
  if (reply.rewardPoints) setAccountBalances(undefined, reply.rewardPoints);
  GCM.system(RESULT_LINES[reply.result] ?? 'That claim could not be sent.');
}
