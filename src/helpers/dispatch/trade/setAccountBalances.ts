/**
 * Every reply that carries Diamonds or Reward Points hands them to this, so that the two models which hold them never
 * differ. Leave out what the reply didn't carry: 0 is a balance.
 */
export function setAccountBalances(diamonds?: number, rewardPoints?: number): void {
  MC?.itemMall.setBalances(diamonds, rewardPoints);
  MC?.achievements.setBalances(diamonds, rewardPoints);
}
