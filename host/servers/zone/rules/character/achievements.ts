import type { Account } from '#host/servers/Account';
import { type Deed, today } from '#host/servers/Deeds';
import { oneEach } from '#host/servers/oneEach';
import * as packets from '#src/net/packets/game/character/achievements';
import type { Player } from '../../types';
import { bestLevel, MILESTONES, type Milestone } from './MILESTONES';

/** Rows a packet; the client puts them together again. */
const CHUNK = 8;

/** The ids of what an account has reached. It stays so, also when the money is spent or the character gone. */
const reachedBy = oneEach((_: Account) => new Set<number>());

/** Marks what is reached by now, and gives back what is new of that. */
function takeStock(account: Account): Milestone[] {
  const known = reachedBy(account);
  const news = MILESTONES.filter(
    ({ id, measure, target, minLevel }) =>
      !known.has(id) && measure(account) >= target && bestLevel(account) >= minLevel,
  );
  for (const { id } of news) known.add(id);

  return news;
}

export function stateOf(account: Account, { id, repeatable }: Milestone): number {
  const claimedOn = account.deeds.claims.get(id);
  if (repeatable ? claimedOn === today() : claimedOn) return packets.ACHIEVEMENT_CLAIMED;
  return reachedBy(account).has(id) ? packets.ACHIEVEMENT_READY : packets.ACHIEVEMENT_LOCKED;
}

export function noteDeed(player: Player, deed: Deed, amount = 1): void {
  player.account.deeds.note(deed, amount);
  announceUnlocks(player);
}

export function announceUnlocks(player: Player): void {
  const news = takeStock(player.account);
  for (const { id: achId, name, reward, rewardRuze } of news) {
    player.push(packets.achievementUnlocked, { achId, name, reward, rewardRuze });
  }
  // The client counts what is claimable by its roster.
  if (news.length > 0) tellRoster(player);
}

export function tellRoster(player: Player): void {
  const { account } = player;
  takeStock(account);
  const rows = MILESTONES.map((row) => ({
    ...row,
    state: stateOf(account, row),
    progress: Math.min(row.measure(account), row.target),
  }));
  for (let first = 0; first < rows.length; first += CHUNK) {
    player.push(packets.achievementChunk, {
      chunk: first / CHUNK,
      last: first + CHUNK >= rows.length,
      rewardPoints: account.vault.rewardPoints,
      points: account.vault.diamonds,
      bestLevel: bestLevel(account),
      rows: rows.slice(first, first + CHUNK),
    });
  }
}
