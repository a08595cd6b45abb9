/*
 * Serves the leaderboards and closes a season once its key changes. The tick and the fetch share
 * the open season through the closure: the tick replaces it after paying the prizes, and each
 * board sent carries it.
 */
import type { Accounts } from '#host/servers/Accounts';
import { seasonNow } from '#host/servers/Deeds';
import { movePoints } from '#host/servers/movePoints';
import { serve } from '#host/servers/PacketServer';
import { unixTime } from '#host/servers/unixTime';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import * as packets from '#src/net/packets/game/character/rankings';
import { tellPoints } from '../../rules/belongings';
import { MOST_ROWS, standings } from '../../rules/character/standings';
import type { ZoneFamily } from '../../types';

/** Reward Points for the overall board of a season. */
const PRIZES = [
  { rankFrom: 1, rankTo: 1, points: 500 },
  { rankFrom: 2, rankTo: 2, points: 300 },
  { rankFrom: 3, rankTo: 3, points: 150 },
  { rankFrom: 4, rankTo: 10, points: 50 },
];

/** The leaderboards. The first season begins with the server, each later one with its month. */
export function rankings(accounts: Accounts): ZoneFamily {
  let open = { season: seasonNow(), seasonStart: unixTime() };

  return {
    tick({ players }) {
      if (seasonNow() === open.season) return;
      // The standings must be read while the old season is still open; after the switch they would
      // be those of the new one.
      const places = standings(accounts.all, packets.BOARD.OVERALL, 0, open.season);
      for (const { rankFrom, rankTo, points } of PRIZES) {
        // Ranks count from 1 and slice leaves out its end, so ranks 4 to 10 become slice(3, 10).
        // With fewer accounts ranked, the slice is just shorter.
        for (const { account } of places.slice(rankFrom - 1, rankTo)) movePoints(account.vault, points, SOURCE.SEASON);
      }
      players.forEach(tellPoints);
      open = { season: seasonNow(), seasonStart: unixTime() };
    },

    answers: [
      serve(packets.rankingsFetch, (player, { board, metric, view }) => {
        const places = standings(accounts.all, board, metric, view === packets.VIEW.SEASON ? open.season : undefined);
        // Searched in the full list, so a rank may lie beyond the rows sent. An unranked account
        // gives -1, hence rank 0 and no value.
        const own = places.findIndex(({ account }) => account === player.account);
        player.push(packets.rankingsBoard, {
          board,
          metric,
          view,
          ...open,
          prizes: PRIZES,
          totalRanked: places.length,
          myRank: own + 1,
          myValue: places[own]?.value,
          rows: places.slice(0, MOST_ROWS).map(({ character: { name, level, job }, value, secondary }, i) => ({
            rank: i + 1,
            name,
            level,
            job,
            value,
            secondary,
          })),
        });
      }),
    ],
  };
}
