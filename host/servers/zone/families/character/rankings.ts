import type { Accounts } from '#host/servers/Accounts';
import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/character/rankings';
import type { Player, ZoneFamily } from '../../types';

const LEVELS = 0;
const MOST_ROWS = 20;
const PRIZES = [
  { rankFrom: 1, rankTo: 1, points: 300 },
  { rankFrom: 2, rankTo: 3, points: 150 },
];

/** Leaderboards: the one of levels, and empty ones. */
export const rankings = (accounts: Accounts): ZoneFamily => ({
  answers: [
    serve(packets.rankingsFetch, (player: Player, { board, metric, view }) => {
      const now = new Date();
      const characters = board === LEVELS ? accounts.all.flatMap((account) => account.characters) : [];
      characters.sort((a, b) => b.level - a.level || b.exp - a.exp);
      player.push(packets.rankingsBoard, {
        ...{ board, metric, view },
        season: now.getUTCFullYear() * 100 + now.getUTCMonth() + 1,
        seasonStart: Date.UTC(now.getUTCFullYear(), now.getUTCMonth()) / 1000,
        totalRanked: characters.length,
        myRank: characters.indexOf(player.character) + 1,
        myValue: board === LEVELS ? player.character.level : 0,
        rows: characters.slice(0, MOST_ROWS).map(({ name, level, exp, job }, i) => ({
          ...{ rank: i + 1, name, level, job },
          ...{ value: level, secondary: exp },
        })),
        prizes: PRIZES,
      });
    }),
  ],
});
