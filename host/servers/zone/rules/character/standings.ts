/** The leaderboards, reckoned from what the accounts have done. Without a season, of all time. */

import type { Account } from '#host/servers/Account';
import type { Character } from '#host/servers/Character';
import { type Deed, seasonNow } from '#host/servers/Deeds';
import { BOARD, KILLS_LAST_SEASON, METRIC } from '#src/net/packets/game/character/rankings';

export const MOST_ROWS = 20;
/** What a place on another board brings on the overall one; any further place among the rows brings the last. */
const PLACING_POINTS = [100, 80, 65, 55, 46, 38, 31, 25, 20, 16, 13, 10, 8, 6, 4];
/** Nobody earns Legend experience here, so that counter stays empty. */
const COUNTERS: Record<number, Deed | undefined> = {
  [METRIC.KILLS]: 'kills',
  [METRIC.QUESTS]: 'quests',
  [METRIC.CRAFTS]: 'crafts',
  [METRIC.LOGINS]: 'days',
};

export interface Standing {
  account: Account;
  /** The account's highest, who stands for it. */
  character: Character;
  value: number;
  secondary: number;
}

type Score = (account: Account, best: Character) => [value: number, secondary: number];

/** All who have scored, the best first. */
export function standings(accounts: readonly Account[], board: number, metric: number, season?: number): Standing[] {
  const score = board === BOARD.OVERALL ? overall(accounts, season) : scoreOn(board, metric, season);
  return accounts
    .flatMap((account) => {
      const [character] = account.characters.toSorted((a, b) => b.level - a.level || b.exp - a.exp);
      const [value, secondary] = character ? score(account, character) : [0, 0];
      return value > 0 ? { account, character, value, secondary } : [];
    })
    .sort((a, b) => b.value - a.value || b.secondary - a.secondary);
}

function scoreOn(board: number, metric: number, season?: number): Score {
  return ({ deeds }, { level, exp }) => {
    const count = (deed: Deed) => deeds.count(deed, season);
    const counter = COUNTERS[metric];
    if (board === BOARD.LEVEL) return season ? [count('levels'), deeds.grownIn(season)] : [level, exp];
    if (board === BOARD.BOSS) return [count('bossDamage'), count('bosses')];
    if (board === BOARD.PVP) return [count('duelScore'), Math.round((100 * count('duelWins')) / (count('duels') || 1))];
    return board === BOARD.LIFETIME && counter ? [count(counter), deeds.count(counter)] : [0, 0];
  };
}

function overall(accounts: readonly Account[], season?: number): Score {
  const countsKills = (season ?? seasonNow()) <= KILLS_LAST_SEASON;
  const boards = [BOARD.LEVEL, BOARD.BOSS, BOARD.PVP, ...(countsKills ? [BOARD.LIFETIME] : [])];
  const tops = boards.map((board) => standings(accounts, board, METRIC.KILLS, season).slice(0, MOST_ROWS));
  return (account) => {
    const places = tops.map((top) => top.findIndex((each) => each.account === account)).filter((place) => place >= 0);
    return [places.reduce((sum, place) => sum + (PLACING_POINTS[place] ?? PLACING_POINTS.at(-1)), 0), places.length];
  };
}
