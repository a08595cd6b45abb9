/*
 * Tells staff what an account owns, how its points came and went, and who has the most diamonds or
 * reward points. Balances and ledgers are read from the vaults at each question; the one thing
 * kept here is the time of the last login, noted by greet(). The look-ups by character and by
 * account name both end in tellAccount().
 */
import type { Account } from '#host/servers/Account';
import type { Accounts } from '#host/servers/Accounts';
import { serve } from '#host/servers/PacketServer';
import { unixTime } from '#host/servers/unixTime';
import * as packets from '#src/net/packets/game/staff/trackers';
import { forStaff, isStaff } from '../../rules/forStaff';
import type { Player, ZoneFamily } from '../../types';

/** Lets staff read what accounts own, and the ledgers that `movePoints` keeps. */
export function pointsTracker(accounts: Accounts): ZoneFamily {
  // An account that hasn't been greeted since the start has no time here, and its lastLogin goes
  // out undefined.
  const lastLogins = new WeakMap<Account, number>();

  // The id is the account's place in accounts.all, counted from 1, so it holds as long as that
  // order does.
  const balancesOf = (account: Account) => ({
    accountId: accounts.all.indexOf(account) + 1,
    accountName: account.name,
    diamonds: account.vault.diamonds,
    rewardPoints: account.vault.rewardPoints,
  });

  function tellAccount(player: Player, account: Account | undefined): void {
    if (!account) {
      player.push(packets.accountNotFound, {});
      return;
    }
    const balances = balancesOf(account);
    player.push(packets.trackedAccount, {
      ...balances,
      accessLevel: account.accessLevel,
      lastLogin: lastLogins.get(account),
      online: [...player.zones.players].some((each) => each.account === account),
      characters: account.characters,
    });
    const { ledger } = account.vault;
    // Deltas of the other sign turn negative and count as 0: for 2, 2 and -50, sum(1) is 4 and
    // sum(-1) is 50. The sums cover the whole ledger, though the entries sent are cut to the
    // newest.
    const sum = (sign: number) => ledger.reduce((total, { delta }) => total + Math.max(0, sign * delta), 0);
    player.push(packets.pointsHistory, {
      accountId: balances.accountId,
      gained: sum(1),
      spent: sum(-1),
      total: ledger.length,
      entries: ledger.slice(-packets.MOST_ROWS).reverse(),
    });
  }

  const tellRichest = (currency: 'diamonds' | 'rewardPoints') => (player: Player) => {
    // filter() makes a new array, so the sort leaves accounts.all alone, on whose order the ids
    // rest. Accounts with none of the currency drop out.
    const entries = accounts.all
      .filter(({ vault }) => vault[currency] > 0)
      .sort((a, b) => b.vault[currency] - a.vault[currency])
      .slice(0, packets.MOST_ROWS)
      .map((account) => ({
        ...balancesOf(account),
        topChar: account.characters.toSorted((a, b) => b.level - a.level)[0]?.name ?? '',
      }));
    player.push(packets.richestAccounts, { diamonds: currency === 'diamonds', entries });
  };

  return {
    greet(player) {
      lastLogins.set(player.account, unixTime());
      if (isStaff(player)) player.push(packets.pointsTrackLevel, { gmLevel: player.account.accessLevel });
    },

    answers: forStaff([
      serve(packets.trackPointsOfCharacter, (player, { name }) =>
        tellAccount(player, accounts.findCharacter(name)?.account),
      ),
      serve(packets.trackPointsOfAccount, (player, { name }) => tellAccount(player, accounts.find(name))),
      serve(packets.mostDiamonds, tellRichest('diamonds')),
      serve(packets.mostRewardPoints, tellRichest('rewardPoints')),
    ]),
  };
}
