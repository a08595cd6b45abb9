import type { Vault } from './Account';
import { unixTime } from './unixTime';

/** Gives or takes Reward Points, and writes into the account's ledger why: `source` is one of `SOURCE`. */
export function movePoints(vault: Vault, delta: number, source: number, charName = '', detail = ''): void {
  if (delta === 0) return;
  vault.rewardPoints += delta;
  vault.ledger.push({ at: unixTime(), delta, balanceAfter: vault.rewardPoints, source, ref: 0, charName, detail });
}
