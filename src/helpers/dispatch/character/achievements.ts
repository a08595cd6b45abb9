/*
 * Applies the server's achievement packets to the player's roster and account balances, and tells
 * in chat what was unlocked or paid. The list fills the roster, an unlock is noted on it, and
 * claims mark its entries. Claim replies also carry a new reward balance.
 */
import { SND } from '#src/audio/SND';
import { AchievementData } from '#src/gamedata/character/AchievementData';
import { counted } from '#src/util/text/counted';
import type { Session } from '../Session';
import { setAccountBalances } from '../trade/setAccountBalances';
import type { ZoneEvents } from '../types';

/** Empty for a badge that pays nothing. */
function _achPayoutText(points: number, ruze: number): string {
  // An amount that is zero or missing yields no part, so 5 and 20 give "5 Reward Points and 20
  // Ruze", and 5 and 0 just the first half.
  const part = (amount: number, currency: string) => (amount > 0 ? [`${amount.toLocaleString()} ${currency}`] : []);
  return [...part(points, 'Reward Points'), ...part(ruze, 'Ruze')].join(' and ');
}

export function onList(list: ZoneEvents['achievement_list'], { player }: Session): void {
  setAccountBalances(list.points, list.rewardPoints);
  player.achievements.setAll(list.achievements, list.bestLevel);
}

export function onClaimed(claim: ZoneEvents['achievement_claimed'], { player }: Session): void {
  // Set before the result is looked at, because a refused claim brings the balance as well.
  setAccountBalances(undefined, claim.rewardPoints);
  if (claim.result !== AchievementData.OK) {
    GCM.system('That achievement cannot be claimed right now.');
    return;
  }
  player.achievements.markClaimed(claim.achId);
  const payout = _achPayoutText(claim.paid, claim.paidRuze);
  GCM.system(payout ? `Claimed ${payout}.` : 'Achievement claimed.');
}

export function onAllClaimed(claim: ZoneEvents['achievement_claimed_all'], { player }: Session): void {
  const { count } = claim;
  setAccountBalances(undefined, claim.rewardPoints);
  player.achievements.markAllClaimed();
  const payout = _achPayoutText(claim.paid, claim.paidRuze);
  // An empty payout drops the whole "for" phrase.
  if (count === 0) GCM.system('There was nothing to claim.');
  else GCM.system(`Claimed ${counted(count, 'achievement')}${payout && ` for ${payout}`}.`);
}

export function onUnlocked({ name, reward, rewardRuze }: ZoneEvents['achievement_unlocked'], session: Session): void {
  session.player.achievements.noteUnlock();
  const payout = _achPayoutText(reward, rewardRuze);
  GCM.system(`Achievement unlocked -- ${name}${payout && ` (${payout} to claim)`}.`);
  SoundEvents.ui(SND.QUEST_END);
}
