import { list, n64, str, tail, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

export const BOARD = { LEVEL: 0, BOSS: 1, PVP: 2, LIFETIME: 3, OVERALL: 4 } as const;
/** The counters of the lifetime board; on every other the metric is 0. */
export const METRIC = { KILLS: 0, QUESTS: 1, CRAFTS: 2, LOGINS: 3, LEGEND: 4 } as const;
export const VIEW = { SEASON: 0, ALLTIME: 1 } as const;
/** Up to this season the kills count towards the overall board. */
export const KILLS_LAST_SEASON = 202609;

const board = { board: u8, metric: u8, view: u8 };

export const rankingsFetch = request(0x7e5, board);

export const rankingsBoard = push(0x7e5, {
  ...board,
  /** Year and month, as 202601. */
  season: u32,
  seasonStart: u32,
  totalRanked: u32,
  /** 0 for a viewer who isn't on the board. */
  myRank: u16,
  myValue: n64,
  rows: list(u8, { rank: u8, name: str, value: n64, secondary: n64, level: u16, job: u16 }),
  _season: tail(1, { prizes: list(u8, { rankFrom: u8, rankTo: u8, points: u32 }, 6) }),
});
